/*
 * Fills two bubbles of a generator: one with its level, cycle and price, one with the tenants of
 * an apartment. In both, Show writes what follows from the model it is given, while LateTick lets
 * the base class go first and then renews what drifts between those calls, such as the ring, the
 * offer or the arrow. Clicks go to _listener, mostly with the bubble's Id(), so the widgets don't
 * change the generators themselves. Prices, tenants and the arrow's place are remembered, so that
 * their costlier updates run only after a change.
 */
#include "world/overlay/GeneratorInfoWidgets.h"

#include <algorithm>
#include <cmath>

#include "economy/cards/CardWidgetModel.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Slider.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/TimeFormatter.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UISystem.h"

namespace Velmora::Overlay {

// ---- what it earns

void GeneratorInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_levelLabel", _levelLabel.label).Required("_generationProgress", _generationProgress);
    fields.Required("_levelUpButton", _levelUpButton).Required("_levelsToUpTab", _levelsToUpTab);
    fields.Required("_levelsToUpLabel", _levelsToUpLabel.label).Required("_maxLevelTab", _maxLevelTab);
    fields.Required("_claimButton", _claimButton);
}

void GeneratorInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    container.Fill(_currenciesSystem, _generatorsSystem, _generatorsUseCases);
}

void GeneratorInfoWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_levelUpButton, &UI::BaseButton::onClick, {this, &GeneratorInfoWidget::OnLevelUpClicked});
    on(_claimButton, &UI::BaseButton::onClick, {this, &GeneratorInfoWidget::OnClaimClicked});
}

SceneObject* GeneratorInfoWidget::ActionButton() const
{
    return &_levelUpButton->Object();
}

Anchor GeneratorInfoWidget::AnchorOf(const Generators::IGeneratorController& generator) const
{
    return {generator.View()->GenerationUITransform(), {}, true};
}

void GeneratorInfoWidget::Show(const Generators::IGeneratorController& generator)
{
    const Generators::GeneratorModel& model = generator.Model();
    _levelLabel.Tell(model.Level, [&] { return std::to_string(model.Level); });
    _levelUpButton->Object().SetActive(!model.IsAtMaxLevel());
    _maxLevelTab->SetActive(model.IsAtMaxLevel());
    // An automated generator never shows the claim button, whatever amount it has stored.
    _claimButton->Object().SetActive(!model.IsAutomated && model.AmountStored > 0);
}

void GeneratorInfoWidget::LateTick(float deltaTime)
{
    GameElementWidget::LateTick(deltaTime);
    // The generator is looked up by id on each tick, and when it isn't found the bubble keeps what
    // it last showed.
    if (const Generators::IGeneratorController* generator = _generatorsSystem->Find(Id())) {
        const Generators::GeneratorModel& model = generator->Model();
        const bool canBeClaimed = !model.IsAutomated && model.AmountStored > 0;
        // An amount that waits to be claimed fills the ring. Otherwise it shows the elapsed share
        // of the cycle with bonuses counted in: 3 seconds out of 12 give 0.25.
        _generationProgress->SetFillAmount(
            canBeClaimed ? 1 : model.TimeElapsed / generator->GetGenerationDurationWithBonuses());
        // At the maximum level Show hides the button, so no offer needs to be worked out.
        if (!model.IsAtMaxLevel()) {
            ShowOffer();
        }
    }
}

void GeneratorInfoWidget::ShowOffer()
{
    const Generators::LevelsToUp offer = _generatorsUseCases->GetLevelsToUpForGenerator(Id());
    _levelsToUpTab->SetActive(offer.levels > 1);
    _levelsToUpLabel.Tell(offer.levels, [&] { return "+" + std::to_string(offer.levels); });
    // Cost and affordability are compared together, so the button is also renewed when only the
    // player's money changes. With a cost of 50, getting enough money turns {50, false} into {50,
    // true}. The remembered price starts empty, which makes the first offer count as a change.
    const std::pair price{offer.cost, _currenciesSystem->HasEnough("money", offer.cost)};
    if (_shownPrice != price) {
        _shownPrice = price;
        _levelUpButton->SetData({{"money", offer.cost}});
    }
}

// ---- who lives there

void ApartmentInfoWidget::Describe(Fields& fields)
{
    GameElementWidget::Describe(fields);
    fields.Required("_arrows", _arrows).Required("_showButton", _showButton);
    fields.Required("_returnButton", _returnButton).Required("_automateButton", _automateButton);
    fields.Required("_automateReady", _automateReady).Required("_tenantsButton", _tenantsButton);
    fields.Required("_levelUpAlert", _levelUpAlert).Required("_details", _details);
    fields.Required("_apartmentName", _apartmentName.label);
    fields.Required("_facesButton", _facesButton).Required("_cardsMiniWidget", _cardsMiniWidget);
    fields.Required("_amountToGenerate", _amountToGenerate.label).Required("_cycle", _cycle.label);
    fields.Required("_currentLevelSlider", _currentLevelSlider);
    fields.Required("_nextLevelSlider", _nextLevelSlider);
}

void ApartmentInfoWidget::Inject(Container& container)
{
    GameElementWidget::Inject(container);
    _detailsPlace.Inject(container);
    // Kept beyond injection because ShowTenants makes card models later, whenever the apartment
    // changes.
    _container = &container;
    container.Fill(_cardsSystem, _cardsUseCases, _generatorsUseCases, _localization, _pointerEvents, _times,
                   _units, _uiSystem);
}

void ApartmentInfoWidget::SubscribeToEventsInternal(UI::Subscriptions& on)
{
    on(_showButton, &UI::BaseButton::onClick, {this, &ApartmentInfoWidget::OnShowClicked});
    on(_returnButton, &UI::BaseButton::onClick, {this, &ApartmentInfoWidget::OnReturnClicked});
    on(_automateButton, &UI::BaseButton::onClick, {this, &ApartmentInfoWidget::OnAutomateClicked});
    on(_tenantsButton, &UI::BaseButton::onClick, {this, &ApartmentInfoWidget::OnTenantsClicked});
    on(_facesButton, &UI::BaseButton::onClick, {this, &ApartmentInfoWidget::OnTenantsClicked});
}

SceneObject* ApartmentInfoWidget::ActionButton() const
{
    return &_automateButton->Object();
}

// Uses another transform than GeneratorInfoWidget does, so the two bubbles of one apartment each
// have their own anchor.
Anchor ApartmentInfoWidget::AnchorOf(const Generators::IGeneratorController& generator) const
{
    return {generator.View()->InfoUITransform(), {}, true};
}

void ApartmentInfoWidget::Show(const Generators::IGeneratorController& generator)
{
    const Generators::GeneratorModel& model = generator.Model();
    const Generators::GeneratorStaticModel& kind = *model.StaticModel;
    const bool isSelected = _listener->SelectedGenerator() == Id();
    _arrows->SetLocalScale({model.GridPosition.x > 0 ? -1.0f : 1.0f, 1, 1});
    _returnButton->Object().SetActive(isSelected);
    // Must come after the return button has been switched, because ShowArrow reads that button's
    // state to decide whether the way there is offered.
    ShowArrow();

    // Without a TENANTS menu there is nowhere to lead, so both buttons and the alert stay hidden.
    // With it, IsAutomated picks exactly one of the two buttons.
    const bool hasTenants = _uiSystem->FindController("TENANTS");
    _automateButton->Object().SetActive(hasTenants && !model.IsAutomated);
    _automateReady->SetActive(!model.IsAutomated && _generatorsUseCases->CouldAutomate(Id()));
    _tenantsButton->Object().SetActive(hasTenants && model.IsAutomated);
    // The search ends at the first card that can level up. An apartment without cards gives false,
    // so no alert shows.
    _levelUpAlert->SetActive(hasTenants && std::ranges::any_of(kind.Cards, [&](const std::string& card) {
                                 return _cardsUseCases->CanLevelUp(card);
                             }));

    _details->SetActive(isSelected);
    if (isSelected) {
        ShowDetails(generator);
    }
}

void ApartmentInfoWidget::LateTick(float deltaTime)
{
    GameElementWidget::LateTick(deltaTime);
    // Show ties the place through ShowDetails in the same call that switches the details on, so
    // they have an anchor by the time they are placed here.
    if (_details->IsSwitchedOn()) {
        _detailsPlace.Place(*_details);
    }
    // Whether the menu covers the arrow depends on where the arrow stands, so a bubble that hasn't
    // moved costs one comparison and no hit tests.
    if (_showButton->Object().Rect()->WorldCenter() != _arrowPlace) {
        ShowArrow();
    }
}

void ApartmentInfoWidget::ShowArrow()
{
    const RectTransform& rect = *_showButton->Object().Rect();
    _arrowPlace = rect.WorldCenter();
    Vec3 corners[4];
    rect.WorldCorners(corners);
    // Corners 0 and 2 lie opposite each other, and the absolute value makes the height positive
    // whichever of them is higher.
    const float height = std::abs(corners[2].y - corners[0].y);
    const UI::MenuController* mainMenu = _uiSystem->FindController("MAIN_MENU");
    // Tests a point at a given share of the button's height away from its centre. Without a main
    // menu nothing counts as covered.
    const auto isCovered = [&](float part) {
        return mainMenu &&
               _pointerEvents->IsOverMenu({_arrowPlace.x, _arrowPlace.y + part * height}, mainMenu->Object());
    };
    // Probing above and below the centre catches partial cover: a button 100 high is tested 35 to
    // either side, and one covered point is enough to hide it. It also stays hidden while the
    // return button shows.
    _showButton->Object().SetActive(!_returnButton->Object().IsSwitchedOn() && !isCovered(-0.35f) &&
                                    !isCovered(0.35f));
}

void ApartmentInfoWidget::ShowDetails(const Generators::IGeneratorController& generator)
{
    const Generators::GeneratorModel& model = generator.Model();
    _detailsPlace.TieTo({generator.View()->TenantsUITransform()});

    const std::string& tag = model.StaticModel->Tag;
    const std::string& language = _localization->Language();
    // The language is passed along with the tag, since the same tag reads differently after a
    // change of language.
    _apartmentName.Tell(tag, language, [&] { return _localization->Text("UI_APARTMENT_" + tag); });
    ShowTenants(*model.StaticModel);
    const double amount = generator.GetGenerationWithBonuses();
    _amountToGenerate.Tell(amount, [&] { return _units->ToUnitReadableValue(amount); });
    // Rounded up, so a cycle of 2.1 seconds reads as 3 and a fraction of a second never reads as
    // zero.
    const int seconds = static_cast<int>(std::ceil(generator.GetGenerationDurationWithBonuses()));
    _cycle.Tell(seconds, language,
                [&] { return "/ " + _times->FormatTimeLeft(static_cast<float>(seconds)); });

    const Generators::StepProgress step = Generators::GetCurrentMultiplierStepProgress(model);
    const int onOffer = _generatorsUseCases->GetLevelsToUpForGenerator(Id()).levels;
    // At least 1, so that a step size of zero can't lead to a division by zero. With a step of 25,
    // 10 levels done and 5 on offer, the sliders get 0.4 and 0.6.
    const auto size = static_cast<float>(std::max(step.stepSize, 1));
    _currentLevelSlider->SetNormalizedValue(static_cast<float>(step.levelsDone) / size);
    _nextLevelSlider->SetNormalizedValue(static_cast<float>(step.levelsDone + onOffer) / size);
}

void ApartmentInfoWidget::ShowTenants(const Generators::GeneratorStaticModel& apartment)
{
    // The static model's address tells apartments apart. The cards are rebuilt only for another
    // apartment, or after InitializeInternal has reset the pointer; otherwise they are just
    // refreshed.
    if (_tenantsOf != &apartment) {
        _tenantsOf = &apartment;
        // The widgets were given plain pointers to the models in _tenants, so they have to go
        // before the models are destroyed.
        _cardsMiniWidget->DespawnWidgets();
        _tenants.clear();
        for (const std::string& id : apartment.Cards) {
            // Ids that the cards system doesn't know are skipped, so there may be fewer faces than
            // entries in Cards.
            if (const Cards::ICardController* card = _cardsSystem->Find(id)) {
                _tenants.push_back(_container->Make<Cards::CardWidgetModel>(*card));
                // The pointer stays valid when _tenants grows, because the vector moves the owning
                // pointers and not the models themselves.
                _cardsMiniWidget->SpawnWidget(_tenants.back().get());
            }
        }
    }
    _cardsMiniWidget->RefreshWidgets();
}

} // namespace Velmora::Overlay
