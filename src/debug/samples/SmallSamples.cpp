#include <stdexcept>

#include "data/assets/AssetProviderPorts.h"
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "debug/samples/SamplesParts.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Enum.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "kernel/components/SceneComponents.h"
#include "kernel/tasks/LoadingEvents.h"

namespace Velmora::Samples {
namespace {

/// Turns its object about its own axes, by the same angle each second.
class Rotate : public Component {
public:
    void Describe(Fields& fields) override { fields("RotationSpeed", RotationSpeed)("Axis", Axis); }
    void OnUpdate(float deltaTime) override { TurnBy(Object(), Axis * (RotationSpeed * deltaTime)); }

private:
    float RotationSpeed = 0;
    Vec3 Axis;
};

/// Shows what the server welcomes everybody with.
class SetWelcomeMsg : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_label", _label); }
    void Inject(Container& container) override { container.Fill(_gameDynamicModel); }
    void OnFirstUpdate() override
    {
        _label->SetText(_gameDynamicModel->GetVariableString("welcome_msg", "No welcome message deteceted!"));
    }

private:
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Ref<Label> _label;
};

/// Lists a bundle that the game's own tables don't know.
class ListedBundle : public Component {
public:
    void Describe(Fields& fields) override { fields("_record", _record); }
    void Inject(Container& container) override { container.Fill(_gameStaticModel); }
    void OnCreated() override { _gameStaticModel->bundles.Make(_record.name) = _record; }

private:
    GameData::BundleModel _record;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
};

/// Asks for an asset by its name every few seconds and places a copy. Key 1 says that the scene is left, key
/// 2 lets go of the asset of the last copy. A bundle closes with the last of its assets.
class AtlasBundleTester : public Component {
public:
    enum class AssetName { redGoldIcon, goldIcon, Slime_Blue };

    void Describe(Fields& fields) override
    {
        fields("maxTime", maxTime).Required("parent", parent)("asset", asset);
    }
    void Inject(Container& container) override { container.Fill(assetProvider, bus, _input); }
    void OnUpdate(float deltaTime) override
    {
        time += deltaTime;
        if (time > maxTime) {
            PlaceCopy();
            time = 0;
        }
        if (_input->IsKeyDown(Key::Digit1)) {
            bus->Notify(ExitSceneEvent());
        }
        if (_input->IsKeyDown(Key::Digit2) && !gos.empty()) {
            if (gos.back()) {
                assetProvider->UnloadResource(gos.back()->Name());
            }
            gos.pop_back(); // the copy itself stays
        }
    }

private:
    void PlaceCopy();

    IAssetProvider* assetProvider = nullptr;
    IMessageBus* bus = nullptr;
    float maxTime = 5;
    Ref<SceneObject> parent;
    AssetName asset = AssetName::redGoldIcon;
    float time = 0;
    std::vector<Ref<SceneObject>> gos;
    Input* _input = nullptr;
};

EnumNames NamesOf(AtlasBundleTester::AssetName)
{
    static constexpr EnumName names[] = {{"redGoldIcon", 0}, {"goldIcon", 1}, {"Slime_Blue", 2}};
    return names;
}

void AtlasBundleTester::PlaceCopy()
{
    const std::string name = EnumText(asset);
    const SceneObject* original = assetProvider->ProvideResourceByName<SceneObject>(name);
    if (!original) {
        throw std::runtime_error("there is no asset " + name);
    }
    SceneObject& copy = parent->GetScene()->AddCopy(*original);
    copy.SetParent(parent.Get(), Keep::WorldPlace);
    gos.emplace_back(&copy);
}

} // namespace

void AddSmallSamplesTypes(Types& types)
{
    types.Add<Rotate, SetWelcomeMsg, ListedBundle, AtlasBundleTester>();
}

} // namespace Velmora::Samples
