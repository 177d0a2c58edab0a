#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/JsonObject.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

/// Lets a player begin without lessons, which would refuse whatever they don't ask for. To be called before
/// the first frame; a save that tells of lessons stays as it is, and so does one that can't be read.
inline void SkipLessons(Engine& engine, const std::filesystem::path& dataFolder)
{
    const std::filesystem::path file = dataFolder / "Save" / "LocalSave.json";
    JsonObject save;
    save.Set("timestamp", engine.GetClock().UtcSeconds());
    try {
        if (const auto text = ReadFile(file)) {
            save = JsonObject::Parse(*text);
        }
    } catch (const std::exception&) {
        return;
    }
    if (save.Has("tutorials")) {
        return;
    }
    std::vector<std::string> done;
    const SceneObject* lessons = engine.GetAssets().LoadTemplate("tutorials");
    for (std::size_t i = 0; i < lessons->ChildCount(); ++i) {
        done.push_back(lessons->Child(i).Name());
    }
    JsonObject tutorials;
    tutorials.Set("completedTutorials", done);
    save.SetJson("tutorials", tutorials.Text());
    WriteFile(file, save.Text());
}

} // namespace Velmora
