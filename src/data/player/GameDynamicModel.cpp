/*
 * Holds the player's state as tables of records, each found by its id. `Describe` ties the tables
 * to the names used in replies, and since it hands over the members themselves, every reply lands
 * in the same model. The getters search these tables and turn a missing record into null, -1 or
 * the caller's default.
 */
#include "data/player/GameDynamicModel.h"

namespace Velmora::GameData {

void GameDynamicModel::Describe(Fields& fields)
{
    // `main_player_id` has to come before the question for the main character below, which
    // searches by it.
    fields("main_player_id", main_player_id)("players", players)("characters", characters);
    // Behind the characters: the same reply may bring the one that it names.
    if (CharacterDynamicModel* mainPlayer = GetMainCharacter()) {
        // Passes the record that is already in `characters`, so its holders see the change. When
        // no character has the current id, this part is skipped.
        fields("main_player", *mainPlayer);
    }
    fields("items", items)("buildings", buildings);
    fields("inventories", inventories)("progress", progress)("statistics", statistics);
    fields("quests", quests)("questGroups", questGroups);
    // What the server no longer lists is over.
    fields.Replaced("sales", sales).Replaced("incrementalSales", incrementalSales);
    fields("playerChests", playerChests)("freeChests", freeChests)("gameVariables", gameVariables);
    fields.Replaced("inbox", inbox).Replaced("friends", friends);
    fields.Replaced("suggested_friends", suggested_friends)("clans", clans)("combatLog", combatLog);
}

// `main_player_id` keeps its value. The main character is therefore found again as soon as a reply
// brings a character with that id, and until then `GetMainCharacter` gives null.
void GameDynamicModel::Clear()
{
    players.Clear();
    characters.Clear();
    items.Clear();
    buildings.Clear();
    inventories.Clear();
    progress.Clear();
    statistics.Clear();
    quests.Clear();
    questGroups.Clear();
    sales.Clear();
    incrementalSales.Clear();
    playerChests.Clear();
    freeChests.Clear();
    gameVariables.Clear();
    clans.Clear();
    combatLog.Clear();
}

// The tables are keyed by id, not by template, so this has to walk through them all. Null when
// none matches; the record still belongs to the table.
InventoryDynamicModel* GameDynamicModel::GetInventoryByTemplateId(std::string_view templateId)
{
    for (const auto& [id, inventory] : inventories) {
        if (inventory->templateId == templateId) {
            return inventory.get();
        }
    }
    return nullptr;
}

int GameDynamicModel::GetProgressLevel(const std::string& templateId) const
{
    const ProgressDynamicModel* counter = progress.Find(templateId);
    // Not 0, so that a counter which exists and stands at level 0 can be told from one that was
    // never sent.
    return counter ? counter->currentLevel : -1;
}

std::int64_t GameDynamicModel::GetVariableLong(const std::string& name, std::int64_t defaultValue) const
{
    const GameVariableModel* variable = gameVariables.Find(name);
    // The default goes to the variable too, not only in place of a missing one. The other typed
    // getters follow the same pattern.
    return variable ? variable->GetAsLong(defaultValue) : defaultValue;
}

std::string GameDynamicModel::GetVariableString(const std::string& name,
                                                const std::string& defaultValue) const
{
    const GameVariableModel* variable = gameVariables.Find(name);
    return variable ? variable->GetAsString(defaultValue) : defaultValue;
}

std::chrono::sys_seconds GameDynamicModel::GetVariableDateTime(const std::string& name,
                                                               std::chrono::sys_seconds defaultValue) const
{
    const GameVariableModel* variable = gameVariables.Find(name);
    return variable ? variable->GetAsDateTime(defaultValue) : defaultValue;
}

double GameDynamicModel::GetVariableDouble(const std::string& name, double defaultValue) const
{
    const GameVariableModel* variable = gameVariables.Find(name);
    return variable ? variable->GetAsDouble(defaultValue) : defaultValue;
}

std::shared_ptr<Sprite> GameDynamicModel::GetVariableSprite(const std::string& name,
                                                            const std::shared_ptr<Sprite>& defaultValue) const
{
    const GameVariableModel* variable = gameVariables.Find(name);
    return variable ? variable->GetAsSprite(defaultValue) : defaultValue;
}

// Compares the start of the name exactly: "sale_" finds "sale_end" but not "presale_end", and an
// empty prefix finds them all. The result follows the order of the table and is empty when nothing
// fits. Its plain pointers don't keep the records alive, so they should not be held across a
// `Clear`.
std::vector<const GameVariableModel*> GameDynamicModel::GetVariablesStartingWith(
    std::string_view prefix) const
{
    std::vector<const GameVariableModel*> found;
    for (const auto& [name, variable] : gameVariables) {
        if (name.starts_with(prefix)) {
            found.push_back(variable.get());
        }
    }
    return found;
}

} // namespace Velmora::GameData
