#pragma once

#include <memory>

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::Analytics {

class AnalyticsSettings;

/// Binds the receiver of all reports. Belongs to the first scene.
class DIAnalyticsInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<AnalyticsSettings> settings;
};

void AddAnalyticsTypes(Types& types);

} // namespace Velmora::Analytics
