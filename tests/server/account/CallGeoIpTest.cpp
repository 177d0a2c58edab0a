/*
 * Asks for the player's country through a BadLine with prepared answers, and later without a
 * server. Localize puts a "|" between what is heard within the call and what comes in the frames
 * after it: a stored country is told at once, while a new one is fetched and stored for the next
 * time.
 */
#include "engine/files/StoredSettings.h"
#include "server/account/CallGeoIp.h"
#include "support/BadLine.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class CallGeoIpTest : public ServerTest {
protected:
    ~CallGeoIpTest() override { CloseEngine(); }

    /// What is heard within the call, and after it.
    std::string Localize()
    {
        std::string heard;
        The<ICallGeoIp>().Localize(Callback<void(const GeoIpResult&)>([&](const GeoIpResult& found) {
                                       heard += found.country.value_or("?");
                                   }),
                                   Callback<void()>([&] { heard += "failed"; }));
        heard += '|';
        Frames(5);
        return heard;
    }
    std::string Stored() { return The<StoredSettings>().GetText("geoip_data", "-"); }
};

TEST_F(CallGeoIpTest, AnswersAtOnceFromTheSecondStartOn)
{
    Start();
    BadLine line(server->Port());
    The<CoreServerSettings>().SetAddress({line.Address()});
    line.Answer("<html>", 200);
    EXPECT_EQ(Localize(), "|failed");
    line.Answer(R"({"country":"FR"})", 500);
    EXPECT_EQ(Localize(), "|failed");
    EXPECT_EQ(Stored(), "-");
    // Neither failure was stored, and with no prepared answer left the line passes the request on
    // to the server.
    EXPECT_EQ(Localize(), "|ES");
    line.Answer(R"({"country":"IT"})");
    EXPECT_EQ(Localize(), "ES|");
    EXPECT_EQ(The<ICallGeoIp>().GeoData().country, "ES") << "one country for the whole run";
    EXPECT_EQ(Stored(), R"({"country":"IT"})");
    server.reset();
    EXPECT_EQ(Localize(), "IT|");
    The<StoredSettings>().SetText("geoip_data", "broken");
    EXPECT_EQ(Localize(), "|failed");
    // line is local and dies before the fixture, so the engine has to be closed here already.
    CloseEngine();
}

} // namespace
} // namespace Velmora::Server
