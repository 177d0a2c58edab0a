/*
 * Chooses the title and message for a failed login and shows them with the error code. `SetData`
 * starts from general texts, replaces them if a trial write to the data folder fails, and lets
 * certain error codes have the last word.
 */
#include "ui/older/LoginErrorPopup.h"

#include "engine/base/Container.h"
#include "engine/files/Files.h"
#include "engine/scene/Localization.h"
#include "engine/ui/Label.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Older {

void LoginErrorPopup::Describe(Fields& fields)
{
    Popup::Describe(fields);
    fields.Required("errorTitleLabel", errorTitleLabel).Required("errorMessageLabel", errorMessageLabel);
    fields.Required("errorCodeLabel", errorCodeLabel);
}

void LoginErrorPopup::Inject(Container& container)
{
    Popup::Inject(container);
    container.Fill(_localization);
    container.FillNamed("DataFolder", _dataFolder);
}

// Later choices win: if the device is full and the session moved to another device, the player
// reads only about the other device. The number is shown in every case.
void LoginErrorPopup::SetData(int errorCode)
{
    const char* title = "UI_LOGIN_ERROR";
    const char* message = "UI_LOGIN_ERROR_MESSAGE";
    try {
        // The game's own server needs the device as well, and would not even answer without.
        WriteFile(*_dataFolder / "room", "?", OldFile::Drop, Flush::Later);
        // Stands inside the `try` as well, so a file that can't be removed also counts as trouble
        // with saving.
        RemoveFile(*_dataFolder / "room");
    } catch (const FileError& error) {
        title = "UI_SAVE_TROUBLE";
        message = error.HasNoRoom() ? "UI_SAVE_NO_ROOM" : "UI_SAVE_REFUSED";
    }
    if (errorCode == Server::ErrorCodes::ProxyError) {
        message = "UI_PROXY_ERROR";
    } else if (errorCode == Server::ErrorCodes::ResultSessionAnotherDevice) {
        title = "UI_ANOTHER_DEVICE";
        message = "UI_ANOTHER_DEVICE_MESSAGE";
    }
    errorTitleLabel->SetText(_localization->Text(title));
    errorMessageLabel->SetText(_localization->Text(message));
    errorCodeLabel->SetText(
        _localization->Format("UI_LOGIN_ERROR_FORMAT", "UI", {std::to_string(errorCode)}));
}

} // namespace Velmora::Older
