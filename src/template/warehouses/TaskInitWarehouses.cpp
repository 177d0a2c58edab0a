/*
 * Rebuilds the running models from the player's records and the static definitions. The task
 * empties each warehouse before refilling it, so nothing from an earlier run remains. Buildings,
 * chests and characters need a definition to go with the record, while sales and players are made
 * from the record alone. All of it happens within one call of DoStart, and the sales system is
 * refreshed only when the warehouses are full again.
 */
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "template/buildings/Building.h"
#include "template/characters/Character.h"
#include "template/chests/ChestModel.h"
#include "template/sales/SalesSystem.h"
#include "template/warehouses/WarehousesInstaller.h"

namespace Velmora {
namespace {

using GameData::DataWarehouse;
using GameData::Table;

/// Binds a warehouse for each kind of running model.
class DIWarehousesInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        // Only buildings and chests: the task also asks the container for warehouses of
        // characters, players and incremental sales, which aren't bound here.
        container.Single<DataWarehouse<Buildings::Building>>();
        container.Single<DataWarehouse<Chests::ChestModel>>();
    }
};

/// Makes all running models anew once the login has brought the player's records. A record whose definition
/// is missing is left out; the tables report that.
class TaskInitWarehouses : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_gameData, _player, _buildings, _chests, _incrementalSales, _salesSystem);
        container.Fill(_characterFactory, _characters, _players);
    }

private:
    using Tables = GameData::OstGameStaticModel;

    void DoStart() override
    {
        _buildings->Clear();
        Fill(*_buildings, _player->buildings, _gameData->buildings, &Tables::GetBuilding);
        InitCharacters();
        _chests->Clear();
        Fill(*_chests, _player->playerChests, _gameData->chests, &Tables::GetChest);
        // Adds to the same warehouse as the line before. Clearing belongs ahead of both calls,
        // since a clear between them would drop the player's chests.
        Fill(*_chests, _player->freeChests, _gameData->chests, &Tables::GetChest);
        _incrementalSales->Clear();
        // Sales have no definition to look up, so each record gets its model, under the key of the
        // table.
        for (const auto& [id, record] : _player->incrementalSales) {
            const auto sale = std::make_shared<Sales::IncrementalSale>();
            sale->Data = record;
            _incrementalSales->Register(id, sale);
        }
        // Stays behind the refills, so that the sales system meets the new models and not those
        // just dropped.
        _salesSystem->RefreshWarehouses();
        Complete();
    }

    void InitCharacters()
    {
        _characters->Clear();
        // Only compared by address and never dereferenced. If it were null, the record under
        // MAIN_PLAYER would be skipped too.
        const GameData::CharacterDynamicModel* main = _player->GetMainCharacter();
        for (const auto& [id, record] : _player->characters) {
            // Until the server names the main character, a record without a template stands for him.
            if (record.get() != main && id == GameData::GameDynamicModel::MAIN_PLAYER) {
                continue;
            }
            if (_gameData->GetCharacter(record->templateId)) {
                auto definition = _gameData->characters.Share(record->templateId);
                // The factory may give nothing, and then the record is left out like one without a
                // definition.
                if (auto character = _characterFactory->Create(std::move(definition), record)) {
                    _characters->Register(record->id, std::move(character));
                }
            }
        }
        _characters->ResolvePending();
        _players->Clear();
        for (const auto& [id, record] : _player->players) {
            _players->Register(id, std::make_shared<Characters::Player>(record));
        }
        _players->ResolvePending();
    }

    // The lookup decides whether a record counts, and the table then shares the definition with
    // the model, so both arguments must speak of the same definitions. A record "b7" with the
    // template "mill" becomes a model registered as "b7" and built on the definition "mill". It
    // doesn't clear the warehouse, which lets several tables go into one.
    template <class Model, class Record, class Definition>
    void Fill(DataWarehouse<Model>& warehouse, const Table<Record>& records,
              const Table<Definition>& definitions,
              const Definition* (Tables::*find)(const std::string& id) const)
    {
        for (const auto& [id, record] : records) {
            if ((_gameData->*find)(record->templateId)) {
                warehouse.Register(record->id,
                                   std::make_shared<Model>(definitions.Share(record->templateId), record));
            }
        }
        warehouse.ResolvePending();
    }

    GameData::OstGameStaticModel* _gameData = nullptr;
    GameData::GameDynamicModel* _player = nullptr;
    DataWarehouse<Buildings::Building>* _buildings = nullptr;
    DataWarehouse<Chests::ChestModel>* _chests = nullptr;
    DataWarehouse<Sales::IncrementalSale>* _incrementalSales = nullptr;
    Sales::SalesSystem* _salesSystem = nullptr;
    Characters::CharacterFactory* _characterFactory = nullptr;
    Characters::CharactersWarehouse* _characters = nullptr;
    Characters::PlayersWarehouse* _players = nullptr;
};

} // namespace

void AddWarehousesTypes(Types& types)
{
    types.Add<DIWarehousesInstaller, TaskInitWarehouses>();
}

} // namespace Velmora
