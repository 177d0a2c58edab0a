#include "ui/older/LoginErrorPopup.h"

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/ui/Label.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Older {

void LoginErrorPopup::Describe(Fields& fields)
{
    Popup::Describe(fields);
    fields.Required("errorCodeLabel", errorCodeLabel).Required("errorMessageLabel", errorMessageLabel);
}

void LoginErrorPopup::Inject(Container& container)
{
    Popup::Inject(container);
    container.Fill(_localization);
}

void LoginErrorPopup::SetData(int errorCode)
{
    const bool isProxyError = errorCode == Server::ErrorCodes::ProxyError;
    errorMessageLabel->SetText(
        _localization->Text(isProxyError ? "UI_PROXY_ERROR" : "UI_LOGIN_ERROR_MESSAGE"));
    errorCodeLabel->SetText(
        _localization->Format("UI_LOGIN_ERROR_FORMAT", "UI", {std::to_string(errorCode)}));
}

} // namespace Velmora::Older
