#pragma once

#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/web/Web.h"

namespace Velmora::Sheets {

/// The published sheets of a spreadsheet service. Each question waits for its answer and throws when none
/// comes.
class SheetFeed {
public:
    /// What stands in each column, by its header.
    using Row = OrderedMap<std::string>;

    explicit SheetFeed(std::string address) : _address(std::move(address)) {}
    /// Sheets count from 1. Ids are letters, digits, "-" and "_".
    std::vector<Row> Read(const std::string& spreadsheet, int sheet);

private:
    std::string _address;
    Web _web;
};

/// Turns any sheet into a JSON object with a member for each row. A column's name says how its cells are
/// read.
struct GenericParser {
    /// By the rows' keys; each value is JSON.
    static OrderedMap<std::string> ParseSheetToObject(SheetFeed& feed, const std::string& spreadsheet,
                                                      int sheet, int depth = 0);
    static std::string ParseSheetToString(SheetFeed& feed, const std::string& spreadsheet, int sheet);
};

/// Turns a sheet of prizes and one of categories into what a `GachaController` draws from.
struct GachaParser {
    static std::string ParseExcelToJsonString(SheetFeed& feed, const std::string& spreadsheet,
                                              int prizesSheet = 1, int categoriesSheet = 2);
    /// The same, with both sheets where they usually lie, whatever the number of the first page.
    static std::string ParseExcelGachasStd(SheetFeed& feed, const std::string& spreadsheet,
                                           int firstPage = 1);
};

} // namespace Velmora::Sheets
