#pragma once

#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora::Analytics {

/// Whether anything is reported. Builds for players always do.
class AnalyticsSettings : public ProjectWideSettings<AnalyticsSettings> {
public:
    void Describe(Fields& fields) override
    {
        fields("_analyticsInDevelopmentEnabled", _analyticsInDevelopmentEnabled);
    }
    bool AreAnalyticsEnabled(bool isDebugBuild) const
    {
        return !isDebugBuild || _analyticsInDevelopmentEnabled;
    }

private:
    bool _analyticsInDevelopmentEnabled = false;
};

} // namespace Velmora::Analytics
