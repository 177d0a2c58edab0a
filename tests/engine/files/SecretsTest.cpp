/*
 * Checks that named secrets are made on first use, kept in a private file and found again by later
 * Secrets objects. Each test makes several objects on one folder, so they can agree only through
 * what is on disk or in the environment.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "engine/files/Files.h"
#include "engine/files/Secrets.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

class SecretsTest : public ::testing::Test {
protected:
    TemporaryFolder _folder;
    const std::filesystem::path _file = _folder.Path() / "private" / "secrets.json";
};

TEST_F(SecretsTest, AreMadeOnceAndKeptForTheirOwnerAlone)
{
    // This object is gone at the end of the statement, so the one below has to find the key in the
    // file.
    const std::string key = Secrets(_folder.Path()).Get("save_key", 20);
    EXPECT_EQ(key.size(), 20u);
    Secrets secrets(_folder.Path());
    EXPECT_NE(secrets.Get("signing", 20), key);
    EXPECT_EQ(secrets.Get("save_key", 20), key);
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(_file).permissions(), perms::owner_read | perms::owner_write);
    EXPECT_EQ(std::filesystem::status(_file.parent_path()).permissions(), perms::owner_all);
}

TEST_F(SecretsTest, TheEnvironmentGoesBeforeTheFile)
{
    // The variable is a fixed prefix followed by the secret's name in capitals.
    setenv("VELMORA_SECRET_SAVE_KEY", "given", 1);
    EXPECT_EQ(Secrets(_folder.Path()).Get("save_key"), "given");
    // The environment belongs to the whole process and would reach into later tests.
    unsetenv("VELMORA_SECRET_SAVE_KEY");
    EXPECT_FALSE(std::filesystem::exists(_file)) << "what is given is not stored";
}

TEST_F(SecretsTest, ADamagedFileLosesNone)
{
    const std::string key = Secrets(_folder.Path()).Get("save_key");
    // The second round shows that recovering once does not use up the copy the key came from.
    for (int i = 0; i < 2; ++i) {
        WriteFile(_file, "{ \"save_key\": ");
        EXPECT_EQ(Secrets(_folder.Path()).Get("save_key"), key);
    }
}

TEST_F(SecretsTest, GameAndServerStartingTogetherAgree)
{
    std::string keys[4];
    std::thread threads[4];
    for (int i = 0; i < 4; ++i) {
        // The index is copied because the loop goes on changing it; each thread writes only its
        // own element, read after the join.
        threads[i] = std::thread([&, i] { keys[i] = Secrets(_folder.Path()).Get("signing"); });
    }
    for (std::thread& thread : threads) {
        thread.join();
    }
    EXPECT_EQ(std::count(std::begin(keys), std::end(keys), keys[0]), 4);
}

TEST_F(SecretsTest, ANewSecretThatCantBeKeptIsNotHandedOut)
{
    // A folder with the name of the new file stands in the way of writing.
    const std::filesystem::path obstacle = _file.string() + ".new";
    std::filesystem::create_directories(obstacle);
    Secrets secrets(_folder.Path());
    EXPECT_THROW(secrets.Get("save_key"), FileError);
    // The secret made in the failed attempt must not be remembered and handed out now.
    EXPECT_THROW(secrets.Get("save_key"), FileError);
    std::filesystem::remove(obstacle);
    EXPECT_EQ(secrets.Get("save_key"), Secrets(_folder.Path()).Get("save_key"));
}

} // namespace
} // namespace Velmora
