/*
 * Sends text with accents, spaces, a percent sign and a plus as a call's parameter and expects the
 * same text back, since a slip in encoding would change it.
 */
#include "server/calls/CallEcho.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

TEST_F(ServerTest, CarriesACallToTheServerAndItsReplyBack)
{
    Start();
    std::string heard;
    const auto echo = Create<CallEcho>();
    echo->voice = "¿Hay alguien? 50 % + más";
    echo->Call([&](CallEcho& call) { heard = call.message; }, [](CallEcho&) { FAIL(); });
    AwaitAnswers();
    EXPECT_EQ(heard, "¿Hay alguien? 50 % + más");
}

} // namespace
} // namespace Velmora::Server
