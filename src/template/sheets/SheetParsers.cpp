/*
 * Fetches published sheets over the web as rows of header and text, and turns them into JSON.
 * `SheetFeed::Read` asks for one sheet and blocks until the answer has come. `GenericParser` picks
 * a reader for each cell by the prefix of its header, and follows `calc-` cells into further
 * sheets by calling itself, down to a fixed depth. `GachaParser` expects fixed column names
 * instead, fills a `GachaController` from two sheets and writes that out. Unreadable numbers
 * become null or 0, while a sheet that can't be read throws.
 */
#include "template/sheets/SheetParsers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <stdexcept>

#include "engine/base/InvariantText.h"
#include "engine/base/Random.h"
#include "engine/files/JsonObject.h"
#include "kernel/utils/Bounded.h"
#include "template/rules/GachaController.h"

namespace Velmora::Sheets {
namespace {

struct Cell {
    void Describe(Fields& fields) { fields("$t", text); }
    std::string text;
};

constexpr std::string_view columnMark = "gsx$";

// The id goes into the path of the address as it is, so a slash or a question mark, for instance,
// is refused, and so is an empty id.
bool IsPlainId(std::string_view id)
{
    return !id.empty() && std::all_of(id.begin(), id.end(), [](char c) {
        return ('a' <= c && c <= 'z') || ('A' <= c && c <= 'Z') || ('0' <= c && c <= '9') || c == '-' ||
               c == '_';
    });
}

// The search goes on behind what was put in, so `with` may contain `old`. `old` must not be empty,
// as an empty text is found at every place.
std::string Replaced(std::string text, std::string_view old, std::string_view with)
{
    for (std::size_t at = text.find(old); at != text.npos; at = text.find(old, at + with.size())) {
        text.replace(at, old.size(), with);
    }
    return text;
}

std::string_view Trimmed(std::string_view text)
{
    constexpr const char* blanks = " \t\r\n";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// Gives at least one piece, so callers may take the first without a check: empty text yields one
// empty piece, and "a, ,b" yields "a", "" and "b".
std::vector<std::string> Split(const std::string& text, std::string_view separator)
{
    std::vector<std::string> pieces;
    std::size_t from = 0;
    for (std::size_t at = text.find(separator); at != text.npos; at = text.find(separator, from)) {
        pieces.emplace_back(Trimmed(std::string_view(text).substr(from, at - from)));
        from = at + separator.size();
    }
    pieces.emplace_back(Trimmed(std::string_view(text).substr(from)));
    return pieces;
}

// ---- what cells become, as JSON

std::string Number(const std::string& cell)
{
    const std::optional<double> number = ParseNumber(cell);
    return number ? fmt::format("{}", *number) : "null";
}

// Reads the digits at the front and drops the rest, so "12.7" becomes 12. After a minus sign the
// search for the first other character starts at 1, or the sign itself would end the number.
std::string Whole(const std::string& cell)
{
    const std::string text(Trimmed(cell));
    const std::optional<std::int64_t> number =
        ParseWhole(text.substr(0, text.find_first_not_of("0123456789", text.starts_with('-'))));
    return number ? fmt::format("{}", *number) : "null";
}

std::string List(const std::vector<std::string>& values)
{
    return fmt::format("[{}]", fmt::join(values, ","));
}

std::string Numbers(const std::string& cell)
{
    std::vector<std::string> numbers = Split(cell, ",");
    std::transform(numbers.begin(), numbers.end(), numbers.begin(), Number);
    return List(numbers);
}

// For "[[1,2],[3,4]]" the split leaves "[[1,2" and "3,4]]"; without their brackets `Numbers` reads
// each as a line. The separator has to stand without blanks: "], [" doesn't part two lines.
std::string Matrix(const std::string& cell)
{
    std::vector<std::string> lines = Split(cell, "],[");
    std::transform(lines.begin(), lines.end(), lines.begin(), [](const std::string& line) {
        return Numbers(Replaced(Replaced(line, "[", ""), "]", ""));
    });
    return List(lines);
}

/// "31/12/2025 21:05:00", in this machine's own time.
std::string Date(const std::string& cell)
{
    std::tm date{};
    // Each `%*c` takes any one character between the numbers and isn't counted, hence 6 for a full
    // date.
    if (std::sscanf(cell.c_str(), "%2d%*c%2d%*c%4d%*c%2d:%2d:%2d", &date.tm_mday, &date.tm_mon, &date.tm_year,
                    &date.tm_hour, &date.tm_min, &date.tm_sec) != 6) {
        return "null";
    }
    // `tm` counts months from 0 and years from 1900, so 12 and 2025 become 11 and 125. The -1 lets
    // `mktime` find out whether summer time holds on that day; 0 would say that it doesn't.
    date.tm_mon -= 1;
    date.tm_year -= 1900;
    date.tm_isdst = -1;
    return fmt::format("{}", Bounded(std::int64_t(std::mktime(&date))));
}

std::string Bool(const std::string& cell)
{
    const std::string word = ToLower(cell);
    return word == "true" || word == "verdadero" || word == "si" || word == "sí" ? "true" : "false";
}

struct Kind {
    std::string_view prefix;
    std::string (*read)(const std::string& cell);
    /// Whether a row without a key column may go by such a cell.
    bool isText = false;
};
// The order is free: every prefix ends in its only hyphen, so "listint-a" can't be taken for
// "list-".
constexpr Kind kinds[]{{"int-", Whole},
                       {"bool-", Bool},
                       {"date-", Date, true},
                       {"float-", Number},
                       {"list-", [](const std::string& cell) { return WriteJson(Split(cell, ",")); }},
                       {"listfloat-", Numbers},
                       {"matrixfloat-", Matrix},
                       {"listint-", Numbers}};

} // namespace

std::vector<SheetFeed::Row> SheetFeed::Read(const std::string& spreadsheet, int sheet)
{
    if (!IsPlainId(spreadsheet)) {
        throw std::invalid_argument("\"" + spreadsheet + "\" is no id of a spreadsheet");
    }
    WebAnswer answer;
    // The callback writes into the local `answer`, so it must have run before this function
    // returns; the loop below sees to that.
    _web.Get(fmt::format("{}/feeds/list/{}/{}/public/values?alt=json", _address, spreadsheet, sheet),
             Web::Answered([&answer](const WebAnswer& came) { answer = came; }));
    while (_web.IsBusy()) {
        _web.WaitForAnswers();
        _web.Deliver();
    }
    if (!answer.IsGood()) {
        throw std::runtime_error(fmt::format("sheet {} can't be read: {}", sheet, answer.error));
    }
    const JsonObject document = JsonObject::Parse(answer.body);
    // A feed without `entry` counts as a failure, not as a sheet with no rows.
    if (!document.Has("feed") || !JsonObject::Parse(document.Members().at("feed")).Has("entry")) {
        throw JsonError("the answer holds no rows");
    }
    std::vector<OrderedMap<Cell>> entries;
    ReadJson(JsonObject::Parse(document.Members().at("feed")).Members().at("entry"), entries,
             [](const std::string&) {}); // rows have other members, which are no cells
    std::vector<Row> rows;
    for (const OrderedMap<Cell>& entry : entries) {
        Row& row = rows.emplace_back();
        for (const auto& [name, cell] : entry) {
            if (name.starts_with(columnMark)) {
                row[name.substr(columnMark.size())] = Replaced(cell.text, "$", "_");
            }
        }
    }
    return rows;
}

OrderedMap<std::string> GenericParser::ParseSheetToObject(SheetFeed& feed, const std::string& spreadsheet,
                                                          int sheet, int depth)
{
    constexpr int deepest = 8; // sheets may name each other in a ring
    // The first sheet has depth 0, so at most 8 levels are read, and a ring ends in an exception
    // instead of endless requests.
    if (depth >= deepest) {
        throw std::runtime_error("the sheets lie too deep in each other");
    }
    OrderedMap<std::string> object;
    for (const SheetFeed::Row& row : feed.Read(spreadsheet, sheet)) {
        JsonObject members;
        std::string key;
        for (const auto& [name, text] : row) {
            const std::string header = Replaced(name, "ç", "_"), cell = Replaced(text, "ç", "_");
            if (header.find("ignorefield") != header.npos) {
                continue;
            }
            const auto kind = std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind& candidate) {
                return header.starts_with(candidate.prefix);
            });
            std::string keyText;
            if (kind != std::end(kinds)) {
                keyText = kind->isText ? cell : "";
                // An empty `list-` cell leaves the member out; the other kinds write one even for
                // an empty cell.
                if (!cell.empty() || kind->prefix != "list-") {
                    members.SetJson(Replaced(header, kind->prefix, ""), kind->read(cell));
                }
            } else if (header.starts_with("calc-")) {
                // "abc,3" puts sheet 3 of the spreadsheet abc here as a nested object, "abc" alone
                // its sheet 1. An empty cell gives an empty id, for which `Read` throws, and that
                // ends the whole parse.
                const std::vector<std::string> place = Split(cell, ",");
                const int other = place.size() > 1 ? Bounded(ParseWhole(place[1]).value_or(1)) : 1;
                JsonObject inner;
                for (const auto& [innerKey, value] : ParseSheetToObject(feed, place[0], other, depth + 1)) {
                    inner.SetJson(innerKey, value);
                }
                members.SetJson(Replaced(header, "calc-", ""), inner.Text());
            } else {
                keyText = cell;
                members.Set(Replaced(header, "key-", ""), cell);
            }
            // Typed cells other than dates offer no key, the first plain text is taken for the
            // time being, and a `key-` column overrules it. With "int-hp" 5, "name" orc and
            // "key-id" 7, the key is first "orc" and then "7".
            if (header.starts_with("key-") || key.empty()) {
                key = keyText;
            }
        }
        // A later row with the same key replaces the earlier one, and rows without a key share the
        // empty one.
        object[key] = members.Text();
    }
    return object;
}

std::string GenericParser::ParseSheetToString(SheetFeed& feed, const std::string& spreadsheet, int sheet)
{
    JsonObject object;
    for (const auto& [key, row] : ParseSheetToObject(feed, spreadsheet, sheet)) {
        object.SetJson(key, row);
    }
    return object.Text();
}

std::string GachaParser::ParseExcelToJsonString(SheetFeed& feed, const std::string& spreadsheet,
                                                int prizesSheet, int categoriesSheet)
{
    const auto textOf = [](const SheetFeed::Row& row, const std::string& name) {
        const auto cell = row.find(name);
        return cell == row.end() ? std::string() : cell->second;
    };
    // A missing column reads as empty text, and what is no whole number counts as 0.
    const auto wholeOf = [&](const SheetFeed::Row& row, const std::string& name) {
        return Bounded(ParseWhole(textOf(row, name)).value_or(0));
    };
    Random chance(0);
    // Serves only as a container that is filled and written out; nothing is drawn from it here.
    Rules::GachaController gacha(chance);
    for (const SheetFeed::Row& row : feed.Read(spreadsheet, categoriesSheet)) {
        gacha.categories[textOf(row, "category")].push_back({textOf(row, "type"), textOf(row, "json")});
    }
    for (const SheetFeed::Row& row : feed.Read(spreadsheet, prizesSheet)) {
        Rules::Chest& chest = gacha.gachas[textOf(row, "roulettename")].emplace_back();
        chest.id = textOf(row, "name");
        chest.weight = wholeOf(row, "weight");
        chest.force_total = wholeOf(row, "forcetotal");
        // A piece that is no number becomes an empty entry, so the others keep their places:
        // "2,x,5" gives three entries.
        for (const std::string& column : Split(textOf(row, "forcetotalcolumns"), ",")) {
            const std::optional<std::int64_t> number = ParseWhole(column);
            chest.force_qty_columns.push_back(number ? std::optional(Bounded(*number)) : std::nullopt);
        }
        // Prizes are numbered from 1 without gaps: the first missing `prize` column or the word
        // "empty" ends the list, and higher numbers are not read.
        for (int i = 1; row.contains(fmt::format("prize{}", i)); ++i) {
            const auto column = [i](const char* name) { return name + std::to_string(i); };
            if (textOf(row, column("prize")) == "empty") {
                break;
            }
            Rules::PrizeChest& prize = chest.prizes.emplace_back();
            prize.category = textOf(row, column("prize"));
            prize.qty = wholeOf(row, column("qty"));
            prize.force_qty = textOf(row, column("forceqty"));
            if (row.contains(column("probability"))) {
                prize.probability = ParseNumber(textOf(row, column("probability")));
            }
            prize.highlight = textOf(row, column("hightlight")) == "Yes";
        }
    }
    return WriteJson(gacha);
}

std::string GachaParser::ParseExcelGachasStd(SheetFeed& feed, const std::string& spreadsheet, int)
{
    return ParseExcelToJsonString(feed, spreadsheet);
}

} // namespace Velmora::Sheets
