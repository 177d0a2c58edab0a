#include <cstdio>
#include <exception>

#include "app/Game.h"

int main(int count, char** arguments)
{
    try {
        return Velmora::RunGame(Velmora::CommandLine::Parse({arguments + 1, arguments + count}));
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 2;
    }
}
