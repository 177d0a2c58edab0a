#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "Allocations.h"
#include "PlayedGame.h"
#include "data/tables/OstGameStaticModel.h"
#include "debug/DeveloperProgram.h"
#include "economy/cards/CardsPorts.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvases.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/rewards/RewardsPorts.h"
#include "monetization/shop/ShopPorts.h"
#include "tutorial/dialog/DialogPorts.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {
namespace {

/// The real menus over a staged game.
class StagedMenus : public PlayedGame {
public:
    StagedMenus() : PlayedGame("Menus", DeveloperProgram())
    {
        engine->SetDrawsFrames(true);
        engine->GetContainer().Fill(canvases);
        RunFrames(60);
        menus = engine->GetScenes().FindAny<OstUISystem>();
    }
    /// As many as there will be one day, all of them found.
    void DealCards(int count) const
    {
        Container& services = menus->Object().GetScene()->GetContainer();
        auto& rows = services.Get<GameData::OstGameStaticModel>().cards;
        const std::vector<std::string> originals = Ids(rows);
        for (int i = static_cast<int>(originals.size()); i < count; ++i) {
            GameData::GameCardStaticModel& row = rows.Make("CARD_" + std::to_string(i));
            row = *rows.Find(originals[static_cast<std::size_t>(i) % originals.size()]);
            row.id = "CARD_" + std::to_string(i);
        }
        auto& cards = services.Get<Cards::ICardsSystem>();
        cards.Initialize();
        for (const std::string& id : Ids(rows)) {
            cards.AddFragments(id, 1);
        }
    }
    void RunFrames(int count)
    {
        for (int i = 0; i < count; ++i) {
            engine->RunFrame();
        }
    }

    Canvases* canvases = nullptr;
    OstUISystem* menus = nullptr;

private:
    static std::vector<std::string> Ids(const GameData::Table<GameData::GameCardStaticModel>& rows)
    {
        std::vector<std::string> ids;
        for (const auto& [id, row] : rows) {
            ids.push_back(id);
        }
        return ids;
    }
};

/// Budget: 50 microseconds, and no allocation.
void BarAndHeaderInAFrame(benchmark::State& state)
{
    StagedMenus staged;
    Measure(state, [&] {
        staged.menus->Tick(1.0f / 60);
        staged.canvases->UpdateLayout();
    });
}
BENCHMARK(BarAndHeaderInAFrame)->Unit(benchmark::kMicrosecond);

/// Budget: 3 milliseconds with bar and header, 5 with another menu; the sky behind them is in it, too.
void FrameWithMenus(benchmark::State& state, const char* menu)
{
    StagedMenus staged;
    staged.DealCards(40);
    staged.menus->ShowMenu(menu);
    staged.RunFrames(60);
    for (auto _ : state) {
        staged.engine->RunFrame();
    }
}
BENCHMARK_CAPTURE(FrameWithMenus, none, "")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameWithMenus, settings, "SETTINGS")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameWithMenus, 40 cards, "CARDS")->Unit(benchmark::kMillisecond);
/// Budget: 6 milliseconds.
BENCHMARK_CAPTURE(FrameWithMenus, shop, "SHOP")->Unit(benchmark::kMillisecond);

/// All of its page, as it is made while the game starts. Budget: 20 milliseconds.
void MakingTheShop(benchmark::State& state)
{
    StagedMenus staged;
    const SceneObject& shop = staged.menus->FindController("SHOP")->Object();
    SceneObject& page = *shop.FindBelow("Content");
    SceneObject& tabs = *shop.FindBelow("Tabs");
    auto& service = staged.menus->Object().GetScene()->GetContainer().Get<Shop::IShopMenuService>();
    for (auto _ : state) {
        benchmark::DoNotOptimize(service.InstantiateShopSections(page, tabs));
        state.PauseTiming();
        for (SceneObject* parent : {&page, &tabs}) {
            for (std::size_t i = 0; i < parent->ChildCount(); ++i) {
                parent->Child(i).Destroy();
            }
        }
        staged.RunFrames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(MakingTheShop)->Unit(benchmark::kMillisecond)->Iterations(20);

/// From the touch to the first picture of it. Budget: 8 milliseconds.
void OpeningTheShop(benchmark::State& state)
{
    StagedMenus staged;
    for (auto _ : state) {
        staged.menus->ShowMenu("SHOP");
        staged.RunFrames(1);
        state.PauseTiming();
        staged.RunFrames(60);
        staged.menus->HideTopMostMenu();
        staged.RunFrames(60);
        state.ResumeTiming();
    }
}
BENCHMARK(OpeningTheShop)->Unit(benchmark::kMillisecond)->Iterations(20);

/// With lid, rays and confetti in motion. Budget: 8 milliseconds.
void FrameWithAnOpeningChest(benchmark::State& state)
{
    StagedMenus staged;
    staged.menus->FindController<Rewards::IRewardsMenu>("REWARDS")->ShowRewards(
        {{"MONEY", 70}, {"BLUEPRINTS", 5}}, Rewards::eRewardsMenuType::CHEST_BACKGROUND, "RARE_CHEST", {});
    staged.RunFrames(60);
    staged.engine->GetScenes().Find("GoOnButton")->Get<BaseButton>()->onClick();
    for (auto _ : state) {
        staged.engine->RunFrame();
    }
}
BENCHMARK(FrameWithAnOpeningChest)->Unit(benchmark::kMillisecond)->Iterations(90);

/// While it turns, and then with the prize before its rays. Budget: 8 milliseconds.
void FrameWithATurningWheel(benchmark::State& state)
{
    StagedMenus staged;
    staged.menus->ShowMenu("SPINNING_WHEEL");
    staged.RunFrames(60);
    staged.engine->GetScenes().Find("TurnWheelButton")->Get<BaseButton>()->onClick();
    staged.RunFrames(static_cast<int>(state.range()));
    for (auto _ : state) {
        staged.engine->RunFrame();
    }
}
BENCHMARK(FrameWithATurningWheel)->Unit(benchmark::kMillisecond)->Iterations(60)->Arg(30)->Arg(230);
/// Two people who talk, breathe and blink. Budget: 3 milliseconds more than `FrameWithMenus/none`.
void FrameWithADialog(benchmark::State& state)
{
    StagedMenus staged;
    staged.DealCards(40);
    auto& dialog = staged.menus->Object().GetScene()->GetContainer().Get<Dialog::IDialogService>();
    for (const char* speaker : {"ROSA", "IDA"}) {
        const bool isFirst = speaker == std::string("ROSA");
        const auto place =
            isFirst ? Dialog::eCharacterAlignment::BOTTOM : Dialog::eCharacterAlignment::CENTER;
        dialog.ShowCharacter({.characterId = speaker,
                              .expression = "TALK_01",
                              .colorCode = Dialog::DEFAULT_COLOR_CODE,
                              .focus = isFirst,
                              .flipped = !isFirst,
                              .entryPoint = place,
                              .alignment = place,
                              .offset = {}});
    }
    for (auto _ : state) {
        state.PauseTiming();
        if (state.iterations() % 120 == 0) {
            dialog.ShowMessage({"STAGE_LONGEST", "DIALOG"}, nullptr, {});
            staged.RunFrames(30);
        }
        state.ResumeTiming();
        staged.engine->RunFrame();
    }
}
BENCHMARK(FrameWithADialog)->Unit(benchmark::kMillisecond)->Iterations(480);

/// From the touch to the first frame that shows the menu. Budget: 8 milliseconds.
void OpeningAMenu(benchmark::State& state, const char* menu)
{
    StagedMenus staged;
    staged.DealCards(40);
    staged.menus->ShowMenu(menu); // its lists fill at the first time
    staged.RunFrames(30);
    staged.menus->HideMenu(menu);
    staged.RunFrames(30);
    for (auto _ : state) {
        staged.menus->ShowMenu(menu);
        staged.RunFrames(1);
        state.PauseTiming();
        staged.RunFrames(30);
        staged.menus->HideMenu(menu);
        staged.RunFrames(30);
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(OpeningAMenu, settings, "SETTINGS")->Unit(benchmark::kMillisecond)->Iterations(30);
BENCHMARK_CAPTURE(OpeningAMenu, 40 cards, "CARDS")->Unit(benchmark::kMillisecond)->Iterations(30);

/// From the touch, which grants and saves what is in it, to the first frame that shows the chest. Budget: 8
/// milliseconds more than a frame of the building. The touch takes one, drawing the sky nearly all
/// others.
void OpeningAChest(benchmark::State& state)
{
    const PlayedGame game;
    game.engine->SetDrawsFrames(true);
    auto& chests = game.Building().Get<GachaChests::IGachaChestsOpening>();
    for (int frame = 0; frame < 60; ++frame) {
        game.engine->RunFrame(); // pictures are made when they are first seen
    }
    for (auto _ : state) {
        bool wasSeen = false;
        chests.LaunchGachaChest({"RARE_CHEST"}, Callback<void()>([&] { wasSeen = true; }));
        game.engine->RunFrame();
        state.PauseTiming();
        while (!wasSeen) {
            if (SceneObject* button = game.engine->GetScenes().Find("GoOnButton")) {
                button->Get<BaseButton>()->onClick();
            }
            game.engine->RunFrame();
        }
        for (int frame = 0; frame < 60; ++frame) {
            game.engine->RunFrame();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(OpeningAChest)->Unit(benchmark::kMillisecond)->Iterations(30);

/// What the slowest frame between the touch and the menu at rest takes of the processor, when the menu is
/// opened for the first time since the game started. Budget: 33 milliseconds, a single frame missed.
void FirstOpening(benchmark::State& state, const char* menu)
{
    const PlayedGame game;
    game.engine->SetDrawsFrames(true);
    auto& menus = game.Building().Get<OstUISystem>();
    const bool isChest = menu == std::string_view("REWARDS");
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    double longest = 0;
    const auto runFrames = [&](int count) {
        for (int frame = 0; frame < count; ++frame) {
            const double start = now();
            game.engine->RunFrame();
            longest = std::max(longest, now() - start);
        }
    };
    for (int second = 0; second < 10; ++second) { // the player looks at the building first
        runFrames(60);
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
    }
    for (auto _ : state) {
        longest = 0;
        if (isChest) {
            game.Building().Get<GachaChests::IGachaChestsOpening>().LaunchGachaChest({"RARE_CHEST"}, {});
        } else {
            menus.ShowMenu(menu);
        }
        runFrames(60);
        for (int touch = 0; touch < 12 && isChest; ++touch) {
            if (SceneObject* button = game.engine->GetScenes().Find("GoOnButton")) {
                button->Get<BaseButton>()->onClick();
            }
            runFrames(40);
        }
        state.SetIterationTime(longest);
    }
}
void Once(benchmark::internal::Benchmark* measured)
{
    measured->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();
}
BENCHMARK_CAPTURE(FirstOpening, chest, "REWARDS")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, shop, "SHOP")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, cards, "CARDS")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, settings, "SETTINGS")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, free chest, "PURCHASE_CHEST")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, wheel, "SPINNING_WHEEL")->Apply(Once);
BENCHMARK_CAPTURE(FirstOpening, boost, "BONUS_X2")->Apply(Once);

} // namespace
} // namespace Velmora::UI
