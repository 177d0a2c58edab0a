#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/base/TypeName.h"
#include "engine/files/Asset.h"

namespace Velmora {

class Fields;
class SceneObject;
struct FieldType;

/// How to walk a list of any element type.
struct ListAccess {
    const FieldType* element;
    std::size_t (*size)(const void* list);
    void (*resize)(void* list, std::size_t size);
    void* (*at)(void* list, std::size_t index);
};

/// How to walk a map from text to any value type, in the order of insertion.
struct MapAccess {
    const FieldType* value;
    std::size_t (*size)(const void* map);
    const std::string& (*keyAt)(const void* map, std::size_t index);
    void* (*valueAt)(void* map, std::size_t index);
    /// The value of the key, made when it is missing. Values that are there keep their identity.
    void* (*find)(void* map, const std::string& key);
    void (*clear)(void* map);
};

/// How to reach a record that may be missing.
struct OptionalAccess {
    const FieldType* value;
    /// None when it is missing.
    void* (*get)(void* optional);
    void* (*make)(void* optional);
    void (*clear)(void* optional);
};

/// How to point a `Ref<T>` at something.
struct ReferenceAccess {
    Tracked* (*get)(const void* reference);
    /// False, and the reference empty, when the target is no T.
    bool (*point)(void* reference, Tracked* target);
    std::string_view typeName;
};

/// Points the reference at the object itself or at its first component of the type.
bool PointAtObject(void* reference, const ReferenceAccess& access, SceneObject* object);

/// How to put a loaded asset into a `std::shared_ptr<T>`.
struct AssetAccess {
    std::shared_ptr<Asset> (*get)(const void* pointer);
    /// False when the asset is of another class.
    bool (*set)(void* pointer, const std::shared_ptr<Asset>& asset);
    std::string_view typeName;
};

/// How to reach the value in a cell that tells others of its changes.
struct ReactiveAccess {
    const FieldType* value;
    const void* (*get)(const void* cell);
    /// Hands out a copy to change, then sets it.
    void (*set)(void* cell, const std::function<void(void* value)>& change);
};

/// What a field is made of. Everything that reads, writes, merges, copies or checks records is plain code
/// over this description, so that a field list costs the compiler next to nothing.
struct FieldType {
    enum class Kind {
        Bool,
        Int,
        Long,
        Float,
        Double,
        Text,
        Date,
        Enum, // one value
        Floats,
        Ints,
        Color, // vectors: `count` numbers side by side
        Record,
        List,
        Map,
        Optional,
        Reference,
        Asset,
        Reactive
    };

    Kind kind;
    /// None for records that can't be copied.
    void (*copy)(void* to, const void* from);
    int count = 1;
    EnumNames (*names)() = nullptr;
    void (*describe)(void* record, Fields& fields) = nullptr;
    const ListAccess* list = nullptr;
    const MapAccess* map = nullptr;
    const OptionalAccess* optional = nullptr;
    const ReferenceAccess* reference = nullptr;
    const AssetAccess* asset = nullptr;
    const ReactiveAccess* reactive = nullptr;
    /// Given for fields of which nothing stays when they are read: hands out a new value to read into, then
    /// puts it in the place of the old one. Who watches a part of it hears only of what has changed.
    void (*replace)(void* value, const std::function<void(void* next)>& read) = nullptr;
    bool keepsOnNull = false;
};

template <class T>
struct FieldTypeFor;
template <class T>
inline constexpr FieldType FieldTypeOf = FieldTypeFor<T>::value;
template <class T>
inline constexpr FieldType ReplacedFieldTypeOf = [] {
    FieldType type = FieldTypeOf<T>;
    type.replace = [](void* value, const std::function<void(void* next)>& read) {
        T next;
        read(&next);
        *static_cast<T*>(value) = std::move(next);
    };
    return type;
}();
template <class T>
inline constexpr FieldType KeptFieldTypeOf = [] {
    FieldType type = FieldTypeOf<T>;
    type.keepsOnNull = true;
    return type;
}();

/// Visits the fields of a record, in order. A record names its fields once:
///
///     void Describe(Fields& fields) { fields("id", id)("level", level); }
///
/// and that list reads it, writes it, merges answers into it, copies it and lets content be checked.
class Fields {
public:
    virtual ~Fields() = default;

    /// The value must be a member of the record: copies of a component find it at the same place.
    template <class T>
    Fields& operator()(const char* name, T& value)
    {
        Field(name, &value, FieldTypeOf<T>);
        return *this;
    }
    /// A field without which the record is useless: content that leaves it empty is reported.
    template <class T>
    Fields& Required(const char* name, T& value)
    {
        Field(name, &value, FieldTypeOf<T>);
        Require(name, &value, FieldTypeOf<T>);
        return *this;
    }
    /// A record or map of which nothing stays when a text names it.
    template <class T>
    Fields& Replaced(const char* name, T& value)
    {
        Field(name, &value, ReplacedFieldTypeOf<T>);
        return *this;
    }
    /// A text that null does not clear.
    template <class T>
    Fields& KeptOnNull(const char* name, T& value)
    {
        Field(name, &value, KeptFieldTypeOf<T>);
        return *this;
    }

protected:
    virtual void Field(const char* name, void* value, const FieldType& type) = 0;
    virtual void Require(const char*, const void*, const FieldType&) {}
};

// ---- the kinds of fields

template <class T>
void CopyField(void* to, const void* from)
{
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T, FieldType::Kind KIND, int COUNT = 1>
struct PlainField {
    static constexpr FieldType value{.kind = KIND, .copy = CopyField<T>, .count = COUNT};
};

template <>
struct FieldTypeFor<bool> : PlainField<bool, FieldType::Kind::Bool> {};
template <>
struct FieldTypeFor<std::int32_t> : PlainField<std::int32_t, FieldType::Kind::Int> {};
template <>
struct FieldTypeFor<std::int64_t> : PlainField<std::int64_t, FieldType::Kind::Long> {};
template <>
struct FieldTypeFor<float> : PlainField<float, FieldType::Kind::Float> {};
template <>
struct FieldTypeFor<double> : PlainField<double, FieldType::Kind::Double> {};
template <>
struct FieldTypeFor<std::string> : PlainField<std::string, FieldType::Kind::Text> {};
template <>
struct FieldTypeFor<std::chrono::sys_seconds> : PlainField<std::chrono::sys_seconds, FieldType::Kind::Date> {
};
template <>
struct FieldTypeFor<Vec2> : PlainField<Vec2, FieldType::Kind::Floats, 2> {};
template <>
struct FieldTypeFor<Vec3> : PlainField<Vec3, FieldType::Kind::Floats, 3> {};
template <>
struct FieldTypeFor<Rect> : PlainField<Rect, FieldType::Kind::Floats, 4> {};
template <>
struct FieldTypeFor<Insets> : PlainField<Insets, FieldType::Kind::Floats, 4> {};
template <>
struct FieldTypeFor<Vec2Int> : PlainField<Vec2Int, FieldType::Kind::Ints, 2> {};
template <>
struct FieldTypeFor<Color> : PlainField<Color, FieldType::Kind::Color, 4> {};

template <class E>
requires std::is_enum_v<E>
struct FieldTypeFor<E> {
    static_assert(sizeof(E) == sizeof(int), "enumerations of content and saves are 32-bit");
    static constexpr FieldType value{
        .kind = FieldType::Kind::Enum, .copy = CopyField<E>, .names = [] { return EnumNames(NamesOf(E{})); }};
};

template <class T>
concept DescribedRecord = requires(T& record, Fields& fields)
{
    record.Describe(fields);
};

template <class T>
constexpr auto CopyFieldIfPossible() -> void (*)(void* to, const void* from)
{
    if constexpr (std::is_copy_assignable_v<T>) {
        return CopyField<T>;
    }
    return nullptr;
}

template <DescribedRecord T>
struct FieldTypeFor<T> {
    static constexpr FieldType value{
        .kind = FieldType::Kind::Record,
        .copy = CopyFieldIfPossible<T>(),
        .describe = [](void* record, Fields& fields) { static_cast<T*>(record)->Describe(fields); }};
};

template <class List>
struct ListField {
    static constexpr ListAccess access{
        &FieldTypeOf<typename List::value_type>,
        [](const void* list) { return static_cast<const List*>(list)->size(); },
        [](void* list, std::size_t size) { static_cast<List*>(list)->resize(size); },
        [](void* list, std::size_t index) -> void* { return &(*static_cast<List*>(list))[index]; }};
    static constexpr FieldType value{.kind = FieldType::Kind::List, .copy = CopyField<List>, .list = &access};
};
template <class T>
struct FieldTypeFor<std::vector<T>> : ListField<std::vector<T>> {};
/// The list of truth values: a vector packs them into bits, which nothing can point at.
template <>
struct FieldTypeFor<std::deque<bool>> : ListField<std::deque<bool>> {};

template <class T>
struct FieldTypeFor<std::optional<T>> {
    using Optional = std::optional<T>;
    static constexpr OptionalAccess access{
        &FieldTypeOf<T>,
        [](void* optional) -> void* {
            Optional& value = *static_cast<Optional*>(optional);
            return value ? &*value : nullptr;
        },
        [](void* optional) -> void* { return &static_cast<Optional*>(optional)->emplace(); },
        [](void* optional) { static_cast<Optional*>(optional)->reset(); }};
    static constexpr FieldType value{
        .kind = FieldType::Kind::Optional, .copy = CopyField<Optional>, .optional = &access};
};

/// References to scene objects are so common that headers may describe them without knowing the class.
template <>
struct FieldTypeFor<Ref<SceneObject>> {
    static bool Point(void* reference, Tracked* target);
    static void Copy(void* to, const void* from);
    static constexpr ReferenceAccess access{
        [](const void* reference) { return static_cast<const Ref<SceneObject>*>(reference)->Object(); },
        Point, "SceneObject"};
    static constexpr FieldType value{.kind = FieldType::Kind::Reference, .copy = Copy, .reference = &access};
};

template <class T>
struct FieldTypeFor<Ref<T>> {
    static constexpr ReferenceAccess access{
        [](const void* reference) { return static_cast<const Ref<T>*>(reference)->Object(); },
        [](void* reference, Tracked* target) {
            T* match = dynamic_cast<T*>(target);
            *static_cast<Ref<T>*>(reference) = match;
            return match != nullptr;
        },
        TypeName<T>()};
    static constexpr FieldType value{
        .kind = FieldType::Kind::Reference, .copy = CopyField<Ref<T>>, .reference = &access};
};

template <std::derived_from<Asset> T>
struct FieldTypeFor<std::shared_ptr<T>> {
    using Pointer = std::shared_ptr<T>;
    static bool Set(void* pointer, const std::shared_ptr<Asset>& asset)
    {
        *static_cast<Pointer*>(pointer) = std::dynamic_pointer_cast<T>(asset);
        return !asset || *static_cast<Pointer*>(pointer);
    }
    static constexpr AssetAccess access{
        [](const void* pointer) -> std::shared_ptr<Asset> { return *static_cast<const Pointer*>(pointer); },
        Set, TypeName<T>()};
    static constexpr FieldType value{
        .kind = FieldType::Kind::Asset, .copy = CopyField<Pointer>, .asset = &access};
};

} // namespace Velmora
