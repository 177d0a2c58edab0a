#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {

class Cultures;
class Device;
class KernelSettings;
class Localization;

/// Chooses the language of the game's texts, once per process: the one that the player chose last, else the
/// device's. A debug build can be forced to another.
class TaskInitLocale : public Task {
public:
    void Inject(Container& container) override;

protected:
    void DoStart() override;

private:
    std::string ChooseLanguage() const;

    KernelSettings* _kernelSettings = nullptr;
    Device* _device = nullptr;
    Localization* _localization = nullptr;
    Cultures* _cultures = nullptr;
};

} // namespace Velmora
