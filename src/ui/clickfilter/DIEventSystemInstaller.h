#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::InputFilter {

class FilteredInputModule;

/// Binds the scene's click filter.
class DIEventSystemInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    /// The one on this object or below it, unless the scene names another.
    Ref<FilteredInputModule> _inputModule;
};

/// The classes that content files name.
void AddInputFilterTypes(Types& types);

} // namespace Velmora::InputFilter
