/*
 * Turns the program's arguments into a CommandLine, or throws a text that says which one is wrong.
 * Parse goes through them once from left to right, so a later argument overwrites an earlier one
 * of the same name. What depends on several arguments together is settled after the loop.
 */
#include "app/CommandLine.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdlib>
#include <stdexcept>

#include "engine/files/Files.h"

namespace Velmora {
namespace {

// Every part must be a whole number. "1080x1920" leaves position one past end, which only a
// complete reading does; "1080x" stops at end itself and is refused, as is a number too large for
// an int.
std::vector<int> Numbers(const std::string& text, char separator, std::size_t count)
{
    std::vector<int> numbers;
    const char* position = text.data();
    const char* end = position + text.size();
    while (position <= end) {
        int number = 0;
        const auto [next, error] = std::from_chars(position, end, number);
        if (error != std::errc() || (next != end && *next != separator)) {
            break;
        }
        numbers.push_back(number);
        position = next + 1;
    }
    if (numbers.size() != count || position != end + 1) {
        throw std::invalid_argument(
            fmt::format("\"{}\" is not {} numbers with {} between them", text, count, separator));
    }
    return numbers;
}

// An empty XDG_DATA_HOME counts as unset. Without HOME as well, the folder lies below the current
// one.
std::filesystem::path DefaultData(bool isDebugBuild)
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::filesystem::path(data)
                          : std::filesystem::path(home ? home : ".") / ".local/share") /
           (isDebugBuild ? "velmora-debug" : "velmora");
}

} // namespace

// The path is joined by the compiler, so VELMORA_CONTENT has to be a string literal. An unreadable
// file gives an empty text.
std::string CommandLine::Help()
{
    // A file, so that ./play shows it before anything is built.
    return ReadFile(VELMORA_CONTENT "/help.txt").value_or("");
}

CommandLine CommandLine::Parse(const std::vector<std::string>& arguments, bool isDebugBuild)
{
    CommandLine line;
    line.data = DefaultData(isDebugBuild);
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        // Moves i on to the value, so that the loop's own step then passes over it.
        const auto value = [&]() -> const std::string& {
            if (i + 1 == arguments.size()) {
                throw std::invalid_argument(name + " needs a value");
            }
            return arguments[++i];
        };
        // In the players' program this falls through to the last branch and is refused like an
        // unknown argument.
        if (name == "--debug" && isDebugBuild) {
            continue; // ./play has chosen this program by it
        } else if (name == "--headless") {
            line.isHeadless = true;
        } else if (name == "--help") {
            line.wantsHelp = true;
        } else if (name == "--check-content") {
            line.checksContent = true;
            line.isHeadless = true;
        } else if (name == "--tutorial-ids") {
            line.tutorialIds = value();
            line.checksContent = true;
            line.isHeadless = true;
        } else if (name == "--size") {
            const std::vector<int> size = Numbers(value(), 'x', 2);
            line.size = {size[0], size[1]};
        } else if (name == "--safe-area") {
            const std::vector<int> sides = Numbers(value(), ',', 4);
            line.safeArea = {static_cast<float>(sides[0]), static_cast<float>(sides[1]),
                             static_cast<float>(sides[2]), static_cast<float>(sides[3])};
        } else if (name == "--data") {
            line.data = value();
        } else if (name == "--seed") {
            line.seed = static_cast<std::uint64_t>(Numbers(value(), ',', 1)[0]);
        } else if (name == "--script") {
            line.script = value();
        } else if (name == "--server") {
            line.server = value();
            // Ends the address with exactly the slash it has or gets: "host" and "host/" both
            // become "host/".
            line.server += line.server.ends_with('/') ? "" : "/";
        } else if (name == "--scene") {
            line.scene = value();
        } else {
            throw std::invalid_argument(fmt::format("there is no argument {}\n{}", name, Help()));
        }
    }
    // Waits for the end of the loop because --size may come after --headless; a size that was
    // given stays.
    if (line.isHeadless && line.size == Vec2Int{}) {
        line.size = {1080, 1920};
    }
    return line;
}

} // namespace Velmora
