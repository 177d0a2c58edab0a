/*
 * Empties the warehouses and fills them anew from the player's records and the game's tables.
 * Inject fetches everything DoStart works on, so it has to run first. Each warehouse is cleared,
 * given the models that the factory makes, and then asked to resolve their references. The sales
 * are refreshed after that, and the task completes within the same call.
 */
#include "data/warehouses/TaskInitWarehouses.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"

namespace Velmora::GameData {
namespace {

template <class Model, class Record, class Definition>
void Register(DataWarehouse<Model>& warehouse, const std::string& id, Record& record,
              const Table<Definition>& definitions, IModelFactory& factory)
{
    // The record's template id picks the definition. Without one the record is logged and skipped,
    // and the rest still load.
    if (const Definition* definition = definitions.Find(record.templateId)) {
        warehouse.Register(id, factory.Create(*definition, record));
    } else {
        Log::Warning("#Warehouse# {} was left out: there is no definition \"{}\"", id, record.templateId);
    }
}

template <class Model, class Record, class Definition>
void Refill(DataWarehouse<Model>& warehouse, const Table<Record>& records,
            const Table<Definition>& definitions, IModelFactory& factory)
{
    // Register keeps the model of an id that is taken, so without this a second run would leave
    // the old models in place.
    warehouse.Clear();
    for (const auto& [id, record] : records) {
        Register(warehouse, id, *record, definitions, factory);
    }
    // The result is not needed: models that stay unresolved remain in the queue for a later
    // attempt.
    warehouse.ResolvePending();
}

/// For models that are made of one record alone.
template <class Model, class Record>
void Refill(DataWarehouse<Model>& warehouse, const Table<Record>& records, IModelFactory& factory)
{
    warehouse.Clear();
    for (const auto& [id, record] : records) {
        warehouse.Register(id, factory.Create(*record));
    }
    warehouse.ResolvePending();
}

} // namespace

void TaskInitWarehouses::Inject(Container& container)
{
    Task::Inject(container);
    // The member points to const, so a plain pointer is filled first and then copied.
    OstGameStaticModel* gameData = nullptr;
    container.Fill(gameData, _player, _factory, _sales);
    _gameData = gameData;
    container.Fill(_arenas, _buildings, _characters, _chests, _incrementalSales, _inventories, _items,
                   _players);
}

void TaskInitWarehouses::DoStart()
{
    Refill(*_buildings, _player->buildings, _gameData->buildings, *_factory);
    Refill(*_items, _player->items, _gameData->items, *_factory);
    Refill(*_inventories, _player->inventories, _gameData->inventories, *_factory);
    InitCharacters();
    Refill(*_players, _player->players, *_factory);
    Refill(*_arenas, _gameData->arenas, *_factory);
    Refill(*_incrementalSales, _player->incrementalSales, *_factory);
    InitChests();
    _sales->RefreshWarehouses();
    Complete();
}

void TaskInitWarehouses::InitCharacters()
{
    _characters->Clear();
    CharacterDynamicModel* main = _player->GetMainCharacter();
    for (const auto& [id, record] : _player->characters) {
        // The main character is held back and registered last. Comparing the records as well
        // catches it when it is stored under a key other than MAIN_PLAYER.
        if (id != GameDynamicModel::MAIN_PLAYER && record.get() != main) {
            Register(*_characters, record->id, *record, _gameData->characters, *_factory);
        }
    }
    if (main) {
        Register(*_characters, main->id, *main, _gameData->characters, *_factory);
    }
    _characters->ResolvePending();
}

void TaskInitWarehouses::InitChests()
{
    _chests->Clear();
    // Both tables share one warehouse, so it is cleared once, before the loop. If an id is in
    // both, the player's chest stays and the free one is only logged.
    for (const auto* chests : {&_player->playerChests, &_player->freeChests}) {
        for (const auto& [id, record] : *chests) {
            Register(*_chests, record->id, *record, _gameData->chests, *_factory);
        }
    }
    _chests->ResolvePending();
}

} // namespace Velmora::GameData
