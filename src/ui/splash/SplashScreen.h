#pragma once

#include "ui/older/LoadingScreen.h"

namespace Velmora {
class Device;
class Label;
class Localization;
class Random;
} // namespace Velmora
namespace Velmora::Server {
class UserModel;
}

namespace Velmora::Splash {

/// What the player sees from the first frame on until the building stands: how far it is, and a tip to pass
/// the time.
class SplashScreen : public Older::LoadingScreen {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    /// The first picture is a whole one already, though nobody is logged in yet.
    void OnCreated() override { Initialize(); }
    void OnUpdate(float deltaTime) override;

private:
    void InitializeInternal() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;
    void ShowInstantlyInternal() override;
    void HideInstantlyInternal() override;
    /// The change of tips would bring the tip back.
    void PreHide() override { _tipChange->Complete(); }
    void SetLoadingText();
    void SetRandomTip();
    void ChangeTip();

    Ref<CanvasGroup> progressBarArea;
    Ref<CanvasGroup> tipArea;
    Ref<CanvasGroup> versionArea;
    Ref<Label> downloadingText;
    Ref<Label> versionLabel;
    Ref<Label> userIdLabel;
    Ref<Label> tipLabel;
    int tipsCount = 18;
    float secondsBetweenTips = 5;

    Device* _device = nullptr;
    Localization* _localization = nullptr;
    Random* _random = nullptr;
    Server::UserModel* userModel = nullptr;
    float _secondsSinceLastTip = 0;
    SequenceSlot _tipChange;
};

} // namespace Velmora::Splash
