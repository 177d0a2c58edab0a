/*
 * Checks the pool that serves any template and files what it hands out under a user's id. Objects
 * come back in two ways: the user switches one off, which frees it at once, or calls Despawn,
 * which takes effect with the next frame. The fixture binds the parent before the pool is
 * requested from the container.
 */
#include "engine/base/Container.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class Spark : public Component {};

class GlobalPoolTest : public EngineTest {
protected:
    GlobalPoolTest()
    {
        Write("spark.jsonc", R"({ "name": "Spark", "Spark": {} })");
        AddTypes<Spark>();
        Open(R"({ "name": "Parent" }, { "name": "Floor" })");
        Container& container = GetEngine().GetContainer();
        container.Instance(*GetEngine().GetScenes().Find("Parent"), "PoolParent");
        container.Single<GlobalPoolSystem, IGlobalPoolSystem>();
        container.Fill(pool);
        // The component of the template, not of an object in a scene; Spawn copies from it.
        spark = GetEngine().GetAssets().LoadTemplate("spark")->Get<Spark>();
    }

    IGlobalPoolSystem* pool = nullptr;
    const Spark* spark = nullptr;
};

TEST_F(GlobalPoolTest, WhatItsUserSwitchesOffIsHandedOutAgain)
{
    Spark* first = pool->Spawn(spark, "a");
    EXPECT_EQ(pool->Find<Spark>("a"), first);
    first->Object().SetActive(false);
    EXPECT_EQ(pool->Spawn(spark, "b"), first);
    // The object now belongs to "b", so its earlier id has to find nothing.
    EXPECT_EQ(pool->Find<Spark>("a"), nullptr);
    EXPECT_NE(pool->Spawn(spark, "c"), first);
    EXPECT_EQ(first->Object().Parent()->Name(), "Spark Pool");
    EXPECT_EQ(pool->Spawn<Spark>(nullptr, "d"), nullptr);
    EXPECT_FALSE(TakeLog().empty());
}

TEST_F(GlobalPoolTest, WhatIsGivenBackIsFreeWithTheNextFrame)
{
    Spark* first = pool->Spawn(spark, "a");
    // The user moved it to another parent, and the return has to bring it back below the pool.
    first->Object().SetParent(GetEngine().GetScenes().Find("Floor"));
    pool->Despawn("a");
    pool->Despawn("unknown");
    EXPECT_TRUE(first->IsActive()) << "its user may still be at it";
    // Still in its last frame of use, so a second object is needed in the meantime.
    EXPECT_NE(pool->Spawn(spark, "b"), first);
    Frames(1);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(first->Object().Parent()->Name(), "Spark Pool");
    EXPECT_EQ(pool->Spawn(spark, "c"), first);

    pool->Despawn("c");
    // Despawn is still waiting when the object is freed by hand and handed out again. The waiting
    // return must be dropped, or it would switch off what "d" has just received.
    first->Object().SetActive(false);
    EXPECT_EQ(pool->Spawn(spark, "d"), first);
    Frames(1);
    EXPECT_TRUE(first->IsActive()) << "it has a new user";
}

TEST_F(GlobalPoolTest, ForgetsWhatOthersDestroyAndTakesAllWithIt)
{
    // A Ref turns empty when its object dies, so it can be tested after the destruction, unlike a
    // plain pointer.
    Ref<Spark> first = pool->Spawn(spark, "a");
    first->Object().Destroy();
    Frames(1);
    Ref<Spark> second = pool->Spawn(spark, "a");
    EXPECT_TRUE(second);
    pool->Dispose();
    pool->Dispose();
    Frames(1);
    EXPECT_FALSE(second);
    EXPECT_TRUE(pool->Spawn(spark, "a")) << "it starts anew by itself";
}

} // namespace
} // namespace Velmora
