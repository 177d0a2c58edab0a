#pragma once

namespace Velmora {
class Container;
}

namespace Velmora::Telemetry {

/// Binds the recorder, and for each outside service a stand-in that notes what it was asked.
struct RecordedServicesInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Telemetry
