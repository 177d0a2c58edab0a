#pragma once

#include <filesystem>

#include "ui/older/Popup.h"

namespace Velmora {
class Label;
class Localization;
} // namespace Velmora

namespace Velmora::Older {

/// Tells the player why there is no way into the game.
class LoginErrorPopup : public Popup {
public:
    /// One of `Server::ErrorCodes`.
    void SetData(int errorCode);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    Ref<Label> errorTitleLabel;
    Ref<Label> errorCodeLabel;
    Ref<Label> errorMessageLabel;
    Localization* _localization = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
};

} // namespace Velmora::Older
