#pragma once

#include <filesystem>
#include <fstream>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

/// Lets a new player begin without lessons, which would refuse whatever they don't ask for. To be called
/// before the first frame; who has played already goes on as they are.
inline void SkipLessons(Engine& engine, const std::filesystem::path& dataFolder)
{
    const std::filesystem::path save = dataFolder / "Save" / "LocalSave.json";
    if (std::filesystem::exists(save.parent_path())) {
        return;
    }
    std::filesystem::create_directories(save.parent_path());
    const SceneObject* lessons = engine.GetAssets().LoadTemplate("tutorials");
    std::ofstream file(save);
    file << R"({ "timestamp": )" << engine.GetClock().UtcSeconds()
         << R"(, "tutorials": { "completedTutorials": [)";
    for (std::size_t i = 0; i < lessons->ChildCount(); ++i) {
        file << (i == 0 ? "\"" : ", \"") << lessons->Child(i).Name() << '"';
    }
    file << "] } }";
}

} // namespace Velmora
