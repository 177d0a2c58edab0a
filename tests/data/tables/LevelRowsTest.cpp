/*
 * Checks RowReaching and RowSince, which go by the order of the rows in the table and not by their
 * levels.
 */
#include <gtest/gtest.h>

#include "data/tables/LevelRows.h"

namespace Velmora::GameData {
namespace {

struct Row {
    void Describe(Fields& fields) { fields("level", level); }
    int level = 0;
};

TEST(LevelRowsTest, ARowReachesUpToItsLevelOrBeginsThere)
{
    struct Case {
        std::vector<int> rows;
        int level;
        int reaching, since; // 0 for none
    };
    // For 5 in 4, 1, 8, RowSince gives the last row at or below it: 1, not 4. For 4 in 9, 5, 2,
    // RowReaching gives the first at or above it: 9, not 5. If none reaches, as for 12, it gives
    // the last row.
    for (const Case& c :
         {Case{{2, 5, 9}, 4, 5, 2}, Case{{2, 5, 9}, 5, 5, 5}, Case{{2, 5, 9}, 12, 9, 9},
          Case{{2, 5, 9}, 1, 2, 0}, Case{{9, 5, 2}, 4, 9, 2}, Case{{4, 1, 8}, 5, 8, 1}, Case{{}, 1, 0, 0}}) {
        Table<Row> table;
        for (const int level : c.rows) {
            table.Make(std::to_string(level)).level = level;
        }
        const Row* reaching = RowReaching(table, c.level);
        const Row* since = RowSince(table, c.level);
        EXPECT_EQ(reaching ? reaching->level : 0, c.reaching) << c.level;
        EXPECT_EQ(since ? since->level : 0, c.since) << c.level;
    }
}

} // namespace
} // namespace Velmora::GameData
