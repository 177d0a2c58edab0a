#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server {

/// Gives the server a copy of the save.
class CallSaveData : public CallBase {
public:
    CallSaveData() : CallBase("/Save/SaveData", Session::First)
    {
        // The game may end or go to the background now: no frame would take the copy out of the queue.
        _priority = PRIORITY_NOW;
    }
    void OnInjected() override
    {
        CallBase::OnInjected();
        callParameters.Set("force_save", true);
    }

    Parameter<std::int32_t> data_time{this, "data_time", Sent::AsText};
    Parameter<std::string> data_name{this, "data_name"};
    Parameter<std::string> body{this, "body"};
};

/// Gets the copy back.
class CallLoadData : public CallBase {
public:
    CallLoadData() : CallBase("/Save/LoadData", Session::First) {}

    Parameter<std::string> data_name{this, "data_name"};

    std::string body;

private:
    void DescribeReply(Fields& reply) override { reply("body", body); }
};

} // namespace Velmora::Server
