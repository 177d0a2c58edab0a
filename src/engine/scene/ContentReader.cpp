/*
 * Turns JSON nodes into scene objects and assets, in two stages. ReadObject makes an object, plain
 * or copied from its template, and applies the node to it, going down into components and
 * children; references given as paths and required fields are only noted in _leads and _needs.
 * LeadReferences must follow once the objects stand, to point those references and to report
 * required fields that are still empty. _object holds the object being read, so that Complain can
 * name the place of a mistake.
 */
#include "engine/scene/ContentReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/base/NearestWord.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Copy.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"

namespace Velmora {
namespace {

/// Keys of an object that are no components.
constexpr std::array<std::string_view, 10> objectKeys{"name",  "active", "layer",    "position", "rotation",
                                                      "scale", "rect",   "template", "children", "changes"};

// Whatever is not in the list is taken for a component's name, so a misspelt "postion" is reported
// as an unknown component.
bool IsObjectKey(std::string_view key)
{
    return std::find(objectKeys.begin(), objectKeys.end(), key) != objectKeys.end();
}

// Serves the check of required fields. Kinds not named here count as filled: a required bool that
// is false draws no complaint.
bool IsEmpty(const void* value, const FieldType& type)
{
    switch (type.kind) {
        case FieldType::Kind::Text:
            return static_cast<const std::string*>(value)->empty();
        case FieldType::Kind::List:
            return type.list->size(value) == 0;
        case FieldType::Kind::Map:
            return type.map->size(value) == 0;
        case FieldType::Kind::Reference:
            return !type.reference->get(value);
        case FieldType::Kind::Asset:
            return !type.asset->get(value);
        default:
            return false;
    }
}

} // namespace

ContentReader::ContentReader(Assets& assets, Types& types, Report report)
    : _assets(assets), _types(types), _report(std::move(report))
{}

// Puts the place before the problem, from the topmost ancestor down: for Door below House and a
// Path() of _level the report reads "House/Door: _level: problem". Without an object and a path
// the bare problem goes out.
void ContentReader::Complain(const std::string& problem)
{
    std::string place;
    for (const SceneObject* object = _object; object; object = object->Parent()) {
        place = object->Name() + (place.empty() ? "" : "/") + place;
    }
    if (!Path().empty()) {
        place += (place.empty() ? "" : ": ") + Path();
    }
    _report(place.empty() ? problem : fmt::format("{}: {}", place, problem));
}

void ContentReader::OnWrongValue(const std::string&, const JsonError& error)
{
    Complain(error.what());
}

// The key "enabled" is no described field, so it has to be let through here; ApplyComponent reads
// it by itself.
void ContentReader::CheckKeys(const JsonNode& node, const std::vector<std::string_view>& names)
{
    for (const auto& [key, value] : node.items()) {
        if (std::find(names.begin(), names.end(), key) == names.end() && key != "enabled") {
            Complain(fmt::format("unknown key \"{}\"{}", key, Suggestion(key, names)));
        }
    }
}

// An asset file has exactly one key, which names the asset's class; any other form gives null
// without a complaint. After an error in the fields the asset is still returned.
std::shared_ptr<Asset> ContentReader::ReadAssetFile(const JsonNode& node)
{
    if (!node.is_object() || node.size() != 1) {
        return nullptr;
    }
    std::shared_ptr<Asset> asset = _types.MakeAsset(node.begin().key());
    if (asset) {
        try {
            ReadFields(node.begin().value(), [&](Fields& fields) { asset->Describe(fields); });
        } catch (const JsonError& error) {
            Complain(error.what());
        }
    }
    return asset;
}

std::unique_ptr<SceneObject> ContentReader::ReadObject(const JsonNode& node)
{
    std::unique_ptr<SceneObject> object = MakeObject(node);
    Apply(node, *object);
    return object;
}

// Acts on "template", which Apply passes over. If the template can't be loaded, the plain object
// takes its place, so that the rest of the node can still be applied.
std::unique_ptr<SceneObject> ContentReader::MakeObject(const JsonNode& node)
{
    auto object = std::make_unique<SceneObject>("Object");
    if (node.is_object() && node.contains("template")) {
        const std::string path = node["template"].is_string() ? node["template"].get<std::string>() : "";
        if (const SceneObject* original = _assets.LoadTemplate(path)) {
            object = CopyObject(*original);
        } else {
            Complain(fmt::format("there is no template \"{}\"{}", path, _assets.SuggestionFor(path)));
        }
    }
    return object;
}

void ContentReader::Apply(const JsonNode& node, SceneObject& object)
{
    // Complaints, leads and needs take their object from _object. The outer one is put back before
    // returning, because Apply calls itself for children and changes.
    SceneObject* outer = std::exchange(_object, &object);
    if (!node.is_object()) {
        Complain("an object is written in braces");
        _object = outer;
        return;
    }
    if (node.contains("name") && node["name"].is_string()) {
        object.SetName(node["name"].get<std::string>());
        if (_types.IsReserved(object.Name())) {
            Complain("no object may have this name");
        }
    }
    // Below a parent with a rectangle an object gets one too. This comes before ApplyPlace, which
    // reads a single rotation angle by it.
    if (object.Parent() && object.Parent()->Rect() && !object.Rect()) {
        object.AddRect().FillParent();
    }
    ApplyPlace(node, object);
    for (const auto& [key, value] : node.items()) {
        if (!IsObjectKey(key)) {
            ApplyComponent(key, value, object);
        }
    }
    ApplyChildren(node, object);
    _object = outer;
}

void ContentReader::ApplyPlace(const JsonNode& node, SceneObject& object)
{
    // Starts from the value passed in, for most keys the object's current one. An absent key
    // touches nothing, so what a template set stays.
    const auto read = [&](const char* name, auto value, auto&& apply) {
        if (node.contains(name)) {
            ReadPart(name, node[name], &value, FieldTypeOf<decltype(value)>);
            apply(value);
        }
    };
    // Asked before "rect" is applied, so the key counts as well as an existing rectangle. With
    // "rotation": 90 the angles become {0, 0, 90} if flat, else {0, 90, 0}.
    const bool isFlat = node.contains("rect") || object.Rect();
    read("active", object.IsSwitchedOn(), [&](bool isActive) { object.SetActive(isActive); });
    read("layer", std::string(), [&](const std::string& name) {
        // Has must ask before Of, which gives a new name a number and would so hide the mistake.
        if (!_types.GetLayers().Has(name)) {
            Complain(fmt::format("unknown layer \"{}\"", name));
        }
        object.SetLayer(_types.GetLayers().Of(name));
    });
    read("rect", RectSettings(), [&](const RectSettings& rect) {
        if (!rect.ApplyTo(object.AddRect())) {
            Complain(fmt::format("unknown anchor \"{}\"", rect.anchor));
        }
    });
    read("position", object.LocalPosition(), [&](Vec3 position) { object.SetLocalPosition(position); });
    if (node.contains("rotation") && node["rotation"].is_number()) {
        // A single angle turns the picture: about y in the world, about z in a menu.
        read("rotation", 0.0f, [&](float angle) {
            object.SetLocalAngles(isFlat ? Vec3{0, 0, angle} : Vec3{0, angle, 0});
        });
    } else {
        read("rotation", object.LocalAngles(), [&](Vec3 angles) { object.SetLocalAngles(angles); });
    }
    if (node.contains("scale") && node["scale"].is_number()) {
        read("scale", 1.0f, [&](float scale) { object.SetLocalScale({scale, scale, scale}); });
    } else {
        read("scale", object.LocalScale(), [&](Vec3 scale) { object.SetLocalScale(scale); });
    }
}

void ContentReader::ApplyComponent(const std::string& name, const JsonNode& node, SceneObject& object)
{
    const ComponentType* type = _types.FindComponent(name);
    if (!type) {
        const std::string nearest = _types.SuggestFor(name);
        Complain(fmt::format("unknown component \"{}\"{}", name,
                             nearest.empty() ? "" : fmt::format(" (did you mean \"{}\"?)", nearest)));
        return;
    }
    // A component of the same class, as a template may have brought along, is changed instead of a
    // second one being added. Among several the last one is taken.
    Component* component = nullptr;
    for (const auto& existing : object.Components()) {
        component = existing->_type == type ? existing.get() : component;
    }
    if (!component) {
        component = &object.Add(*type);
    }
    if (node.is_object() && node.contains("enabled")) {
        ReadPart("enabled", node["enabled"], &component->_isEnabled, FieldTypeOf<bool>);
    }
    try {
        ReadFields(node, [&](Fields& fields) { component->Describe(fields); });
    } catch (const JsonError& error) {
        Complain(fmt::format("{}: {}", name, error.what()));
    }
}

void ContentReader::ApplyChildren(const JsonNode& node, SceneObject& object)
{
    if (node.contains("children") && node["children"].is_array()) {
        for (const JsonNode& child : node["children"]) {
            // Below its parent before it is read: complaints then name the whole way to it.
            Apply(child, object.Adopt(MakeObject(child)));
        }
    }
    // Runs after "children", so a path may also lead to a child added just above. Changes go
    // through Apply, so they may nest.
    if (node.contains("changes") && node["changes"].is_object()) {
        for (const auto& [path, changes] : node["changes"].items()) {
            if (SceneObject* changed = object.FindBelow(path)) {
                Apply(changes, *changed);
            } else {
                Complain(fmt::format("the template has no object \"{}\"", path));
            }
        }
    }
}

// Null leaves the field as it is. A template is pointed at right away, but a path waits for
// LeadReferences, as its target may come later in the file.
void ContentReader::ReadReference(const JsonNode& node, void* reference, const ReferenceAccess& access)
{
    if (node.is_null()) {
        return;
    }
    if (node.is_object() && node.contains("template") && node["template"].is_string()) {
        const std::string path = node["template"].get<std::string>();
        if (!PointAtObject(reference, access, _assets.LoadTemplate(path))) {
            Complain(fmt::format("there is no template \"{}\" with a {}", path, access.typeName));
        }
        return;
    }
    if (!node.is_string()) {
        throw JsonError("a reference is an object's path or { \"template\": path }");
    }
    // Keeps the field's address, so the field must not move before LeadReferences runs. Path() is
    // stored because it will have moved on by then.
    _leads.push_back({reference, &access, node.get<std::string>(), _object, Path()});
}

void ContentReader::ReadAsset(const JsonNode& node, void* pointer, const AssetAccess& access)
{
    if (node.is_null()) {
        return;
    }
    if (!node.is_string()) {
        throw JsonError(fmt::format("a {} is named by a text", access.typeName));
    }
    const std::string path = node.get<std::string>();
    bool isFound = false;
    // Several assets may go by one path; the walk stops at the first that access.set accepts for
    // this field.
    _assets.ForEach(path, [&](const std::shared_ptr<Asset>& asset) {
        isFound = access.set(pointer, asset);
        return !isFound;
    });
    if (!isFound) {
        Complain(fmt::format("there is no {} \"{}\"{}", access.typeName, path, _assets.SuggestionFor(path)));
        _assets.ForEach("missing",
                        [&](const std::shared_ptr<Asset>& asset) { return !access.set(pointer, asset); });
    }
}

// Called while a reference given as a path is still empty, so the check has to wait. The value's
// address must stay good until then.
void ContentReader::Require(const char* name, const void* value, const FieldType& type)
{
    // Looked at when references lead somewhere.
    _needs.push_back({value, &type, _object, (Path().empty() ? "" : Path() + '/') + name});
}

SceneObject* ContentReader::FindFrom(SceneObject& holder, const std::string& path,
                                     const std::vector<SceneObject*>& tops)
{
    if (path == ".") {
        return &holder;
    }
    // The nearest one counts: below the holder first, then below each of its ancestors.
    for (SceneObject* object = &holder; object; object = object->Parent()) {
        if (object->Name() == path) {
            return object;
        }
        if (SceneObject* found = object->FindBelow(path)) {
            return found;
        }
    }
    const std::size_t slash = path.find('/');
    for (SceneObject* top : tops) {
        if (top->Name() == path) {
            return top;
        }
        // A path may start with a top object's own name: for "Yard/Gate" the top Yard is searched
        // for "Gate", another top for the whole "Yard/Gate".
        const bool isWayIn = slash != path.npos && top->Name() == path.substr(0, slash);
        if (SceneObject* found = top->FindBelow(isWayIn ? path.substr(slash + 1) : path)) {
            return found;
        }
    }
    return nullptr;
}

void ContentReader::LeadReferences(const std::vector<SceneObject*>& tops)
{
    // The exchange empties the list, so a lead is followed once. Without a holder, as for an
    // asset's fields, a path finds no object.
    for (const Lead& lead : std::exchange(_leads, {})) {
        SceneObject* target = lead.holder ? FindFrom(*lead.holder, lead.path, tops) : nullptr;
        if (!PointAtObject(lead.reference, *lead.access, target)) {
            _object = lead.holder;
            Complain(target
                         ? fmt::format("{}: \"{}\" has no {}", lead.where, lead.path, lead.access->typeName)
                         : fmt::format("{}: there is no object \"{}\"", lead.where, lead.path));
        }
    }
    // Must come after the leads: before them, a required reference given as a path would look
    // missing.
    for (const Need& need : std::exchange(_needs, {})) {
        if (IsEmpty(need.value, *need.type)) {
            _object = need.holder;
            Complain(fmt::format("{} is missing", need.where));
        }
    }
    _object = nullptr;
}

} // namespace Velmora
