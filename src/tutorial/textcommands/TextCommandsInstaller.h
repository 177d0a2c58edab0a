#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::TextCommands {

class TxtCommandList;

/// CLICK, WAIT_EVENT and what else any game needs.
void AddFrameworkCommands(TxtCommandList& list);
/// Those that know this game, such as PICKUP.
void AddGameCommands(TxtCommandList& list);

/// The classes that content files name.
void AddTextCommandsTypes(Types& types);

} // namespace Velmora::TextCommands
