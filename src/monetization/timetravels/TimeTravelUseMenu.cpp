/*
 * Shows a single time travel with its name, icon and expected money, and uses it at a click. The
 * controller gets the id through `SetData` and builds the model from it in `CreateModel`, so the
 * id has to be set by then. The view only displays that model and hands its id back through
 * `UseTimeTravel`, upon which the controller uses the time travel and closes the menu.
 */
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/timetravels/TimeTravelsInstaller.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"

namespace Velmora::TimeTravels {
namespace {

// Holds finished texts and the sprite, so the view needs neither the localization nor the time
// travel systems.
struct TimeTravelUseMenuModel {
    std::string Id;
    std::string Name;
    std::shared_ptr<Sprite> Icon;
    /// Empty when nothing comes in by itself yet.
    std::string Money;
};

struct ITimeTravelUseMenuViewEventsListener {
    virtual ~ITimeTravelUseMenuViewEventsListener() = default;
    virtual void UseTimeTravel(const std::string& id) = 0;
};

/// How far the leap goes, what it brings, and the button that makes it.
class TimeTravelUseMenuView
    : public UI::OstMenuView<TimeTravelUseMenuModel, ITimeTravelUseMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_name", _name).Required("_icon", _icon).Required("_useButton", _useButton);
        fields.Required("_money", _money);
    }

protected:
    void SetModelInternal(TimeTravelUseMenuModel* model) override
    {
        _name->SetText(model->Name);
        _icon->SetSprite(model->Icon);
        _money->SetText(model->Money);
        // Set both ways on each model, so a label hidden for an empty text comes back when a later
        // model has one.
        _money->Object().SetActive(!model->Money.empty());
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_useButton, &UI::BaseButton::onClick, {this, &TimeTravelUseMenuView::OnUseClicked});
    }

private:
    // Sends the id of the model on display, which is the one the player sees.
    void OnUseClicked() { _listener->UseTimeTravel(_model->Id); }

    Ref<Label> _name;
    Ref<Image> _icon;
    Ref<Label> _money;
    Ref<UI::BaseButton> _useButton;
};

class TimeTravelUseMenuController
    : public UI::OstMenuController<TimeTravelUseMenuView, TimeTravelUseMenuModel,
                                   ITimeTravelUseMenuViewEventsListener>,
      public ITimeTravelUseMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_localization, _times, _timeTravelsSystem, _timeTravelsUIService);
    }
    // Only stores the id: a model that has already been created keeps its old contents.
    void SetData(const std::string& timeTravelId) override { _timeTravelId = timeTravelId; }
    void UseTimeTravel(const std::string& id) override
    {
        _timeTravelsSystem->Use(id, nullptr);
        // Closes as soon as `Use` returns, without looking at any outcome.
        OnCloseButtonClicked();
    }

protected:
    std::unique_ptr<TimeTravelUseMenuModel> CreateModel() override
    {
        // The length of the leap as readable text, which the name below takes as its one argument.
        const std::string time = _times->ToShortReadableTime(_timeTravelsSystem->GetTimeAmount(_timeTravelId),
                                                             2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
        // The id serves three ends: it is the key of the name in the sheet "SHOP", it picks icon
        // and money text, and it travels in the model to come back with the click.
        return std::make_unique<TimeTravelUseMenuModel>(
            TimeTravelUseMenuModel{_timeTravelId, _localization->Format(_timeTravelId, "SHOP", {time}),
                                   _timeTravelsUIService->GetTimeTravelIcon(_timeTravelId),
                                   _timeTravelsUIService->GetTimeTravelMoneyText(_timeTravelId)});
    }

private:
    Localization* _localization = nullptr;
    TimeFormatter* _times = nullptr;
    ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    ITimeTravelsUIService* _timeTravelsUIService = nullptr;
    // Empty until `SetData`.
    std::string _timeTravelId;
};

} // namespace

// Both classes are local to this unit, so content files can name them only through this
// registration.
void AddTimeTravelsTypes(Types& types)
{
    types.Add<TimeTravelUseMenuController, TimeTravelUseMenuView>();
}

} // namespace Velmora::TimeTravels
