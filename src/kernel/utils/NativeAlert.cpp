/*
 * Writes a warning to the log where an alert would open. The ready-made alerts for a lost
 * connection and for quitting look up their texts and pass them to ShowAlert with one or two
 * buttons. Both overloads ignore their arguments, so a caller must not wait for an answer.
 */
#include "kernel/utils/NativeAlert.h"

#include "engine/base/Log.h"
#include "engine/scene/Localization.h"

namespace Velmora {

void NativeAlert::ShowAlert(std::string_view, std::string_view, std::string_view, const Answer&)
{
    Log::Warning("ShowAlert");
}

void NativeAlert::ShowAlert(std::string_view, std::string_view, std::string_view, std::string_view,
                            const Callback<void(bool)>&)
{
    Log::Warning("ShowAlert");
}

void NativeAlert::ShowDisconnectionAlert(const Localization& texts, const Answer& callback)
{
    ShowAlert(texts.Text("UI_DISCONNECTION_ALERT_TITLE"), texts.Text("UI_DISCONNECTION_ALERT_MESSAGE"),
              texts.Text("UI_DISCONNECTION_ALERT_RETRY_BUTTON"), callback);
}

void NativeAlert::ShowQuitAlert(const Localization& texts, const Callback<void(bool)>& callback)
{
    ShowAlert(texts.Text("UI_QUIT_ALERT_TITLE"), texts.Text("UI_QUIT_ALERT_MESSAGE"),
              texts.Text("UI_QUIT_ALERT_POSITIVE_BUTTON"), texts.Text("UI_QUIT_ALERT_NEGATIVE_BUTTON"),
              callback);
}

} // namespace Velmora
