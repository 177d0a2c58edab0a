#pragma once

#include <memory>

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::Analytics {

class AnalyticsSettings;
class AppsFlyerGameObject;
class AppsFlyerSettings;

/// Binds the receiver of all reports, and those who speak to the outside services. Belongs to the first
/// scene.
class DIAnalyticsControllerInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<AnalyticsSettings> analyticsSettings;
    std::shared_ptr<AppsFlyerSettings> appsFlyerSettings;
    Ref<AppsFlyerGameObject> appsFlyerGameObject;
};

void AddAnalyticsTypes(Types& types);
void AddAnalyticsTasks(Types& types);

} // namespace Velmora::Analytics
