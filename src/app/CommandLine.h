#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Velmora {

/// What the game can be told when it is started.
struct CommandLine {
    bool isHeadless = false;
    bool checksContent = false;
    /// Where the names of all tutorials are written.
    std::filesystem::path tutorialIds;
    bool wantsHelp = false;
    /// Nothing takes the window's size.
    Vec2Int size;
    Insets safeArea;
    std::filesystem::path data;
    std::optional<std::uint64_t> seed;
    std::filesystem::path script;
    /// The address of a server that runs already; without one the game starts its own.
    std::string server;
    /// The scene to begin with.
    std::string scene = "Boot";

    /// Throws a text for the player when an argument makes no sense. The developers' program keeps its data
    /// apart: no player's progress is lost to a trial.
    static CommandLine Parse(const std::vector<std::string>& arguments, bool isDebugBuild);
    static std::string Help();
};

} // namespace Velmora
