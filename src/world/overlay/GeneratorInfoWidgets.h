#pragma once

#include "economy/cards/CardWidgets.h"
#include "economy/generators/GeneratorsPorts.h"
#include "world/overlay/GameElementWidget.h"

namespace Velmora {
class Image;
class Localization;
class PointerEvents;
class Slider;
class TimeFormatter;
class UnitUtils;
} // namespace Velmora
namespace Velmora::Cards {
class CardsUseCases;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Generators {
class GeneratorsUseCases;
}
namespace Velmora::UI {
class BaseButton;
class BuyButton;
class UISystem;
} // namespace Velmora::UI

namespace Velmora::Overlay {

/// What a generator earns: its level in the ring of its cycle, the price of the next levels, and the coin
/// that waits.
class GeneratorInfoWidget : public GameElementWidget<Generators::IGeneratorController> {
public:
    /// Levels up.
    SceneObject* ActionButton() const override;
    /// The cycle goes on, and money comes and goes, without anybody telling.
    void LateTick(float deltaTime) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void Show(const Generators::IGeneratorController& generator) override;
    Anchor AnchorOf(const Generators::IGeneratorController& generator) const override;

private:
    void OnLevelUpClicked() { _listener->OnLevelUpButtonClicked(Id()); }
    void OnClaimClicked() { _listener->OnClaimButtonClicked(Id()); }
    void ShowOffer();

    LiveLabel<int> _levelLabel;
    /// The ring.
    Ref<Image> _generationProgress;
    Ref<UI::BuyButton> _levelUpButton;
    /// How many levels at once. One goes without saying.
    Ref<SceneObject> _levelsToUpTab;
    LiveLabel<int> _levelsToUpLabel;
    Ref<SceneObject> _maxLevelTab;
    Ref<UI::BaseButton> _claimButton;

    std::optional<std::pair<double, bool>> _shownPrice;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
};

/// Who lives in an apartment, and the way there and back. What needs more room than a home has on the screen
/// shows once the view has gone there.
class ApartmentInfoWidget : public GameElementWidget<Generators::IGeneratorController> {
public:
    /// Leads to the one who would run the apartment.
    SceneObject* ActionButton() const override;
    void LateTick(float deltaTime) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override { _tenantsOf = nullptr; }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void Show(const Generators::IGeneratorController& generator) override;
    Anchor AnchorOf(const Generators::IGeneratorController& generator) const override;

private:
    void OnAutomateClicked() { _listener->OnAutomateButtonClicked(Id()); }
    void OnTenantsClicked() { _listener->OnTenantsButtonClicked(Id()); }
    void OnShowClicked() { _listener->OnShowButtonClicked(Id()); }
    void OnReturnClicked() { _listener->OnReturnButtonClicked(); }
    /// Not half under a button of the main menu, where the building has been moved.
    void ShowArrow();
    void ShowDetails(const Generators::IGeneratorController& generator);
    void ShowTenants(const Generators::GeneratorStaticModel& apartment);

    /// Mirrored for apartments on the right side of the building.
    Ref<SceneObject> _arrows;
    Ref<UI::BaseButton> _showButton;
    Vec3 _arrowPlace; // on the screen
    Ref<UI::BaseButton> _returnButton;
    Ref<UI::BaseButton> _automateButton;
    /// The player could do it now.
    Ref<SceneObject> _automateReady;
    Ref<UI::BaseButton> _tenantsButton;
    /// Somebody who lives there can level up.
    Ref<SceneObject> _levelUpAlert;
    /// On the side of the floors.
    Ref<SceneObject> _details;
    Tether _detailsPlace;
    LiveLabel<std::string, std::string> _apartmentName;
    /// The faces of those who live there. They lead to all of them, also before the home runs itself.
    Ref<UI::BaseButton> _facesButton;
    Ref<Cards::CardMiniWidgetPool> _cardsMiniWidget;
    std::vector<std::unique_ptr<Cards::CardWidgetModel>> _tenants;
    const Generators::GeneratorStaticModel* _tenantsOf = nullptr;
    LiveLabel<double> _amountToGenerate;
    LiveLabel<int, std::string> _cycle;
    /// The way to the next multiplier: what is done, and how far the levels on offer lead.
    Ref<Slider> _currentLevelSlider;
    Ref<Slider> _nextLevelSlider;

    Cards::CardsUseCases* _cardsUseCases = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Container* _container = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Localization* _localization = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    TimeFormatter* _times = nullptr;
    UnitUtils* _units = nullptr;
    UI::UISystem* _uiSystem = nullptr;
};

} // namespace Velmora::Overlay
