/*
 * Gathers the city's tables into one JSON document for the server and copies the files of its
 * `server` folder beside it.
 */
#include "support/CityFiles.h"

#include "debug/DeveloperProgram.h"
#include "engine/files/Files.h"
#include "engine/files/JsonObject.h"

namespace Velmora {

void WriteCityFiles(const std::filesystem::path& serverFolder)
{
    const std::filesystem::path city = DeveloperProgram().content / "city";
    JsonObject tables;
    tables.SetJson("config", R"({ "config": {} })");
    for (const std::string& file : ListFiles(city / "tables")) {
        // A table goes under its file name without the extension, so "roads.json" would become the
        // member "roads".
        tables.SetJson(std::filesystem::path(file).stem(), ReadFile(city / "tables" / file).value());
    }
    JsonObject document;
    document.SetJson("gameData", tables.Text());
    WriteFile(serverFolder / "gamedata.json", document.Text());
    for (const std::string& file : ListFiles(city / "server")) {
        WriteFile(serverFolder / file, ReadFile(city / "server" / file).value());
    }
}

} // namespace Velmora
