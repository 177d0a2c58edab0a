#include "tutorial/dialog/DialogInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Types.h"
#include "tutorial/dialog/DialogBoxes.h"
#include "tutorial/dialog/DialogCharacters.h"
#include "tutorial/dialog/DialogExtraImage.h"
#include "tutorial/dialog/DialogModelService.h"
#include "tutorial/dialog/DialogPopup.h"
#include "tutorial/dialog/DialogService.h"

namespace Velmora::Dialog {

void DialogModuleInstaller::InstallBindings(Container& container, const Scene& scene)
{
    DialogPopup* popup = nullptr;
    for (std::size_t i = 0; i < scene.RootCount() && !popup; ++i) {
        popup = scene.Root(i).GetBelow<DialogPopup>(Include::Inactive);
    }
    if (popup) {
        container.Instance<DialogPopup, IDialogPopup>(*popup);
    }
    container.Single<DialogService, IDialogService>();
    container.Single<DialogModelService>();
}

void AddDialogTypes(Types& types)
{
    types.Add<DefaultDialogAnimation, DialogMessageWidget, DialogPopup, DialogPopupExtraImageContent,
              DialogTitleWidget>();
    types.Add<DialogCharacter2D, DialogCharacter3D, DialogCharacterDisplayer, DialogCharacterWidget,
              DialogPopupCharactersContent>();
}

} // namespace Velmora::Dialog
