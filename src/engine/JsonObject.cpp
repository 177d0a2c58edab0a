#include "engine/JsonObject.h"

#include <fmt/format.h>

#include "engine/JsonInternal.h"

namespace Velmora {
namespace {

/// Looked at before anything walks the document, since most of what does calls itself.
void CheckDepth(std::string_view text, int deepest)
{
    int depth = 0;
    bool isText = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (isText) {
            i += letter == '\\';
            isText = letter != '"';
        } else if (letter == '"') {
            isText = true;
        } else if (letter == '{' || letter == '[') {
            if (++depth > deepest) {
                throw JsonError(fmt::format("the text is nested deeper than {} levels", deepest));
            }
        } else if (letter == '}' || letter == ']') {
            --depth;
        }
    }
}

} // namespace

JsonObject JsonObject::Parse(std::string_view text, int deepest)
{
    CheckDepth(text, deepest);
    const JsonNode node = ParseJson(text);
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
        text += text.size() > 1 ? "," : "";
        text += WriteJson(name) + ':' + value;
    }
    return text + '}';
}

} // namespace Velmora
