/*
 * Turns a value into JSON text by walking its FieldType. Write appends simple values itself and
 * calls itself for the parts of lists, maps, optionals and reactive values. A record's describe
 * function calls back into Field, which puts the key and then goes on with Write. The bracket and
 * key helpers share the depth and the first-part flag, from which commas, line breaks and
 * indentation follow.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Errors.h"
#include "engine/files/JsonInternal.h"

namespace Velmora {
namespace {

/// Writes fields straight into the text: a parsed document in between would lose the shortest form of floats.
class JsonWriter : public Fields {
public:
    explicit JsonWriter(JsonStyle style) : _isIndented(style == JsonStyle::Indented) {}

    void Write(const void* value, const FieldType& type);
    // Moves the text out, so a writer serves for one value.
    std::string TakeText() { return std::move(_text); }

protected:
    void Field(const char* name, void* value, const FieldType& type) override
    {
        Key(name);
        Write(value, type);
    }

private:
    // The number keeps its own type down to the formatting: a float 0.1 comes out as 0.1, but
    // widened to double it would be 0.10000000149011612.
    template <class Number>
    void WriteNumber(Number number)
    {
        if (std::isfinite(number)) {
            fmt::format_to(std::back_inserter(_text), "{}", number);
        } else {
            // As texts: null would read as "no change", and the player's money would be gone.
            _text += std::isnan(number) ? R"("NaN")" : number > 0 ? R"("Infinity")" : R"("-Infinity")";
        }
    }
    void WriteDate(std::chrono::sys_seconds date)
    {
        const std::int64_t seconds = date.time_since_epoch().count();
        // A date is written as whole seconds since 1970, so one minute after the start of that
        // year is 60. Earlier dates end the whole writing.
        if (seconds < 0) {
            throw ArgumentRangeError("Unix epoc starts January 1st, 1970", "date");
        }
        _text += std::to_string(seconds);
    }
    void WriteText(const std::string& text)
    {
        // Bytes of letters beyond ASCII fail one of the two bounds, whether char is signed or not,
        // and so take the slower way below.
        const auto isPlain = [](char letter) {
            return letter >= ' ' && letter <= '~' && letter != '"' && letter != '\\';
        };
        if (std::ranges::all_of(text, isPlain)) {
            // Nearly all of them, and every key: a save writes thousands within one frame.
            _text.append(1, '"').append(text).append(1, '"');
            return;
        }
        // Escapes what needs it and leaves valid UTF-8 as it is. Broken UTF-8 gets replacement
        // characters, where the default handler would throw.
        _text += JsonNode(text).dump(-1, ' ', false, JsonNode::error_handler_t::replace);
    }
    template <class Part>
    void WriteVector(const Part* parts, int count)
    {
        // Up to three numbers become a record, {"x":1,"y":2}, and four or more a list, [1,2,3,4].
        // Both stay on one line in the indented style, too.
        if (count <= 3) {
            _text += '{';
            for (int i = 0; i < count; ++i) {
                fmt::format_to(std::back_inserter(_text), R"({}"{}":)", i ? "," : "", "xyz"[i]);
                WriteNumber(parts[i]);
            }
            _text += '}';
            return;
        }
        _text += '[';
        for (int i = 0; i < count; ++i) {
            _text += i ? "," : "";
            WriteNumber(parts[i]);
        }
        _text += ']';
    }
    void Open(char bracket)
    {
        _text += bracket;
        ++_depth;
        _isFirst = true;
    }
    void Close(char bracket)
    {
        // Before the line break, so that the bracket lines up with the line that opened it.
        --_depth;
        // An empty record or list stays together as {} or [].
        if (!_isFirst) {
            BreakLine();
        }
        // The closed part belongs to the level around it, so what follows there needs a comma.
        // Without this, an empty list as the first of two would give [[][]].
        _isFirst = false;
        _text += bracket;
    }
    void Next()
    {
        if (!_isFirst) {
            _text += ',';
        }
        _isFirst = false;
        BreakLine();
    }
    void Key(const std::string& name)
    {
        Next();
        WriteText(name);
        _text += _isIndented ? ": " : ":";
    }
    void BreakLine()
    {
        if (_isIndented) {
            _text += '\n';
            _text.append(2 * _depth, ' ');
        }
    }

    std::string _text;
    std::size_t _depth = 0;
    bool _isFirst = true;
    bool _isIndented;
};

void JsonWriter::Write(const void* value, const FieldType& type)
{
    using Kind = FieldType::Kind;
    // Reading and writing share one field list, which needs a record that can be changed.
    void* record = const_cast<void*>(value);
    switch (type.kind) {
        case Kind::Bool:
            _text += *static_cast<const bool*>(value) ? "true" : "false";
            break;
        case Kind::Int:
            _text += std::to_string(*static_cast<const std::int32_t*>(value));
            break;
        case Kind::Long:
            _text += std::to_string(*static_cast<const std::int64_t*>(value));
            break;
        case Kind::Float:
            WriteNumber(*static_cast<const float*>(value));
            break;
        case Kind::Double:
            WriteNumber(*static_cast<const double*>(value));
            break;
        case Kind::Text:
            WriteText(*static_cast<const std::string*>(value));
            break;
        case Kind::Date:
            WriteDate(*static_cast<const std::chrono::sys_seconds*>(value));
            break;
        case Kind::Enum:
            // The enum is read through an int pointer, so its type must be as large as an int.
            WriteText(EnumText(type.names(), *static_cast<const int*>(value)));
            break;
        case Kind::Floats:
        case Kind::Color:
            WriteVector(static_cast<const float*>(value), type.count);
            break;
        case Kind::Ints:
            WriteVector(static_cast<const int*>(value), type.count);
            break;
        case Kind::Record:
            Open('{');
            // Calls Field once for each field it names, in the order in which they shall stand in
            // the text.
            type.describe(record, *this);
            Close('}');
            break;
        case Kind::List:
            Open('[');
            for (std::size_t i = 0; i < type.list->size(value); ++i) {
                Next();
                Write(type.list->at(record, i), *type.list->element);
            }
            Close(']');
            break;
        case Kind::Map:
            Open('{');
            for (std::size_t i = 0; i < type.map->size(value); ++i) {
                Key(type.map->keyAt(value, i));
                Write(type.map->valueAt(record, i), *type.map->value);
            }
            Close('}');
            break;
        case Kind::Optional:
            if (const void* present = type.optional->get(record)) {
                Write(present, *type.optional->value);
            } else {
                _text += "null";
            }
            break;
        case Kind::Reference:
        case Kind::Asset:
            // Whatever they point to, nothing of it gets into the text.
            _text += "null";
            break;
        case Kind::Reactive:
            // The cell leaves no trace: a reactive 5 is written as 5.
            Write(type.reactive->get(value), *type.reactive->value);
            break;
    }
}

} // namespace

std::string WriteJson(const void* value, const FieldType& type, JsonStyle style)
{
    // A new writer for each call, as depth and first-part flag must start afresh.
    JsonWriter writer(style);
    writer.Write(value, type);
    return writer.TakeText();
}

} // namespace Velmora
