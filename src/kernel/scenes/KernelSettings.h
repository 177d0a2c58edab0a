#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/files/Asset.h"

namespace Velmora {

class SceneController;
class Scenes;

enum class LANGUAGE_CODE { DISABLED, ES, EN, DE, PT, RU, IT, FR, ZH, ZH_TW, JA };
EnumNames NamesOf(LANGUAGE_CODE);

enum class LOAD_TYPE { SYNC, ADDITIVE_SYNC, ASYNC, ADDITIVE_ASYNC };
EnumNames NamesOf(LOAD_TYPE);

/// A scene that the kernel can enter.
struct SceneModel {
    void Describe(Fields& fields);

    bool IsAsync() const { return loadType >= LOAD_TYPE::ASYNC; }
    bool IsAdditive() const
    {
        return loadType == LOAD_TYPE::ADDITIVE_SYNC || loadType == LOAD_TYPE::ADDITIVE_ASYNC;
    }
    /// Looked up at each call; none while the scene is not open or when it has none.
    SceneController* FindController(const Scenes& scenes) const;

    std::string sceneName;
    int id = 0;
    /// The object with the scene's controller. Empty for a scene that is only loaded beside the main one.
    std::string sceneControllerName;
    LOAD_TYPE loadType = LOAD_TYPE::ASYNC;
    /// How far the running load is, 0 to 1.
    float loadProgress = 0;
};

/// The scenes that the game knows, and how long it may be left alone.
class KernelSettings : public Asset {
public:
    void Describe(Fields& fields) override;

    SceneModel* GetSceneById(int id);
    SceneModel* GetSceneByName(std::string_view sceneName);
    /// 0 also when there is none.
    int GetSceneIndexById(int id);

    std::vector<SceneModel> scenes;
    /// The scene that the boot starts in. Its enter tasks are run by the boot, not by a change of scene.
    int initialSceneId = 0;
    /// The scene that the boot leads to once the player is logged in, and that a restart leaves.
    int gameSceneId = 1;
    /// Seconds in the background after which the game restarts when it comes back.
    float maxMinimizedDuration = 60;
    float maxInactivityDuration = 60;
    bool blockCallOnInvalidSession = true;
    /// For debug builds.
    LANGUAGE_CODE forcedLanguage = LANGUAGE_CODE::DISABLED;
};

} // namespace Velmora
