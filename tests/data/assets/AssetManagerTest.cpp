/*
 * Tests how assets are found by name in a running engine: pictures listed in an atlas come first,
 * and a bundle that has been loaded goes before what was shipped. Each test writes its files and
 * then calls Provider, which registers types and bindings, opens a scene with the installer in it
 * and hands back the provider to ask. The second test also runs the loading task by hand and
 * counts how often an asset can be given back.
 */
#include "data/DIGameDataInstaller.h"
#include "data/assets/AssetProviderPorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Crypto.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/scene/Operations.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiTypes.h"
#include "kernel/messaging/MessageBus.h"
#include "kernel/tasks/LoadingEvents.h"
#include "support/EngineTest.h"
#include "support/FakeAnalytics.h"

namespace Velmora {
namespace {

class AssetManagerTest : public EngineTest {
protected:
    AssetManagerTest() { UseAssets(); }
    // The body of a destructor runs before the members go, so the engine closes while the bound
    // _analytics still exists.
    ~AssetManagerTest() override { CloseEngine(); }

    // Call it after the files of the test are written. The bindings and the data folder are set
    // before the scene with the installer opens, and the provider is asked for only afterwards.
    IAssetProvider& Provider()
    {
        AddUiTypes(GetEngine().GetTypes());
        AddDataTypes(GetEngine().GetTypes());
        Container& container = GetEngine().GetContainer();
        container.Instance<FakeAnalytics, Analytics::IAnalyticsProvider>(_analytics);
        container.Single<MessageBus, IMessageBus>();
        container.Get<std::filesystem::path>("DataFolder") = Folder() / "data";
        Open(R"({ "DIGameDataInstaller": {} })");
        return container.Get<IAssetProvider>();
    }

private:
    FakeAnalytics _analytics;
};

TEST_F(AssetManagerTest, ThingsThatTablesNameAreLookedUpInTheAtlasesFirst)
{
    Write("hut.jsonc", "{}");
    Write("first.jsonc", R"({ "Atlas": { "spritesData": [{ "name": "coin", "sprite": "icon_money" }] } })");
    Write("SpriteAtlas.jsonc", R"({ "Atlas": { "spritesData": [
        { "name": "coin", "sprite": "icon_gem" }, { "name": "gem", "sprite": "icon_gem" }, { "name": "hut", "sprite": "icon_gem" } ] } })");
    Write("Settings/CustomAtlasSettings.jsonc",
          R"({ "CustomAtlasSettings": { "BuildAtlases": ["first"] } })");
    IAssetProvider& provider = Provider();
    // One case for each place: coin is in both atlases and the one named in BuildAtlases wins, gem
    // is only in SpriteAtlas, and icon_shop is in neither and is found under its own name.
    for (const auto& [name, picture] :
         {std::pair("coin", "icon_money"), {"gem", "icon_gem"}, {"icon_shop", "icon_shop"}}) {
        EXPECT_EQ(provider.ProvideResourceByName<Sprite>(name)->name, picture) << name;
    }
    EXPECT_EQ(provider.ProvideResourceByName<Sprite>("none"), nullptr);
    EXPECT_EQ(provider.ProvideResourceByName<SceneObject>("hut"), nullptr)
        << "hidden by the picture of its name";
    EXPECT_EQ(provider.ProvideResourceByName<SceneObject>("none"), nullptr);
    EXPECT_FALSE(provider.UnloadResource("coin"));
    // This port knows the entries of SpriteAtlas alone: coin is icon_gem here, not the icon_money
    // of the first atlas, and a sprite outside the atlas is not found.
    const auto& atlas = GetEngine().GetContainer().Get<IProvideFromAtlas>();
    EXPECT_EQ(atlas.ProvideSpriteFromAtlasByName("coin")->name, "icon_gem");
    EXPECT_EQ(atlas.ProvideSpriteFromAtlasByName("icon_shop"), nullptr);
}

TEST_F(AssetManagerTest, AFetchedBundleGoesFirstAndStaysOpenAsLongAsOneOfItsAssetsIsInUse)
{
    const std::string bundle = "Bundles/Build/Android/lamps_android";
    Write("SpriteAtlas.jsonc", R"({ "Atlas": {} })");
    Write("lamp.jsonc", R"({ "name": "shipped" })");
    Write("new/hall/lamp.jsonc", R"({ "name": "fetched" })");
    Write(bundle, "");
    ASSERT_EQ(
        std::system(fmt::format("tar -cf '{0}/{1}' -C '{0}/new' hall", Folder().string(), bundle).c_str()),
        0);
    // The fetched lamp must now exist only inside the archive, or a loose file could answer for
    // the bundle.
    std::filesystem::remove_all(Folder() / "new");
    IAssetProvider& provider = Provider();
    const auto lamp = [&](CleanType cleanType = CleanType::ON_EXIT_SCENE) {
        return provider.ProvideResourceByName<SceneObject>("Lamp", false, cleanType)->Name();
    };
    auto& tables = GetEngine().GetContainer().Get<GameData::OstGameStaticModel>();
    GameData::BundleModel& record = tables.bundles.Make("lamps_android");
    record.name = "lamps_android";
    record.url = "local";
    record.hash = "old";
    tables.bundles.Make("lamps_ios").name = "not for this platform";
    Open(R"({ "name": "Words", "Label": { "text": "Loading" } },
             { "name": "Loader", "TaskLoadBundles": { "downloadingText": "Words" } })");
    // Plays the part of whoever collects loading tasks: the component offers its operation, which
    // is then called on the spot. The label afterwards holds the last text the task showed.
    const auto load = [&] {
        Operations operations("LoadBundles");
        GetEngine().GetScenes().Find("Loader")->Components().front()->Offer(operations);
        operations.Found()();
        return Find<Label>("Words").Text();
    };
    EXPECT_EQ(load(), "Error it is not the bundle that was announced");
    EXPECT_EQ(provider.ProvideResourceByName<SceneObject>("lamp")->Name(), "shipped");
    // The announced hash now fits the file, so the same task that was just refused goes through.
    record.hash = Md5Hex(*ReadFile(Folder() / bundle));
    load();
    EXPECT_EQ(lamp(), "fetched");
    // The second use of the same asset. Two uses need two returns, by either spelling of the name,
    // and the third return finds nothing.
    lamp();
    EXPECT_TRUE(provider.UnloadResource("lamp"));
    EXPECT_TRUE(provider.UnloadResource("Lamp(Clone)"));
    EXPECT_FALSE(provider.UnloadResource("lamp")) << "the bundle is closed";
    auto& bus = GetEngine().GetContainer().Get<IMessageBus>();
    lamp();
    // Two uses again, but of different kinds: leaving the scene gives back the ON_EXIT_SCENE one,
    // and the MANUAL one stays until the single return below.
    lamp(CleanType::MANUAL);
    bus.Notify(ExitSceneEvent());
    EXPECT_TRUE(provider.UnloadResource("lamp"));
    EXPECT_FALSE(provider.UnloadResource("lamp"));
}

} // namespace
} // namespace Velmora
