/*
 * Parses JSON text into a tree of nodes and walks that tree along a FieldType, writing each value
 * straight into the record's memory. Read chooses by kind, ReadRecord lets the type's describe
 * function call Field for its fields, and ReadPart leads back into Read for every field, list
 * element and map entry. The path, the current record, its list of names and the merging flag are
 * members shared by all levels, so whoever changes one for a nested value puts it back. Helpers
 * signal a wrong value by throwing JsonError, which ReadPart catches and hands to OnWrongValue,
 * where the reader either throws on or carries on.
 */
#include "engine/files/Json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <set>

#include "engine/base/NearestWord.h"
#include "engine/files/JsonInternal.h"

namespace Velmora {
namespace {

[[noreturn]] void Refuse(const JsonNode& node, const char* wanted)
{
    // The replace handler matters: by default dump throws on bytes that are not valid UTF-8, and
    // that exception would take the place of the JsonError meant here.
    std::string text = node.dump(-1, ' ', false, JsonNode::error_handler_t::replace);
    // Keeps the message short when a whole record or list is refused: 41 bytes become 37 and three
    // dots, so 40 is the most that is shown.
    if (text.size() > 40) {
        text = text.substr(0, 37) + "...";
    }
    throw JsonError(fmt::format("{} is no {}", text, wanted));
}

double Number(const JsonNode& node)
{
    // JSON has no other way to write them.
    if (node == "Infinity" || node == "-Infinity") {
        return node == "Infinity" ? HUGE_VAL : -HUGE_VAL;
    }
    if (node == "NaN") {
        return std::numeric_limits<double>::quiet_NaN();
    }
    // Other strings end here, even those with digits: "12" in quotes is refused, not converted.
    if (!node.is_number()) {
        Refuse(node, "number");
    }
    return node.get<double>();
}

// Takes whole numbers in any spelling: 3, 3.0 and 3e0 all give 3, while 3.5 is refused. What does
// not fit into Integer is refused too, never cut off.
template <class Integer>
Integer WholeNumber(const JsonNode& node)
{
    // Has to come before the signed read below, which would turn 9223372036854775808 into a
    // negative number that passes the range check for 64 bits.
    if (node.is_number_unsigned() && node.get<std::uint64_t>() > std::numeric_limits<std::int64_t>::max()) {
        Refuse(node, "whole number of this size");
    }
    if (node.is_number_integer()) {
        const auto value = node.get<std::int64_t>();
        if (value >= std::numeric_limits<Integer>::min() && value <= std::numeric_limits<Integer>::max()) {
            return static_cast<Integer>(value);
        }
        Refuse(node, "whole number of this size");
    }
    // Reached by fractions, exponents and the words Number knows. NaN fails the comparison with
    // its own truncation, and the infinities fail the bounds, so the cast further down only sees
    // values it can hold.
    const double value = Number(node);
    // The bounds as doubles: the largest 64-bit integer rounds up to one that does not fit.
    if (value != std::trunc(value) || value < -0x1p63 || value >= 0x1p63) {
        Refuse(node, "whole number");
    }
    // Calls itself just once, as the new node is an integer. That way 3e9 meets the same range
    // check as 3000000000 and is refused for 32 bits.
    return WholeNumber<Integer>(JsonNode(static_cast<std::int64_t>(value)));
}

std::string Text(const JsonNode& node)
{
    if (node.is_null()) {
        return {};
    }
    if (!node.is_string()) {
        Refuse(node, "text");
    }
    return node.get<std::string>();
}

// Seconds since the start of 1970. Stricter than WholeNumber alone: 5.0 is refused because the
// node itself must be an integer.
std::chrono::sys_seconds Date(const JsonNode& node)
{
    if (!node.is_number_integer()) {
        throw JsonError(
            fmt::format("Unexpected token parsing date. Expected Integer, got {}.", node.type_name()));
    }
    return std::chrono::sys_seconds(std::chrono::seconds(WholeNumber<std::int64_t>(node)));
}

bool IsClearedByNull(const FieldType& type)
{
    using Kind = FieldType::Kind;
    // A reactive field is judged by the kind of the value inside it, so a reactive text is cleared
    // like a plain one. Whether it keeps its value on null is still asked of the outer type.
    const Kind kind = type.reactive ? type.reactive->value->kind : type.kind;
    return !type.keepsOnNull && (kind == Kind::Text || kind == Kind::List || kind == Kind::Optional);
}

int EnumValue(const JsonNode& node, EnumNames names)
{
    // A number is taken as it is, without a look at the names, so the field can end up with a
    // value that no member has.
    if (node.is_number()) {
        return WholeNumber<int>(node);
    }
    const std::string word = Text(node);
    const std::optional<int> value = ParseEnum(names, word, LetterCase::Ignore);
    if (!value) {
        std::vector<std::string_view> members;
        for (const EnumName& member : names) {
            members.push_back(member.name);
        }
        Refuse(
            node,
            fmt::format("member of {{{}}}{}", fmt::join(members, ", "), Suggestion(word, members)).c_str());
    }
    return *value;
}

/// [1, 2] or { "x": 1, "y": 2 }.
template <class Part, class Convert>
void ReadVector(const JsonNode& node, Part* parts, int count, Convert convert)
{
    // Three spellings are taken, tried in this order: a list of exactly count parts, a single
    // number if count is even, and an object for up to three parts. With a count of 2, the number
    // 5 gives 5, 5; with a count of 3 it is refused.
    const auto size = static_cast<std::size_t>(count);
    if (node.is_array() && node.size() == size) {
        for (std::size_t i = 0; i < size; ++i) {
            parts[i] = convert(node[i]);
        }
    } else if (node.is_number() && size % 2 == 0) {
        std::fill_n(parts, size, convert(node)); // the same along both or all sides
    } else if (node.is_object() && size <= 3) {
        constexpr const char* axes[] = {"x", "y", "z"};
        for (std::size_t i = 0; i < size; ++i) {
            // An axis that is left out becomes zero and does not keep its old value: { "y": 5 }
            // with a count of 3 gives 0, 5, 0. The check also comes first because a constant node
            // may not be indexed with a key it lacks.
            parts[i] = node.contains(axes[i]) ? convert(node[axes[i]]) : Part();
        }
    } else {
        Refuse(node, fmt::format("vector of {} numbers", count).c_str());
    }
}

Color ReadColor(const JsonNode& node)
{
    Color color;
    if (node.is_array() && (node.size() == 3 || node.size() == 4)) {
        // Channels in a list are taken without a range check, so values above 1 pass. Without a
        // fourth number the colour is opaque.
        color = {static_cast<float>(Number(node[0])), static_cast<float>(Number(node[1])),
                 static_cast<float>(Number(node[2])),
                 node.size() == 4 ? static_cast<float>(Number(node[3])) : 1};
        return color;
    }
    const std::string text = node.is_string() ? node.get<std::string>() : std::string();
    unsigned digits = 0;
    const char* end = text.data() + text.size();
    // The length is tested first, so text[0] exists and at most eight hex digits follow, which fit
    // into 32 bits. Comparing the end pointer catches a wrong character in the middle: in
    // "#12G456" parsing stops at the G.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, digits, 16).ptr != end) {
        Refuse(node, "colour (\"#RRGGBB\" or \"#RRGGBBAA\")");
    }
    if (text.size() == 7) {
        // Adds full opacity so that both lengths share one layout: "#336699" becomes 0x336699ff,
        // which gives 0.2, 0.4, 0.6 and 1.
        digits = digits << 8 | 0xff;
    }
    const auto channel = [digits](int shift) { return static_cast<float>(digits >> shift & 0xff) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

} // namespace

JsonNode ParseJson(std::string_view text, std::optional<int> deepest)
{
    using Event = JsonNode::parse_event_t;
    JsonNode::parser_callback_t watch; // none reads faster
    if (deepest) {
        watch = [deepest](int depth, Event event, const JsonNode&) {
            // The outermost list or object starts at depth 0. With a limit of 2, [[1]] passes, and
            // the third bracket of [[[1]]] throws before anything inside it is parsed. The
            // JsonError is no nlohmann exception, so it passes the catch below unchanged.
            if (depth >= *deepest && (event == Event::object_start || event == Event::array_start)) {
                throw JsonError(fmt::format("the text is nested deeper than {} levels", *deepest));
            }
            return true;
        };
    }
    try {
        return JsonNode::parse(text.begin(), text.end(), watch, true, true);
    } catch (const nlohmann::json::exception& exception) {
        throw JsonError(exception.what());
    }
}

// Parses like ParseJson without a depth limit, but reports repeated keys. This has to happen
// during parsing, since the finished tree holds each key once.
JsonNode ParseContent(std::string_view text, const std::function<void(const std::string&)>& report)
{
    std::vector<std::set<std::string>> records; // the keys of those that are open
    const auto watch = [&](int, JsonNode::parse_event_t event, JsonNode& parsed) {
        if (event == JsonNode::parse_event_t::object_start) {
            records.emplace_back();
        } else if (event == JsonNode::parse_event_t::object_end) {
            // Back to the keys of the enclosing record. So { "a": { "b": 1 }, "b": 2 } brings no
            // report, while { "a": 1, "a": 2 } does.
            records.pop_back();
        } else if (event == JsonNode::parse_event_t::key &&
                   !records.back().insert(parsed.get<std::string>()).second) {
            report(fmt::format("\"{}\" stands twice in one record", parsed.get<std::string>()));
        }
        // False would drop the value from the tree; a repeated key is only reported.
        return true;
    };
    try {
        return JsonNode::parse(text.begin(), text.end(), watch, true, true);
    } catch (const nlohmann::json::exception& exception) {
        throw JsonError(exception.what());
    }
}

void JsonReader::Read(const JsonNode& node, void* value, const FieldType& type)
{
    using Kind = FieldType::Kind;
    // Comes before everything else, so a null that gets past here is meant to clear: Text makes it
    // an empty string, ReadList a list of no elements, and ReadOptional removes the value. All
    // other kinds can rely on never seeing null.
    if (node.is_null() && (_isMerging || !IsClearedByNull(type))) {
        return;
    }
    if (type.replace) {
        // The copy without replace lets the inner Read go on to the switch; with the original type
        // it would come back to this branch forever.
        FieldType plain = type;
        plain.replace = nullptr;
        type.replace(value, [&](void* next) { Read(node, next, plain); });
        return;
    }
    switch (type.kind) {
        case Kind::Bool:
            if (!node.is_boolean()) {
                Refuse(node, "true or false");
            }
            *static_cast<bool*>(value) = node.get<bool>();
            break;
        case Kind::Int:
            *static_cast<std::int32_t*>(value) = WholeNumber<std::int32_t>(node);
            break;
        case Kind::Long:
            *static_cast<std::int64_t*>(value) = WholeNumber<std::int64_t>(node);
            break;
        case Kind::Float:
            *static_cast<float*>(value) = static_cast<float>(Number(node));
            break;
        case Kind::Double:
            *static_cast<double*>(value) = Number(node);
            break;
        case Kind::Text:
            *static_cast<std::string*>(value) = Text(node);
            break;
        case Kind::Date:
            *static_cast<std::chrono::sys_seconds*>(value) = Date(node);
            break;
        // Written through an int pointer, so the enum behind such a field must have int as its
        // underlying type.
        case Kind::Enum:
            *static_cast<int*>(value) = EnumValue(node, type.names());
            break;
        case Kind::Floats:
            ReadVector(node, static_cast<float*>(value), type.count,
                       [](const JsonNode& part) { return static_cast<float>(Number(part)); });
            break;
        case Kind::Ints:
            ReadVector(node, static_cast<int*>(value), type.count, WholeNumber<int>);
            break;
        case Kind::Color:
            *static_cast<Color*>(value) = ReadColor(node);
            break;
        case Kind::Record:
            ReadRecord(node, value, type);
            break;
        case Kind::List:
            ReadList(node, value, *type.list);
            break;
        case Kind::Map:
            ReadMap(node, value, *type.map);
            break;
        case Kind::Optional:
            ReadOptional(node, value, *type.optional);
            break;
        case Kind::Reference:
            ReadReference(node, value, *type.reference);
            break;
        case Kind::Asset:
            ReadAsset(node, value, *type.asset);
            break;
        // The inner Read starts from the top with the inner type, so that type's own rules for
        // null and replace apply as well.
        case Kind::Reactive:
            type.reactive->set(value, [&](void* inner) { Read(node, inner, *type.reactive->value); });
            break;
    }
}

void JsonReader::Field(const char* name, void* value, const FieldType& type)
{
    // Noted before the lookup, so a field that the text leaves out still counts as known when the
    // keys are checked.
    if (_names) {
        _names->push_back(name);
    }
    const auto member = _record->find(name);
    if (member != _record->end()) {
        ReadPart(name, *member, value, type);
    }
}

// Reads one named part and leaves the reader as it was. A nested record points _record and _names
// at its own data; without restoring them, the next Field of the outer record would search the
// inner one.
void JsonReader::ReadPart(const std::string& name, const JsonNode& node, void* value, const FieldType& type)
{
    const std::size_t length = _path.size();
    const JsonNode* record = _record;
    auto* names = _names;
    // The path grows by one part per level, as in "items/2/name" for a field of the third list
    // element.
    _path += _path.empty() ? name : '/' + name;
    try {
        Read(node, value, type);
    } catch (const JsonError& error) {
        // If this returns, the part counts as done and the caller goes on with the next one. If it
        // throws, the reading ends.
        OnWrongValue(_path, error);
    }
    _path.resize(length);
    _record = record;
    _names = names;
}

void JsonReader::ReadRecord(const JsonNode& node, void* record, const FieldType& type)
{
    if (!node.is_object()) {
        Refuse(node, "record");
    }
    std::vector<std::string_view> names;
    _record = &node;
    // The pointer leads to a local vector and is good only until this function returns; for nested
    // records ReadPart then puts the outer one back.
    _names = ChecksKeys() ? &names : nullptr;
    type.describe(record, *this);
    CheckKeys(node, names);
}

void JsonReader::ReadList(const JsonNode& node, void* list, const ListAccess& access)
{
    if (!node.is_array() && !node.is_null()) {
        Refuse(node, "list");
    }
    access.resize(list, 0); // what stood there belongs to other elements
    // A null node has size 0, so it leaves the list empty.
    access.resize(list, node.size());
    for (std::size_t i = 0; i < node.size(); ++i) {
        ReadPart(std::to_string(i), node[i], access.at(list, i), *access.element);
    }
}

void JsonReader::ReadMap(const JsonNode& node, void* map, const MapAccess& access)
{
    if (!node.is_object()) {
        Refuse(node, "map");
    }
    // Holds for everything below the map, however deep: a null for a text inside an entry leaves
    // that text alone. The old flag is put back at the end, so that a map within a map does not
    // switch merging off for the rest of the outer one.
    const bool isInnerMap = std::exchange(_isMerging, true);
    for (const auto& [key, value] : node.items()) {
        // Skipped before the lookup, so a null neither changes an entry nor asks for a new one.
        if (!value.is_null()) {
            ReadPart(key, value, access.find(map, key), *access.value);
        }
    }
    _isMerging = isInnerMap;
}

void JsonReader::ReadOptional(const JsonNode& node, void* optional, const OptionalAccess& access)
{
    if (node.is_null()) {
        access.clear(optional);
        return;
    }
    void* value = access.get(optional);
    // A value that is already there is read into, so fields the text does not name survive; only
    // an empty optional gets a new one.
    Read(node, value ? value : access.make(optional), *access.value);
}

void JsonReader::ReadReference(const JsonNode& node, void*, const ReferenceAccess&)
{
    // Null never comes this far, since Read returns on it for references; every other value is
    // refused.
    Refuse(node, "value for a record outside of a scene");
}

void JsonReader::ReadAsset(const JsonNode& node, void*, const AssetAccess&)
{
    Refuse(node, "value for a record outside of the content");
}

void JsonReader::OnWrongValue(const std::string& path, const JsonError& error)
{
    const std::string_view text = error.what();
    // The innermost part adds the path, as in "items/2/name: 5 is no text". The outer parts then
    // find the ": " and pass the error on as it is, so the longest path stays.
    throw text.find(": ") == text.npos ? JsonError(fmt::format("{}: {}", path, text)) : error;
}

void JsonReader::ReadFields(const JsonNode& node, const std::function<void(Fields&)>& describe)
{
    // There is no record here: the address of the callback travels in its place, and the describe
    // function turns it back and calls it. The const_cast only serves the void pointer, as the
    // callback is not changed.
    const FieldType type{
        .kind = FieldType::Kind::Record, .copy = nullptr, .describe = [](void* call, Fields& fields) {
            (*static_cast<const std::function<void(Fields&)>*>(call))(fields);
        }};
    ReadRecord(node, const_cast<std::function<void(Fields&)>*>(&describe), type);
}

namespace {

// Reports problems where JsonReader would throw. Since OnWrongValue returns, an error ends at the
// innermost part around it and is reported once, and its neighbours are still read.
class TolerantReader : public JsonReader {
public:
    explicit TolerantReader(const JsonReport& report) : _report(report) {}

protected:
    void CheckKeys(const JsonNode& node, const std::vector<std::string_view>& names) override
    {
        for (const auto& [key, value] : node.items()) {
            if (std::ranges::find(names, key) == names.end()) {
                _report(fmt::format("{}: unknown key \"{}\"{}", Path(), key, Suggestion(key, names)));
            }
        }
    }
    // Makes ReadRecord collect the field names; without them CheckKeys would report every key as
    // unknown.
    bool ChecksKeys() const override { return true; }
    void OnWrongValue(const std::string& path, const JsonError& error) override
    {
        _report(fmt::format("{}: {}", path, error.what()));
    }

private:
    // Only a reference, so the callback must outlive the reader.
    const JsonReport& _report;
};

} // namespace

void ReadJson(std::string_view text, void* value, const FieldType& type)
{
    // The whole text is parsed before the first field is written, so text that is no JSON leaves
    // the record untouched. A wrong value throws midway, when the fields before it are already
    // written.
    JsonReader().Read(ParseJson(text), value, type);
}

void ReadJson(std::string_view text, void* value, const FieldType& type, const JsonReport& report)
{
    // Repeated keys are reported first, during parsing, then wrong values and unknown keys during
    // the walk.
    TolerantReader(report).Read(ParseContent(text, report), value, type);
}

} // namespace Velmora
