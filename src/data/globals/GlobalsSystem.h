/*
 * Serves `IGlobalsSystem` from a table that the container hands over. `Inject` has to come before
 * the first question, since each lookup follows the pointer that it sets.
 */
#pragma once

#include <set>

#include "data/globals/GlobalsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
// Declared only, as pointers and references need no more; users of this header are spared the
// tables.
struct GameGlobalStaticModel;
class OstGameStaticModel;
} // namespace Velmora::GameData

namespace Velmora::Globals {

/// Reads the constants from the tables.
class GlobalsSystem : public IGlobalsSystem {
public:
    void Inject(Container& container);

    bool HasKey(const std::string& id) const override;
    int GetInt(const std::string& id) const override;
    int GetInt(const std::string& id, int defaultValue) const override;
    float GetFloat(const std::string& id) const override;
    std::string GetString(const std::string& id) const override;
    bool GetBool(const std::string& id) const override;
    bool GetBool(const std::string& id, int index) const override;
    int GetIntFromList(const std::string& id, int index) const override;
    float GetFloat(const std::string& id, int index) const override;
    std::string GetString(const std::string& id, int index) const override;
    std::vector<std::string> GetStringList(const std::string& id) const override;

private:
    /// An empty one for an unknown id.
    const GameData::GameGlobalStaticModel& Get(const std::string& id) const;

    /// Some constants are asked for in every frame.
    void ComplainOnce(std::string problem) const;

    // Null until `Inject`, and not deleted here.
    const GameData::OstGameStaticModel* _gameData = nullptr;
    // Mutable because the const getters add to it. It is not emptied, so a complaint stays silent
    // for the life of this object.
    mutable std::set<std::string> _complaints;
};

} // namespace Velmora::Globals
