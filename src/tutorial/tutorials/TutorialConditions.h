#pragma once

#include <string>
#include <vector>

namespace Velmora {
class SceneObject;
class Types;
} // namespace Velmora

namespace Velmora::Tutorials {

/// When lessons of this game begin, and when they are over by themselves.
void AddConditionsTypes(Types& types);

/// What a lesson can rely on when it begins; 0 where its conditions don't say.
struct LessonState {
    int level = 0;
    double money = 0;
    int workers = 0;
    /// Which its conditions name.
    std::vector<std::string> menus, lessons, obstacles;
};
LessonState ReadConditions(const SceneObject& lesson);

} // namespace Velmora::Tutorials
