/*
 * Builds the kinds of modifier, keeps a stat within bounds and links one stat to another. A
 * modifier's `Amount` takes the value of the layer below and returns what is to be added to its
 * own layer. The classes are local to this source, so other code gets them from the factory.
 * `StatLocker` tests for the class to foresee the result; where that would break a bound, it adds
 * a replacement and remembers it, so that deleting the original takes off the replacement.
 */
#include "template/stats/StatModifiers.h"

#include <cmath>

#include "engine/base/InvariantText.h"
#include "kernel/utils/Bounded.h"

namespace Velmora::Stats {
namespace {

class AddStatModifier : public StatModifier {
    using StatModifier::StatModifier;
    float Amount(float) override { return value; }
};

class MultiplyStatModifier : public StatModifier {
    using StatModifier::StatModifier;
    float Amount(float lower) override { return lower * value; }
};

class PercentageStatModifier : public StatModifier {
    using StatModifier::StatModifier;
    float Amount(float lower) override { return lower * percentageValue; }

protected:
    // Worked out after the base class has set `value`: 20 becomes 0.2, which adds 10 to a layer of
    // 50.
    const float percentageValue = value / 100;
};

/// Takes off what it added last, whatever has become of the layer below.
class RoundedPercentageStatModifier : public PercentageStatModifier {
    using PercentageStatModifier::PercentageStatModifier;
    /// Halves go to the even number.
    float Amount(float lower) override { return appliedValue = std::nearbyint(lower * percentageValue); }
    // 25 percent of 10 is 2.5 and adds 2. If the layer below has since fallen to 4, a fresh
    // calculation would take off only 1. As the amount is kept here, one instance fits one stat at
    // a time.
    float AmountToRemove(float) override { return appliedValue; }

    float appliedValue = 0;
};

class NoStatModifier : public StatModifier {
    using StatModifier::StatModifier;
    float Amount(float) override { return 0; }
};

} // namespace

const StatModifierPointer& StatModifierFactory::NullModifier()
{
    // Made at the first call, not at start-up, when `StatType::NONE` from another source file
    // might not exist yet.
    static const StatModifierPointer nothing = std::make_shared<NoStatModifier>(
        StatType::NONE, "null modifier", 0.0f, false, EStatValueType::Modified);
    return nothing;
}

StatModifierPointer StatModifierFactory::CreateAddModifier(const StatType& type, std::string id, float value,
                                                           bool isPermanent, EStatValueType valueType)
{
    return std::make_shared<AddStatModifier>(type, std::move(id), value, isPermanent, valueType);
}

StatModifierPointer StatModifierFactory::CreateMultModifier(const StatType& type, std::string id, float value,
                                                            bool isPermanent, EStatValueType valueType)
{
    return std::make_shared<MultiplyStatModifier>(type, std::move(id), value, isPermanent, valueType);
}

StatModifierPointer StatModifierFactory::CreateSubModifier(const StatType& type, std::string id, float value,
                                                           bool isPermanent, EStatValueType valueType)
{
    return CreateAddModifier(type, std::move(id), -value, isPermanent, valueType);
}

StatModifierPointer StatModifierFactory::CreateSubMultModifier(const StatType& type, std::string id,
                                                               float value, bool isPermanent,
                                                               EStatValueType valueType)
{
    return CreateMultModifier(type, std::move(id), -value, isPermanent, valueType);
}

StatModifierPointer StatModifierFactory::Parse(std::string_view text, const StatType& type, bool isPermanent,
                                               bool round, EStatValueType valueType)
{
    // Text without one of the two signs is an addition and keeps its first character, so "-5"
    // takes off 5.
    const char kind = text.starts_with('%') || text.starts_with('*') ? text.front() : '+';
    const auto number = ParseNumber(kind == '+' ? text : text.substr(1));
    if (!number) {
        return NullModifier();
    }
    const auto value = static_cast<float>(*number);
    if (kind == '*') {
        return CreateMultModifier(type, "", value, isPermanent, valueType);
    }
    if (kind == '+') {
        return CreateAddModifier(type, "", value, isPermanent, valueType);
    }
    // Percentages go on the Modified layer and so count from the Equipped one, whatever
    // `valueType` says. `round` matters for them alone.
    constexpr EStatValueType layer = EStatValueType::Modified;
    if (round) {
        return std::make_shared<RoundedPercentageStatModifier>(type, "", value, isPermanent, layer);
    }
    return std::make_shared<PercentageStatModifier>(type, "", value, isPermanent, layer);
}

// ---- bounds

void StatLocker::AddModifier(const StatModifierPointer& modifier)
{
    const float current = GetCurrentValue(), base = GetBaseValue();
    std::optional<float> expected;
    if (dynamic_cast<const AddStatModifier*>(modifier.get())) {
        expected = current + modifier->GetValue();
    } else if (dynamic_cast<const MultiplyStatModifier*>(modifier.get())) {
        expected = current + current * modifier->GetValue();
    }
    std::optional<float> allowed;
    // With a base of 100, a current 90 and an addition of 30, the expected 120 is too much and 10
    // is allowed. With a minimum of 0, a current 20 and an addition of -50, -20 is allowed. The
    // upper bound is tried first, and at most one of the two applies.
    if (_hasMaximum && expected && base < *expected) {
        allowed = base - current;
    } else if (minValue && expected && *expected < *minValue) {
        allowed = *minValue - current;
    }
    if (!allowed) {
        statBase.AddModifier(modifier);
        return;
    }
    // A fixed amount on the Modified layer, even where the original multiplies or names another
    // layer.
    const StatModifierPointer replacement = StatModifierFactory::CreateAddModifier(
        modifier->type, modifier->ID, *allowed, modifier->IsPermanent, EStatValueType::Modified);
    modifiers[modifier].push_back(replacement);
    statBase.AddModifier(replacement);
}

void StatLocker::DeleteModifier(const StatModifierPointer& modifier)
{
    // Takes out the whole entry, so one call removes every replacement recorded for this modifier.
    const auto replaced = modifiers.extract(modifier);
    if (!replaced) {
        statBase.DeleteModifier(modifier);
        return;
    }
    for (const StatModifierPointer& replacement : replaced.mapped()) {
        statBase.DeleteModifier(replacement);
    }
}

// ---- links

int RatioBasedLinker::Value() const
{
    return Bounded(static_cast<double>(stat.GetValue(valueType) * ratio));
}

// Reads and writes the same layer in both stats. `InternalSetValue` starts no recalculation, which
// matters because `Stat` calls this in the middle of one.
void RatioBasedLinker::ApplyTo(Stat& target)
{
    target.InternalSetValue(valueType, target.GetValue(valueType) + static_cast<float>(Value()));
}

void RatioBasedLinker::UnApplyFrom(Stat& target)
{
    target.InternalSetValue(valueType, target.GetValue(valueType) - static_cast<float>(Value()));
}

} // namespace Velmora::Stats
