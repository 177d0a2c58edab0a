#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Music {

/// Binds what only the game's scene needs. Music and effects are bound for the whole game before, by an
/// `AudioInstaller` of the first scene.
struct SceneAudioInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddAudioTypes(Types& types);
/// Those that let a scene sound; the first adds them, too.
void AddSceneSoundTypes(Types& types);

} // namespace Velmora::Music
