#include <cstdio>
#include <exception>

#include "app/Game.h"

int main(int count, char** arguments)
{
    try {
        const auto line = Velmora::CommandLine::Parse({arguments + 1, arguments + count});
        if (line.wantsHelp) {
            std::fputs(Velmora::CommandLine::Help(), stdout);
            return 0;
        }
        return line.checksContent ? Velmora::CheckContent(line) : Velmora::RunGame(line);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 2;
    }
}
