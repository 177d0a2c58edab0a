#include "engine/animation/AnimationTypes.h"

#include "engine/Types.h"
#include "engine/animation/Animator.h"

namespace Velmora {

void AddAnimationTypes(Types& types)
{
    types.Add<AnimationClip, Animator>();
}

} // namespace Velmora
