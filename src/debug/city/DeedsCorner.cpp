/*
 * A scene component that tries out chests, spins, crafting and sales through operations. These
 * take no arguments: each picks the first entry that fits from the player's data or the tables and
 * hands it to a system. Chests and spins answer through callbacks, crafting by a returned code,
 * and the outcome is written to _resultLabel. Inject must have filled the systems before the first
 * update or operation.
 */
#include "debug/city/DeedsCorner.h"

#include <fmt/format.h>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/warehouses/DataWarehouse.h"
#include "debug/samples/ExampleUISystem.h"
#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "template/chests/ChestSystem.h"
#include "template/items/ItemSystem.h"
#include "template/sales/SalesSystem.h"

namespace Velmora::City {
namespace {

using Chests::ChestModel;
using Prizes = std::vector<GameData::GachaPrizesModel>;

/// The deeds that have no screen, each with the first thing that there is, and what came of the last one.
class DeedsCorner : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_chestLabel", _chestLabel).Required("_resultLabel", _resultLabel);
    }
    void Inject(Container& container) override
    {
        container.Fill(_chestSystem, _spinSystem, _salesSystem, _itemSystem, _chests, _player, _tables);
        // OpenSales calls ShowSalesMenu through this type, so the registered UI system has to be
        // the example one; for another kind the cast gives null.
        _uiSystem = dynamic_cast<Samples::ExampleUISystem*>(&container.Get<Older::UISystem>());
    }
    void Offer(Operations& operations) override
    {
        operations("StartChest", this, &DeedsCorner::StartChest)("OpenChest", this, &DeedsCorner::OpenChest);
        operations("OpenFreeChest", this, &DeedsCorner::OpenFreeChest)("Spin", this, &DeedsCorner::Spin);
        operations("Craft", this, &DeedsCorner::Craft)("Improve", this, &DeedsCorner::Improve);
        operations("OpenSales", this, &DeedsCorner::OpenSales);
    }
    // Written anew on each update, so the seconds count down and an opened chest makes way for the
    // next.
    void OnUpdate(float) override { _chestLabel->SetText(DescribeChest()); }

private:
    /// None when all are open.
    const ChestModel* FirstChest(std::string& place) const
    {
        // place gets the key under which the player holds the chest, which OpenChest passes on
        // beside the id. It stays as it was when no chest is found.
        for (const auto& [key, record] : _player->playerChests) {
            if (const auto chest = _chests->Find(record->id)) { // else it has no definition
                place = key;
                return chest.get();
            }
        }
        return nullptr;
    }
    std::string DescribeChest() const
    {
        std::string place;
        const ChestModel* chest = FirstChest(place);
        if (!chest) {
            return "No chest is left.";
        }
        // The time left can fall below 0 once a chest is ready, and is then shown as 0.
        const auto left = std::max<std::int64_t>(_chestSystem->GetOpenTimeLeft(*chest).count(), 0);
        return fmt::format("{}: {} {} s, at once for {} {}", chest->definition->name,
                           chest->data->isOpening ? "opens in" : "takes", left,
                           _chestSystem->GetOpenInstantlyPriceQuantity(*chest),
                           _chestSystem->GetOpenInstantlyPriceResource());
    }

    void StartChest()
    {
        std::string place;
        const ChestModel* chest = FirstChest(place);
        // Without a chest an empty id is passed, and the answer is left to the chest system.
        _chestSystem->StartOpen(chest ? chest->data->id : "", OnDone("The chest is opening."), OnError());
    }
    /// In the way that fits its state.
    void OpenChest()
    {
        std::string place;
        const ChestModel* chest = FirstChest(place);
        const std::string id = chest ? chest->data->id : "";
        // isReady includes isOpening, so it has to be asked first below. An opening chest with 30
        // s left goes to FinishOpenInstantly, one with 0 s to FinishOpen, and one not yet started
        // to OpenInstantly. One pointer serves for all three methods because they take the same
        // arguments.
        const bool isOpening = chest && chest->data->isOpening;
        const bool isReady = isOpening && _chestSystem->GetOpenTimeLeft(*chest).count() <= 0;
        const auto open = isReady     ? &Chests::ChestSystem::FinishOpen
                          : isOpening ? &Chests::ChestSystem::FinishOpenInstantly
                                      : &Chests::ChestSystem::OpenInstantly;
        (_chestSystem->*open)(id, place, OnPrizes(), OnError());
    }
    void OpenFreeChest()
    {
        const auto& chests = _player->freeChests;
        _chestSystem->FinishOpenFree(chests.Size() ? chests.begin()->first : "", OnPrizes(), OnError());
    }
    void Spin()
    {
        _spinSystem->LaunchSpin(_tables->spins.Size() ? _tables->spins.begin()->first : "", OnPrizes(),
                                OnError());
    }
    /// What is made out of others: the first kind that there is.
    bool IsCraftable(const std::string& templateId) const
    {
        // A template without a definition can't be made. Otherwise the first material decides,
        // "none" meaning that there is no recipe, so the list must hold at least one entry.
        const GameData::ItemStaticModel* definition = _tables->items.Find(templateId);
        return definition && definition->crafting_materials.front() != "none";
    }
    std::string Bag() const
    {
        const GameData::InventoryDynamicModel* bag = _player->GetInventoryByTemplateId("PLAYERBASE");
        return bag ? bag->id : "";
    }
    void Craft()
    {
        // Only the first item that can be made is tried; without one the label stays as it is.
        for (const auto& [id, definition] : _tables->items) {
            if (IsCraftable(id)) {
                ShowItemDeed(_itemSystem->CraftItem(id, Bag(), {}, 1), "made", id);
                return;
            }
        }
    }
    void Improve()
    {
        // The test goes by the template, but ImproveItem gets the id of the player's own item.
        for (const auto& [id, item] : _player->items) {
            if (IsCraftable(item->templateId)) {
                ShowItemDeed(_itemSystem->ImproveItem(id, Bag(), {}), "improved", item->templateId);
                return;
            }
        }
    }
    void ShowItemDeed(std::int32_t code, const char* deed, const std::string& item)
    {
        // ItemsNone is the code for success here; any other is shown as an error.
        if (code == Server::ErrorCodes::ItemsNone) {
            Show(fmt::format("{} is {}.", item, deed));
        } else {
            ShowError(code);
        }
    }

    /// With those that the server has by now.
    void OpenSales()
    {
        // The menu is shown only after the refresh has succeeded. The error callback gets no code,
        // so it is read from the sales system.
        _salesSystem->Refresh({this, [this] { _uiSystem->ShowSalesMenu(); }},
                              {this, [this] { ShowError(_salesSystem->LastServerErrorCode()); }});
    }

    Callback<void()> OnDone(const char* text)
    {
        // The text is kept as a bare pointer until the callback runs, so it must be a literal or
        // live as long.
        return {this, [this, text] { Show(text); }};
    }
    Gacha::OnPrizes OnPrizes()
    {
        return {this, [this](const Prizes& prizes) {
                    std::string text = "Won:";
                    for (const GameData::GachaPrizesModel& prize : prizes) {
                        text += fmt::format(" {} {}", prize.value, prize.json);
                    }
                    Show(text);
                }};
    }
    Gacha::OnError OnError()
    {
        return {this, [this](std::int32_t code) { ShowError(code); }};
    }
    void Show(const std::string& text) { _resultLabel->SetText(text); }
    void ShowError(std::int32_t code) { Show(fmt::format("ERROR: {}", code)); }

    Ref<Label> _chestLabel;
    Ref<Label> _resultLabel;
    Chests::ChestSystem* _chestSystem = nullptr;
    Gacha::GachaSpinSystem* _spinSystem = nullptr;
    Sales::SalesSystem* _salesSystem = nullptr;
    Samples::ExampleUISystem* _uiSystem = nullptr;
    Items::ItemSystem* _itemSystem = nullptr;
    GameData::DataWarehouse<ChestModel>* _chests = nullptr;
    GameData::GameDynamicModel* _player = nullptr;
    GameData::OstGameStaticModel* _tables = nullptr;
};

} // namespace

void AddDeedsCornerTypes(Types& types)
{
    types.Add<DeedsCorner>();
}

} // namespace Velmora::City
