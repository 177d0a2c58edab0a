/*
 * Tests the repositories that download a bundle, check it against the announced hash and hand out
 * its assets. The fixture binds them in a container of its own below the engine's and points the
 * shared config at a local test line, whose answers each test lines up beforehand. Fetch then
 * drives one download to its end; success shows in arrived, failure in error. What was downloaded
 * is kept in the data folder, so a second repository with the same hash needs no request.
 */
#include "data/bundles/BundleRepositories.h"
#include "engine/base/Compression.h"
#include "engine/base/Crypto.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/WorldTypes.h"
#include "support/BadLine.h"
#include "support/EngineTest.h"
#include "support/TemporaryFolder.h"

namespace Velmora {
namespace {

class BundleRepositoriesTest : public EngineTest {
protected:
    BundleRepositoriesTest()
    {
        GetEngine().GetTypes().Add<Host>();
        AddWorldTypes(GetEngine().GetTypes());
        Open(R"({ "Host": {} })");
        container.Instance(dataFolder, "DataFolder");
        BindBundles(container);
        bundles = &container.Get<BundleRepositories>();
        config.component = GetEngine().GetScenes().FindAny<Host>();
        config.url = line.Address() + "bundle";
        // Keeps only the latest message, so a test has to check error before its next Fetch.
        config.taskOnError = [this](const std::exception& exception) { error = exception.what(); };
    }
    struct Host : Component {};

    /// A content folder, packed by the usual tool.
    std::string Pack()
    {
        Write("bundle/lamps/lamp.jsonc", R"({ "SpriteRenderer": {} })");
        Write("bundle/box.jsonc", R"({ "name": "box" })");
        Write("bundle/note.txt", "hello");
        const std::string archive = (folder.Path() / "bundle.tar").string();
        const std::string source = (Folder() / "bundle").string();
        EXPECT_EQ(std::system(fmt::format("tar -cf '{}' -C '{}' .", archive, source).c_str()), 0);
        return *ReadFile(archive);
    }
    // Needs a name that has no repository yet, for otherwise the creation answers null and the
    // next line would dereference it. The config is shared: hash, crc and address stay as the test
    // last set them.
    BundleRepository* Fetch(const std::string& name)
    {
        config.bundleName = name;
        BundleRepository* bundle = bundles->CreateNewBundleRepositoryWithConfig(config);
        // The task belongs to this call and ends with it, so the loop below has to see the
        // download through before returning.
        const std::unique_ptr<MicroTask> task = bundle->InitializeRepositoryTask();
        task->Then([this] { ++arrived; }).Run();
        Web& web = GetEngine().GetContainer().Get<Web>();
        while (web.IsBusy()) {
            web.WaitForAnswers();
            Frames(1);
        }
        // One more frame for what is left to do when the web is no longer busy, or when it never
        // was, as with a bundle already on the device.
        Frames(1);
        return bundle;
    }

    TemporaryFolder folder;
    std::filesystem::path dataFolder = folder.Path() / "data";
    BadLine line{0};
    Container container{&GetEngine().GetContainer()};
    BundleRepositories* bundles = nullptr;
    RepositoryConfig config;
    std::string error;
    int arrived = 0;
};

TEST_F(BundleRepositoriesTest, ABundleIsFetchedOnceAndHandsOutWhatLiesInIt)
{
    const std::string archive = Pack();
    config.hash = Md5Hex(archive);
    config.crc = Crc32(archive);
    line.Answer(archive);
    Fetch("A");
    EXPECT_EQ(error, "");
    EXPECT_TRUE(bundles->IsRepositoryInitializated("A"));
    // The config still carries the name A from the Fetch above, so this is a second request for a
    // name in use.
    EXPECT_EQ(bundles->CreateNewBundleRepositoryWithConfig(config), nullptr) << "the first one stays";
    EXPECT_EQ(bundles->GetResourceFromBundle("A", "box")->Name(), "box");
    // Assets go by file name without folder or ending: note.txt is note, and the lamp in its
    // subfolder is the one object with a SpriteRenderer.
    EXPECT_EQ(bundles->GetResourceFromBundle<TextAsset>("A", "note")->text, "hello");
    EXPECT_EQ(bundles->GetResourcesFromBundleWithComponent<SpriteRenderer>("A").size(), 1u);
    // Another name but the same hash, so the file kept for A serves B as well and the line still
    // counts one request.
    Fetch("B");
    EXPECT_TRUE(bundles->IsRepositoryInitializated("B")) << "from the data folder";
    EXPECT_EQ(line.Requests(), 1);
    EXPECT_EQ(arrived, 2);
    EXPECT_EQ(bundles->GetBundleProgress("B"), 0);
    bundles->FreeBundlesResources();
    // The assets are gone but the repository is not: A can still be unloaded, once.
    EXPECT_EQ(bundles->GetResourceFromBundle("A", "box"), nullptr);
    EXPECT_TRUE(bundles->UnloadRepository("A"));
    EXPECT_FALSE(bundles->UnloadRepository("A"));
}

TEST_F(BundleRepositoriesTest, WhatIsNotTheAnnouncedBundleIsRefused)
{
    const std::string archive = Pack();
    config.hash = Md5Hex(archive);
    // The answers are used up in this order: four bytes too many for A, then a 404 for B. None is
    // lined up for C.
    line.Answer(archive + "more");
    line.Answer("gone", 404);
    EXPECT_FALSE(Fetch("A")->Initialized());
    EXPECT_EQ(error,
              "WWW download had an error:it is not the bundle that was announced (url:" + config.url + ")");
    EXPECT_FALSE(Fetch("B")->Initialized());
    EXPECT_EQ(error,
              "WWW download had an error:the server answered with status 404 (url:" + config.url + ")");
    // A hash that reads like a path is refused as well. The checks below hold for all three: no
    // task arrived, and no Bundles folder was made.
    config.hash = "../Save";
    EXPECT_FALSE(Fetch("C")->Initialized());
    EXPECT_EQ(arrived, 0);
    EXPECT_TRUE(bundles->GetResourcesFromBundleWithComponent<SpriteRenderer>("A").empty());
    EXPECT_FALSE(std::filesystem::exists(dataFolder / "Bundles"));
}

} // namespace
} // namespace Velmora
