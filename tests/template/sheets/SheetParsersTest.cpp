/*
 * Feeds made-up spreadsheet rows to the sheet parsers and checks the JSON that comes out, and that
 * a gacha can be played from it. Answer turns short row texts into the JSON of a sheet feed and
 * queues it on a local line, from which the SheetFeed reads. Answers are used up in the order they
 * were given, so each test must queue them in the order in which the parser asks for sheets.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "support/BadLine.h"
#include "template/rules/GachaController.h"
#include "template/sheets/SheetParsers.h"

namespace Velmora::Sheets {
namespace {

/// A spreadsheet service whose next answers the test writes.
class SheetParsersTest : public ::testing::Test {
protected:
    /// Rows of "header=cell", with "|" between them.
    void Answer(const std::vector<std::string>& rows)
    {
        std::string entries;
        for (const std::string& row : rows) {
            std::string cells = R"("title":{"type":"text","$t":"row"},"category":[])";
            for (std::size_t from = 0; from < row.size();) {
                // The last cell has no bar after it; the minimum turns "not found" into the end of
                // the row, and the loop then stops.
                const std::size_t end = std::min(row.find('|', from), row.size());
                const std::size_t middle = row.find('=', from);
                // Texts go into the JSON unescaped, so cells must hold no quotes or backslashes.
                cells += fmt::format(R"(,"gsx${}":{{"$t":"{}"}})", row.substr(from, middle - from),
                                     row.substr(middle + 1, end - middle - 1));
                from = end + 1;
            }
            entries += (entries.empty() ? "{" : ",{") + cells + "}";
        }
        line.Answer(R"({"feed":{"entry":[)" + entries + "]}}");
    }

    BadLine line{0};
    SheetFeed feed{line.Address().substr(0, line.Address().size() - 1)};
};

TEST_F(SheetParsersTest, TheBeginningOfAColumnSaysWhatIsInIt)
{
    // The date is read as local time. In UTC, 02/01/1970 is the second of January, day first,
    // which gives 86400 seconds.
    setenv("TZ", "UTC", 1);
    // Empty lists and ignored columns are left out, while a number that can't be read becomes
    // null. Without a key column the name is the key of a row.
    Answer(
        {"name=First|key-id=A|int-level=12 m|bool-active=Sí|float-part=0.5|list-tags=a, b ,c|list-none="
         "|listint-steps=1.5,2|matrixfloat-grid=[1,2],[3,4.5]|date-start=02/01/1970 00:00:00"
         "|ignorefieldnotes=x|int-bad=x|preço=3",
         "name=Second", "calc-inner=other,3|name=Third"});
    // Answers the request for the sheet "other" that the calc column of the third row makes.
    Answer({"key-id=deep"});
    EXPECT_EQ(GenericParser::ParseSheetToString(feed, "sheet", 1),
              R"({"A":{"name":"First","id":"A","level":12,"active":true,"part":0.5,"tags":["a","b","c"],)"
              R"("steps":[1.5,2],"grid":[[1,2],[3,4.5]],"start":86400,"bad":null,"pre_o":"3"},)"
              R"("Second":{"name":"Second"},"Third":{"inner":{"deep":{"id":"deep"}},"name":"Third"}})");
}

TEST_F(SheetParsersTest, SheetsThatNameEachOtherComeToAnEnd)
{
    // Each answer asks for the same sheet again. The parser has to give up after the eighth
    // request instead of sending a ninth.
    for (int i = 0; i < 8; ++i) {
        Answer({"calc-again=sheet,1"});
    }
    EXPECT_THROW(GenericParser::ParseSheetToString(feed, "sheet", 1), std::runtime_error);
    EXPECT_EQ(line.Requests(), 8);
    EXPECT_THROW(GenericParser::ParseSheetToString(feed, "../sheet", 1), std::invalid_argument);
    line.Answer("gone", 404);
    EXPECT_THROW(GenericParser::ParseSheetToString(feed, "sheet", 1), std::runtime_error);
}

TEST_F(SheetParsersTest, ASpreadsheetBecomesAGacha)
{
    Answer({"category=goods|type=RESOURCES|json=wood", "category=goods|type=RESOURCES|json=gold"});
    Answer(
        {"roulettename=CHEST|name=full|weight=1|forcetotal=20|forcetotalcolumns=1,2|prize1=goods|qty1=2"
         "|forceqty1=1-30|hightlight1=Yes|prize2=empty|qty2=1",
         "roulettename=CHEST|name=odd|forcetotalcolumns=1,x|prize1=goods|probability1="});
    const std::string definition = GachaParser::ParseExcelGachasStd(feed, "sheet", 3);
    EXPECT_NE(definition.find(R"("force_total_columns":[1,null])"), definition.npos) << definition;
    EXPECT_NE(definition.find(R"("probability":null)"), definition.npos) << definition;
    // The fixed seed makes each run draw the same. How the 20 is shared out isn't checked, just
    // the sum.
    Random random(1);
    Rules::GachaController gacha(random);
    gacha.SetDefinition(definition);
    const std::vector<Rules::PrizeResult> drawn = gacha.Launch("CHEST").value();
    ASSERT_EQ(drawn.size(), 2u) << definition;
    EXPECT_EQ(drawn[0].value + drawn[1].value, 20);
    EXPECT_TRUE(drawn[0].highlight);
}

} // namespace
} // namespace Velmora::Sheets
