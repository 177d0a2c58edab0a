#include "data/bundles/BundleRepositories.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/WorldTypes.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

/// Hands out a folder that the test has written.
struct Folders : IBundleSource {
    void Download(const RepositoryConfig& config, OnBundle onBundle, OnError onError) override
    {
        if (config.url == "away") {
            onError("no net");
        } else {
            onBundle(std::make_unique<Assets>(types, std::vector<std::filesystem::path>{config.url}));
        }
    }
    float Progress(const std::string&) const override { return 0.5f; }
    explicit Folders(Types& given) : types(given) {}
    Types& types;
};

TEST_F(EngineTest, BundlesHandOutWhatLiesInThemOnceTheyHaveArrived)
{
    Write("bundle/lamp.jsonc", R"({ "SpriteRenderer": {} })");
    Write("bundle/box.jsonc", R"({ "name": "box" })");
    Write("bundle/note.txt", "hello");
    AddWorldTypes(GetEngine().GetTypes());
    Folders source(GetEngine().GetTypes());
    Container container(&GetEngine().GetContainer());
    container.Instance<Folders, IBundleSource>(source);
    const auto bundles = container.Make<BundleRepositories>();
    std::string error;
    RepositoryConfig config;
    config.bundleName = "B";
    config.url = "away";
    config.taskOnError = [&](const std::string& told) { error = told; };
    bundles->CreateNewBundleRepositoryWithConfig(config)->Download();
    EXPECT_EQ(error, "WWW download had an error:no net (url:away)");
    EXPECT_FALSE(bundles->IsRepositoryInitializated("B"));
    EXPECT_TRUE(bundles->GetResourcesFromBundleWithComponent<SpriteRenderer>("B").empty());
    EXPECT_EQ(bundles->CreateNewBundleRepositoryWithConfig(config), nullptr) << "the first one stays";
    EXPECT_TRUE(bundles->UnloadRepository("B"));
    EXPECT_FALSE(bundles->UnloadRepository("B"));

    config.url = Folder() / "bundle";
    bundles->CreateNewBundleRepositoryWithConfig(config)->Download();
    EXPECT_TRUE(bundles->IsRepositoryInitializated("B"));
    EXPECT_EQ(bundles->GetResourceFromBundle("B", "box")->Name(), "box");
    EXPECT_EQ(bundles->GetResourcesFromBundleWithComponent<SpriteRenderer>("B").size(), 1u);
    EXPECT_EQ(bundles->GetBundleProgress("B"), 0);
    bundles->FreeBundlesResources();
    EXPECT_EQ(bundles->GetResourceFromBundle("B", "box"), nullptr);
}

} // namespace
} // namespace Velmora
