/*
 * Checks how timed jobs run, first against a bare system ticked by hand, then in a started game
 * with a real bar on screen. In the first test one recording object plays effect, listener, speed
 * factor, view and pool at once, so a single string shows the order of calls across all of them.
 * The second test lets game time pass through the player and compares the bar's place with the
 * camera's projection.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"
#include "support/GameTest.h"
#include "world/timedjobs/TimedJobsSystem.h"

namespace Velmora::TimedJobs {
namespace {

/// All that a job needs; it writes down what it is told.
struct Owner : ITimedJobEffect,
               ITimedJobEventsListener,
               ITimedJobSpeedFactorService,
               ITimedJobView,
               ITimedJobViewsPool,
               Tracked {
    void Start() override { told += "start "; }
    void Apply(float progress) override { told += "apply:" + std::to_string(int(progress * 100)) + " "; }
    void Finish() override { told += "finish "; }
    void OnJobStarted(TimedJobController&) override { told += "started "; }
    void OnJobProgress(TimedJobController&) override { told += "progress "; }
    void OnJobFinished(TimedJobController& job) override
    {
        told += "finished ";
        onFinished(job);
    }
    float GetSpeedFactor() const override { return 2; }
    Vec3 Position() const override { return {}; }
    void SetPosition(Vec3) override {}
    void ShowStart() override { told += "shown "; }
    void ShowProgress(float) override { told += "bar "; }
    void ShowFinish() override { told += "hidden "; }
    ITimedJobView& Spawn() override { return *this; }
    void Despawn(ITimedJobView&) override { told += "back "; }

    // Reading also empties the record, so each check sees only the calls made since the one
    // before.
    std::string Told() { return std::exchange(told, ""); }
    std::string told;
    std::function<void(TimedJobController&)> onFinished = [](TimedJobController&) {};
};

TEST(TimedJobsSystemTest, AJobGoesOnAtItsSpeedAndIsGoneOnceItHasEnded)
{
    Owner owner;
    Container container;
    TimedJobsSystem jobs;
    container.Build([&] { container.Instance<Owner, ITimedJobViewsPool>(owner); });
    jobs.Inject(container);

    // Only this job gets the speed factor of 2: a tick of 2.5 counts as 5 of its 10, hence
    // apply:50 below.
    TimedJobController& job = jobs.CreateWithSpeedFactor(10, {&owner}, owner, owner);
    jobs.Tick(100);
    EXPECT_EQ(owner.Told(), "") << "nobody has started it";
    job.SpawnInWorld();
    job.Start();
    EXPECT_EQ(owner.Told(), "start shown started ");
    jobs.Tick(2.5f);
    EXPECT_EQ(owner.Told(), "apply:50 bar progress ");
    // Leaving the world gives back only the view; the job keeps its progress, and spawning again
    // shows a view without starting the effect anew.
    job.DespawnFromWorld();
    job.SpawnInWorld();
    EXPECT_EQ(owner.Told(), "back shown ");
    const TimedJobSaveModel saved = job.Save();

    // At its end it begins a new one, and gives up another.
    TimedJobController& other = jobs.Create(10, {}, owner);
    // Both calls change the set of jobs while Tick is still running, which the system has to
    // withstand.
    owner.onFinished = [&](TimedJobController&) {
        other.Cancel(false);
        jobs.Create(1, {}, owner);
    };
    jobs.Tick(2.5f);
    EXPECT_EQ(owner.Told(), "finish hidden finished ");
    ASSERT_EQ(jobs.CurrentJobs().size(), 1u);
    // Ids count up from 1 and are not reused here: the ended job had 1, the cancelled one 2.
    EXPECT_EQ(jobs.CurrentJobs()[0]->Model().id, 3);
    EXPECT_EQ(jobs.Find(1), nullptr);

    // What was stored goes on where it was, or has ended meanwhile.
    owner.onFinished = [&](TimedJobController&) { jobs.Dispose(); };
    TimedJobController& again = jobs.Create(10, {}, owner);
    again.Load(saved);
    EXPECT_EQ(again.Progress(), 0.5f);
    EXPECT_EQ(owner.Told(), "started progress ");
    // No speed factor here, so 5 stored plus 5 ticked reaches 10, and the listener disposes the
    // system in mid-tick.
    jobs.Tick(5);
    EXPECT_TRUE(jobs.CurrentJobs().empty());
    jobs.Create(2, {}, owner).Load(saved);
    // One word comes from the tick above, the other from Load: the stored 5 already exceeds a
    // length of 2, so the job ends without a tick.
    EXPECT_EQ(owner.Told(), "finished finished ");

    const int id = jobs.Create(2, {}, owner).Model().id;
    jobs.Remove(id);
    EXPECT_EQ(jobs.Find(id), nullptr);
    // Removal is silent, unlike an ending: the listener hears nothing.
    EXPECT_EQ(owner.Told(), "");
}

class TimedJobsBarTest : public GameTest {};

TEST_F(TimedJobsBarTest, ItHangsOverItsPlaceUntilTheJobHasEnded)
{
    Start();
    Owner owner;
    TimedJobController& job = Get<ITimedJobsSystem>().Create(2, {}, owner);
    ITimedJobView& bar = job.SpawnInWorld();
    const Vec3 place{1, 0, 3};
    bar.SetPosition(place);
    job.Start();
    player->Wait(1);
    // The reference is read again after the despawn, so the bar's object must outlive it and
    // merely turn inactive.
    const SceneObject& object = dynamic_cast<Component&>(bar).Object();
    EXPECT_TRUE(object.IsActive());
    const Vec3 pixel = Building().Get<Camera>("World").WorldToScreen(place);
    EXPECT_NEAR(object.Position().x, pixel.x, 1);
    EXPECT_NEAR(object.Position().y, pixel.y, 1);
    owner.onFinished = [](TimedJobController& ended) { ended.DespawnFromWorld(); };
    // Together with the first wait this makes 2.5, past the job's length of 2.
    player->Wait(1.5);
    EXPECT_FALSE(object.IsActive());
}

} // namespace
} // namespace Velmora::TimedJobs
