#include "ui/framework/Refusal.h"

#include "engine/Component.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"

namespace Velmora::UI {

Sequence Refuse(const Component& menu, const char* state, const char* operation)
{
    return menu.GetTweens().Create().AppendCallback({&menu, [&menu, state, operation] {
                                                         Log::Warning(
                                                             "#UI# Element {} is {}. {} operation ignored.",
                                                             menu.Object().Name(), state, operation);
                                                     }});
}

} // namespace Velmora::UI
