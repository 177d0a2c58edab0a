/*
 * Builds sequences that do nothing but log why a request was refused, so callers get a sequence
 * back either way.
 */
#include "ui/framework/Refusal.h"

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"

namespace Velmora::UI {

Sequence Refuse(const Component& owner, LogLevel level, std::string reason)
{
    // The callback owns the text, since it runs after this call has returned.
    return owner.GetTweens().Create().AppendCallback(
        {&owner, [level, reason = std::move(reason)] { Log::Write(level, reason); }});
}

Sequence Refuse(const Component& menu, const char* state, const char* operation)
{
    return Refuse(
        menu, LogLevel::Warning,
        fmt::format("#UI# Element {} is {}. {} operation ignored.", menu.Object().Name(), state, operation));
}

} // namespace Velmora::UI
