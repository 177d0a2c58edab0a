/*
 * Registers the clip and the animator as types for content files.
 */
#include "engine/animation/AnimationTypes.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Types.h"

namespace Velmora {

void AddAnimationTypes(Types& types)
{
    types.Add<AnimationClip, Animator>();
}

} // namespace Velmora
