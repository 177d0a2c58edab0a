/*
 * Keeps a value in three layers, Character, Equipped and Modified, where modifiers build each
 * upper layer on the one below and linkers come after them. A change in one layer rebuilds those
 * above it from the stored lists. With 100 at the bottom, an Equipped multiplier of 0.5 gives 150,
 * and 20 percent on Modified adds 30 for 180. Watchers listen to the Modified value, which a
 * rebuild sets once, at its end. `StatsCollection` finds stats by type and answers with an inert
 * one where there is none.
 */
#include "template/stats/Stats.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Velmora::Stats {
namespace {

// Character has nothing below it and stands for itself, so a modifier on it counts from the very
// value it changes.
constexpr EStatValueType LayerBelow(EStatValueType layer)
{
    return layer == EStatValueType::Modified ? EStatValueType::Equipped : EStatValueType::Character;
}

class EmptyStat : public IStat {
public:
    const StatType& Type() const override { return StatType::NONE; }
    float GetValue(EStatValueType) const override { return 0; }
    void AddModifier(const StatModifierPointer&) override {}
    void DeleteModifier(const StatModifierPointer&) override {}
    void ClearModifiers() override {}
    Subscription Where(std::function<bool(float)>, Watcher) override { return {}; }
    Subscription OnValueDecreased(Watcher) override { return {}; }
};

} // namespace

const StatType StatType::NONE("NONE");
const StatType StatType::HP("HP");
const StatType StatType::MAX_HP("MAX_HP");

std::span<const StatType* const> StatType::Members()
{
    // A new type has to be entered here as well, or `Members` leaves it out.
    static constexpr const StatType* members[] = {&NONE, &HP, &MAX_HP};
    return members;
}

// ---- modifiers

void StatModifier::ApplyTo(Stat& stat)
{
    // Modifiers of one layer don't build on each other: two multipliers of 0.5 over a lower layer
    // of 100 add 50 each, not 50 and 75.
    const float amount = Amount(stat.GetValue(LayerBelow(valueType)));
    stat.InternalSetValue(valueType, stat.GetValue(valueType) + amount);
}

void StatModifier::UnApplyFrom(Stat& stat)
{
    const float amount = AmountToRemove(stat.GetValue(LayerBelow(valueType)));
    stat.InternalSetValue(valueType, stat.GetValue(valueType) - amount);
}

// ---- a stat

IStat& Stat::NullStat()
{
    // There has to be just one, since `HasStat` tells a missing stat by this address.
    static EmptyStat nobodysStat; // has no state
    return nobodysStat;
}

float Stat::GetValue(EStatValueType valueType) const
{
    switch (valueType) {
        case EStatValueType::Character:
            return characterValue;
        case EStatValueType::Equipped:
            return equippedValue;
        case EStatValueType::Modified:
            // During a rebuild, modifiers and linkers must see the unfinished value, to add to it.
            return _rebuiltValue.value_or(modifiedValue.Get());
    }
    return 0;
}

void Stat::InternalSetValue(EStatValueType valueType, float value)
{
    if (valueType == EStatValueType::Character) {
        characterValue = value;
    } else if (valueType == EStatValueType::Equipped) {
        equippedValue = value;
    } else if (_rebuiltValue) {
        // Partial sums stay here, so watchers don't hear of them.
        _rebuiltValue = value;
    } else {
        modifiedValue.Set(value);
    }
}

// A value set on Equipped or Modified lasts until that layer is next rebuilt from the one below.
// Character is never rebuilt.
void Stat::SetValue(EStatValueType valueType, float value)
{
    InternalSetValue(valueType, value);
    CalculateAbove(valueType);
}

void Stat::CalculateAbove(EStatValueType valueType)
{
    if (valueType == EStatValueType::Character) {
        CalculateEquippedValue();
    } else if (valueType == EStatValueType::Equipped) {
        CalculateModifiedValue();
    }
}

void Stat::CalculateEquippedValue()
{
    equippedValue = characterValue;
    for (const StatModifierPointer& modifier : equippedModifiers) {
        modifier->ApplyTo(*this);
    }
    CalculateModifiedValue();
}

void Stat::CalculateModifiedValue()
{
    _rebuiltValue = equippedValue;
    for (const StatModifierPointer& modifier : modifiers) {
        modifier->ApplyTo(*this);
    }
    for (const StatLinkerPointer& linker : linkers) {
        linker->ApplyTo(*this);
    }
    const float rebuilt = *_rebuiltValue;
    // Must end before `Set`: watchers called from there may read or change the stat, and have to
    // reach the real value, not the one of the rebuild.
    _rebuiltValue.reset();
    modifiedValue.Set(rebuilt);
}

Stat::Modifiers* Stat::ModifiersOf(EStatValueType valueType)
{
    return valueType == EStatValueType::Equipped   ? &equippedModifiers
           : valueType == EStatValueType::Modified ? &modifiers
                                                   : nullptr;
}

void Stat::AddModifier(const StatModifierPointer& modifier)
{
    if (!modifier) {
        Log::Error("#Stats# Received modifier is null");
        return;
    }
    modifier->ApplyTo(*this);
    // Character has no list, so a modifier there changes the value itself and can't be deleted
    // again. A permanent one isn't listed either, and `DeleteModifier` won't find it.
    Modifiers* list = ModifiersOf(modifier->valueType);
    if (list && !modifier->IsPermanent) {
        list->push_back(modifier);
    }
    CalculateAbove(modifier->valueType);
}

void Stat::DeleteModifier(const StatModifierPointer& modifier)
{
    Modifiers* list = modifier ? ModifiersOf(modifier->valueType) : nullptr;
    if (!list) {
        return;
    }
    // Compares pointers, not contents, and takes out one entry even if the modifier was added more
    // than once.
    if (const auto found = std::find(list->begin(), list->end(), modifier); found != list->end()) {
        const StatModifierPointer removed = std::move(*found);
        list->erase(found); // before anybody hears of it, and may change the list
        removed->UnApplyFrom(*this);
        CalculateAbove(removed->valueType);
    }
}

void Stat::ClearModifiers()
{
    equippedModifiers.clear();
    modifiers.clear();
    // One rebuild from Character drops the effect of both lists; the linkers stay and are applied
    // again.
    CalculateEquippedValue();
}

void Stat::ClearModifiers(EStatValueType valueType)
{
    if (Modifiers* list = ModifiersOf(valueType)) {
        list->clear();
        // What lies above the layer below is the cleared layer itself, so this rebuilds it and
        // whatever is higher.
        CalculateAbove(valueType == EStatValueType::Equipped ? EStatValueType::Character
                                                             : EStatValueType::Equipped);
    }
}

void Stat::AddLinker(const StatLinkerPointer& linker)
{
    if (!linker) {
        Log::Error("#Stat# Trying to add a null linker");
        return;
    }
    linkers.push_back(linker);
    // Applied at once to the value as it stands; later rebuilds of Modified apply it again from
    // the list, after the modifiers.
    linker->ApplyTo(*this);
}

void Stat::RemoveLinker(const StatLinkerPointer& linker)
{
    if (!linker) {
        Log::Error("#Stat# Trying to remove a null linker");
        return;
    }
    if (const auto found = std::find(linkers.begin(), linkers.end(), linker); found != linkers.end()) {
        linkers.erase(found);
        linker->UnApplyFrom(*this);
    }
}

void Stat::ClearLinkers()
{
    for (const StatLinkerPointer& linker : std::exchange(linkers, {})) {
        linker->UnApplyFrom(*this);
    }
}

Subscription Stat::Where(std::function<bool(float)> predicate, Watcher watcher)
{
    return modifiedValue.Subscribe(
        Watcher([predicate = std::move(predicate), watcher = std::move(watcher)](const float& value) {
            if (predicate(value)) {
                watcher(value);
            }
        }));
}

Subscription Stat::OnValueDecreased(Watcher watcher)
{
    // `exchange` stores the new value and returns the former one: after 10, a 7 calls the watcher
    // and a following 9 doesn't. The lambda holds `this`, so the stat must outlive the
    // subscription.
    return Where([this](float value) { return value < std::exchange(lastValue, value); }, std::move(watcher));
}

// ---- all stats of somebody

StatsCollection::StatsCollection(const std::vector<IStat*>& stats)
{
    for (IStat* stat : stats) {
        // Only the constructor refuses a second stat of one type; in `AddStat` the newcomer takes
        // the old one's place. Plain pointers are kept, so the stats must outlive the collection.
        if (HasStat(stat->Type())) {
            throw std::invalid_argument("two stats are of the type " + stat->Type().Name);
        }
        AddStat(*stat);
    }
}

void StatsCollection::AddStats(const std::vector<IStat*>& stats)
{
    for (IStat* stat : stats) {
        AddStat(*stat);
    }
}

void StatsCollection::AddStat(IStat& stat)
{
    const auto present = std::find_if(_stats.begin(), _stats.end(), [&](const IStat* candidate) {
        return candidate->Type() == stat.Type();
    });
    if (present == _stats.end()) {
        _stats.push_back(&stat);
    } else {
        *present = &stat;
    }
}

IStat& StatsCollection::GetStat(const StatType& type) const
{
    const auto found =
        std::find_if(_stats.begin(), _stats.end(), [&](const IStat* stat) { return stat->Type() == type; });
    return found == _stats.end() ? Stat::NullStat() : **found;
}

bool StatsCollection::HasStat(const StatType& type) const
{
    return &GetStat(type) != &Stat::NullStat();
}

void StatsCollection::AddModifier(const StatModifierPointer& modifier)
{
    // A modifier for a type that isn't here goes to the null stat and has no effect. The pointer
    // itself must not be null, as its type is read before the stat can check it.
    GetStat(modifier->type).AddModifier(modifier);
}

void StatsCollection::AddModifierList(const std::vector<StatModifierPointer>& modifiers)
{
    for (const StatModifierPointer& modifier : modifiers) {
        AddModifier(modifier);
    }
}

void StatsCollection::RemoveModifier(const StatModifierPointer& modifier)
{
    GetStat(modifier->type).DeleteModifier(modifier);
}

void StatsCollection::RemoveModifierList(const std::vector<StatModifierPointer>& modifiers)
{
    for (const StatModifierPointer& modifier : modifiers) {
        RemoveModifier(modifier);
    }
}

} // namespace Velmora::Stats
