#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Fields.h"
#include "engine/files/Json.h"

namespace Velmora {

using JsonNode = nlohmann::ordered_json;

/// Comments are allowed. Throws JsonError, also for a text nested deeper than that: most of what walks a
/// document calls itself, and no text from outside may decide how often.
JsonNode ParseJson(std::string_view text, std::optional<int> deepest = {});
/// Also reports keys that stand twice in one record, of which only the last counts.
JsonNode ParseContent(std::string_view text, const std::function<void(const std::string&)>& report);

/// Fills fields from parsed JSON. Content files add references and assets to it.
class JsonReader : public Fields {
public:
    /// Throws JsonError where the node can't be such a value.
    void Read(const JsonNode& node, void* value, const FieldType& type);
    /// For records whose field list is a virtual method.
    void ReadFields(const JsonNode& node, const std::function<void(Fields&)>& describe);

protected:
    void Field(const char* name, void* value, const FieldType& type) override;

    virtual void ReadReference(const JsonNode& node, void* reference, const ReferenceAccess& access);
    virtual void ReadAsset(const JsonNode& node, void* pointer, const AssetAccess& access);
    /// Called after a record with the names of its fields, to look for keys that are none of them.
    virtual void CheckKeys(const JsonNode&, const std::vector<std::string_view>&) {}
    virtual bool ChecksKeys() const { return false; }
    /// Called for a field that can't take its value. By default the whole reading ends.
    virtual void OnWrongValue(const std::string& path, const JsonError& error);

    /// One member, whose wrong value is reported under its name.
    void ReadPart(const std::string& name, const JsonNode& node, void* value, const FieldType& type);
    /// Where in the document the reader is: "children/2/size".
    const std::string& Path() const { return _path; }

private:
    void ReadRecord(const JsonNode& node, void* record, const FieldType& type);
    void ReadList(const JsonNode& node, void* list, const ListAccess& access);
    void ReadMap(const JsonNode& node, void* map, const MapAccess& access);
    void ReadOptional(const JsonNode& node, void* optional, const OptionalAccess& access);

    const JsonNode* _record = nullptr;
    std::vector<std::string_view>* _names = nullptr;
    bool _isMerging = false; // inside of a map
    std::string _path;
};

} // namespace Velmora
