/*
 * Lets Describe hand the component's fields to a ContentReader, gathers its complaints one per
 * line, and throws them as a single JsonError only after references and required fields have been
 * looked at.
 */
#include "engine/scene/ComponentFields.h"

#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/ContentReader.h"

namespace Velmora {

void SetFields(Component& component, std::string_view json, Assets& assets, Types& types)
{
    std::string problems;
    ContentReader reader(assets, types, [&](const std::string& problem) {
        problems += (problems.empty() ? "" : "\n") + problem;
    });
    reader.ReadFields(ParseJson(json), [&](Fields& fields) { component.Describe(fields); });
    reader.LeadReferences({});
    if (!problems.empty()) {
        throw JsonError(problems);
    }
}

} // namespace Velmora
