/*
 * Follows obstacles from creation through damage and reward to destruction, and through saving and
 * loading, without a scene. One object plays the repository, view service, event emitter and
 * reward service, so calls to any of them land in a single journal and their order can be
 * compared. Tests change the static model it holds while obstacles exist, and those obstacles must
 * follow. Take reads the journal and empties it, so each comparison covers what happened since the
 * last one.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "world/obstacles/ObstaclesPersistence.h"
#include "world/obstacles/ObstaclesSystem.h"

namespace Velmora::Obstacles {
namespace {

// Keeps the last state it was given, for tests to read. Asking for the scene object throws, which
// would reveal code that needs a scene.
struct View : IObstacleView, Tracked {
    SceneObject& GetSceneObject() const override { throw std::logic_error("there is no scene"); }
    Vec3 CenterPosition() const override { return {}; }
    Vec3 CleanFxPosition() const override { return {}; }
    void Initialize(const std::string&, Vec2Int, Delegate<void()>) override {}
    void SetState(ObstacleState shown) override { state = shown; }
    void FallApart() override {}
    void ShowHealth(float) override {}
    ObstacleState state = ObstacleState::Destroyed;
};

/// Everything around the obstacles, writing down what it is told.
struct Neighbours : IObstaclesRepository,
                    IObstaclesViewService,
                    IObstaclesEventsEmitter,
                    IObstaclesRewardsService {
    // Knows a single kind, "brick"; null for any other id is what makes creating a "couch" fail.
    const ObstacleStaticModel* GetStaticModel(const std::string& id) override
    {
        return id == "brick" ? &brick : nullptr;
    }
    // The views are owned here and live on the heap, so the reference handed out stays valid when
    // the vector grows. They are kept in the order of creation, which lets tests find them by
    // index.
    IObstacleView& CreateView(const std::string&) override { return *views.emplace_back(new View); }
    void OnObstacleClicked(IObstacleController&) override {}
    void OnObstacleCreated(IObstacleController& o) override { Note("created " + o.Model().Id); }
    void OnObstacleDamaged(IObstacleController&, double damage) override { Note(fmt::format("-{}", damage)); }
    void OnObstacleFinished(IObstacleController&) override { Note("finished"); }
    void OnObstacleDestroyed(IObstacleController&) override { Note("destroyed"); }
    void OnObstacleLoaded(IObstacleController& o) override { Note("loaded " + o.Model().Id); }
    // Claiming destroys the obstacle within the same call, so "destroyed" follows "reward" in the
    // journal without any waiting.
    void ClaimReward(IObstacleController& o) override
    {
        Note("reward");
        o.MarkAsDestroyed();
    }
    void Note(const std::string& what) { journal += what + "; "; }

    // The last braces hold health by level: 15 at level 1, 45 at level 2.
    ObstacleStaticModel brick{"brick", {1, 1}, eObstacleType::BASIC, eObstacleReward::RANDOM, "", {15, 45}};
    std::vector<std::unique_ptr<View>> views;
    std::string journal;
};

class ObstaclesSystemTest : public ::testing::Test {
protected:
    ObstaclesSystemTest()
    {
        container.Instance<Neighbours, IObstaclesRepository, IObstaclesViewService, IObstaclesEventsEmitter,
                           IObstaclesRewardsService>(neighbours);
        container.Inject(obstacles);
    }
    // The body runs before the members are destroyed, so the views go first, then obstacles,
    // container and neighbours.
    ~ObstaclesSystemTest() override { neighbours.views.clear(); }
    std::string Take() { return std::exchange(neighbours.journal, {}); }

    Neighbours neighbours;
    Container container;
    ObstaclesSystem obstacles;
};

TEST_F(ObstaclesSystemTest, AnObstacleTakesNoMoreDamageThanItHasHealthAndIsRewardedOnce)
{
    IObstacleController& brick = obstacles.CreateObstacleController("brick", 1, {3, 7});
    // The id is made from the cell, not from the kind.
    EXPECT_EQ(Take(), "created OBSTACLE_3_7; ");
    struct Case {
        double damage;
        const char* journal;
        double health;
    };
    // Starting from 15: a hit of 0 goes unreported, 10 leaves 5, and 100 is reported as the 5 that
    // were left, followed by the finish and the reward. A hit after that changes nothing and earns
    // nothing.
    for (const Case& c : {Case{0, "", 15}, Case{10, "-10; ", 5},
                          Case{100, "-5; finished; reward; destroyed; ", 0}, Case{1, "", 0}}) {
        brick.ApplyDamage(c.damage);
        EXPECT_EQ(Take(), c.journal) << c.damage;
        EXPECT_EQ(brick.Model().CurrentHealth, c.health) << c.damage;
    }
    EXPECT_EQ(neighbours.views[0]->state, ObstacleState::Destroyed);
    // Negative damage is refused even when the obstacle is already destroyed.
    EXPECT_THROW(brick.ApplyDamage(-1), ArgumentRangeError);
}

TEST_F(ObstaclesSystemTest, ASaveBringsStatesBackButNoHealthOfAnotherLevel)
{
    // An apartment stays Finished after loading, where a basic obstacle would become Destroyed;
    // the type is switched back further down to show the difference.
    neighbours.brick.Type = eObstacleType::APARTMENT;
    obstacles.CreateObstacleController("brick", 9, {0, 1}).ApplyDamage(5);
    obstacles.CreateObstacleController("brick", 1, {1, 1});
    const ObstaclesSystemPersistentData saved = obstacles.GeneratePersistentData();
    // Level 9 uses the 45 of level 2, and 45 - 5 = 40.
    EXPECT_EQ(saved.models[0].currentHealth, 40) << "beyond the table its last row counts";
    Take();
    // Each row is id, level, health and state. The second names an obstacle that does not exist
    // and is skipped. The third was saved at level 2 while the obstacle has level 1, so its state
    // is taken but its health of 7 is not, and the full 15 remain.
    obstacles.LoadPersistentData({{{"OBSTACLE_0_1", 9, 7, ObstacleState::Active},
                                   {"OBSTACLE_5_5", 1, 7, ObstacleState::Active},
                                   {"OBSTACLE_1_1", 2, 7, ObstacleState::Finished}}});
    EXPECT_EQ(Take(), "loaded OBSTACLE_0_1; loaded OBSTACLE_1_1; ");
    EXPECT_EQ(obstacles.Find("OBSTACLE_0_1")->Model().CurrentHealth, 7);
    EXPECT_EQ(obstacles.Find("OBSTACLE_1_1")->Model().CurrentHealth, 15);
    EXPECT_EQ(neighbours.views[1]->state, ObstacleState::Finished);
    neighbours.brick.Type = eObstacleType::BASIC;
    obstacles.LoadPersistentData(
        {{{"OBSTACLE_0_1", 9, 7, ObstacleState::Active}, {"OBSTACLE_1_1", 1, 0, ObstacleState::Finished}}});
    EXPECT_EQ(neighbours.views[1]->state, ObstacleState::Destroyed) << "rubble waits for nobody";

    // Both values are unusable: the state is outside the enum and becomes Active, and an active
    // obstacle cannot have 0 health, so the 7 from the earlier load stay.
    obstacles.LoadPersistentData({{{"OBSTACLE_0_1", 9, 0, static_cast<ObstacleState>(9)}}});
    EXPECT_TRUE(obstacles.Find("OBSTACLE_0_1")->Model().IsActive()) << "a state that nobody knows";
    EXPECT_EQ(obstacles.Find("OBSTACLE_0_1")->Model().CurrentHealth, 7) << "without any it could never fall";
}

TEST_F(ObstaclesSystemTest, WhoComesBackToAChangedBuildingHasNoMoreToDoThanBefore)
{
    obstacles.CreateObstacleController("brick", 1, {0, 1});
    obstacles.CreateObstacleController("brick", 1, {1, 1});
    // An empty save means a first visit and leaves the obstacles as they are.
    obstacles.LoadPersistentData({});
    EXPECT_TRUE(obstacles.Find("OBSTACLE_1_1")->Model().IsActive()) << "nobody has been here yet";
    // This save does hold something, so an obstacle it does not mention counts as done and is
    // destroyed. The saved 36 is more than level 1 allows and is cut to 15.
    obstacles.LoadPersistentData({{{"OBSTACLE_0_1", 1, 36, ObstacleState::Active}}});
    EXPECT_EQ(obstacles.Find("OBSTACLE_0_1")->Model().CurrentHealth, 15);
    EXPECT_TRUE(obstacles.Find("OBSTACLE_1_1")->Model().IsDestroyed());
}

TEST_F(ObstaclesSystemTest, ObstaclesAreKnownByTheirOwnIdAndByTheirKind)
{
    EXPECT_TRUE(obstacles.IsObstacle("brick"));
    // A cell's id counts as an obstacle once one has been created there, while the kind is known
    // beforehand.
    EXPECT_FALSE(obstacles.IsObstacle("OBSTACLE_2_2"));
    obstacles.CreateObstacleController("brick", 1, {2, 2});
    EXPECT_TRUE(obstacles.IsObstacle("OBSTACLE_2_2"));
    EXPECT_THROW(obstacles.CreateObstacleController("couch", 1, {}), InvalidOperationError);
    EXPECT_THROW(obstacles.CreateObstacleController("", 1, {}), ArgumentError);
}

} // namespace
} // namespace Velmora::Obstacles
