#pragma once

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

/// Lets a player begin without lessons, which would refuse whatever they don't ask for: a new one, or one
/// whose save a test has written. To be called before the first frame; who has played already goes on as they
/// are.
inline void SkipLessons(Engine& engine, const std::filesystem::path& dataFolder)
{
    const std::filesystem::path file = dataFolder / "Save" / "LocalSave.json";
    std::string progress = fmt::format("{{ \"timestamp\": {} }}", engine.GetClock().UtcSeconds());
    if (std::filesystem::exists(file)) {
        std::ifstream saved(file);
        progress.assign(std::istreambuf_iterator<char>(saved), {});
    } else if (std::filesystem::exists(file.parent_path())) {
        return;
    }
    if (!progress.starts_with('{') || progress.find("\"tutorials\"") != progress.npos) {
        return;
    }
    std::string lessons;
    const SceneObject* all = engine.GetAssets().LoadTemplate("tutorials");
    for (std::size_t i = 0; i < all->ChildCount(); ++i) {
        lessons += fmt::format("{}\"{}\"", i == 0 ? "" : ", ", all->Child(i).Name());
    }
    progress.insert(1, fmt::format(R"("tutorials": {{ "completedTutorials": [{}] }}, )", lessons));
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << progress;
}

} // namespace Velmora
