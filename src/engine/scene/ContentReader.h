#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/files/JsonInternal.h"

namespace Velmora {

class Assets;
class Component;
class SceneObject;
class Types;

/// Makes objects and assets from content files. It never gives up on a file: what it can't use it reports and
/// leaves at its default, so that the game runs on and the content check lists every mistake at once.
class ContentReader : public JsonReader {
public:
    using Report = std::function<void(const std::string& problem)>;
    ContentReader(Assets& assets, Types& types, Report report);

    std::unique_ptr<SceneObject> ReadObject(const JsonNode& node);
    /// Leads the references of everything read since the last call; the objects are the file's top ones.
    void LeadReferences(const std::vector<SceneObject*>& tops);
    /// None when the file describes no asset but an object.
    std::shared_ptr<Asset> ReadAssetFile(const JsonNode& node);

protected:
    void ReadReference(const JsonNode& node, void* reference, const ReferenceAccess& access) override;
    void ReadAsset(const JsonNode& node, void* pointer, const AssetAccess& access) override;
    void Require(const char* name, const void* value, const FieldType& type) override;
    void CheckKeys(const JsonNode& node, const std::vector<std::string_view>& names) override;
    bool ChecksKeys() const override { return true; }
    void OnWrongValue(const std::string& path, const JsonError& error) override;

private:
    struct Lead {
        void* reference;
        const ReferenceAccess* access;
        std::string path;
        SceneObject* holder;
        std::string where;
    };

    std::unique_ptr<SceneObject> MakeObject(const JsonNode& node);
    struct Need {
        const void* value;
        const FieldType* type;
        SceneObject* holder;
        std::string where;
    };

    void Apply(const JsonNode& node, SceneObject& object);
    void ApplyPlace(const JsonNode& node, SceneObject& object);
    void ApplyChildren(const JsonNode& node, SceneObject& object);
    void ApplyComponent(const std::string& name, const JsonNode& node, SceneObject& object);
    void Complain(const std::string& problem);
    static SceneObject* FindFrom(SceneObject& holder, const std::string& path,
                                 const std::vector<SceneObject*>& tops);

    Assets& _assets;
    Types& _types;
    Report _report;
    SceneObject* _object = nullptr;
    std::vector<Lead> _leads;
    std::vector<Need> _needs;
};

} // namespace Velmora
