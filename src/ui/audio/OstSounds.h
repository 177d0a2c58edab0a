/*
 * Collects the effect names as compile-time strings, so that callers share one spelling with the
 * sound settings.
 */
#pragma once

namespace Velmora::Music {

/// The names by which features ask for their sounds.
struct OstSounds {
    // Both blueprint constants hold the same string and therefore play the same clip. To give one
    // a sound of its own, change its string and add a clip of that name.
    static constexpr const char* BlueprintsExplosion = "getBlueprints";
    static constexpr const char* BlueprintsUpdate = "getBlueprints";
    // Opening and closing share one clip in the same way.
    static constexpr const char* OpenMenu = "openCloseMenu";
    static constexpr const char* CloseMenu = "openCloseMenu";
    static constexpr const char* UseCrane = "useCrane";
    static constexpr const char* OpenBox = "openBox";
    static constexpr const char* UseWheelbarrow = "useWheelbarrow";
    static constexpr const char* ToolboxCreated = "toolboxCreated";
    static constexpr const char* ToolboxOpening = "toolboxOpening";
    static constexpr const char* GetReward = "getReward";
    // The numbers in these names form groups: 1 and 2 share a sound, as do 6, 7 and 8, while 3, 4
    // and 5 have one each.
    static constexpr const char* WorkerLevelWorking_1_2 = "workerLevelWorking_1_2";
    static constexpr const char* WorkerLevelWorking_3 = "workerLevelWorking_3";
    static constexpr const char* WorkerLevelWorking_4 = "workerLevelWorking_4";
    static constexpr const char* WorkerLevelWorking_5 = "workerLevelWorking_5";
    static constexpr const char* WorkerLevelWorking_6_7_8 = "workerLevelWorking_6_7_8";
    static constexpr const char* ShowCard = "showCard";
    static constexpr const char* UseTimeSkip = "useTimeSkip";
    static constexpr const char* Merge = "merge";
    static constexpr const char* SpinningWheel = "spinningWheel";
    static constexpr const char* CheckpointDestroyed = "checkpointDestroyed";
    static constexpr const char* FixedElevator = "fixedElevator";
    static constexpr const char* CleanFx = "cleanFx";
    // The string is what SoundService::PlaySound compares with a clip's name, not the constant's
    // identifier. The match is exact, so "endLevelCelebration" would find nothing here, log an
    // error and stay silent.
    static constexpr const char* EndLevelCelebration = "endOfLevel";
    static constexpr const char* ObstacleDestroyed = "obstacleDestroyed";
    static constexpr const char* OpenChestSummary = "openChest";
    static constexpr const char* WhirlMerge = "whirlMerge";
    static constexpr const char* CardLevelUp = "cardLvlUp";
    static constexpr const char* EvolutionStinger = "evolution_stinger";
};

} // namespace Velmora::Music
