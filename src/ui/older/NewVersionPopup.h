#pragma once

#include "ui/older/Popup.h"

namespace Velmora {
class GameSettings;
}

namespace Velmora::Older {

class ButtonBase;

/// Sends players whose game is too old for the server to the store.
class NewVersionPopup : public Popup {
public:
    void OnDownloadButtonClicked();
    /// Without the new version there is nothing to go back to.
    void OnAndroidBackButtonClicked() override {}

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;

private:
    Ref<ButtonBase> downloadButton;
    GameSettings* _gameSettings = nullptr;
    Device* _device = nullptr;
};

} // namespace Velmora::Older
