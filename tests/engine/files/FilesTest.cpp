/*
 * Checks file writing, reading, recovery, name checks and folder locks against a real temporary
 * folder. Crashes are acted out in forked children that end partway through a write, after which
 * the parent reads what they left on disk. The recovery tests first build up a file and its kept
 * predecessor with OldFile::Keep, then look at which of the two ReadLastGood returns.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/files/FilesInternal.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

using Names = std::vector<std::string>;

bool IsGood(const std::string& bytes)
{
    return bytes.starts_with("good");
}

class FilesTest : public ::testing::Test {
protected:
    /// Does the work in a process of its own, which ends without any cleaning up.
    template <class Work>
    static void InDyingProcess(Work work)
    {
        const pid_t process = fork();
        if (process == 0) {
            // The child has its own copy of the fixture. Leaving through _exit runs no
            // destructors, so that copy of _folder is not torn down while the parent still needs
            // the folder.
            work();
            _exit(0);
        }
        int status = 0;
        // The parent may look at the files only once the child has ended.
        waitpid(process, &status, 0);
    }

    TemporaryFolder _folder;
    const std::filesystem::path _file = _folder.Path() / "deep" / "er" / "save";
};

TEST_F(FilesTest, ReadsWhatWasWrittenAndTellsMissingFromUnreadable)
{
    EXPECT_EQ(ReadFile(_file), std::nullopt);
    // Covers no bytes at all, a zero byte in the middle (the length 3 keeps it from ending the
    // text) and a large file.
    for (const std::string& bytes : {std::string(), std::string("a\0b", 3), std::string(300000, 'x')}) {
        WriteFile(_file, bytes);
        EXPECT_EQ(ReadFile(_file), bytes);
    }
    // A folder exists but can't be read as a file, so it must throw instead of counting as
    // missing.
    EXPECT_THROW(ReadFile(_file.parent_path()), FileError);
    EXPECT_EQ(std::filesystem::status(_file).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(FilesTest, ACrashAfterAnyStepLeavesTheOldFileOrTheNewOne)
{
    // Up to PreviousKept the file still holds "good 2"; from Replaced on it holds "good 3".
    const std::pair<WriteStep, std::string> cases[] = {
        {WriteStep::Written, "good 2"}, {WriteStep::PreviousKept, "good 2"}, {WriteStep::Replaced, "good 3"}};
    for (const auto& [lastStep, expected] : cases) {
        WriteFile(_file, "good 1", OldFile::Keep);
        WriteFile(_file, "good 2", OldFile::Keep);
        // Twice, because a crash must not spoil the next attempt either.
        for (int i = 0; i < 2; ++i) {
            InDyingProcess([&, last = lastStep] {
                WriteFileInSteps(_file, "good 3", OldFile::Keep, Flush::Now, [&](WriteStep step) {
                    if (step == last) {
                        _exit(0);
                    }
                });
            });
            EXPECT_EQ(ReadFile(_file), expected);
        }
        WriteFile(_file, "good 4", OldFile::Keep);
        EXPECT_EQ(ReadFile(_file), "good 4");
        WriteFile(_file, "bad", OldFile::Drop);
        // Writing "good 4" kept the crash's survivor as the previous file, and "bad" with Drop
        // replaced "good 4" without keeping it. So the previous file still holds the expected
        // text.
        EXPECT_EQ(ReadLastGood(_file, IsGood), expected);
        // Takes the previous file away too, so that the next case starts from nothing.
        RemoveFile(_file);
    }
}

TEST_F(FilesTest, ACrashOrAFullDiskInTheMiddleOfTheBytesLeavesTheOldFile)
{
    WriteFile(_file, "good 1", OldFile::Keep);
    // By default the signal for a file grown too large kills the process. Ignored, it lets the
    // write fail with an error, which arrives as a FileError.
    for (const auto onFullDisk : {SIG_DFL, SIG_IGN}) { // dies there, or is told so
        InDyingProcess([&] {
            std::signal(SIGXFSZ, onFullDisk);
            // The limit holds for the child alone; 5000 bytes run into it after 1000, while the
            // empty "told" still fits.
            const rlimit limit{1000, 1000};
            setrlimit(RLIMIT_FSIZE, &limit);
            try {
                WriteFile(_file, std::string(5000, 'x'), OldFile::Keep);
            } catch (const FileError&) {
                WriteFile(_file.parent_path() / "told", "");
            }
        });
        EXPECT_EQ(ReadFile(_file), "good 1");
    }
    // "told" proves that the second child caught the error, and no half-written file remains
    // beside "save".
    EXPECT_EQ(ListFiles(_file.parent_path()), (Names{"save", "told"}));
}

TEST_F(FilesTest, WhatMakesNoSenseIsSetAsideAndNeverOverwritten)
{
    WriteFile(_file, "good 1", OldFile::Keep);
    WriteFile(_file, "bad 2", OldFile::Keep);
    EXPECT_EQ(ReadLastGood(_file, IsGood), "good 1");
    EXPECT_EQ(ReadLastGood(_file, IsGood), "good 1") << "as long as nothing new is written";
    // "bad 2" was set aside by the first read, so there is no current file to keep and "good 1"
    // stays the previous one.
    WriteFile(_file, "bad 3", OldFile::Keep);
    // A check that throws counts as a refusal. Both files are refused and set aside, "bad 3" under
    // number 2 because number 1 is taken.
    EXPECT_EQ(ReadLastGood(_file, [](const std::string&) -> bool { throw std::runtime_error("no"); }),
              std::nullopt);
    EXPECT_EQ(ListFiles(_file.parent_path()),
              (Names{"save.previous.unreadable-1", "save.unreadable-1", "save.unreadable-2"}));
    EXPECT_EQ(ReadFile(_file.string() + ".unreadable-1"), "bad 2");
}

TEST_F(FilesTest, ARemovedFileDoesNotComeBack)
{
    WriteFile(_file, "good 1", OldFile::Keep);
    WriteFile(_file, "good 2", OldFile::Keep);
    RemoveFile(_file);
    // Removing what is already gone must do no harm.
    RemoveFile(_file);
    EXPECT_EQ(ReadLastGood(_file, IsGood), std::nullopt);
}

TEST(PathIn, RefusesNamesThatLeadOutOfTheFolder)
{
    for (const std::string name : {"picture.png", "ES_texts-12", ".hidden"}) {
        EXPECT_EQ(PathIn("/data", name), "/data/" + name);
    }
    // The last name is refused for its length alone.
    for (const std::string& name : {std::string(), std::string("."), std::string(".."), std::string("/etc"),
                                    std::string("../save"), std::string("a/b"), std::string("a\\b"),
                                    std::string("a\0b", 3), std::string("a\nb"), std::string(300, 'a')}) {
        EXPECT_EQ(PathIn("/data", name), std::nullopt) << name;
    }
}

TEST(Files, KeepAFolderForOneAtATime)
{
    const TemporaryFolder folder;
    {
        const FolderLock first(folder.Path() / "game", FolderLock::WhenTaken::GiveUp);
        EXPECT_TRUE(first.IsHeld());
        // The same process is refused as well while the first lock lives; leaving the block
        // releases it.
        EXPECT_FALSE(FolderLock(folder.Path() / "game", FolderLock::WhenTaken::GiveUp).IsHeld());
    }
    EXPECT_TRUE(FolderLock(folder.Path() / "game", FolderLock::WhenTaken::GiveUp).IsHeld());
}

} // namespace
} // namespace Velmora
