/*
 * Runs one deed named by the first argument and prints its result to standard output. Run accepts
 * a deed when the number of arguments fits it exactly, and throws the usage text otherwise.
 * Exceptions derived from std::exception end in main, which prints their text to standard error
 * and returns 1.
 */
#include <cstdio>
#include <exception>
#include <stdexcept>
#include <string>
#include <vector>

#include "template/selfcheck/DoTests.h"
#include "template/sheets/SheetParsers.h"

namespace {

constexpr const char* usage =
    R"(velmora-rules check                       whether the rules of buildings do what they should
velmora-rules gacha ADDRESS ID            prizes from a published spreadsheet, as JSON
velmora-rules sheet ADDRESS ID NUMBER     one of its sheets, as JSON
)";

bool Run(const std::vector<std::string>& arguments)
{
    using namespace Velmora;
    const std::string deed = arguments.empty() ? "" : arguments[0];
    if (deed == "check" && arguments.size() == 1) {
        return Rules::DoTests(VELMORA_RULES_FIXTURES);
    }
    if (deed == "gacha" && arguments.size() == 3) {
        Sheets::SheetFeed feed(arguments[1]);
        std::puts(Sheets::GachaParser::ParseExcelGachasStd(feed, arguments[2]).c_str());
        return true;
    }
    if (deed == "sheet" && arguments.size() == 4) {
        Sheets::SheetFeed feed(arguments[1]);
        // Text without a leading number throws here and ends in main's handler.
        const int sheet = std::stoi(arguments[3]);
        std::puts(Sheets::GenericParser::ParseSheetToString(feed, arguments[2], sheet).c_str());
        return true;
    }
    throw std::invalid_argument(usage);
}

} // namespace

int main(int count, char** arguments)
{
    try {
        // The program's own name is skipped; a check that returns false also gives 1.
        return Run({arguments + 1, arguments + count}) ? 0 : 1;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
