#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::GameEvents {

/// Among them `BiGameEventModuleInstaller`, which belongs to the first scene, and the boot tasks.
void AddGameEventsTypes(Types& types);

} // namespace Velmora::GameEvents
