/*
 * Registers the text writers with factories that fetch each constructor's arguments from the
 * container.
 */
#include "kernel/texts/BindTexts.h"

#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"

namespace Velmora {

void BindTexts(Container& container)
{
    // Bound under the interface as well, so that code knowing only the number format service gets
    // this class.
    container.Single<UnitUtils, UI::INumberFormatService>(
        [](Container& c) { return std::make_unique<UnitUtils>(c.Get<Cultures>()); });
    container.Single<ExtensionsUtil>([](Container& c) {
        return std::make_unique<ExtensionsUtil>(c.Get<Cultures>(), c.Get<Localization>());
    });
    container.Single<TimeFormatter>(
        [](Container& c) { return std::make_unique<TimeFormatter>(c.Get<Localization>()); });
    // Needs the TimeFormatter binding above by the time a FormatUtils is made.
    container.Single<FormatUtils>([](Container& c) {
        return std::make_unique<FormatUtils>(c.Get<Cultures>(), c.Get<TimeFormatter>());
    });
}

} // namespace Velmora
