#pragma once

namespace Velmora {

class Container;

/// Binds everything that writes amounts and times for the player.
void BindTexts(Container& container);

} // namespace Velmora
