/*
 * Checks three pools: InternalPool, which keeps the list of objects, and ObjectPool and Pool,
 * which are components set up in a scene. Each hands out the first free entry, grows when none is
 * free, and accepts back only what belongs to it. The tests watch size, identity, parent and
 * active state to see where an object went.
 */
#include "kernel/KernelTypes.h"
#include "kernel/pools/InternalPool.h"
#include "kernel/pools/ObjectPool.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

/// Something to pool.
class Coin : public Component {};

class PoolTest : public EngineTest {
protected:
    PoolTest()
    {
        AddTypes<Coin, Pool<Coin>>();
        AddKernelTypes(GetEngine().GetTypes());
    }
    SceneObject& Find(const char* name) { return *GetEngine().GetScenes().Find(name); }
};

TEST_F(PoolTest, TheFirstFreeOneIsHandedOutAndAFullPoolGrowsByOne)
{
    Open(R"({ "name": "Purse" }, { "name": "Coin", "Coin": {} })");
    InternalPool<Coin> pool(*Find("Coin").Get<Coin>(), Find("Purse"), 3);
    Coin& first = pool.Spawn();
    Coin& second = pool.Spawn();
    Coin& third = pool.Spawn();
    EXPECT_EQ(pool.Size(), 3u);
    EXPECT_TRUE(first.IsActive());
    // Given back in the reverse order, yet first comes out before third: the place in the pool
    // decides, not the time of return.
    pool.Despawn(third);
    pool.Despawn(first);
    EXPECT_FALSE(first.IsActive());
    EXPECT_EQ(&pool.Spawn(), &first);
    EXPECT_EQ(&pool.Spawn(), &third);
    // All three are in use again, so this call has to add a fourth.
    pool.Spawn();
    EXPECT_EQ(pool.Size(), 4u);
    // The original was only copied and is no entry of the pool, so nothing happens to it.
    pool.Despawn(*Find("Coin").Get<Coin>());
    EXPECT_TRUE(Find("Coin").IsActive()) << "it belongs to others";
    const Ref<Coin> kept = &second;
    pool.Dispose();
    EXPECT_EQ(Find("Purse").ChildCount(), 0u) << "a new pool doesn't take in what is about to die";
    Frames(1);
    EXPECT_FALSE(kept);
}

TEST_F(PoolTest, ObjectsThatLieThereAlreadyAreTakenIn)
{
    Open(
        R"({ "name": "Purse", "children": [{ "Coin": {} }, { "active": false, "children": [{ "Coin": {} }] }] })");
    // Asks for one object but finds two, one of them beneath an inactive child. Both are taken in
    // and none is added.
    InternalPool<Coin> pool(*Find("Purse").GetBelow<Coin>(), Find("Purse"), 1);
    EXPECT_EQ(pool.Size(), 2u);
    EXPECT_FALSE(Find("Purse").GetBelow<Coin>());
}

TEST_F(PoolTest, AFreeObjectThatOthersDestroyedIsReplacedOnce)
{
    Open(R"({ "name": "Purse" }, { "name": "Coin", "Coin": {} })");
    InternalPool<Coin> pool(*Find("Coin").Get<Coin>(), Find("Purse"), 2);
    // One of the two free objects dies behind the pool's back.
    Find("Purse").Child(0).Destroy();
    Frames(1);
    Coin& replacement = pool.Spawn();
    // The new object takes the place of the dead one, so the size stays at 2 instead of becoming
    // 3.
    EXPECT_EQ(pool.Size(), 2u);
    pool.Spawn();
    pool.Despawn(replacement);
    // The other one is in use, so the replacement must be a full entry to be found again.
    EXPECT_EQ(&pool.Spawn(), &replacement);
    EXPECT_EQ(pool.Size(), 2u);
}

TEST_F(PoolTest, APoolOfTheSceneParksItsFreeObjectsOrLeavesThemWhereTheyAre)
{
    Open(R"({ "name": "Coin", "Coin": {} }, { "name": "Old" },
            { "name": "Parked", "ObjectPool": { "original": "Coin", "initialElements": 2,
                "pooledElements": ["Old"], "pooledPosition": [0, 0, 50] } },
            { "name": "Left", "ObjectPool": { "original": "Coin", "reparentOnFree": false } })");
    ObjectPool& parked = *Find("Parked").Get<ObjectPool>();
    parked.Initialize();
    // Old counts towards the two initial elements, so only one copy of Coin is added.
    EXPECT_EQ(parked.Entries().Size(), 2u);
    SceneObject& old = parked.Provide();
    EXPECT_EQ(old.Name(), "Old");
    // Left was never initialized here, and Provide has to work all the same.
    for (ObjectPool* pool : {&parked, Find("Left").Get<ObjectPool>()}) {
        SceneObject& object = pool->Provide();
        object.SetParent(&Find("Coin"));
        object.SetPosition({1, 2, 3});
        EXPECT_TRUE(pool->Free(object));
        EXPECT_FALSE(object.IsActive());
        // Parked moves a free object to its pooledPosition, while Left, with reparentOnFree off,
        // leaves it at (1, 2, 3).
        EXPECT_EQ(object.Position(), pool == &parked ? (Vec3{0, 0, 50}) : (Vec3{1, 2, 3}));
    }
    EXPECT_FALSE(parked.Free(Find("Coin")));
    // Old is still in use, and taking it out of the pool leaves the one copy.
    EXPECT_TRUE(parked.Unregister(old));
    EXPECT_EQ(parked.Entries().Size(), 1u);
}

TEST_F(PoolTest, APoolOfOneKindTakesAllBackWhenItBeginsAgain)
{
    Open(R"({ "name": "Coin", "Coin": {} }, { "name": "Purse", "Pool": { "original": "Coin" } })");
    auto& purse = *Find("Purse").Get<Pool<Coin>>();
    purse.Initialize();
    Coin& coin = purse.Provide();
    // Moves the coin out of the purse while it is in use, so the second Initialize has to fetch it
    // back and free it.
    coin.Object().SetParent(nullptr);
    purse.Initialize();
    EXPECT_EQ(coin.Object().Parent(), &Find("Purse"));
    EXPECT_EQ(&purse.Provide(), &coin);
    EXPECT_TRUE(purse.Free(coin) && purse.Unregister(coin));
    // Once unregistered the coin is a stranger to the pool, so giving it back is refused.
    EXPECT_FALSE(purse.Free(coin));
}

} // namespace
} // namespace Velmora
