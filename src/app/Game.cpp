/*
 * Carries out one run of the program and turns its outcome into an exit status. Run parses the
 * arguments, then shows the help, checks the content or plays. CheckContent hands one report
 * function to all checkers and counts what they find. Play locks the data folder, listens for
 * errors in the log, builds the game, and lets a script and then the window drive it. Exceptions
 * from any of this end in Run.
 */
#include "app/Game.h"

#include <sys/stat.h>

#include <cstdio>
#include <exception>
#include <fstream>
#include <optional>

#include "app/GameInstaller.h"
#include "app/ScriptedPlayer.h"
#include "data/tables/TablesCheck.h"
#include "engine/Engine.h"
#include "engine/WindowEvents.h"
#include "engine/base/Container.h"
#include "engine/base/LogFile.h"
#include "engine/files/Files.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "monetization/chests/ChestsCheck.h"
#include "monetization/offers/OffersCheck.h"
#include "monetization/purchases/PurchasesCheck.h"
#include "monetization/shop/ShopCheck.h"
#include "telemetry/notifications/NotificationsInstaller.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/tutorials/TutorialsInstaller.h"
#include "ui/shell/OstUIInstaller.h"
#include "world/levels/LevelsCheck.h"

namespace Velmora {
namespace {

int CheckContent(const CommandLine& line, const Program& program)
{
    int problems = 0;
    const std::unique_ptr<Engine> engine = MakeEngine(line, program);
    const auto report = [&](const std::string& problem) {
        ++problems;
        std::puts(problem.c_str());
    };
    // Set before the first check, so that what the assets find themselves enters the same count.
    engine->GetAssets().SetReport(report);
    engine->GetAssets().Check();
    const auto& texts = engine->GetContainer().Get<Localization>();
    GameData::CheckTables(engine->GetAssets(), texts, report);
    GachaChests::CheckChests(engine->GetAssets(), texts, report);
    Purchases::CheckPurchases(engine->GetAssets(), texts, report);
    Offers::CheckOffers(engine->GetAssets(), texts, report);
    Shop::CheckShop(engine->GetAssets(), texts, report);
    Adverts::CheckAdverts(engine->GetAssets(), report);
    Levels::CheckLevels(engine->GetAssets(), report);
    Notifications::CheckNotifications(engine->GetAssets(), texts, report);
    Localization::Check(engine->GetAssets(), report);
    UI::CheckMenus(engine->GetAssets(), texts, report);
    TextCommands::TxtCommandList commands;
    // The tutorials are checked against the same list of commands that the game is given.
    AddScriptCommands(commands);
    Tutorials::CheckTutorials(engine->GetAssets(), engine->GetContainer().Get<Fonts>(), commands, report);
    program.checkContent(engine->GetAssets(), report);
    if (!line.tutorialIds.empty()) {
        // Written even when mistakes were found; the exit status still tells of them.
        WriteFile(line.tutorialIds, Tutorials::TutorialIdsHeader(engine->GetAssets()));
    }
    std::printf("The content has %d mistake%s\n", problems, problems == 1 ? "" : "s");
    return problems == 0 ? 0 : 1;
}

/// What is played, and with it the player's account, is nobody else's business.
void KeepToPlayer(const std::filesystem::path& data)
{
    // Holds for the whole process from here on: a file asked for with mode 666 is made with 600.
    umask(S_IRWXG | S_IRWXO);
    if (std::filesystem::exists(data / "private")) { // one that was made when others could still look in
        // A folder whose rights can't be changed doesn't keep the game from starting.
        std::error_code ignored;
        std::filesystem::permissions(data, std::filesystem::perms::owner_all, ignored);
    }
}

int Play(const CommandLine& line, const Program& program)
{
    // Comes before the lock and the log, so that files made for them fall under the new mask.
    KeepToPlayer(line.data);
    const FolderLock lock(line.data, FolderLock::WhenTaken::GiveUp);
    if (!lock.IsHeld()) { // the last one to quit would undo what was played in the other
        throw std::runtime_error("The game is open already.");
    }
    bool hasFailed = false;
    // Starts before the engine is made, so errors while loading count too. hasFailed is declared
    // first because it has to outlive the listener.
    const Log::Listening listening([&](LogLevel level, const std::string&) {
        hasFailed = hasFailed || level == LogLevel::Error || level == LogLevel::Exception;
    });
    const LogFile logFile(line.data);
    // Optional rather than local to the if, where it would end at once: it has to last until Play
    // returns.
    std::optional<QuietTerminal> quiet;
    if (!program.isDebugBuild) {
        quiet.emplace();
    }
    const std::shared_ptr<Engine> engine = MakeGame(line, program);
    if (!line.script.empty()) {
        std::ifstream script(line.script);
        if (!script) {
            throw std::runtime_error("there is no script " + line.script.string());
        }
        engine->SetDrawsFrames(!line.isHeadless);
        // Runs to its end before any window takes over, so a script can bring the game to a place
        // from which somebody plays on.
        ScriptedPlayer(*engine).Play(script);
    }
    if (!line.isHeadless) {
        RunInWindow(*engine);
    }
    // Comes before hasFailed is read, so that an error while quitting still makes the status 1.
    engine->Quit();
    return hasFailed ? 1 : 0;
}

} // namespace

int Run(const std::vector<std::string>& arguments, const Program& program)
{
    // Whole lines, wherever they go: errors take another way and would stand in the middle of one.
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
    try {
        const CommandLine line = CommandLine::Parse(arguments, program.isDebugBuild);
        // Parse has read all arguments by now, so a wrong one beside --help is still an error.
        if (line.wantsHelp) {
            std::fputs(CommandLine::Help().c_str(), stdout);
            return 0;
        }
        return line.checksContent ? CheckContent(line, program) : Play(line, program);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 2;
    }
}

} // namespace Velmora
