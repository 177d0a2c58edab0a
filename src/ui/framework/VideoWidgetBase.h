#pragma once

#include "ui/framework/WidgetWithStates.h"

namespace Velmora::UI {

class BaseButton;

enum class eVideoWidgetBaseStates { ADS = 0, NO_ADS = 1, LOADING = 2 };
EnumNames NamesOf(eVideoWidgetBaseStates);

struct IVideoWidgetModel {
    virtual ~IVideoWidgetModel() = default;
    /// The player has bought the removal of adverts.
    virtual bool HasNoAds() const = 0;
    virtual bool IsVideoAvailable() const = 0;
};

struct IVideoWidgetEventsListener {
    virtual ~IVideoWidgetEventsListener() = default;
    virtual void OnWatchVideoButtonClicked() = 0;
};

/// One look of the button that offers a video.
class VideoWidgetBaseState
    : public StateWidget<eVideoWidgetBaseStates, const IVideoWidgetModel*, IVideoWidgetEventsListener> {
public:
    eVideoWidgetBaseStates State() const override { return _state; }

    void Describe(Fields& fields) override;

protected:
    void SubscribeToEventsInternal(Subscriptions& on) override;

private:
    eVideoWidgetBaseStates _state = eVideoWidgetBaseStates::ADS;
    /// None while there is nothing to watch.
    Ref<BaseButton> _button;
};

/// Offers a reward for watching a video. Who has bought the removal of adverts gets it without one.
class VideoWidgetBase : public WidgetWithStates<eVideoWidgetBaseStates, VideoWidgetBaseState,
                                                const IVideoWidgetModel*, IVideoWidgetEventsListener> {
protected:
    eVideoWidgetBaseStates GetCurrentState() const override;
};

} // namespace Velmora::UI
