/*
 * Writes through the global Log while a LogFile exists, then reads the files back to check that a
 * second session keeps the first one's lines and that old lines are dropped in time.
 */
#include <gtest/gtest.h>

#include "engine/base/LogFile.h"
#include "engine/files/Files.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

TEST(LogFile, KeepsTheLatestLinesInLessThanFiveMegabytes)
{
    const TemporaryFolder folder;
    const QuietTerminal quiet;
    {
        const LogFile file(folder.Path());
        Log::Info("the very first");
    }
    const LogFile file(folder.Path());
    EXPECT_NE(ReadFile(folder.Path() / "log.txt")->find("the very first\n"), std::string::npos);
    const std::string much(45'000, 'x');
    for (int line = 0; line < 200; ++line) {
        Log::Warning("{} {}", line, much);
    }
    std::string kept;
    for (const char* name : {"log.old.txt", "log.txt"}) {
        kept += ReadFile(folder.Path() / name).value_or("");
    }
    EXPECT_LT(kept.size(), 5'000'000u);
    for (const int line : {130, 199}) {
        EXPECT_NE(kept.find(" warning " + std::to_string(line) + " x"), std::string::npos) << line;
    }
}

} // namespace
} // namespace Velmora
