/*
 * Reads all that the server is authored by into one ServerContent: its settings, the tables of the
 * game data and the pictures. Folders are searched in order and the first that has a file wins,
 * with the data folder put in front. A missing or malformed settings file throws here, while the
 * content is read, and not later when a player needs it.
 */
#include "backend/ServerContent.h"

#include <fmt/format.h>

#include <stdexcept>

#include "backend/Account.h"
#include "engine/base/Crypto.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/files/JsonObject.h"
#include "template/rules/GachaController.h"

namespace Velmora::Backend {
namespace {

// Adds the config table for the time of reading; ServerContent keeps only one row of it.
struct Tables : ServerTables {
    void Describe(Fields& fields)
    {
        ServerTables::Describe(fields);
        fields("config", config);
    }
    OrderedMap<GameData::ConfigurationStaticModel> config;
};

// The tables lie under the key "gameData" of the document, so this outer layer is needed to reach
// them.
struct GameDataDocument {
    void Describe(Fields& fields) { fields("gameData", gameData); }
    Tables gameData;
};

struct Country {
    void Describe(Fields& fields) { fields("country", country); }
    std::string country;
};

using Folders = std::vector<std::filesystem::path>;

std::optional<std::string> FindText(const std::string& name, const Folders& folders)
{
    for (const std::filesystem::path& folder : folders) {
        if (std::optional<std::string> text = ReadFile(folder / name)) {
            return text;
        }
    }
    return std::nullopt;
}

/// Other numbers than the game ships are tried out by a document in one of the server's folders.
std::string ReadGameData(const std::filesystem::path& shipped, const Folders& folders)
{
    std::optional<std::string> text = FindText("gamedata.json", folders);
    const std::vector<std::string> bundles = ListFiles(shipped);
    // The shipped file is found by its folder and not by a name: the first one listed is taken,
    // and only if no folder has a gamedata.json.
    if (!text && !bundles.empty()) {
        text = ReadFile(shipped / bundles.front());
    }
    if (!text) {
        throw std::runtime_error("the server finds no game data in " + shipped.string());
    }
    return std::move(*text);
}

/// Gives the text, too, for what is read anew for each player or draw.
template <class T>
std::string ReadRecord(const std::string& name, const Folders& folders, T& record)
{
    std::optional<std::string> text = FindText(name, folders);
    if (!text) {
        // Names the last folder, which is searched last, as the place where the file was expected;
        // the list must therefore not be empty.
        throw std::runtime_error("the server lacks the file " + (folders.back() / name).string());
    }
    try {
        ReadJson(*text, record);
    } catch (const JsonError& error) {
        // The parser does not know which file it reads, so the name is added here.
        throw std::runtime_error(fmt::format("the server's file {} is wrong: {}", name, error.what()));
    }
    return std::move(*text);
}

} // namespace

// These names are the keys in limits.json, so renaming one here changes the format of the file.
void Limits::Describe(Fields& fields)
{
    fields("grant", grant)("grantAnHour", grantAnHour)("requestBytes", requestBytes)("saveBytes", saveBytes);
    fields("anonymousBytes", anonymousBytes)("storedReports", storedReports);
    fields("friends", friends)("gifts", gifts)("messages", messages)("messageDays", messageDays);
    fields("freeBuildings", freeBuildings);
}

void ServerTables::Describe(Fields& fields)
{
    fields("resources", resources)("inApps", inApps)("inGames", inGames)("buildings", buildings);
    fields("items", items)("inventories", inventories)("chests", chests)("spins", spins);
    fields("quests", quests)("questGroups", questGroups);
}

ServerContent ServerContent::Read(Folders folders, const std::filesystem::path& dataFolder,
                                  const std::filesystem::path& gameData)
{
    if (!dataFolder.empty()) {
        // The list is a copy, so putting the data folder first does not touch the caller's.
        folders.insert(folders.begin(), dataFolder);
    }
    ServerContent read;
    ReadRecord("variables.json", folders, read.variables);
    for (auto variable = read.variables.begin(); variable != read.variables.end(); ++variable) {
        // The key in the file is the variable's name, and replaces any name written inside the
        // entry.
        variable.value().name = variable.key();
    }
    ReadRecord("limits.json", folders, read.limits);
    ReadRecord("messages.json", folders, read.messages);
    // Parsed only to find mistakes early; what is kept is the text. The gachas below are treated
    // alike, and their generator with a fixed seed serves just to build the controller.
    Account begun;
    read.newPlayer = ReadRecord("newPlayer.json", folders, begun);
    Random chance(0);
    Rules::GachaController gachas(chance);
    read.gachas = ReadRecord("gachas.json", folders, gachas);
    Country country;
    ReadRecord("country.json", folders, country);
    read.country = country.country;

    read.gameData = ReadGameData(gameData, folders);
    // The digest is taken over the very text that is kept, so the two belong together; a change to
    // the text needs a new digest.
    read.gameDataDigest = Md5Hex(read.gameData);
    // As the copy that the game ships is named, so that new players need no download.
    read.gameDataName = "gamedata";
    GameDataDocument document;
    ReadJson(read.gameData, document);
    read.config = std::move(document.gameData.config["config"]);
    // Assigns only the inherited tables, so the variables, limits and messages read above stay as
    // they are.
    static_cast<ServerTables&>(read) = std::move(document.gameData);
    for (auto group = read.questGroups.begin(); group != read.questGroups.end(); ++group) {
        // Quest ids and the account's groups are built from this id, so it has to equal the key of
        // the table.
        group.value().id = group.key();
    }
    for (const std::filesystem::path& folder : folders) {
        for (const std::string& name : ListFiles(folder / "pictures")) {
            // Folders come in order of priority, so a picture already found must not be replaced
            // by one of the same name from a later folder.
            if (!read.pictures.contains(name)) {
                read.pictures[name] = ReadFile(folder / "pictures" / name).value_or("");
            }
        }
    }
    return read;
}

} // namespace Velmora::Backend
