/*
 * Keeps the timelines in the order of their creation and drives them in two steps a frame:
 * `BeginFrame` drops nested and ended ones and fixes how many are ready, then `Update` plays just
 * those. A kill leaves its timeline in the list, so positions hold until the next `BeginFrame`.
 */
#include "engine/tweens/Tweens.h"

#include <algorithm>

#include "engine/tweens/Timeline.h"

namespace Velmora {

Tweens::Tweens() = default;

Tweens::~Tweens()
{
    // Callbacks may hold their own sequence: only a killed one lets go of them.
    for (const std::shared_ptr<Timeline>& timeline : _timelines) {
        timeline->Kill(Timeline::Farewell::Silent);
    }
}

Sequence Tweens::Create()
{
    return Sequence(_timelines.emplace_back(std::make_shared<Timeline>()));
}

template <class Condition>
void Tweens::KillIf(const Condition& condition)
{
    // Their last callbacks may make others, which are spared.
    for (std::size_t i = 0, count = _timelines.size(); i < count; ++i) {
        // A copy, since a callback that makes a sequence may move the vector's contents.
        const std::shared_ptr<Timeline> timeline = _timelines[i];
        if (!timeline->IsNested() && timeline->IsActive() && condition(*timeline)) {
            timeline->Kill();
        }
    }
}

void Tweens::KillAll()
{
    KillIf([](Timeline&) { return true; });
}

void Tweens::KillBy(std::string_view tag)
{
    KillIf([tag](Timeline& timeline) { return timeline.Tag() == tag; });
}

void Tweens::KillByOwner(const Tracked& owner)
{
    // `Stop` comes first: it halts the owner's tweens even in sequences that live on.
    KillIf([&owner](Timeline& timeline) { return timeline.Stop(owner) && !timeline.HasLivingSteps(); });
}

void Tweens::BeginFrame()
{
    std::erase_if(_timelines,
                  [](const auto& timeline) { return timeline->IsNested() || !timeline->IsActive(); });
    _readyCount = _timelines.size();
}

void Tweens::Update(float deltaTime)
{
    // With 3 ready, a sequence made meanwhile lands at index 3 and waits.
    for (std::size_t i = 0; i < _readyCount; ++i) {
        Timeline& timeline = *_timelines[i];
        if (!timeline.IsNested()) {
            timeline.Update(deltaTime);
        }
    }
}

} // namespace Velmora
