#include "app/CommandLine.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdlib>
#include <stdexcept>

namespace Velmora {
namespace {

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

std::filesystem::path DefaultData(bool isDebugBuild)
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::filesystem::path(data)
                          : std::filesystem::path(home ? home : ".") / ".local/share") /
           (isDebugBuild ? "velmora-debug" : "velmora");
}

} // namespace

const char* CommandLine::Help()
{
    return R"(--debug                for ./play: the developers' program, with scenes, tools and progress of its own
--headless             no window and no sound; time runs as fast as the frames do
--size 1080x1920       the screen that the game sees, however large the window is
--safe-area 0,60,0,90  what notches cover: left, bottom, right, top
--data FOLDER          where the player's progress and settings lie
--seed N               the same chance each time
--script FILE          plays by itself: a line each such as "wait 2.5", "tap ShopButton", "tap 540 960",
                       "drag cell 0 3 cell 5 3" (or "press", "move", "lift"), "back", "pause 30", "picture shot.png", "quit";
                       "film NAME 2" takes 30 pictures a second of the next 2 seconds, whatever happens in them;
                       two numbers are pixels from the left and from the bottom
--server ADDRESS       plays with a server that runs already, such as http://127.0.0.1:8080/
--scene NAME           begins with another scene, after the login if it is one that the game enters
--check-content        lists every mistake in the content files instead of playing
)";
}

CommandLine CommandLine::Parse(const std::vector<std::string>& arguments, bool isDebugBuild)
{
    CommandLine line;
    line.data = DefaultData(isDebugBuild);
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        const auto value = [&]() -> const std::string& {
            if (i + 1 == arguments.size()) {
                throw std::invalid_argument(name + " needs a value");
            }
            return arguments[++i];
        };
        if (name == "--debug" && isDebugBuild) {
            continue; // ./play has chosen this program by it
        } else if (name == "--headless") {
            line.isHeadless = true;
        } else if (name == "--help") {
            line.wantsHelp = true;
        } else if (name == "--check-content") {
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
            line.server += line.server.ends_with('/') ? "" : "/";
        } else if (name == "--scene") {
            line.scene = value();
        } else {
            throw std::invalid_argument(fmt::format("there is no argument {}\n{}", name, Help()));
        }
    }
    if (line.isHeadless && line.size == Vec2Int{}) {
        line.size = {1080, 1920};
    }
    return line;
}

} // namespace Velmora
