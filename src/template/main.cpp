#include <cstdio>
#include <exception>
#include <string_view>

#include "template/selfcheck/DoTests.h"

int main(int count, char** arguments)
{
    try {
        if (count == 2 && std::string_view(arguments[1]) == "check") {
            return Velmora::Rules::DoTests(VELMORA_RULES_FIXTURES) ? 0 : 1;
        }
        std::fprintf(stderr, "velmora-rules check\n");
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
    }
    return 2;
}
