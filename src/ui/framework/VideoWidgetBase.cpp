/*
 * Chooses the look of the video button from the model's two answers and hands the button's clicks
 * to the listener.
 */
#include "ui/framework/VideoWidgetBase.h"

#include "ui/framework/BaseButton.h"

namespace Velmora::UI {

EnumNames NamesOf(eVideoWidgetBaseStates)
{
    static constexpr EnumName names[] = {{"ADS", 0}, {"NO_ADS", 1}, {"LOADING", 2}};
    return names;
}

void VideoWidgetBaseState::Describe(Fields& fields)
{
    fields.Required("_state", _state)("_button", _button);
}

void VideoWidgetBaseState::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_button, &BaseButton::onClick, {_listener, &IVideoWidgetEventsListener::OnWatchVideoButtonClicked});
}

eVideoWidgetBaseStates VideoWidgetBase::GetCurrentState() const
{
    // Asked first, so it wins: without ads the result is NO_ADS even while a video is available.
    if (_model->HasNoAds()) {
        return eVideoWidgetBaseStates::NO_ADS;
    }
    return _model->IsVideoAvailable() ? eVideoWidgetBaseStates::ADS : eVideoWidgetBaseStates::LOADING;
}

} // namespace Velmora::UI
