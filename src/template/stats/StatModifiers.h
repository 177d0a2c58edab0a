#pragma once

#include <map>
#include <string_view>

#include "template/stats/Stats.h"

namespace Velmora::Stats {

/// Makes modifiers. All of them have the type, the id and the layer that are asked for.
class StatModifierFactory {
public:
    /// Changes nothing; there is one.
    static const StatModifierPointer& NullModifier();

    static StatModifierPointer CreateAddModifier(const StatType& type, std::string id, float value,
                                                 bool isPermanent, EStatValueType valueType);
    /// So many times the layer below.
    static StatModifierPointer CreateMultModifier(const StatType& type, std::string id, float value,
                                                  bool isPermanent, EStatValueType valueType);
    static StatModifierPointer CreateSubModifier(const StatType& type, std::string id, float value,
                                                 bool isPermanent, EStatValueType valueType);
    static StatModifierPointer CreateSubMultModifier(const StatType& type, std::string id, float value,
                                                     bool isPermanent, EStatValueType valueType);
    /// "15" adds 15, "*0.5" half of the layer below, "%20" a fifth of what is worn, if need be a whole
    /// number. Anything else is no modifier at all.
    static StatModifierPointer Parse(std::string_view text, const StatType& type, bool isPermanent,
                                     bool round, EStatValueType valueType);
};

/// Stands before a stat and keeps whoever adds a modifier from taking its current value beyond a bound: a
/// smaller one takes its place. Percentages pass, and later changes of what lies below are not looked at.
class StatLocker : public IStat {
public:
    const StatType& Type() const override { return statBase.Type(); }
    float GetValue(EStatValueType valueType) const override { return statBase.GetValue(valueType); }
    void AddModifier(const StatModifierPointer& modifier) override;
    void DeleteModifier(const StatModifierPointer& modifier) override;
    void ClearModifiers() override { statBase.ClearModifiers(); }
    Subscription Where(std::function<bool(float)> predicate, Watcher watcher) override
    {
        return statBase.Where(std::move(predicate), std::move(watcher));
    }
    Subscription OnValueDecreased(Watcher watcher) override
    {
        return statBase.OnValueDecreased(std::move(watcher));
    }

protected:
    /// The upper bound is the base value.
    StatLocker(IStat& statToDecorate, bool hasMaximum, std::optional<float> minimum)
        : statBase(statToDecorate), _hasMaximum(hasMaximum), minValue(minimum)
    {}

private:
    IStat& statBase;
    const bool _hasMaximum;
    const std::optional<float> minValue;
    /// What was added in place of what.
    std::map<StatModifierPointer, std::vector<StatModifierPointer>> modifiers;
};

class MaxStatLockerDecorator : public StatLocker {
public:
    explicit MaxStatLockerDecorator(IStat& statToDecorate) : StatLocker(statToDecorate, true, {}) {}
};
class MinStatLockerDecorator : public StatLocker {
public:
    MinStatLockerDecorator(IStat& statToDecorate, float minimum) : StatLocker(statToDecorate, false, minimum)
    {}
};
class MaxAndMinStatLockerDecorator : public StatLocker {
public:
    explicit MaxAndMinStatLockerDecorator(IStat& statToDecorate) : StatLocker(statToDecorate, true, 0.0f) {}
};

/// Adds a share of another stat, without its fraction.
class RatioBasedLinker : public StatLinker {
public:
    RatioBasedLinker(IStat& linkedStat, float newRatio, EStatValueType layer)
        : StatLinker(linkedStat, layer), ratio(newRatio)
    {}
    int Value() const;
    void ApplyTo(Stat& target) override;
    void UnApplyFrom(Stat& target) override;

private:
    const float ratio;
};

} // namespace Velmora::Stats
