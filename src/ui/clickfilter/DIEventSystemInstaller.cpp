/*
 * Binds one click filter into the container for whoever asks for it, and registers the types and
 * the reserved lock names that go with it. A module named in the content wins over the search
 * below the installer's object.
 */
#include "ui/clickfilter/DIEventSystemInstaller.h"

#include <stdexcept>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "ui/clickfilter/FilteredInputModule.h"

namespace Velmora::InputFilter {

void DIEventSystemInstaller::Describe(Fields& fields)
{
    fields("inputModule", _inputModule);
}

void DIEventSystemInstaller::InstallBindings(Container& container)
{
    if (!_inputModule) {
        _inputModule = Object().GetBelow<FilteredInputModule>(Include::Inactive);
    }
    // Instance needs a real object, so a scene without a module stops here, with the installer's
    // object named in the message.
    if (!_inputModule) {
        throw std::logic_error("there is no FilteredInputModule below " + Object().Name());
    }
    container.Instance(*_inputModule);
}

void AddInputFilterTypes(Types& types)
{
    types.Add<DIEventSystemInstaller, FilteredInputModule>();
    // Scripts and tutorials lock the filter with spellings of their own.
    for (const char* name :
         {FilteredInputModule::nobodysName, "perritobonito123", "perritoBonito1234", "PerritoBonito123"}) {
        types.ReserveName(name);
    }
}

} // namespace Velmora::InputFilter
