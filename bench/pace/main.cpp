/*
 * Plays several games at once, each in a forked process with its own seed, and prints a table of
 * medians by building. The parent opens one temporary file for each game before it forks; the
 * child appends a raw BuildingNotes after each building, and the parent reads the files once all
 * children have ended. Collect sorts the notes by building, and Print reduces each group to a row.
 * A game that breaks off still adds the buildings it finished, but makes the exit status 1.
 */
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <thread>

#include "engine/base/LogFile.h"
#include "pace/PacePlayer.h"

using namespace Velmora;

namespace {

using Options = std::map<std::string, double>;
/// By building, a note from each game.
using Notes = std::map<int, std::vector<BuildingNotes>>;

/// Throws a text for whoever asked for something else.
Options Read(const std::vector<std::string>& arguments)
{
    Options options{{"GAMES", 8}, {"PACE", 1.5}, {"SESSION", 0}, {"LAST", 1000}};
    for (const std::string& argument : arguments) {
        // A bare number stands for the number of games: "12" is read as "GAMES=12".
        const std::string word = argument.find('=') == argument.npos ? "GAMES=" + argument : argument;
        const std::size_t equals = word.find('=');
        const auto option = options.find(word.substr(0, equals));
        char rest = 0;
        // The %c catches whatever follows the number: "8x" fills both places and gives 2, "8"
        // gives 1, and an empty value gives neither. The test for an unknown name has to come
        // first, since sscanf writes through option.
        if (option == options.end() ||
            std::sscanf(word.c_str() + equals + 1, "%lf%c", &option->second, &rest) != 1 ||
            option->second < 0) {
            throw std::runtime_error(argument + " makes no sense: the head of tools/pace says what does");
        }
    }
    return options;
}

// ---- many games at once, each in a process of its own

/// Ends the process.
[[noreturn]] void PlayGame(const Options& options, unsigned seed, std::FILE* notes)
{
    // Declared outside the try, so that the message below can name the building in which the game
    // ended.
    int building = 1;
    try {
        // Lives inside the try, so it is gone by the time the catch prints its message.
        const QuietTerminal quiet;
        PacePlayer player({options.at("PACE"), options.at("SESSION")}, seed);
        for (; building <= options.at("LAST") && player.HasBuilding(building); ++building) {
            const BuildingNotes note = player.Play(building);
            std::fwrite(&note, sizeof note, 1, notes);
            std::fflush(notes); // what a game has noted outlives its crash
        }
    } catch (const std::exception& exception) {
        fmt::print(stderr, "Game {} ended in building {}: {}\n", seed, building, exception.what());
        std::exit(1);
    }
    std::exit(0);
}

bool AwaitGame()
{
    int status = 0;
    // The status is 0 only for a child that exited with 0; a crash by a signal gives another
    // value. With no child left, wait returns -1, which counts as a failure too.
    return wait(&status) > 0 && status == 0;
}

/// False when a game could not be played to its end.
bool PlayGames(const Options& options, const std::vector<std::FILE*>& notes)
{
    const unsigned cores = std::max(1u, std::thread::hardware_concurrency());
    bool areWhole = true;
    for (unsigned seed = 1; seed <= notes.size(); ++seed) {
        if (seed > cores) {
            // With 4 cores and 8 games, four start at once and each later one waits until any
            // other has ended. The &= always calls AwaitGame, even after a failure, so that every
            // child is waited for.
            areWhole &= AwaitGame();
        }
        if (fork() == 0) {
            // Never returns, so a child can't go on with the loop and fork games of its own.
            PlayGame(options, seed, notes[seed - 1]);
        }
    }
    // The loop above has waited for all but the last few: of 8 games on 4 cores, 4 are left here.
    for (std::size_t left = std::min<std::size_t>(cores, notes.size()); left > 0; --left) {
        areWhole &= AwaitGame();
    }
    return areWhole;
}

Notes Collect(const std::vector<std::FILE*>& files)
{
    Notes notes;
    for (std::FILE* file : files) {
        // Parent and child share the position in the file, which stands at the end after the
        // child's writing.
        std::rewind(file);
        // A record that was cut short doesn't count as read, so it ends the loop and is dropped.
        for (BuildingNotes note; std::fread(&note, sizeof note, 1, file) == 1;) {
            notes[note.building].push_back(note);
        }
        std::fclose(file);
    }
    return notes;
}

// ---- the table

template <class T>
double Median(const std::vector<BuildingNotes>& notes, T BuildingNotes::*number)
{
    // The list must not be empty; Collect makes an entry only when it has a note to put in.
    std::vector<double> numbers;
    for (const BuildingNotes& note : notes) {
        numbers.push_back(note.*number);
    }
    std::ranges::sort(numbers);
    // For 8 numbers these are the places 3 and 4, for 7 both are place 3, so odd and even counts
    // need no separate cases.
    return (numbers[(numbers.size() - 1) / 2] + numbers[numbers.size() / 2]) / 2;
}

/// Of all games together.
template <class T, class U>
std::string Share(const std::vector<BuildingNotes>& notes, T BuildingNotes::*part, U BuildingNotes::*whole)
{
    // Sums come before the division, so long games weigh more: 30 of 300 and 90 of 500 give 15 %,
    // not the 14 of the two shares' mean.
    double parts = 0, all = 0;
    for (const BuildingNotes& note : notes) {
        parts += note.*part;
        all += note.*whole;
    }
    return all > 0 ? fmt::format("{:.0f} %", 100 * parts / all) : "-";
}

/// Minutes and seconds, or hours and minutes.
std::string Clock(double small)
{
    // 125 becomes "2:05". Seconds give minutes and seconds; whoever wants hours and minutes
    // divides by 60 first, as Print does for the total.
    const int whole = static_cast<int>(small);
    return fmt::format("{}:{:02}", whole / 60, whole % 60);
}

void Print(const Notes& notes)
{
    // Counts the games that finished the first building in the table; later rows may rest on
    // fewer.
    fmt::print("Medians of {} games:\n\n", notes.empty() ? 0 : notes.begin()->second.size());
    const char* row = "{:>8}{:>9}{:>9}{:>9}{:>7}{:>9}{:>9}{:>9}{:>11}{:>8}\n";
    fmt::print(fmt::runtime(row), "building", "play", "visits", "takes", "idle", "longest", "no win", "lift",
               "worthless", "empty");
    for (const auto& [building, all] : notes) {
        fmt::print(fmt::runtime(row), building, Clock(Median(all, &BuildingNotes::total) / 60),
                   std::round(Median(all, &BuildingNotes::visits)),
                   Clock(Median(all, &BuildingNotes::length)),
                   Share(all, &BuildingNotes::idle, &BuildingNotes::length),
                   Clock(Median(all, &BuildingNotes::longestIdle)),
                   Clock(Median(all, &BuildingNotes::longestWithoutWin)),
                   Clock(Median(all, &BuildingNotes::liftAlone)),
                   Share(all, &BuildingNotes::worthlessPieces, &BuildingNotes::cardPieces),
                   Share(all, &BuildingNotes::emptyPurses, &BuildingNotes::wholeVisits));
    }
    fmt::print(R"(
play       hours of play until the building's lift works
visits     how often the player has come by then
takes      minutes from one lift to the next
idle       how much of them there is nothing to do or to buy, and for how long at a stretch
no win     the longest time without anything that falls, lies there to be taken or makes a card better
lift       how long it takes after the last other obstacle
worthless  card pieces that no level of their card will ever take
empty      visits that leave no money for one more worker, of those that begin and end in the building
)");
}

} // namespace

/// Plays whole games and prints medians of how they went. tools/pace says how to ask for what.
int main(int count, char** arguments)
{
    try {
        const Options options = Read({arguments + 1, arguments + count});
        std::vector<std::FILE*> files(static_cast<std::size_t>(options.at("GAMES")));
        // All files are opened before the first fork, so that the parent holds the same open files
        // as the children.
        std::ranges::generate(files, std::tmpfile);
        const bool areWhole = PlayGames(options, files);
        Print(Collect(files));
        return areWhole ? 0 : 1;
    } catch (const std::exception& exception) {
        fmt::print(stderr, "{}\n", exception.what());
        return 2;
    }
}
