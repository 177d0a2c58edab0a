/*
 * Describes the requests about buildings, one class for each deed. Each names its path and the
 * values it sends, while DescribeReply ties the fields of the answer to plain members. The common
 * base adds time and id and marks both the player and the dynamic data as changed, and
 * CallConstruction adds the choice whether to pay. Parameters are to be set before sending, and
 * the plain members read after the reply.
 */
#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server::Buildings {

/// Base of what can be done with a building. The server answers with the player and his buildings.
class CallBuildingsBase : public CallBase {
public:
    /// Server time of the deed.
    Parameter<std::int32_t> Time{this, "Time", Sent::AsText};
    Parameter<std::string> Id{this, "Id"};

    // Empty until a reply has filled them in.
    std::string buildingId;
    std::string message;

protected:
    explicit CallBuildingsBase(std::string command)
        : CallBase(std::move(command), Session::First, Changes::Player | Changes::DynamicData)
    {}
    // An override has to call this one too, as CallCollect does, or these two members stay empty.
    void DescribeReply(Fields& reply) override { reply("buildingId", buildingId)("message", message); }
};

/// Base of what has a price.
class CallConstruction : public CallBuildingsBase {
public:
    /// Paid, unless this says no.
    Parameter<bool> SpendResources{this, "spendResources"};

protected:
    using CallBuildingsBase::CallBuildingsBase;
};

class CallCreate : public CallConstruction {
public:
    CallCreate() : CallConstruction("BuildingService/Create") {}
    // Names the template to build from, and is separate from the inherited Id.
    Parameter<std::string> StaticId{this, "templateId"};
};

class CallCreateMainBuilding : public CallConstruction {
public:
    // Takes no template id, unlike the other two calls that create.
    CallCreateMainBuilding() : CallConstruction("/BuildingService/CreateMainBuilding") {}
};

class CallCreateInstantly : public CallConstruction {
public:
    CallCreateInstantly() : CallConstruction("/BuildingService/CreateInstantly") {}
    Parameter<std::string> StaticId{this, "templateId"};
};

class CallLevelUp : public CallConstruction {
public:
    CallLevelUp() : CallConstruction("/BuildingService/LevelUp") {}
};

class CallLevelUpInstantly : public CallConstruction {
public:
    CallLevelUpInstantly() : CallConstruction("/BuildingService/LevelUpInstantly") {}
};

// Built on the plain base, so no spendResources goes with it, while the calls that start or finish
// a level do send it.
class CallCancelLevelUp : public CallBuildingsBase {
public:
    CallCancelLevelUp() : CallBuildingsBase("/BuildingService/CancelLevelUp") {}
};

class CallFinishLevelUp : public CallConstruction {
public:
    CallFinishLevelUp() : CallConstruction("/BuildingService/FinishLevelUp") {}
};

class CallFinishLevelUpInstantly : public CallConstruction {
public:
    CallFinishLevelUpInstantly() : CallConstruction("/BuildingService/FinishLevelUpInstantly") {}
};

class CallProduce : public CallBuildingsBase {
public:
    CallProduce() : CallBuildingsBase("/BuildingService/Produce") {}
};

class CallCollect : public CallBuildingsBase {
public:
    CallCollect() : CallBuildingsBase("/BuildingService/Collect") {}

    // Stays 0 until the reply is read.
    std::int32_t productionValue = 0;

private:
    void DescribeReply(Fields& reply) override
    {
        // Keeps the common fields and adds its own. Being virtual, this is reached through the
        // base although it is private here.
        CallBuildingsBase::DescribeReply(reply);
        reply("productionValue", productionValue);
    }
};

// Also on the plain base: the caller has no switch here for whether the boost is paid.
class CallBoost : public CallBuildingsBase {
public:
    CallBoost() : CallBuildingsBase("/BuildingService/Boost") {}
};

} // namespace Velmora::Server::Buildings
