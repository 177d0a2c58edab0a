#pragma once

#include "app/ScriptedPlayer.h"
#include "engine/Engine.h"
#include "engine/scene/Scenes.h"

namespace Velmora {

/// Starts the video that a menu offers, looks at it to the end and closes it.
inline void WatchVideo(Engine& engine, ScriptedPlayer& player)
{
    player.Tap("WatchVideoButton");
    player.WaitUntil([&engine] { return engine.GetScenes().Find("RewardIsEarned") != nullptr; }, 20,
                     "the end of the video");
    player.Tap("AdvertCloseButton");
    player.Wait(0.3);
}

} // namespace Velmora
