#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server::Buildings {

/// Base of what can be done with a building. The server answers with the player and his buildings.
class CallBuildingsBase : public CallBase {
public:
    /// Server time of the deed.
    Parameter<std::int32_t> Time{this, "Time", Sent::AsText};
    Parameter<std::string> Id{this, "Id"};

    std::string buildingId;
    std::string message;

protected:
    explicit CallBuildingsBase(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
    void DescribeReply(Fields& reply) override { reply("buildingId", buildingId)("message", message); }
};

class CallCreate : public CallBuildingsBase {
public:
    CallCreate() : CallBuildingsBase("BuildingService/Create") {}
    Parameter<std::string> StaticId{this, "templateId"};
};

class CallCreateMainBuilding : public CallBuildingsBase {
public:
    CallCreateMainBuilding() : CallBuildingsBase("/BuildingService/CreateMainBuilding") {}
};

class CallCreateInstantly : public CallBuildingsBase {
public:
    CallCreateInstantly() : CallBuildingsBase("/BuildingService/CreateInstantly") {}
    Parameter<std::string> StaticId{this, "templateId"};
};

class CallLevelUp : public CallBuildingsBase {
public:
    CallLevelUp() : CallBuildingsBase("/BuildingService/LevelUp") {}
};

class CallLevelUpInstantly : public CallBuildingsBase {
public:
    CallLevelUpInstantly() : CallBuildingsBase("/BuildingService/LevelUpInstantly") {}
};

class CallCancelLevelUp : public CallBuildingsBase {
public:
    CallCancelLevelUp() : CallBuildingsBase("/BuildingService/CancelLevelUp") {}
};

class CallFinishLevelUp : public CallBuildingsBase {
public:
    CallFinishLevelUp() : CallBuildingsBase("/BuildingService/FinishLevelUp") {}
};

class CallFinishLevelUpInstantly : public CallBuildingsBase {
public:
    CallFinishLevelUpInstantly() : CallBuildingsBase("/BuildingService/FinishLevelUpInstantly") {}
};

class CallProduce : public CallBuildingsBase {
public:
    CallProduce() : CallBuildingsBase("/BuildingService/Produce") {}
};

class CallCollect : public CallBuildingsBase {
public:
    CallCollect() : CallBuildingsBase("/BuildingService/Collect") {}

    std::int32_t productionValue = 0;

private:
    void DescribeReply(Fields& reply) override
    {
        CallBuildingsBase::DescribeReply(reply);
        reply("productionValue", productionValue);
    }
};

class CallBoost : public CallBuildingsBase {
public:
    CallBoost() : CallBuildingsBase("/BuildingService/Boost") {}
};

} // namespace Velmora::Server::Buildings
