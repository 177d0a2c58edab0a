/*
 * Numbers the members of object enumerations and brings names into the one form in which they are
 * compared.
 */
#include "kernel/enums/EnumBaseType.h"

#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/base/SymbolName.h"

namespace Velmora {
namespace {

/// Members of all enumerations are counted together, so that none equals one of another.
int NextNumber()
{
    // Numbers follow the order of construction, so they can change when members are added.
    static int next = 0;
    return next++;
}

std::string_view Trimmed(std::string_view text)
{
    constexpr const char* blanks = " \t\r\n";
    // In a text of blanks alone the search finds nothing, and the minimum cuts that result down to
    // the whole length, leaving an empty text.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

} // namespace

// Capitals here match those from Tidy, which lets Parse compare names directly.
EnumBaseType::EnumBaseType(std::string_view name) : Value(NextNumber()), Name(ToUpper(name)) {}

std::string EnumBaseType::Tidy(std::string_view name)
{
    return ToUpper(Trimmed(name));
}

void EnumBaseType::ReportUnknown(std::string_view name, const std::type_info& type)
{
    Log::Error("{} is not defined for type {}", Trimmed(name), SymbolName(type.name()));
}

} // namespace Velmora
