/*
 * Shows the player's inventory and equipment as slots with items that can be inspected, dragged,
 * swapped and thrown away. InventoryMenu gives each InventoryWidget its model, and the widget
 * makes as many slots as the tables ask for and puts item widgets into them. An item widget
 * handles the touches and asks ItemSystem for the deed; the widgets change places after the system
 * has agreed, otherwise the item goes back. Slot and item refer to each other, and the slot's
 * SetItem keeps both sides in step.
 */
#include <fmt/format.h>

#include "data/assets/AssetProviderPorts.h"
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"
#include "kernel/utils/Levels.h"
#include "server/settings/ErrorCodes.h"
#include "template/items/ItemSystem.h"
#include "template/menus/MenusInstaller.h"
#include "template/menus/PlainMenu.h"

namespace Velmora::BaseGame {
namespace {

using GameData::InventoryDynamicModel;
using GameData::ItemDynamicModel;
using Items::ItemSystem;
using Server::ErrorCodes;

class InventoryItemWidget;
class InventoryWidget;

/// What lies over the menu until the next touch: all that there is to know of an item.
class ItemInfoWidget : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("nameLabel", nameLabel).Required("typeLabel", typeLabel);
        fields.Required("categoriesLabel", categoriesLabel).Required("descriptionLabel", descriptionLabel);
    }
    void Inject(Container& container) override { container.Fill(_input, _tables); }
    void OnUpdate(float) override
    {
        // There is no test of where the pointer is, so a press on the panel itself closes it too.
        if (_input->IsButtonDown(0)) {
            Disable();
        }
    }
    void Disable() { Object().SetActive(false); }
    void Show(const ItemDynamicModel& item)
    {
        // May be null for a template that the tables do not know; then the item's id is shown and
        // the other labels are blank.
        const GameData::ItemStaticModel* definition = _tables->items.Find(item.templateId);
        Object().SetActive(true);
        nameLabel->SetText(item.id);
        typeLabel->SetText(definition ? definition->type : "");
        categoriesLabel->SetText(definition ? fmt::format("{}", fmt::join(definition->categories, ", "))
                                            : "");
        descriptionLabel->SetText(definition ? definition->definition_key : "");
    }

private:
    Ref<Label> nameLabel;
    Ref<Label> typeLabel;
    Ref<Label> categoriesLabel;
    Ref<Label> descriptionLabel;
    Input* _input = nullptr;
    GameData::OstGameStaticModel* _tables = nullptr;
};

/// Where items are thrown away.
class RemoveItemSlotWidget : public Component {};

/// A place of an inventory.
class InventorySlotWidget : public Component {
public:
    /// None empties it.
    void SetItem(InventoryItemWidget* item);

    // Null while the place is empty.
    Ref<InventoryItemWidget> itemWidget;
    Ref<InventoryWidget> inventoryWidget;
    // Stays -1 until ResizeTo numbers the slot; from then on it is the position that ItemSystem is
    // asked about.
    std::int32_t slotId = -1;
};

/// An inventory: its places, and the items in them.
class InventoryWidget : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override { container.Fill(itemSystem, _tables); }
    // Has to come before the first Refresh, which dereferences the inventory.
    void SetInventory(std::shared_ptr<InventoryDynamicModel> newInventory)
    {
        inventory = std::move(newInventory);
        Refresh();
    }
    /// Shows it as it is now.
    void Refresh();

    Ref<SceneObject> draggingItemTransform;
    Ref<SceneObject> slotsContainer;
    Ref<InventorySlotWidget> slotTemplate;
    Ref<InventoryItemWidget> itemTemplate;
    Ref<ItemInfoWidget> itemInfoWidget;
    // A slot's index here equals its slotId, because ResizeTo adds and removes at the end alone.
    std::vector<Ref<InventorySlotWidget>> slotWidgets;
    std::shared_ptr<InventoryDynamicModel> inventory;
    ItemSystem* itemSystem = nullptr;

private:
    void ResizeTo(std::size_t size);

    GameData::OstGameStaticModel* _tables = nullptr;
};

/// An item that can be touched, and dragged to another place.
class InventoryItemWidget : public Component,
                            public IPointerDownHandler,
                            public IPointerClickHandler,
                            public IDragHandler,
                            public IEndDragHandler {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("icon", icon).Required("quantityLabel", quantityLabel);
    }
    void Inject(Container& container) override { container.Fill(_assets); }
    void SetItem(std::shared_ptr<ItemDynamicModel> newItem);
    /// Back to its place.
    void ResetPosition();

    void OnPointerDown(PointerEvent& event) override
    {
        const Vec3 place = Object().Position();
        // Keeps the item from jumping to the pointer. An item at (100, 50) pressed at (110, 45)
        // gives a grip of (-10, 5); when the pointer reaches (200, 80), OnDrag puts the item at
        // (190, 85).
        _grip = Vec2{place.x, place.y} - event.position;
    }
    void OnPointerClick(PointerEvent& event) override
    {
        if (event.button == 0) {
            slot->inventoryWidget->itemInfoWidget->Show(*item);
        }
    }
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

    std::shared_ptr<ItemDynamicModel> item;
    Ref<InventorySlotWidget> slot;

private:
    void MoveTo(InventorySlotWidget& target);
    void RemoveItem();

    Ref<Image> icon;
    Ref<Label> quantityLabel;
    IAssetProvider* _assets = nullptr;
    Vec2 _grip; // from the finger to the item's middle
};

// ---- places

void InventorySlotWidget::SetItem(InventoryItemWidget* item)
{
    // Null clears this side of the link alone: the former widget is neither destroyed nor told,
    // which is left to the caller.
    itemWidget = item;
    if (item) {
        // Must be set before ResetPosition, which takes the item's new parent from it.
        item->slot = this;
        item->ResetPosition();
    }
}

void InventoryWidget::Describe(Fields& fields)
{
    fields.Required("draggingItemTransform", draggingItemTransform);
    fields.Required("slotsContainer", slotsContainer).Required("slotTemplate", slotTemplate);
    fields.Required("itemTemplate", itemTemplate).Required("itemInfoWidget", itemInfoWidget);
}

// Slots that remain keep their numbers. Going from 5 to 3 destroys slots 4 and 3; going from 3 to
// 6 adds 3, 4 and 5, each numbered by the count before it is appended. The inventory must be set,
// since its template id goes into the names.
void InventoryWidget::ResizeTo(std::size_t size)
{
    while (slotWidgets.size() > size) {
        slotWidgets.back()->Object().Destroy();
        slotWidgets.pop_back();
    }
    while (slotWidgets.size() < size) {
        InventorySlotWidget& slot = slotsContainer->AddCopy(*slotTemplate);
        slot.slotId = static_cast<std::int32_t>(slotWidgets.size());
        slot.inventoryWidget = this;
        slot.Object().SetName(fmt::format("{} {}", inventory->templateId, slot.slotId));
        slotWidgets.emplace_back(&slot);
    }
}

// Brings the slots into line with the model: a widget already in a slot is reused for whatever
// lies there now, a missing one is copied from the template, and one whose place is empty is
// destroyed. Since the slot's SetItem also resets the position, a widget left hanging in the
// dragging layer returns to its slot.
void InventoryWidget::Refresh()
{
    itemInfoWidget->Disable();
    const GameData::InventoryStaticModel* definition = _tables->inventories.Find(inventory->templateId);
    // The size depends on the inventory's level; a template without a definition gets no slots at
    // all.
    ResizeTo(static_cast<std::size_t>(definition ? SafeGet(definition->size, inventory->level) : 0));
    for (const Ref<InventorySlotWidget>& slot : slotWidgets) {
        const ItemDynamicModel* present = itemSystem->Deeds().GetItemBySlotPosition(*inventory, slot->slotId);
        if (!present) {
            if (slot->itemWidget) {
                slot->itemWidget->Object().Destroy();
            }
            slot->SetItem(nullptr);
            continue;
        }
        InventoryItemWidget& widget =
            slot->itemWidget ? *slot->itemWidget : slot->Object().AddCopy(*itemTemplate);
        // The plain pointer serves to find the id; the widget keeps a shared one, because it
        // outlives this call.
        widget.SetItem(itemSystem->ShareItem(present->id));
        slot->SetItem(&widget);
    }
}

// ---- items

void InventoryItemWidget::SetItem(std::shared_ptr<ItemDynamicModel> newItem)
{
    item = std::move(newItem);
    quantityLabel->SetText(fmt::format("{}", item->quantity));
    // The picture is found by the template id in lower case: "Sword" asks for "item_sword".
    if (auto picture = _assets->ProvideResourceByName<Sprite>("item_" + ToLower(item->templateId))) {
        icon->SetSprite(std::move(picture));
    }
}

// Undoes what OnDrag did: the item stops rays again and hangs below its slot. The parent is set
// first, because the scale and the zero position are meant relative to the slot.
void InventoryItemWidget::ResetPosition()
{
    Object().Get<CanvasGroup>()->SetBlocksRays(true);
    Object().SetParent(&slot->Object(), Keep::LocalPlace);
    Object().SetLocalScale({1, 1, 1});
    Object().Rect()->SetAnchoredPosition({});
}

void InventoryItemWidget::OnDrag(PointerEvent& event)
{
    if (event.button != 0) {
        return;
    }
    // Over all places, and no obstacle for what lies below the finger.
    Object().SetParent(slot->inventoryWidget->draggingItemTransform.Get());
    Object().Get<CanvasGroup>()->SetBlocksRays(false);
    Object().SetPosition({event.position.x + _grip.x, event.position.y + _grip.y, 0});
}

void InventoryItemWidget::OnEndDrag(PointerEvent& event)
{
    // The same test as in OnDrag, so that releasing another button does not drop the item.
    if (event.button != 0) {
        return;
    }
    Object().Get<CanvasGroup>()->SetBlocksRays(true);
    const SceneObject* below = event.hovered.Get();
    // The pointer may be over an item lying in the slot rather than over the slot itself. Items
    // are children of their slots, so the search upwards finds the slot in both cases.
    InventorySlotWidget* target = below ? below->GetUpwards<InventorySlotWidget>() : nullptr;
    // The item's own slot and places that do not accept it fail here and fall through to the
    // branches below, which usually put the item back.
    if (target && target != slot.Get() &&
        slot->inventoryWidget->itemSystem->Deeds().IsValidSlot(*target->inventoryWidget->inventory,
                                                               target->slotId, *item)) {
        MoveTo(*target);
    } else if (below && below->GetUpwards<RemoveItemSlotWidget>()) {
        RemoveItem();
    } else {
        ResetPosition();
    }
}

void InventoryItemWidget::MoveTo(InventorySlotWidget& target)
{
    // Taken before anything moves, because the target's SetItem redirects this item's slot.
    InventorySlotWidget& source = *slot;
    const std::int32_t code =
        source.inventoryWidget->itemSystem->MoveOrSwap(source.inventoryWidget->inventory->id, source.slotId,
                                                       target.inventoryWidget->inventory->id, target.slotId);
    // The widgets have not been touched yet, so after a refusal it is enough to put the dragged
    // one back.
    if (code != ErrorCodes::ItemsNone) {
        ResetPosition();
        return;
    }
    // The order matters. With A in slot 2 dragged onto B in slot 5, slot 2 first takes B and then
    // slot 5 takes A. The other way round, slot 5 would already hold A, and slot 2 would be given
    // A as well. An empty target hands over null, which empties the source.
    source.SetItem(target.itemWidget.Get());
    target.SetItem(this);
}

void InventoryItemWidget::RemoveItem()
{
    const InventoryWidget& owner = *slot->inventoryWidget;
    // Asks for the whole quantity, so nothing of the stack is left to show after a success.
    if (owner.itemSystem->Remove(owner.inventory->id, slot->slotId, item->quantity) ==
        ErrorCodes::ItemsNone) {
        // The slot lets go before the widget is destroyed, so that it counts as empty from then
        // on.
        slot->SetItem(nullptr);
        Object().Destroy();
    } else {
        ResetPosition();
    }
}

/// What the player wears and what he has, side by side.
class InventoryMenu : public PlainMenu {
public:
    void Describe(Fields& fields) override
    {
        PlainMenu::Describe(fields);
        fields.Required("equipmentWidget", equipmentWidget).Required("inventoryWidget", inventoryWidget);
    }
    void Inject(Container& container) override
    {
        PlainMenu::Inject(container);
        container.Fill(_gameDynamicModel);
    }

private:
    void InitializeInternal() override
    {
        PlainMenu::InitializeInternal();
        Show(*inventoryWidget, "PLAYERBASE");
        Show(*equipmentWidget, "EQUIPMENT");
    }
    /// What hung at a finger when the menu was closed lies in its place again.
    void PreShow() override
    {
        for (const Ref<InventoryWidget>& widget : {inventoryWidget, equipmentWidget}) {
            // Show leaves a widget without an inventory when the player has none of that template,
            // and Refresh could not work with that.
            if (widget->inventory) {
                widget->Refresh();
            }
        }
    }
    void Show(InventoryWidget& widget, const char* templateId)
    {
        if (const InventoryDynamicModel* found = _gameDynamicModel->GetInventoryByTemplateId(templateId)) {
            // The search by template gives a plain pointer, so the model is fetched once more by
            // its id to get the shared one that the widget keeps.
            widget.SetInventory(_gameDynamicModel->inventories.Share(found->id));
        }
    }

    Ref<InventoryWidget> equipmentWidget;
    Ref<InventoryWidget> inventoryWidget;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
};

} // namespace

void AddInventoryMenuTypes(Types& types)
{
    types.Add<InventoryItemWidget, InventoryMenu, InventorySlotWidget, InventoryWidget, ItemInfoWidget,
              RemoveItemSlotWidget>();
}

} // namespace Velmora::BaseGame
