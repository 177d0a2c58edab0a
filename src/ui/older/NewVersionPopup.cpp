/*
 * Opens the link URL_GOOGLE_PLAY from the game settings when the download button is clicked. The
 * button is bound through Describe, the settings and the device through Inject, so both must have
 * run before a click can be handled.
 */
#include "ui/older/NewVersionPopup.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "kernel/settings/GameSettings.h"
#include "ui/older/ButtonBase.h"

namespace Velmora::Older {

void NewVersionPopup::Describe(Fields& fields)
{
    Popup::Describe(fields);
    fields.Required("downloadButton", downloadButton);
}

void NewVersionPopup::Inject(Container& container)
{
    Popup::Inject(container);
    container.Fill(_gameSettings, _device);
}

void NewVersionPopup::InitializeInternal()
{
    downloadButton->Initialize();
}

void NewVersionPopup::DisposeInternal()
{
    downloadButton->Dispose();
}

void NewVersionPopup::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(downloadButton, &ButtonBase::onClick, {this, &NewVersionPopup::OnDownloadButtonClicked});
}

void NewVersionPopup::OnDownloadButtonClicked()
{
    _device->OpenLink(_gameSettings->URL_GOOGLE_PLAY);
}

} // namespace Velmora::Older
