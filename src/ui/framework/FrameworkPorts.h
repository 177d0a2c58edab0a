#pragma once

#include <string>

namespace Velmora::UI {

class BaseButton;

/// The sounds of buttons and menus.
struct ISoundService {
    virtual ~ISoundService() = default;
    virtual void Play(const std::string& soundName) = 0;
    virtual void PlayDefaultClick() = 0;
};

/// What the player may touch at the moment. One lock for all: who unlocks frees everything, also what others
/// had blocked.
struct IFilterInputService {
    virtual ~IFilterInputService() = default;
    virtual void Unlock() = 0;
    virtual void Lock() = 0;
    virtual bool IsFilterEnabled() const = 0;
    /// The name of the only object that takes touches; empty while there is no filter.
    virtual std::string GetClickableObject() const = 0;
    virtual bool IsBackButtonAllowed() const = 0;
    /// A lesson is about other things: the button of that name looks switched off.
    virtual bool IsHeldBackByLesson(const std::string& name) const = 0;
};

/// Hears of every click on a button.
struct IBaseButtonEventsEmitter {
    virtual ~IBaseButtonEventsEmitter() = default;
    virtual void OnBaseButtonClicked(BaseButton& baseButton) = 0;
};

} // namespace Velmora::UI
