/*
 * Holds a JSON object as names with the JSON text of each value. Parse takes a document apart that
 * way, and Text joins the pieces without parsing them again.
 */
#include "engine/JsonObject.h"

#include <fmt/format.h>

#include "engine/JsonInternal.h"

namespace Velmora {
namespace {

/// Most of what walks a document calls itself, so no text from outside may decide how often.
JsonNode ParseShallow(std::string_view text, int deepest)
{
    using Event = JsonNode::parse_event_t;
    const auto watch = [deepest](int depth, Event event, const JsonNode&) {
        // The outermost object has depth 0. With deepest at 2, an object within the object passes,
        // but an array inside that one throws.
        if (depth >= deepest && (event == Event::object_start || event == Event::array_start)) {
            throw JsonError(fmt::format("the text is nested deeper than {} levels", deepest));
        }
        return true;
    };
    try {
        // The last two arguments make bad text throw and let comments pass.
        return JsonNode::parse(text.begin(), text.end(), watch, true, true);
    } catch (const nlohmann::json::exception& exception) {
        throw JsonError(exception.what());
    }
}

} // namespace

JsonObject JsonObject::Parse(std::string_view text, int deepest)
{
    const JsonNode node = ParseShallow(text, deepest);
    if (!node.is_object()) {
        throw JsonError("the text is no JSON object");
    }
    JsonObject object;
    for (const auto& [name, value] : node.items()) {
        object._members[name] = value.dump();
    }
    return object;
}

std::string JsonObject::Text() const
{
    std::string text = "{";
    for (const auto& [name, value] : _members) {
        // Only the opening brace, size 1, means that no comma is due yet.
        text += text.size() > 1 ? "," : "";
        text += WriteJson(name) + ':' + value;
    }
    return text + '}';
}

} // namespace Velmora
