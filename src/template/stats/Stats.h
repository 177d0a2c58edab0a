#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/files/Reactive.h"
#include "kernel/enums/EnumBaseType.h"

namespace Velmora::Stats {

class IStat;
class Stat;

/// What a stat counts.
class StatType : public EnumBaseType {
public:
    static const StatType NONE, HP, MAX_HP;
    static std::span<const StatType* const> Members();
    static const StatType& GetDefaultValue() { return NONE; }

private:
    using EnumBaseType::EnumBaseType;
};

/// A stat is built in layers: what its owner is, with what he wears, and with what works on him for a while.
enum class EStatValueType { Character, Equipped, Modified };

/// One effect on one layer of a stat. Whoever makes it may hand it to several.
class StatModifier {
public:
    StatModifier(const StatType& statType, std::string id, float newValue, bool isPermanent,
                 EStatValueType layer)
        : type(statType), ID(std::move(id)), valueType(layer), IsPermanent(isPermanent), value(newValue)
    {}
    virtual ~StatModifier() = default;

    void ApplyTo(Stat& stat);
    void UnApplyFrom(Stat& stat);
    float GetValue() const { return value; }

    const StatType& type;
    const std::string ID;
    const EStatValueType valueType;
    /// Applied once and then forgotten: it can't be taken back.
    const bool IsPermanent;

protected:
    /// What it adds to its layer, given the value of the layer below. That one is as it was when its layer is
    /// rebuilt, so that effects add up and their order doesn't matter.
    virtual float Amount(float lower) = 0;
    /// What it takes off again.
    virtual float AmountToRemove(float lower) { return Amount(lower); }

    const float value;
};
using StatModifierPointer = std::shared_ptr<StatModifier>;

/// Lets one stat feed another. It reads the other one when it is applied, and not in between.
class StatLinker {
public:
    StatLinker(IStat& linkedStat, EStatValueType layer) : stat(linkedStat), valueType(layer) {}
    virtual ~StatLinker() = default;
    virtual void ApplyTo(Stat& target) = 0;
    virtual void UnApplyFrom(Stat& target) = 0;

protected:
    IStat& stat;
    const EStatValueType valueType;
};
using StatLinkerPointer = std::shared_ptr<StatLinker>;

/// An attribute of somebody, such as his hit points. Who watches it hears its current value at once, then
/// each change.
class IStat {
public:
    using Watcher = Reactive<float>::Subscriber;

    virtual ~IStat() = default;
    virtual const StatType& Type() const = 0;
    virtual float GetValue(EStatValueType valueType) const = 0;
    float GetBaseValue() const { return GetValue(EStatValueType::Equipped); }
    float GetCurrentValue() const { return GetValue(EStatValueType::Modified); }

    virtual void AddModifier(const StatModifierPointer& modifier) = 0;
    virtual void DeleteModifier(const StatModifierPointer& modifier) = 0;
    virtual void ClearModifiers() = 0;

    /// Hears only values that the predicate wants.
    virtual Subscription Where(std::function<bool(float)> predicate, Watcher watcher) = 0;
    Subscription SubscribeOnValueChange(Watcher watcher)
    {
        return Where([](float) { return true; }, std::move(watcher));
    }
    /// Hears of losses. All who ask for them share one memory: each loss reaches the first of them alone.
    virtual Subscription OnValueDecreased(Watcher watcher) = 0;
};

/// A change of a layer rebuilds those above it at once. Temporary changes of the current value last until it
/// is rebuilt.
class Stat : public IStat {
public:
    /// Stands in for a stat that nobody has: always 0.
    static IStat& NullStat();

    Stat(const StatType& type, float baseValue)
        : _type(type),
          characterValue(baseValue),
          equippedValue(baseValue),
          lastValue(baseValue),
          modifiedValue(baseValue)
    {}

    const StatType& Type() const override { return _type; }
    float GetValue(EStatValueType valueType) const override;
    void SetValue(EStatValueType valueType, float value);
    void AddValue(EStatValueType valueType, float value) { SetValue(valueType, GetValue(valueType) + value); }
    void SubstractValue(EStatValueType valueType, float value) { AddValue(valueType, -value); }

    void AddToModifiedValue(float value) { SetModifiedValue(GetCurrentValue() + value); }
    void SubstractFromModifiedValue(float value) { AddToModifiedValue(-value); }
    void SetModifiedValue(float value) { InternalSetValue(EStatValueType::Modified, value); }

    void AddModifier(const StatModifierPointer& modifier) override;
    void DeleteModifier(const StatModifierPointer& modifier) override;
    void ClearModifiers() override;
    void ClearModifiers(EStatValueType valueType);

    void AddLinker(const StatLinkerPointer& linker);
    void RemoveLinker(const StatLinkerPointer& linker);
    void ClearLinkers();

    Subscription Where(std::function<bool(float)> predicate, Watcher watcher) override;
    Subscription OnValueDecreased(Watcher watcher) override;

    /// For modifiers and linkers: rebuilds nothing.
    void InternalSetValue(EStatValueType valueType, float value);

private:
    using Modifiers = std::vector<StatModifierPointer>;

    /// None for the character's own layer: what changes that lasts.
    Modifiers* ModifiersOf(EStatValueType valueType);
    void CalculateAbove(EStatValueType valueType);
    void CalculateEquippedValue();
    void CalculateModifiedValue();

    Modifiers equippedModifiers;
    Modifiers modifiers;
    std::vector<StatLinkerPointer> linkers;
    const StatType& _type;
    float characterValue;
    float equippedValue;
    float lastValue;
    Reactive<float> modifiedValue;
    /// The current value while it is rebuilt, so that nobody hears of the steps.
    std::optional<float> _rebuiltValue;
};

/// The stats of one owner, who also keeps them. Modifiers find theirs by themselves; those for stats that are
/// not here are ignored.
class StatsCollection {
public:
    StatsCollection() = default;
    /// Throws when two are of one type.
    explicit StatsCollection(const std::vector<IStat*>& stats);

    void AddStats(const std::vector<IStat*>& stats);
    /// In place of one of its type.
    void AddStat(IStat& stat);
    IStat& GetStat(const StatType& type) const;
    bool HasStat(const StatType& type) const;

    void AddModifier(const StatModifierPointer& modifier);
    void AddModifierList(const std::vector<StatModifierPointer>& modifiers);
    void RemoveModifier(const StatModifierPointer& modifier);
    void RemoveModifierList(const std::vector<StatModifierPointer>& modifiers);
    void ClearModifiersOfStat(const StatType& type) { GetStat(type).ClearModifiers(); }
    void Clear() { _stats.clear(); }

    auto begin() const { return _stats.begin(); }
    auto end() const { return _stats.end(); }

private:
    std::vector<IStat*> _stats;
};

} // namespace Velmora::Stats
