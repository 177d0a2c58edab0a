/*
 * Checks how the server's time is carried on by the local clock, and how frames of uneven length
 * become beats of a second. Both tests move time by hand, through `Skip` or `Tick`.
 */
#include "engine/base/Clock.h"
#include "server/clock/ServerTimeController.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class ServerTimeControllerTest : public ServerTest {
public:
    void OnSecond(const ServerTimeController::SecondElapsedEvent&) { ++seconds; }
    int seconds = 0;
};

TEST_F(ServerTimeControllerTest, GoesOnFromTheTimeThatTheServerTold)
{
    Start();
    Clock& clock = GetEngine().GetClock();
    auto& time = The<ServerTimeController>();
    EXPECT_EQ(time.Time(), clock.UtcSeconds());
    // An offset of -210 minutes is -3.5 hours, of which the whole hours, -3, are expected below.
    clock.SetUtc(5'000, std::chrono::minutes(-210));
    time.SetServerReferenceTime(1'700'000'000);
    clock.Skip(90);
    EXPECT_EQ(time.Time(), 1'700'000'090);
    EXPECT_EQ(time.GetHoursDifferenceWithServer(), -3);
    time.SetServerReferenceTime(2'147'483'600);
    // 2'147'483'600 + 3600 doesn't fit into 32 bits, so the time stops at the largest value.
    clock.Skip(3600);
    EXPECT_EQ(time.Time(), 2'147'483'647);
}

TEST_F(ServerTimeControllerTest, BeatsAboutOnceASecond)
{
    Start();
    The<IMessageBusGlobalSubscriber>().Subscribe<ServerTimeController::SecondElapsedEvent>(
        {this, &ServerTimeControllerTest::OnSecond});
    ServerTimeController time;
    time.Inject(GetEngine().GetContainer());
    std::string beats;
    // Three frames of 0.4 make 1.2, so the fourth beats and leaves 0.2. The next two bring it to
    // 4.1, which gives one beat in each of the four frames after them.
    for (const float frame : {0.4f, 0.4f, 0.4f, 0.4f, 0.4f, 3.5f, 0.1f, 0.1f, 0.1f, 0.1f, 0.1f}) {
        const int before = seconds;
        time.Tick(frame);
        beats += seconds > before ? '!' : '.';
    }
    EXPECT_EQ(beats, "...!..!!!!.") << "a frame with a beat does not count, and a long one is made up for";
}

} // namespace
} // namespace Velmora::Server
