/*
 * Describes the kernel's scene list and limits to the field system and looks scenes up in it.
 * Scenes are found by linear search, by id or by exact name, and the first match wins if there are
 * duplicates. The pointers returned point into the scenes vector, so they hold only as long as it
 * isn't resized or replaced; the kernel keeps such pointers between changes.
 */
#include "kernel/scenes/KernelSettings.h"

#include <algorithm>

#include "engine/files/Fields.h"
#include "engine/scene/Scenes.h"
#include "kernel/scenes/SceneController.h"

namespace Velmora {

EnumNames NamesOf(LANGUAGE_CODE)
{
    // The numbers have to follow the order of the enum in the header, where ZH_TW, for example, is
    // 9.
    static constexpr EnumName names[]{{"DISABLED", 0}, {"ES", 1},    {"EN", 2}, {"DE", 3},
                                      {"PT", 4},       {"RU", 5},    {"IT", 6}, {"FR", 7},
                                      {"ZH", 8},       {"ZH_TW", 9}, {"JA", 10}};
    return names;
}

EnumNames NamesOf(LOAD_TYPE)
{
    // The order matters beyond the names: IsAsync tests for ASYNC or above, so 2 and 3 load in the
    // background and 0 and 1 don't.
    static constexpr EnumName names[]{{"SYNC", 0}, {"ADDITIVE_SYNC", 1}, {"ASYNC", 2}, {"ADDITIVE_ASYNC", 3}};
    return names;
}

void SceneModel::Describe(Fields& fields)
{
    // loadProgress is left out, as it is state of a running load.
    fields("sceneName", sceneName)("id", id)("sceneControllerName", sceneControllerName);
    fields("loadType", loadType);
}

SceneController* SceneModel::FindController(const Scenes& scenes) const
{
    SceneObject* object = sceneControllerName.empty() ? nullptr : scenes.Find(sceneControllerName);
    return object ? object->Get<SceneController>() : nullptr;
}

void KernelSettings::Describe(Fields& fields)
{
    fields("scenes", scenes)("initialSceneId", initialSceneId)("gameSceneId", gameSceneId);
    fields("maxMinimizedDuration", maxMinimizedDuration)("maxInactivityDuration", maxInactivityDuration);
    fields("blockCallOnInvalidSession", blockCallOnInvalidSession)("forcedLanguage", forcedLanguage);
}

SceneModel* KernelSettings::GetSceneById(int id)
{
    const auto found =
        std::find_if(scenes.begin(), scenes.end(), [id](const SceneModel& scene) { return scene.id == id; });
    return found == scenes.end() ? nullptr : &*found;
}

SceneModel* KernelSettings::GetSceneByName(std::string_view sceneName)
{
    const auto found = std::find_if(scenes.begin(), scenes.end(), [sceneName](const SceneModel& scene) {
        return scene.sceneName == sceneName;
    });
    return found == scenes.end() ? nullptr : &*found;
}

int KernelSettings::GetSceneIndexById(int id)
{
    const SceneModel* scene = GetSceneById(id);
    // The distance from the first element is the index, so the third scene gives 2. An unknown id
    // gives 0, just like the first scene.
    return scene ? static_cast<int>(scene - scenes.data()) : 0;
}

} // namespace Velmora
