/*
 * Steps the registered objects in the order they joined, keeping the list steady while their
 * Animate calls add or remove entries.
 */
#include "engine/animation/Animations.h"

#include <algorithm>

namespace Velmora {

void Animations::Remove(IAnimated& animated)
{
    if (_isWalking) {
        std::replace(_animated.begin(), _animated.end(), &animated, static_cast<IAnimated*>(nullptr));
    } else {
        std::erase(_animated, &animated);
    }
}

void Animations::Update(float deltaTime)
{
    _isWalking = true;
    // Indices stay valid when Add reallocates the vector during the walk; iterators would not.
    for (std::size_t i = 0, count = _animated.size(); i < count; ++i) {
        if (_animated[i]) {
            _animated[i]->Animate(deltaTime);
        }
    }
    _isWalking = false;
    std::erase(_animated, nullptr);
}

} // namespace Velmora
