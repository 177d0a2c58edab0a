/*
 * Keeps each member as a JSON text of its own: parsing cuts a document apart one level deep, and
 * writing joins the pieces.
 */
#include "engine/files/JsonObject.h"

#include "engine/files/JsonInternal.h"

namespace Velmora {

JsonObject JsonObject::Parse(std::string_view text, int deepest)
{
    const JsonNode node = ParseJson(text, deepest);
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
        // The length is 1 while only the brace stands there, so the first member gets no comma.
        text += text.size() > 1 ? "," : "";
        text += WriteJson(name) + ':' + value;
    }
    return text + '}';
}

} // namespace Velmora
