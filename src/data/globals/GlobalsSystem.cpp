/*
 * Answers questions about constants by finding the row of an id in the globals table and reading
 * one field of it. The getters rest on `Get`, which stands in an empty row for an unknown id, so
 * that they need no check of their own. Complaints pass through one set that lets each text into
 * the log a single time.
 */
#include "data/globals/GlobalsSystem.h"

#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Globals {

using GameData::GameGlobalStaticModel;

void GlobalsSystem::Inject(Container& container)
{
    GameData::OstGameStaticModel* gameData = nullptr;
    container.Fill(gameData);
    _gameData = gameData;
}

const GameGlobalStaticModel& GlobalsSystem::Get(const std::string& id) const
{
    // Static because a reference to it is returned, which must stay valid after the call.
    static const GameGlobalStaticModel none;
    const GameGlobalStaticModel* global = _gameData->globals.Find(id);
    if (!global) {
        ComplainOnce("#GLOBALS# could not find global with id = " + id);
    }
    return global ? *global : none;
}

void GlobalsSystem::ComplainOnce(std::string problem) const
{
    // The whole text is the key: the same id asked for with defaults 5 and 7 is logged twice, once
    // for each. `complaint` points to the set's copy, as `problem` has been moved from.
    const auto [complaint, isNew] = _complaints.insert(std::move(problem));
    if (isNew) {
        Log::Error("{}", *complaint);
    }
}

bool GlobalsSystem::HasKey(const std::string& id) const
{
    return _gameData->globals.Has(id);
}

int GlobalsSystem::GetInt(const std::string& id) const
{
    return Get(id).int_value;
}

int GlobalsSystem::GetInt(const std::string& id, int defaultValue) const
{
    // Checked before `Get`, whose empty row could not be told from a constant that really holds
    // that value.
    if (!HasKey(id)) {
        ComplainOnce(
            fmt::format("#GLOBALS# could not find key = {}, returning defaultValue = {}", id, defaultValue));
        return defaultValue;
    }
    return GetInt(id);
}

float GlobalsSystem::GetFloat(const std::string& id) const
{
    return Get(id).float_value;
}

std::string GlobalsSystem::GetString(const std::string& id) const
{
    return Get(id).string_value;
}

bool GlobalsSystem::GetBool(const std::string& id) const
{
    return Get(id).bool_value;
}

bool GlobalsSystem::GetBool(const std::string& id, int index) const
{
    // For an unknown id `SafeGet` receives the list of the empty row, whatever the index.
    return SafeGet(Get(id).bool_list_values, index);
}

int GlobalsSystem::GetIntFromList(const std::string& id, int index) const
{
    return SafeGet(Get(id).int_list_values, index);
}

float GlobalsSystem::GetFloat(const std::string& id, int index) const
{
    return SafeGet(Get(id).float_list_values, index);
}

std::string GlobalsSystem::GetString(const std::string& id, int index) const
{
    return SafeGet(Get(id).string_list_values, index);
}

std::vector<std::string> GlobalsSystem::GetStringList(const std::string& id) const
{
    return Get(id).string_list_values;
}

} // namespace Velmora::Globals
