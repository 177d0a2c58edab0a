/*
 * Builds a small enumeration out of constant objects and checks how names are parsed into them,
 * how they are compared and what is logged for an unknown name. A type of this kind supplies its
 * list of members and a default value, and Parse works with both.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "kernel/enums/EnumBaseType.h"

namespace Velmora {
namespace {

class StatType : public EnumBaseType {
public:
    static const StatType NONE, HP, MAX_HP;
    // The array is static because the span only points to it and has to stay valid after the
    // return.
    static std::span<const StatType* const> Members()
    {
        static constexpr const StatType* members[]{&NONE, &HP, &MAX_HP};
        return members;
    }
    static const StatType& GetDefaultValue() { return NONE; }

private:
    using EnumBaseType::EnumBaseType;
};
const StatType StatType::NONE("none"), StatType::HP("hp"), StatType::MAX_HP("max_hp");

TEST(EnumBaseTypeTest, MembersAreFoundHoweverTheirNameIsWritten)
{
    std::string log;
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line; });
    for (const auto& [name, member] :
         {std::pair(" max_hp ", &StatType::MAX_HP), {"Hp", &StatType::HP}, {"NONE", &StatType::NONE}}) {
        EXPECT_EQ(EnumBaseType::Parse<StatType>(name), *member) << name;
    }
    EXPECT_EQ(log, "");
    const std::vector<std::string> names{"HP", " SPEED"};
    // The answer keeps one entry for each name: the unknown second one becomes the default value
    // instead of being left out. Its log line shows the name without the leading space.
    const std::vector<const StatType*> both = EnumBaseType::Parse<StatType>(names);
    EXPECT_EQ(*both[1], StatType::NONE);
    EXPECT_EQ(log, "SPEED is not defined for type Velmora::(anonymous namespace)::StatType");
    EXPECT_EQ(StatType::HP.Name, "HP");
    // NONE is the first member and MAX_HP the third, two places later, so the result is 2 - 0 and
    // not the other way round.
    EXPECT_EQ(StatType::NONE.CompareTo(StatType::MAX_HP), 2) << "higher numbers come first";
    EXPECT_FALSE(StatType::NONE == StatType::HP);
}

} // namespace
} // namespace Velmora
