/*
 * Shows the prizes of a draw as copies of two template views, one a picture with an amount and one
 * a figure in the world. AssociatePrizes picks the template by the prize's type, copies it and
 * calls Setup, which runs the three setup steps in turn. The copies gather in _created until
 * PostHide switches them off and destroys them. The preview camera is switched on in PreShow and
 * off again in PostHide.
 */
#include "debug/samples/ExampleGachaMenu.h"

#include <fmt/format.h>

#include "data/assets/AssetProviderPorts.h"
#include "debug/samples/SamplesParts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/world/Camera.h"
#include "engine/world/SpriteRenderer.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Samples {
namespace {

/// A prize as a picture with its amount.
class IconGachaView : public GachaPrizeView {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("imgHolder", imgHolder)("icon", icon)("highlightColor", highlightColor);
        fields.Required("valueText", valueText);
    }
    void Inject(Container& container) override { container.Fill(_assets); }

private:
    void SetupJson() override
    {
        const std::string name = model.json + "Icon";
        // The asset is only read for its sprite and is not put into the scene. A prize whose json
        // is "Gold" asks for "GoldIcon".
        const SceneObject* original = _assets->ProvideResourceByName<SceneObject>(name);
        const auto* picture = original ? original->GetBelow<SpriteRenderer>(Include::Inactive) : nullptr;
        // Covers both a missing asset and one without a renderer. The image then keeps the
        // template's sprite, and Show still goes on to the amount and the highlight.
        if (!picture) {
            Log::Error("Unable to load {} from resources", name);
            return;
        }
        icon = picture->GetSprite();
        imgHolder->SetSprite(icon);
    }
    void SetupValue() override { valueText->SetText(fmt::format("{}", model.value)); }
    void SetupHighlitght() override
    {
        // Without a highlight the template's colour stays. Each copy is set up once, so no tint
        // has to be undone.
        if (model.highlight) {
            imgHolder->SetColor(highlightColor);
        }
    }

    Ref<Image> imgHolder;
    std::shared_ptr<Sprite> icon;
    Color highlightColor;
    Ref<Label> valueText;
    IAssetProvider* _assets = nullptr;
};

/// A prize as a figure in the world.
class CharacterGachaView : public GachaPrizeView {
public:
    void Inject(Container& container) override { container.Fill(_assets); }

private:
    void SetupJson() override
    {
        if (const SceneObject* original = _assets->ProvideResourceByName<SceneObject>(model.json)) {
            _figure = &Object().AddCopy(*original);
        } else {
            Log::Error("Unable to find {} in resources", model.json);
        }
    }
    // A figure shows neither amount nor highlight, but the base class leaves both steps pure
    // virtual, so they need empty bodies.
    void SetupValue() override {}
    void SetupHighlitght() override {}

    Ref<SceneObject> _figure;
    IAssetProvider* _assets = nullptr;
};

} // namespace

void ExampleGachaMenu::Describe(Fields& fields)
{
    Menu::Describe(fields);
    fields.Required("_iconsGrid", _iconsGrid).Required("_previewCamera", _previewCamera);
    fields.Required("_characterPlaceHolder", _characterPlaceHolder);
    fields.Required("_iconGachaView", _iconGachaView).Required("_characterGachaView", _characterGachaView);
}

void ExampleGachaMenu::InitializeInternal()
{
    _previewCamera->Object().SetActive(false);
}

Sequence ExampleGachaMenu::ShowInternal()
{
    return Older::UIAnimations::AppearVertical(Group(), below, 0, ANIMATIONS_DURATION);
}

Sequence ExampleGachaMenu::HideInternal()
{
    return Older::UIAnimations::DisappearVertical(Group(), 0, below, ANIMATIONS_DURATION);
}

void ExampleGachaMenu::ShowInstantlyInternal()
{
    Group().SetAlpha(1);
}

void ExampleGachaMenu::HideInstantlyInternal()
{
    Group().SetAlpha(0);
}

void ExampleGachaMenu::PreShow()
{
    _previewCamera->Object().SetActive(true);
}

void ExampleGachaMenu::PostHide()
{
    _previewCamera->Object().SetActive(false);
    // The exchange empties the list before the walk, so a second hide finds nothing left to
    // destroy.
    for (const Ref<SceneObject>& created : std::exchange(_created, {})) {
        if (created) {
            created->SetActive(false); // it takes no room in the grid until it dies
            created->Destroy();
        }
    }
}

void ExampleGachaMenu::AssociatePrizes(const std::vector<GachaPrizesModel>& prizes)
{
    using GameData::GachaType;
    for (const GachaPrizesModel& prize : prizes) {
        // A prize of a type outside these three gets no view and no message.
        if (prize.Type() == GachaType::RESOURCES || prize.Type() == GachaType::ITEMS) {
            CreateIconGachaView(prize);
        } else if (prize.Type() == GachaType::CHARACTERS) {
            CreateCharacterGachaView(prize);
        }
    }
}

void ExampleGachaMenu::CreateIconGachaView(const GachaPrizesModel& prize)
{
    GachaPrizeView& view = _iconsGrid->Object().AddCopy(*_iconGachaView);
    view.Setup(prize);
    // The object is kept rather than the view, so PostHide can clear both kinds in the same way.
    _created.emplace_back(&view.Object());
}

void ExampleGachaMenu::CreateCharacterGachaView(const GachaPrizesModel& prize)
{
    GachaPrizeView& view = _characterPlaceHolder->AddCopy(*_characterGachaView);
    view.Setup(prize);
    _created.emplace_back(&view.Object());
}

void AddExampleGachaTypes(Types& types)
{
    // The two view classes sit in the unnamed namespace and can't be named elsewhere, so a new
    // view of this file has to be registered here.
    types.Add<CharacterGachaView, ExampleGachaMenu, IconGachaView>();
}

} // namespace Velmora::Samples
