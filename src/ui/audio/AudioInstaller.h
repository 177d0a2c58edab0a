#pragma once

#include <memory>

#include "engine/scene/Installer.h"

namespace Velmora {

class MusicSettings;
class SoundSettings;
class Types;

/// Binds music and effects for the whole game.
class AudioInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<MusicSettings> _musicSettings;
    std::shared_ptr<SoundSettings> _soundSettings;
};

/// The classes that content files name.
void AddAudioTypes(Types& types);

} // namespace Velmora
