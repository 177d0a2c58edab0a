/*
 * Registers the dialog with the container and its component classes with the type list. The
 * services are bound for the module, the popup by an installer in the scene, which finds it among
 * the objects below its own.
 */
#include "tutorial/dialog/DialogInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "tutorial/dialog/DialogBoxes.h"
#include "tutorial/dialog/DialogCharacters.h"
#include "tutorial/dialog/DialogExtraImage.h"
#include "tutorial/dialog/DialogModelService.h"
#include "tutorial/dialog/DialogPopup.h"
#include "tutorial/dialog/DialogService.h"

namespace Velmora::Dialog {

namespace {

/// Binds the scene's own dialog, which stands below it.
class DialogDomainInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        // Inactive objects are searched too, because the popup switches its own object off while
        // hidden. The result is used at once, so a popup has to stand below.
        container.Instance<DialogPopup, IDialogPopup>(*Object().GetBelow<DialogPopup>(Include::Inactive));
    }
};

} // namespace

void DialogModuleInstaller::InstallBindings(Container& container)
{
    container.Single<DialogService, IDialogService>();
    // One for all, so that SAY finds what CHARACTER has stored.
    container.Single<DialogModelService>();
}

void AddDialogTypes(Types& types)
{
    types.Add<DefaultDialogAnimation, DialogDomainInstaller, DialogMessageWidget, DialogPopup,
              DialogPopupExtraImageContent, DialogTitleWidget>();
    types.Add<DialogCharacter2D, DialogCharacter3D, DialogCharacterDisplayer, DialogCharacterWidget,
              DialogPopupCharactersContent>();
}

} // namespace Velmora::Dialog
