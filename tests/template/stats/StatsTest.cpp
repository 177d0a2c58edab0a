/*
 * Checks how a Stat builds its value from three layers and whom it tells about changes. Character
 * comes first, Equipped builds on it, and Modified on top gives the current value. Modifiers,
 * linkers, parsed texts, bounded lockers and whole collections all act on these layers, so most
 * tests compare the three values as one text. The fixture gathers what watchers hear in one
 * string, which Show empties each time it is read.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "template/stats/StatModifiers.h"
#include "template/stats/Stats.h"

namespace Velmora::Stats {
namespace {

using enum EStatValueType;
using Make = StatModifierFactory;

StatModifierPointer Add(float value, EStatValueType layer, bool isPermanent = false)
{
    return Make::CreateAddModifier(StatType::HP, "", value, isPermanent, layer);
}
StatModifierPointer Parse(const char* text, bool round = false)
{
    return Make::Parse(text, StatType::HP, false, round, Equipped);
}

class StatTest : public ::testing::Test {
protected:
    /// All three layers, and what was heard since the last call.
    std::string Show(const Stat& stat)
    {
        // A stat that nobody watches ends with a bare colon, because each value heard brings its
        // own leading space.
        return fmt::format("{} {} {}:{}", stat.GetValue(Character), stat.GetBaseValue(),
                           stat.GetCurrentValue(), std::exchange(heard, ""));
    }
    IStat::Watcher Hear()
    {
        return IStat::Watcher([this](const float& value) { heard += fmt::format(" {}", value); });
    }

    std::string heard;
};

TEST_F(StatTest, LayersAreBuiltOnEachOtherAndToldOnce)
{
    Stat stat(StatType::HP, 100);
    // The watcher is told the present value at once, hence the first 100.
    stat.SubscribeOnValueChange(Hear());
    EXPECT_EQ(Show(stat), "100 100 100: 100");
    const StatModifierPointer ring = Add(10, Equipped),
                              potion = Make::CreateMultModifier(StatType::HP, "", 0.5f, false, Modified);
    stat.AddModifier(ring);
    EXPECT_EQ(Show(stat), "100 110 110: 110");
    // The share is taken from the layer below: 110 and half of it again make 165.
    stat.AddModifier(potion);
    EXPECT_EQ(Show(stat), "100 110 165: 165");
    stat.AddModifier(ring);
    EXPECT_EQ(Show(stat), "100 120 180: 180") << "the same one counts twice";
    stat.DeleteModifier(ring);
    EXPECT_EQ(Show(stat), "100 110 165: 165");
    stat.SetModifiedValue(50);
    EXPECT_EQ(Show(stat), "100 110 50: 50");
    // A change in a lower layer builds the upper ones anew: 105 + 10 = 115, and 115 * 1.5 = 172.5.
    // The 50 that was set by hand belongs to no modifier and is lost.
    stat.AddModifier(Add(5, Character, true));
    EXPECT_EQ(Show(stat), "105 115 172.5: 172.5") << "what was only set is forgotten";
    const StatModifierPointer wound = Add(-30, Modified, true);
    stat.AddModifier(wound);
    stat.DeleteModifier(wound);
    EXPECT_EQ(Show(stat), "105 115 142.5: 142.5") << "what is permanent can't be taken back";
    // This too rebuilds the top layer from below, 105 * 1.5 = 157.5, so the permanent loss of 30
    // made there is gone as well.
    stat.ClearModifiers(Equipped);
    EXPECT_EQ(Show(stat), "105 105 157.5: 157.5");
    stat.ClearModifiers();
    stat.AddModifier(potion);
    stat.DeleteModifier(potion);
    EXPECT_EQ(Show(stat), "105 105 105: 105 157.5 105");

    Stat strength(StatType::MAX_HP, 90);
    const auto link = std::make_shared<RatioBasedLinker>(strength, 0.25f, Modified);
    // A quarter of 90 is 22.5 and counts as 22, so 127. Raising the source to 100 changes nothing
    // until the next rebuild, when AddValue gives 106 + 25 = 131.
    stat.AddLinker(link);
    strength.SetValue(Character, 100);
    EXPECT_EQ(Show(stat), "105 105 127: 127") << "it is read when it is applied";
    stat.AddValue(Equipped, 1);
    EXPECT_EQ(Show(stat), "105 106 131: 131");
    stat.RemoveLinker(link);
    EXPECT_EQ(Show(stat), "105 106 106: 106");
    stat.AddLinker(link);
    stat.AddLinker(link);
    stat.ClearLinkers();
    EXPECT_EQ(stat.GetCurrentValue(), 106);
}

TEST_F(StatTest, WhoHearsThatAModifierGoesMayRemoveTheOthers)
{
    Stat stat(StatType::HP, 100);
    const StatModifierPointer potion = Add(10, Modified), curse = Add(-30, Modified);
    stat.AddModifier(potion);
    stat.AddModifier(curse);
    // The value goes 110, 80 and, when the potion is removed, 70. The watcher then clears all
    // modifiers while DeleteModifier is still at work, which must cope with its list being emptied
    // under it.
    stat.Where([](float value) { return value == 70; },
               IStat::Watcher([&stat](const float&) { stat.ClearModifiers(); }));
    stat.DeleteModifier(potion);
    EXPECT_EQ(stat.GetCurrentValue(), 100);
}

TEST_F(StatTest, LossesAreHeardOnceByTheFirstWhoAsks)
{
    Stat stat(StatType::HP, 100);
    // Unlike SubscribeOnValueChange, this says nothing on subscribing. Each value is compared with
    // the one before it, not with the lowest so far: 94 is a loss after 95 although 90 came
    // earlier.
    stat.OnValueDecreased(Hear());
    stat.OnValueDecreased(IStat::Watcher([](const float&) { FAIL(); }));
    for (const float value : {90.0f, 95.0f, 94.0f, 120.0f}) {
        stat.SetModifiedValue(value);
    }
    EXPECT_EQ(heard, " 90 94");
}

TEST_F(StatTest, TextsBecomeModifiers)
{
    // Plain numbers and "*" act on the layer that was asked for, but "%" goes to Modified, so the
    // base value stays. Rounding concerns the share and takes halves to the even number: 25% of 2,
    // 6 and 10 is 0.5, 1.5 and 2.5, which count as 0, 2 and 2.
    for (const auto& [text, round, before, after] : {std::tuple("15", false, 200.0f, "200 215 215:"),
                                                     {"-5", false, 200.0f, "200 195 195:"},
                                                     {"*0.5", false, 200.0f, "200 300 300:"},
                                                     {"%20", false, 150.0f, "150 150 180:"},
                                                     {"%25", true, 2.0f, "2 2 2:"},
                                                     {"%25", true, 6.0f, "6 6 8:"},
                                                     {"%25", true, 10.0f, "10 10 12:"},
                                                     {"%-10", false, 100.0f, "100 100 90:"}}) {
        Stat stat(StatType::HP, before);
        const StatModifierPointer modifier = Parse(text, round);
        stat.AddModifier(modifier);
        EXPECT_EQ(Show(stat), after) << text;
        stat.DeleteModifier(modifier);
        EXPECT_EQ(stat.GetCurrentValue(), before) << text;
    }
    Stat less(StatType::HP, 200);
    less.AddModifier(Make::CreateSubModifier(StatType::HP, "", 50, false, Equipped));
    less.AddModifier(Make::CreateSubMultModifier(StatType::HP, "", 0.5f, false, Modified));
    EXPECT_EQ(Show(less), "200 150 75:");
    for (const char* text : {"abc", "%", "", "5%"}) {
        EXPECT_EQ(Parse(text), Make::NullModifier()) << text;
    }
    Stat stat(StatType::HP, 200);
    // Both shares are taken from the base value, 200 + 20 + 20; compounding would give 242.
    stat.AddModifier(Parse("%10"));
    stat.AddModifier(Parse("%10"));
    EXPECT_EQ(stat.GetCurrentValue(), 240) << "shares add up";
}

TEST_F(StatTest, LockersKeepNewModifiersWithinBounds)
{
    // Gives the value after adding, with a remark if removing the modifier doesn't lead back to
    // the start. From 90, adding 20 stops at 100, so removing it must take off the 10 that counted
    // and not the full 20.
    const auto after = [this](auto make, float current, const StatModifierPointer& modifier) {
        Stat stat(StatType::HP, 100);
        stat.SetModifiedValue(current);
        auto locker = make(stat);
        locker.AddModifier(modifier);
        std::string result = fmt::format("{}", stat.GetCurrentValue());
        locker.DeleteModifier(modifier);
        return result + (stat.GetCurrentValue() == current ? "" : " and stays so");
    };
    const auto max = [](Stat& stat) { return MaxStatLockerDecorator(stat); };
    const auto min = [](Stat& stat) { return MinStatLockerDecorator(stat, 10); };
    const auto both = [](Stat& stat) { return MaxAndMinStatLockerDecorator(stat); };
    EXPECT_EQ(after(max, 90, Add(20, Modified)), "100");
    EXPECT_EQ(after(max, 90, Add(5, Modified)), "95");
    EXPECT_EQ(after(max, 100, Make::CreateMultModifier(StatType::HP, "", 0.5f, false, Modified)), "100");
    EXPECT_EQ(after(max, 100, Parse("%50")), "150") << "shares are not looked at";
    EXPECT_EQ(after(min, 30, Add(-25, Modified)), "10");
    // Lands exactly on the bound, which is allowed.
    EXPECT_EQ(after(min, 30, Add(-20, Modified)), "10");
    EXPECT_EQ(after(both, 40, Add(-50, Modified)), "0");
    EXPECT_EQ(after(both, 40, Add(80, Modified)), "100");
}

TEST_F(StatTest, ACollectionHandsModifiersToTheirStats)
{
    Stat maxHp(StatType::MAX_HP, 100), hp(StatType::HP, 50), other(StatType::HP, 10);
    StatsCollection stats({&maxHp, &hp});
    const std::vector<StatModifierPointer> item{Add(7, Equipped), Make::NullModifier(),
                                                Make::Parse("3", StatType::MAX_HP, false, false, Equipped)};
    stats.AddModifierList(item);
    EXPECT_EQ(Show(maxHp) + Show(hp), "100 103 103:50 57 57:");
    stats.RemoveModifierList(item);
    EXPECT_EQ(Show(maxHp) + Show(hp), "100 100 100:50 50 50:");
    // A stat of a type that is already there takes its place: hp gets nothing more, while the
    // constructor refuses two of one type.
    stats.AddStats({&other});
    stats.AddModifierList(item);
    EXPECT_EQ(Show(other) + Show(hp), "10 17 17:50 50 50:");
    EXPECT_THROW(StatsCollection({&hp, &other}), std::invalid_argument);
    stats.Clear();
    // Without any stats left, clearing does nothing and GetStat still gives a stat, with the value
    // 0.
    stats.ClearModifiersOfStat(StatType::HP);
    EXPECT_EQ(stats.GetStat(StatType::HP).GetCurrentValue(), 0);
    EXPECT_FALSE(stats.HasStat(StatType::NONE));
}

} // namespace
} // namespace Velmora::Stats
