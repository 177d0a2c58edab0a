#pragma once

#include "monetization/chests/ChestsPorts.h"
#include "ui/framework/WidgetWithStates.h"

namespace Velmora {
class Image;
class Label;
class Types;
} // namespace Velmora
namespace Velmora::UI {
class BaseButton;
}

namespace Velmora::GachaChests {

EnumNames NamesOf(IFreeChestWidgetModel::eState);

/// A chest, and how much can be in it.
class ChestInfoWidget : public UI::ModelWidget<ChestInfoWidgetModel> {
public:
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    /// Where it stands, such as in the title, only the menu knows.
    Ref<Label> _chestName;
    Ref<Image> _chestIcon;
    Ref<SceneObject> _blueprintsTab;
    Ref<Label> _blueprintsLabel;
    Ref<Label> _fragmentsLabel;
};

/// What menus with a free chest do for it.
struct IFreeChestWidgetEventsListener {
    virtual ~IFreeChestWidgetEventsListener() = default;
    virtual void OnMainButtonClicked() = 0;
    virtual void OnClaimFreeClicked() = 0;
    virtual void OnVideoWatched() = 0;
};

/// One look of the free chest: it waits, a video brings it, or only time does.
class FreeChestBaseState : public UI::StateWidget<IFreeChestWidgetModel::eState, const IFreeChestWidgetModel*,
                                                  IFreeChestWidgetEventsListener> {
public:
    void Describe(Fields& fields) override;

protected:
    void RefreshInternal() override;

private:
    // None where the menu shows the chest itself.
    Ref<Label> _name;
    Ref<Image> _icon;
};

/// The next free chest, and the way to it.
class FreeChestWidget
    : public UI::WidgetWithStates<IFreeChestWidgetModel::eState, FreeChestBaseState,
                                  const IFreeChestWidgetModel*, IFreeChestWidgetEventsListener> {
public:
    void Describe(Fields& fields) override;

protected:
    IFreeChestWidgetModel::eState GetCurrentState() const override { return _model->State(); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    /// All of it; none where it leads nowhere.
    Ref<UI::BaseButton> _button;
};

void AddChestWidgetTypes(Types& types);

} // namespace Velmora::GachaChests
