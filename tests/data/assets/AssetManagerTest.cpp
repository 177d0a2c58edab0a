#include "data/DIGameDataInstaller.h"
#include "data/assets/AssetProviderPorts.h"
#include "engine/drawing/Sprite.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

TEST_F(EngineTest, ThingsThatTablesNameAreLookedUpInTheAtlasesFirst)
{
    UseAssets();
    Write("hut.jsonc", "{}");
    Write("first.jsonc", R"({ "Atlas": { "spritesData": [{ "name": "coin", "sprite": "icon_money" }] } })");
    Write("SpriteAtlas.jsonc", R"({ "Atlas": { "spritesData": [
        { "name": "coin", "sprite": "icon_gem" }, { "name": "gem", "sprite": "icon_gem" }, { "name": "hut", "sprite": "icon_gem" } ] } })");
    Write("Settings/CustomAtlasSettings.jsonc",
          R"({ "CustomAtlasSettings": { "BuildAtlases": ["first"] } })");
    AddDataTypes(GetEngine().GetTypes());
    Open(R"({ "DIGameDataInstaller": {} })");
    auto& provider = GetEngine().GetContainer().Get<IAssetProvider>();
    for (const auto& [name, picture] :
         {std::pair("coin", "icon_money"), {"gem", "icon_gem"}, {"icon_shop", "icon_shop"}}) {
        EXPECT_EQ(provider.ProvideResourceByName<Sprite>(name)->name, picture) << name;
    }
    EXPECT_EQ(provider.ProvideResourceByName<Sprite>("none"), nullptr);
    EXPECT_EQ(provider.ProvideResourceByName<SceneObject>("hut"), nullptr)
        << "hidden by the picture of its name";
    EXPECT_EQ(provider.ProvideResourceByName<SceneObject>("none"), nullptr);
}

} // namespace
} // namespace Velmora
