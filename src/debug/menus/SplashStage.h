#pragma once

#include "engine/scene/Component.h"

namespace Velmora::Older {
class LoginErrorPopup;
class Popup;
} // namespace Velmora::Older
namespace Velmora::Splash {
class SplashScreen;
}

namespace Velmora::MenuStage {

/// Shows what the player sees of a start, well or not: "call Start LoginError".
class SplashStage : public Component {
public:
    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;

private:
    void Splash();
    void LoginError();
    void NewVersion();
    void ProgressNotLoaded();
    void Close();
    void Open(Older::Popup& popup);

    Ref<Splash::SplashScreen> _splashScreen;
    Ref<Older::LoginErrorPopup> _errorPopup;
    Ref<Older::Popup> _newVersionPopup;
    Ref<Older::Popup> _progressNotLoadedPopup;
    Ref<Older::Popup> _opened;
};

} // namespace Velmora::MenuStage
