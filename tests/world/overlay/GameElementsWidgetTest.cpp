/*
 * Runs the whole game and looks at the bubbles that float over obstacles, homes, workers and
 * wheelbarrows. Tests change the game through its systems or through the player's taps and drags,
 * let frames or time pass, and then read the overlay's scene objects: whether a part is active,
 * what its label says and which area it takes. The frame in between matters, because bubbles are
 * looked at as they stand after an update. Several tests go through all languages or buildings, so
 * new texts and levels are measured too.
 */
#include <algorithm>
#include <map>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/drawing/Fonts.h"
#include "engine/drawing/TextLayout.h"
#include "engine/scene/Localization.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/world/Camera.h"
#include "engine/world/VirtualCamera.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestsPorts.h"
#include "support/GameTest.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/grid/GridPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Overlay {
namespace {

class GameElementsWidgetTest : public GameTest {
protected:
    GameElementsWidgetTest() { Start(); }

    IGameElementsWidget& Overlay() { return Get<IGameElementsWidget>(); }
    /// Whether the part of the bubble is seen.
    bool Shows(IGameElementWidget* (IGameElementsWidget::*find)(const std::string&) const,
               const std::string& element, std::string_view part = {})
    {
        engine->RunFrame();
        const IGameElementWidget* bubble = (Overlay().*find)(element);
        const SceneObject* seen = bubble && !part.empty() ? bubble->GetSceneObject().FindBelow(part)
                                  : bubble                ? &bubble->GetSceneObject()
                                                          : nullptr;
        return seen && seen->IsActive();
    }
    // For bubbles known to have this label: neither the child nor its Label is checked for null.
    static const std::string& TextOf(const IGameElementWidget& bubble, std::string_view label)
    {
        return bubble.GetSceneObject().FindBelow(label)->Get<Label>()->Text();
    }
    /// Numbers that touch each other, or a sign of the main menu.
    std::string Overlaps()
    {
        // Starts with the two signs of the main menu, so that a number lying over one of them is
        // reported as well.
        std::vector<std::pair<std::string, Rect>> places;
        for (const char* sign : {"FloorSign", "Workers"}) {
            places.emplace_back(sign, PlaceOf(*engine->GetScenes().Find("MainMenu")->FindBelow(sign)));
        }
        std::string overlaps;
        for (const Label* label : engine->GetScenes().Find("GameElements")->GetAllBelow<Label>()) {
            // Labels without a digit are left out, since this looks for numbers that cannot be
            // read.
            if (!std::ranges::any_of(label->Text(), [](char c) { return c >= '0' && c <= '9'; })) {
                continue;
            }
            const SceneObject& parent = *label->Object().Parent();
            // A number inside a ring takes up the whole ring, so the ring's area is compared
            // instead of the digits.
            const Rect place = PlaceOf(parent.Name() == "Ring" ? parent : label->Object());
            // Compares with the places gathered so far and is added afterwards, so a pair is
            // reported once and a label is not compared with itself.
            for (const auto& [other, itsPlace] : places) {
                overlaps += place.Overlaps(itsPlace) ? label->Text() + " on " + other + "; " : "";
            }
            places.emplace_back(label->Object().Name() + " " + label->Text(), place);
        }
        return overlaps;
    }
    /// On the screen. Of a text, what its digits take.
    Rect PlaceOf(const SceneObject& object)
    {
        constexpr float digitHeight = 0.71f;
        Vec2 size = object.Rect()->Size();
        if (const auto* label = object.Get<Label>()) {
            const TextLayout text(Get<Fonts>(), label->Text(), label->Style(), size);
            size = {text.Size().x, label->Style().size * digitHeight};
        }
        size = size * object.Scale().x;
        const Vec3 center = object.Rect()->WorldCenter();
        return {Vec2{center.x, center.y} - size * 0.5f, size};
    }
    // The obstacle must exist, because the result of Find is used without a check.
    Obstacles::IObstacleController& Obstacle(const std::string& id)
    {
        return *Get<Obstacles::IObstaclesSystem>().Find(id);
    }
    // Takes the home at column 0, row 6 from obstacle to working generator. Damage far beyond its
    // health finishes the obstacle, the chest state is loaded for the generator's id, and the
    // click on claim comes last. Find must then return the generator, as its result is
    // dereferenced.
    Generators::IGeneratorController& OpenApartment()
    {
        Obstacle("OBSTACLE_0_6").ApplyDamage(1e9);
        Get<GachaChests::IGachaChestsOpening>().LoadPersistentData({"GENERATOR_0_6"});
        Get<ElementMenus::IElementMenuService>().OnClaimButtonClicked("OBSTACLE_0_6");
        return *Get<Generators::IGeneratorsSystem>().Find(Vec2Int{0, 6});
    }
};

TEST_F(GameElementsWidgetTest, AnObstacleSaysHowHardItIsThenHowMuchIsLeftAndAtLastNothing)
{
    const std::string id = "OBSTACLE_5_3";
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "Level"));
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "Health"));
    // The first damage swaps the two displays: the level disappears and the health bar takes its
    // place.
    Obstacle(id).ApplyDamage(1);
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "Level"));
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "HealthBar"));
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "Time")) << "nobody works on it";
    // Lets 0.3 seconds pass before measuring, so that a change of size has time to happen; the
    // size is copied, so slim keeps its value when the bar grows.
    const auto sizeOfBar = [&] {
        player->Wait(0.3);
        return PlaceOf(*Overlay().GetObstacleWidget(id)->GetSceneObject().FindBelow("HealthBar")).size;
    };
    const Vec2 slim = sizeOfBar();
    auto* worker = Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {4, 3});
    worker->SetWorkingOn(id);
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetObstacleWidget, id, "Time"));
    const Vec2 wide = sizeOfBar();
    // With a worker the bar also carries the remaining time. It may grow in height but not in
    // width, beyond a tolerance of one unit.
    EXPECT_NEAR(wide.x, slim.x, 1);
    EXPECT_GT(wide.y, slim.y * 1.5f) << "a bar without words looks like one";
    Obstacle(id).ApplyDamage(1e9);
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetObstacleWidget, id));
}

TEST_F(GameElementsWidgetTest, NoDigitIsSmallerThanPlayersCanReadAtAnArmsLength)
{
    constexpr float least = 25;          // of the screen's 1080 units: 1.5 mm on a phone
    constexpr float digitHeight = 0.71f; // of the letters' size
    const SceneObject& bubbles = *engine->GetScenes().Find("GameElements");
    // A lambda cannot call itself by name, so it is handed itself as an argument. It visits hidden
    // objects too, since it does not ask whether they are active; that way bubbles not in use now
    // are measured as well.
    const auto check = [&](const auto& self, const SceneObject& object) -> void {
        if (const auto* label = object.Get<Label>()) {
            EXPECT_GE(label->Style().size * digitHeight, least) << object.Name();
        }
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            self(self, object.Child(i));
        }
    };
    check(check, bubbles);

    const UnitUtils& amounts = Get<UnitUtils>();
    const TimeFormatter& times = Get<TimeFormatter>();
    for (const std::string_view language : Localization::Languages()) {
        Get<Localization>().SwitchTo(language);
        // Pairs of a label's path and a wide text for it. The list is built inside the loop, after
        // the language has been switched, because times and amounts are put into words by the
        // current language.
        const std::pair<const char*, std::string> widest[] = {
            {"Worker/Number", "20"},
            {"Wheelbarrow/Number", "20"},
            {"Ring/Level/Number", "20"}, // the crane's
            {"Crane/Time", times.ToShortReadableTime(58, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true)},
            {"Pickup/Amount", amounts.ToNarrowValue(9.88e10)},
            {"Pickup/Amount", amounts.ToNarrowValue(98888)},
            {"Obstacle/Level/Number", "20"},
            {"WheelbarrowDamage/Level/Number", "20"},
            {"Health/Time", times.ToShortReadableTime(3480, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, false)},
            {"Health/Time", times.ToShortReadableTime(72000, 1, TIME_UNIT::SECOND, TIME_UNIT::DAY, false)},
            {"PriceTag/Amount", amounts.ToNarrowValue(98888)},
            {"PriceTag/Amount", amounts.ToNarrowValue(9.88e10)},
            {"PriceTag/Amount", amounts.ToNarrowValue(9.88e17)},
            {"Levels/Number", "+25"},
            {"Generator/Ring/Level", "100"},
        };
        for (const auto& [path, text] : widest) {
            SceneObject& object = *bubbles.FindBelow(path);
            // This is a copy, so changing the overflow below does not touch the label in the game.
            TextStyle style = object.Get<Label>()->Style();
            const Fonts& fonts = Get<Fonts>();
            // The width when the text is fitted into the label's own box, which may have made it
            // smaller.
            const float shrunk = TextLayout(fonts, text, style, object.Rect()->Size()).Size().x;
            const float size = style.size;
            style.overflow = TextOverflow::Show;
            // Fitted width divided by natural width is the factor by which the letters shrank. At
            // size 40, a text cut from 100 to 90 units keeps digits of 40 * 0.71 * 0.9 = 25.6 and
            // passes; cut to 85 they would be 24.1 and too small.
            EXPECT_GE(size * digitHeight * shrunk / TextLayout(fonts, text, style).Size().x, least)
                << path << ' ' << text;
        }
    }
}

TEST_F(GameElementsWidgetTest, WhatAHomePaysFitsOnItsSign)
{
    const SceneObject& rent = *engine->GetScenes().Find("GameElements")->FindBelow("Rent");
    // Measures the text without a box, so the result is the width it would like to have and not
    // one already squeezed to fit.
    const auto widthOf = [&](std::string_view part, const std::string& text) {
        return TextLayout(Get<Fonts>(), text, rent.FindBelow(part)->Get<Label>()->Style()).Size().x;
    };
    for (const std::string_view language : Localization::Languages()) {
        Get<Localization>().SwitchTo(language);
        // Coin, amount and cycle stand side by side, so their widths add up. The texts are made
        // anew for each language, as both formatters follow it.
        const float width = rent.FindBelow("Coin")->Rect()->Size().x +
                            widthOf("Amount", Get<UnitUtils>().ToUnitReadableValue(8.8888e8)) +
                            widthOf("Cycle", "/ " + Get<TimeFormatter>().FormatTimeLeft(20));
        EXPECT_LE(width, rent.Rect()->Size().x) << language;
    }
}

/// In each building the floors are cleared from below, while all homes are open already.
TEST_F(GameElementsWidgetTest, InTheViewsThatTheGameChoosesNoNumberLiesOverAnother)
{
    const auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    auto& checkpoints = Get<Checkpoints::CheckpointsUseCases>();
    auto& levels = Get<Levels::ILevelsSystem>();
    // Levels count from 1, and the loop ends at the first number that does not exist.
    for (int level = 1; levels.ExistLevel(level); ++level) {
        levels.StartLevel(level);
        for (Generators::IGeneratorController* home : Get<Generators::IGeneratorsSystem>().Generators()) {
            home->LevelUp(1);
        }
        // The map sorts by row, which gives the order of work from the lowest floor upwards.
        std::map<int, std::vector<Obstacles::IObstacleController*>> floors;
        for (Obstacles::IObstacleController* obstacle : obstacles.Obstacles()) {
            // Homes are opened at once and kept out of the floors, so their signs are on screen
            // during every step that follows.
            if (obstacle->Model().StaticModel->Type == eObstacleType::APARTMENT) {
                obstacle->MarkAsDestroyed();
            } else {
                floors[obstacle->Model().GridPosition.y].push_back(obstacle);
            }
        }
        auto& worker = *Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {0, 1});
        for (const auto& [floor, things] : floors) {
            // The worker gives LookAtWork something to look at. Then the camera is moved, and a
            // frame is run after that, so that the bubbles are measured where they belong in the
            // new view.
            worker.SetWorkingOn(things.front()->Model().Id);
            checkpoints.LookAtWork();
            Get<CameraBrain>().UpdateCamera(1); // at once
            engine->RunFrame();
            EXPECT_EQ(Overlaps(), "") << "building " << level << ", work on floor " << floor;
            // The floor is cleared after it has been measured, so the next round sees the building
            // one floor further on. The controllers are still read after being marked as
            // destroyed.
            for (Obstacles::IObstacleController* thing : things) {
                thing->MarkAsDestroyed();
                if (thing->Model().StaticModel->Type == eObstacleType::CHECKPOINT) {
                    // A cleared checkpoint is also reported by a direct call, since this test does
                    // not go through the player's menus.
                    checkpoints.CheckpointUnlocked(thing->Model().Id, thing->Model().GridPosition);
                }
            }
        }
    }
}

/// Rubble that is left below keeps nobody there.
TEST_F(GameElementsWidgetTest, WhatEndsABuildingIsSeenAsSoonAsTheLiftIsRepaired)
{
    const auto& obstacles = Get<Obstacles::IObstaclesSystem>();
    auto& levels = Get<Levels::ILevelsSystem>();
    for (int level = 1; levels.ExistLevel(level); ++level) {
        SCOPED_TRACE(level);
        levels.StartLevel(level);
        // Relies on the order of the list: the lift has to be the last obstacle.
        Obstacles::IObstacleController* lift = obstacles.Obstacles().back();
        // Goes over a copy, so the loop does not depend on what destroying an obstacle does to the
        // system's own list.
        for (Obstacles::IObstacleController* obstacle : std::vector(obstacles.Obstacles())) {
            // Leaves the lift and the row two below it. With a lift in row 18, whatever stands in
            // row 16 would remain as the rubble.
            if (obstacle != lift && obstacle->Model().GridPosition.y != lift->Model().GridPosition.y - 2) {
                obstacle->MarkAsDestroyed();
            }
        }
        // The camera first settles on the remaining work. The lift is finished after that, so the
        // view has to leave the rubble by itself for the button to be seen.
        Get<Checkpoints::CheckpointsUseCases>().LookAtWork();
        engine->RunFrame();
        lift->ApplyDamage(1e9);
        engine->RunFrame();
        Get<CameraBrain>().UpdateCamera(1); // at once
        engine->RunFrame();
        const Rect button = PlaceOf(*engine->GetScenes().Find("EndLevelButton"));
        // The button that ends the building must keep clear of the counters and the floor sign,
        // which belong to other parts of the interface.
        for (const char* sign : {"Header/SafeArea/Counters", "MainMenu/SafeArea/FloorSign"}) {
            EXPECT_FALSE(button.Overlaps(PlaceOf(*engine->GetScenes().Find(sign)))) << sign;
        }
        EXPECT_EQ(Overlaps(), "");
    }
}

TEST_F(GameElementsWidgetTest, ACoinWaitsWhereThereIsRentToCollect)
{
    Generators::IGeneratorController& apartment = OpenApartment();
    const std::string& id = apartment.Model().Id;
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetGeneratorWidget, id, "TakeRentButton"));
    // Waits for exactly one cycle, with the bonuses that shorten or lengthen it included, since
    // the coin is expected once something is stored.
    player->Wait(apartment.GetGenerationDurationWithBonuses());
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetGeneratorWidget, id, "TakeRentButton"));
    player->Tap("TakeRentButton");
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetGeneratorWidget, id, "TakeRentButton"));
    // The tap has to empty the store, not just hide the button.
    EXPECT_EQ(apartment.Model().AmountStored, 0);
}

TEST_F(GameElementsWidgetTest, APriceCanBePaidTheMomentThatTheMoneyIsThere)
{
    const std::string& id = OpenApartment().Model().Id;
    engine->RunFrame();
    // The button is fetched once and asked again after each change of money, so it must be the
    // same object that is switched on and off.
    const auto& button = *Overlay().GetGeneratorWidget(id)->ActionButton()->Get<UI::BaseButton>();
    auto& currencies = Get<Currencies::ICurrenciesSystem>();
    currencies.Add("money", 1e9, {});
    engine->RunFrame();
    EXPECT_TRUE(button.Interactable());
    // Spends the entire amount, including what the player had before the test added to it, so that
    // no price can be met.
    currencies.Spend("money", currencies.GetAmount("money"), {});
    engine->RunFrame();
    EXPECT_FALSE(button.Interactable());
}

TEST_F(GameElementsWidgetTest, InTheNextBuildingNoBubbleShowsWhatWasTrueInTheLast)
{
    // Leaves traces in the first building: a worker of level 3 and a damaged obstacle whose bubble
    // shows health instead of the level.
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(3, {4, 3});
    Obstacle("OBSTACLE_5_3").ApplyDamage(1);
    engine->RunFrame();
    Get<Levels::ILevelsSystem>().StartLevel(2);
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(2, {4, 3});
    engine->RunFrame();
    const auto* worker = Get<Workers::IWorkersSystem>().Workers()[0];
    // The new worker has level 2; a "3" here would be left over from the first building.
    EXPECT_EQ(TextOf(*Overlay().GetWorkerWidget(worker->Model().Id), "Number"), "2");
    for (const Obstacles::IObstacleController* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        const IGameElementWidget* bubble = Overlay().GetObstacleWidget(obstacle->Model().Id);
        ASSERT_TRUE(bubble) << obstacle->Model().Id;
        EXPECT_EQ(TextOf(*bubble, "Number"), std::to_string(obstacle->Model().Level));
        // Obstacle ids come from cells and can return in the next building. A bubble still in its
        // damaged look would have this part hidden.
        EXPECT_TRUE(bubble->GetSceneObject().FindBelow("Level")->IsActive());
    }
}

TEST_F(GameElementsWidgetTest, AWheelbarrowOverAnObstacleShowsWhatItWouldLeave)
{
    auto& kinds = Get<GameData::OstGameStaticModel>().wheelbarrows;
    // Replaces the game's wheelbarrows with one of known strength before any is created, so that
    // the numbers below do not depend on the real table.
    kinds.Clear();
    kinds.Make("WEAK") = {"WEAK", 1, 3, 10, {0, 0, 15}};
    Get<Wheelbarrows::IWheelbarrowsSystem>().SetCurrentLevel(1);
    // Level 2 picks the entry at index 2 of the list above, which is 15.
    const auto& carried = Get<Wheelbarrows::IWheelbarrowsSystem>().CreateWheelbarrowWithLevel(2, {3, 4});
    const auto healthOf = [this](std::string_view bar) {
        return Overlay()
            .GetWheelbarrowDamageWidget("OBSTACLE_5_3")
            ->GetSceneObject()
            .FindBelow(bar)
            ->Get<Slider>()
            ->NormalizedValue();
    };
    // Converts a cell into a point on the screen by way of the world camera, because the player's
    // finger works in screen coordinates.
    const auto placeOf = [this](Vec2Int cell) {
        const Vec3 place = Get<Grid::IGridSystem>().CurrentGrid()->Find(cell)->GetPosition();
        const Vec3 pixel = Building().Get<Camera>("World").WorldToScreen(place);
        return Vec2{pixel.x, pixel.y};
    };
    Get<Workers::IWorkersSystem>().CreateWorkerWithLevel(1, {4, 3})->SetWorkingOn("OBSTACLE_5_3");
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetWheelbarrowWidget, carried.Model().Id));
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetWheelbarrowDamageWidget, "OBSTACLE_5_3"));
    // The finger is pressed and moved but not lifted, so the wheelbarrow hangs over the obstacle
    // and nothing is applied yet.
    player->Press(placeOf({3, 4}));
    player->Move(placeOf({5, 3}));
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetWheelbarrowDamageWidget, "OBSTACLE_5_3"));
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetObstacleWidget, "OBSTACLE_5_3")) << "one bar is enough";
    EXPECT_GT(healthOf("Then"), 0.5f) << "it drains from there";
    // 20 less 15 leaves 5, a quarter of the bar, so the preview must sink below 0.3 within three
    // seconds. "Now" stays near full, as no damage has been done.
    player->WaitUntil([&] { return healthOf("Then") < 0.3f; }, 3, "20 less 15");
    EXPECT_GT(healthOf("Now"), 0.8f);
    // Moving away takes the preview back, and the obstacle's own bubble returns.
    player->Move(placeOf({3, 4}));
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetObstacleWidget, "OBSTACLE_5_3"));
}

TEST_F(GameElementsWidgetTest, WhatWaitsForThePlayerOpensItsMenuAtATapOnItsBubble)
{
    struct Case {
        const char *obstacle, *button, *menu;
    };
    // The three stand in rows 6, 9 and 18 of column 0 and are finished from below upwards, each
    // with its own button and menu.
    for (const Case& waiting : {Case{"OBSTACLE_0_6", "ActivateButton_GENERATOR", "APARTMENT"},
                                Case{"OBSTACLE_0_9", "ActivateButton_CHECKPOINT", "CHECKPOINT"},
                                Case{"OBSTACLE_0_18", "EndLevelButton", "END_LEVEL"}}) {
        Obstacle(waiting.obstacle).ApplyDamage(1e9);
        player->Wait(0.2);
        const Vec2 place = player->PositionOf(waiting.button);
        // The drag is as long as the button's distance from height 900, in the opposite direction.
        // For a button at 1300 it ends at 500, so a view that follows the finger brings the button
        // down by 400, to about 900.
        player->Drag({10, 900}, {10, 900 - (place.y - 900)}); // up to where it can be touched
        player->Tap(waiting.button);
        player->Wait(0.6);
        const auto& menus = Get<UI::OstUISystem>();
        // Stops the test when no menu has opened, because the next line uses the pointer.
        ASSERT_TRUE(menus.TopMostMenu());
        EXPECT_EQ(menus.TopMostMenu()->Id(), waiting.menu);
        // Closes the menu and waits, so that the next case starts without a menu on top.
        player->Back();
        player->Wait(0.6);
    }
}

TEST_F(GameElementsWidgetTest, TheArrowBesideAnApartmentGoesThereAndTheOtherOneBack)
{
    const Generators::IGeneratorController& home = OpenApartment();
    const std::string& id = home.Model().Id;
    player->Wait(1.5); // first the home is furnished
    const auto& service = Get<IGameElementsWidgetService>();
    // The details stay hidden until the player has gone there.
    EXPECT_FALSE(Shows(&IGameElementsWidget::GetApartmentWidget, id, "Details"));
    player->Tap("ShowButton");
    EXPECT_EQ(service.SelectedGenerator(), id);
    EXPECT_TRUE(Shows(&IGameElementsWidget::GetApartmentWidget, id, "Details"));
    // Gives the camera time to arrive, since the positions below are compared to within one unit.
    player->Wait(1);
    const Vec3 sign = Overlay().GetApartmentWidget(id)->GetSceneObject().FindBelow("Details")->Position();
    // The place lies in the world and the sign on the screen, so the place is projected through
    // the world camera first. The sign must sit right over the tenants.
    const Vec3 place = home.View()->GetSceneObject().FindBelow("Tenants")->Position();
    const Vec3 pixel = Building().Get<Camera>("World").WorldToScreen(place);
    EXPECT_NEAR(sign.x, pixel.x, 1);
    EXPECT_NEAR(sign.y, pixel.y, 1);
    player->Tap("ReturnButton");
    // An empty id means that no home is selected.
    EXPECT_EQ(service.SelectedGenerator(), "");
}

} // namespace
} // namespace Velmora::Overlay
