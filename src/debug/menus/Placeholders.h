#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "economy/cards/CardsPorts.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"
#include "monetization/chests/ChestsPorts.h"
#include "ui/framework/ElementVisibilityComponent.h"
#include "ui/framework/ProgressBarWidget.h"
#include "ui/framework/ResourceWidget.h"
#include "ui/framework/VideoWidgetBase.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "ui/shell/widgets/IconLabelWidget.h"
#include "world/drag/BaseDraggableElement.h"

namespace Velmora {
class Culture;
class StoredSettings;
} // namespace Velmora

// These take the place of what the game's services tell menus and widgets, so that one can be put together in
// content files before there are any.
namespace Velmora::MenuStage {

/// Holds while the device has stored anything under the key.
class TestVisibilityCondition : public Component, public UI::IElementVisibilityCondition {
public:
    // A field and not a constant, so each condition in a content file can name its own key; this
    // value holds when none is given.
    std::string KEY = "TEST_VISIBILITY";

    void Describe(Fields& fields) override { fields("KEY", KEY); }
    void Inject(Container& container) override;
    bool MeetsCondition() const override;

private:
    // Null until Inject has run, and MeetsCondition uses it unchecked.
    StoredSettings* _storedSettings = nullptr;
};

// Both values start as false, so without data from a content file there are adverts but no video
// to watch.
struct TestVideoWidgetModel : UI::IVideoWidgetModel {
    bool hasNoAds = false;
    bool isVideoAvailable = false;

    bool HasNoAds() const override { return hasNoAds; }
    bool IsVideoAvailable() const override { return isVideoAvailable; }
    void Describe(Fields& fields) { fields("HasNoAds", hasNoAds)("IsVideoAvailable", isVideoAvailable); }
};

// The amounts belong to ProgressBarModel; this type only gives them names by which content can set
// them.
struct TestProgressBarWidgetModel : UI::ProgressBarModel {
    void Describe(Fields& fields) { fields("CurrentAmount", currentAmount)("MaxAmount", maxAmount); }
};

struct TestProgressBarLabelWidgetModel : TestProgressBarWidgetModel {
    /// Whole numbers, as the device's language writes them.
    static std::function<std::string(double)> NumberToTextMethod(const Culture& culture);
};

// Adds an icon and hasEnough to the cost, while id and amount come from UI::ResourceCost.
struct TestResourceModel : UI::ResourceCost {
    std::shared_ptr<Sprite> icon;
    bool hasEnough = false;

    void Describe(Fields& fields)
    {
        fields("Id", id)("Icon", icon)("Amount", amount)("HasEnough", hasEnough);
    }
};

struct TestBuyButtonModel {
    std::vector<TestResourceModel> resourcesCost;

    std::vector<UI::ResourceCost> ResourcesCost() const
    {
        // Builds a new vector in which each element is cut down to its ResourceCost part, so icon
        // and hasEnough are dropped. An empty list gives an empty result.
        return {resourcesCost.begin(), resourcesCost.end()};
    }
    void Describe(Fields& fields) { fields("resourcesCost", resourcesCost); }
};

struct TestIconLabelWidgetModel : UI::IconLabelWidgetModel {
    void Describe(Fields& fields) { fields("Icon", icon)("Label", label); }
};

/// Base of those that say nothing yet: whoever asks them learns what is missing.
struct NotImplementedModel {
protected:
    // Being noreturn, it lets the functions below that return a reference or a number do without a
    // return statement. It is static and protected, so only derived models call it.
    [[noreturn]] static void Fail(const char* what)
    {
        // CardId, for instance, gives "CardId is not implemented".
        throw std::logic_error(std::string(what) + " is not implemented");
    }
};

// Can be created and passed around freely; the exception comes only when one of the two amounts is
// read.
struct TestWorkersAmountWidgetModel : UI::IWorkersAmountWidgetModel, NotImplementedModel {
    int WorkersAmountInScene() const override { Fail("WorkersAmountInScene"); }
    int MaxWorkersAmountInScene() const override { Fail("MaxWorkersAmountInScene"); }
};

struct TestNotEnoughtResourcesMenuModel : Cards::INotEnoughtResourcesMenuModel, NotImplementedModel {
    const std::string& CardId() const override { Fail("CardId"); }
    const std::vector<UI::IconLabelWidgetModel>& ResourcesModels() const override { Fail("ResourcesModels"); }
    const std::vector<UI::ResourceCost>& BuyButtonModel() const override { Fail("BuyButtonModel"); }
    const OrderedMap<int>& CardFragments() const override { Fail("CardFragments"); }
    const OrderedMap<int>& Resources() const override { Fail("Resources"); }
    // Not an override, unlike the others here, so it is reached only through this type and not
    // through the interface.
    void OnPurchaseSucced() const { Fail("OnPurchaseSucced"); }
};

struct TestNewCardsMenuModel : Cards::INewCardsMenuModel, NotImplementedModel {
    const std::string& NextFloor() const override { Fail("NextFloor"); }
    Cards::CardWidgetModel& CardModel() const override { Fail("CardModel"); }
};

struct TestChestInfoMenuModel : GachaChests::IChestInfoMenuModel, NotImplementedModel {
    const GachaChests::ChestInfoWidgetModel& ChestInfoModel() const override { Fail("ChestInfoModel"); }
    const std::string& ChestID() const override { Fail("ChestID"); }
};

/// Remembers what a finger that carries things does to it.
class TestDraggableElement : public DragAndDrop::BaseDraggableElement {
public:
    // Each position is written by its own event and keeps the last value; read it together with
    // the flags below, since before the first event it says nothing.
    Vec3 LastPickedPosition;
    Vec3 LastDragPosition;
    Vec3 LastDropPosition;
    Vec3 LastDropFailedFallbackPosition;
    // Nothing in this class sets WasPicked or WasDropped back to false, so whoever wants to watch
    // a second drag has to clear them first.
    bool WasPicked = false;
    bool WasDropped = false;
    bool DropFailed = false;

    void Describe(Fields& fields) override;
    const std::string& ElementId() const override { return elementId; }
    void OnPicked() override;
    void OnDragging(Vec3 worldPosition) override;
    void OnDropped(Vec3 worldPosition) override;
    void OnDropFailed(Vec3 fallbackPosition) override;

private:
    // Comes from the content file through Describe and is empty until then.
    std::string elementId;
};

} // namespace Velmora::MenuStage
