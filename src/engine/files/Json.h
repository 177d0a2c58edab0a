#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/files/Fields.h"

namespace Velmora {

/// The text is no JSON, or not what the record can hold. Told apart from whatever else may go wrong while
/// reading.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

enum class JsonStyle { Compact, Indented };

/// Reads into the record in place: what the text does not name keeps its value, maps merge by key, objects
/// keep their identity, lists are replaced, unknown keys are ignored. Null clears texts, lists and optional
/// records and leaves everything else alone, and inside of maps it leaves these alone, too. Comments are
/// allowed. Throws JsonError.
void ReadJson(std::string_view text, void* value, const FieldType& type);
/// The same, but reads on past wrong values, which keep what is there, and reports them and unknown keys.
/// Throws JsonError only where the text is no JSON at all.
using JsonReport = std::function<void(const std::string& problem)>;
void ReadJson(std::string_view text, void* value, const FieldType& type, const JsonReport& report);
/// Keys in the order of the field list, floats in their shortest form.
std::string WriteJson(const void* value, const FieldType& type, JsonStyle style);

template <class T>
void ReadJson(std::string_view text, T& record)
{
    ReadJson(text, &record, FieldTypeOf<T>);
}
template <class T>
void ReadJson(std::string_view text, T& record, const JsonReport& report)
{
    ReadJson(text, &record, FieldTypeOf<T>, report);
}
template <class T>
std::string WriteJson(const T& record, JsonStyle style = JsonStyle::Compact)
{
    return WriteJson(&record, FieldTypeOf<T>, style);
}

} // namespace Velmora
