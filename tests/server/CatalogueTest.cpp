#include <regex>

#include "backend/Commands.h"
#include "economy/currencies/PremiumCalls.h"
#include "server/account/LoginCalls.h"
#include "server/save/SaveCalls.h"
#include "support/ServerTest.h"

namespace Velmora::Server {
namespace {

class CatalogueTest : public ServerTest {
protected:
    void SetUp() override
    {
        Start();
        Container& container = GetEngine().GetContainer();
        container.Build([&] {
            container
                .SingleAtOnce<CallCreators<Currencies::CallAddPremium, Currencies::CallUsePremiumName>>();
        });
    }

    /// Sets every parameter and tells how the call ended.
    int Send(CallBase& call)
    {
        for (AnyParameter* parameter : call.Parameters()) {
            parameter->SetExample();
        }
        if (call.callParameters.Has("currency")) {
            call.callParameters.Set("currency", "gems");
        }
        int code = 0;
        call.Call([&](CallBase& ended) { code = ended.errorCode; },
                  [&](CallBase& ended) { code = ended.errorCode; });
        for (int i = 0; i < 100 && code == 0; ++i) { // a login fetches the game's data before it ends
            Frames(1);
        }
        return code;
    }
};

TEST_F(CatalogueTest, HasAnAnswerToEveryCallOfTheGame)
{
    EXPECT_EQ(Send(*Create<CallUserRegister>()), ErrorCodes::None);
    EXPECT_EQ(Send(*Create<CallSaveData>()), ErrorCodes::None);
    for (const std::shared_ptr<CallBase>& call : The<CallFactory>().CreateAll()) {
        const std::string name = call->Command().substr(call->Command().starts_with('/'));
        const Backend::Command* command = Backend::FindCommand(name);
        ASSERT_TRUE(command) << "the server has no row for " << name;
        for (const AnyParameter* parameter : call->Parameters()) {
            const std::regex wanted(std::string("\\b") + parameter->Name() + "\\b");
            EXPECT_TRUE(std::regex_search(command->parameters, wanted))
                << "the server doesn't know a parameter of " << name << ": " << parameter->Name();
        }
        const int expected = name == "Buy/InGame" ? ErrorCodes::InGameNotFound // nothing is sold yet
                             : command->work      ? ErrorCodes::None
                                                  : ErrorCodes::NotImplemented;
        EXPECT_EQ(Send(*call), expected) << name;
        EXPECT_EQ(call->result == CallBase::RESULT_OK, expected == ErrorCodes::None) << name;
    }
}

} // namespace
} // namespace Velmora::Server
