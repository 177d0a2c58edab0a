#pragma once

#include <string_view>
#include <vector>

#include "engine/tweens/Sequence.h"

namespace Velmora {

/// Makes the game's sequences and plays them, in the order in which they were made.
class Tweens {
public:
    Tweens();
    ~Tweens();

    /// An empty sequence that starts in the next frame. Left empty, it completes then.
    Sequence Create();

    /// Sequences that have not ended yet.
    std::size_t Count() const { return _timelines.size(); }
    void KillAll();
    void KillBy(std::string_view tag);
    /// Stops the tweens of this owner where they stand. Sequences that hold anything else go on, so that
    /// their callbacks come.
    void KillByOwner(const Tracked& owner);

    /// From here on, what was made so far may start.
    void BeginFrame();
    void Update(float deltaTime);

private:
    template <class Condition>
    void KillIf(const Condition& condition);

    std::vector<std::shared_ptr<Timeline>> _timelines;
    std::size_t _readyCount = 0;
};

} // namespace Velmora
