#pragma once

#include <string_view>

#include "engine/base/Callback.h"

namespace Velmora {

class Localization;

/// The device's own alerts. No device here has any: each only says in the log that it was asked for, and
/// nobody is called back.
struct NativeAlert {
    using Answer = Callback<void()>;

    static void ShowAlert(std::string_view title, std::string_view message, std::string_view button,
                          const Answer& callback);
    static void ShowAlert(std::string_view title, std::string_view message, std::string_view acceptButton,
                          std::string_view cancelButton, const Callback<void(bool isAccepted)>& callback);
    static void ShowDisconnectionAlert(const Localization& texts, const Answer& callback);
    static void ShowQuitAlert(const Localization& texts, const Callback<void(bool isAccepted)>& callback);
};

} // namespace Velmora
