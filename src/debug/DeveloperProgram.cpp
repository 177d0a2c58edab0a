/*
 * Describes the program variant for developers as a set of hooks: one registers the types of the
 * debug scenes, tools and cheats, the other checks the city and the cheats and passes each problem
 * to the caller's report function.
 */
#include "debug/DeveloperProgram.h"

#include "debug/cheats/CheatTypes.h"
#include "debug/city/City.h"
#include "debug/editor/EditorMenus.h"
#include "debug/gallery/GalleryTypes.h"
#include "debug/machines/MachinesTypes.h"
#include "debug/menus/MenuStageInstaller.h"
#include "debug/online/OnlinePage.h"
#include "debug/samples/Samples.h"

namespace Velmora {
namespace {

void AddDeveloperTypes(Types& types)
{
    Gallery::AddGalleryTypes(types);
    Machines::AddMachinesTypes(types);
    MenuStage::AddMenuStageTypes(types);
    Online::AddOnlineTypes(types);
    City::AddCityTypes(types);
    Samples::AddSamplesTypes(types);
    Tools::AddEditorTypes(types);
    Tools::AddEconomyCheats(types);
    Tools::AddKernelCheats(types);
    Tools::AddRewardCheats(types);
    Tools::AddWorldCheats(types);
}

void CheckContent(Assets& assets, const std::function<void(const std::string&)>& report)
{
    City::CheckCity(assets, report);
    Tools::CheckCheats(assets, report);
}

} // namespace

Program DeveloperProgram()
{
    // Only the addresses of the two functions are handed over; nothing is registered or checked
    // until the receiver of the Program calls them.
    return {.addTypes = &AddDeveloperTypes,
            .content = VELMORA_DEVELOPERS_CONTENT,
            .isDebugBuild = true,
            .checkContent = &CheckContent};
}

} // namespace Velmora
