#include "story/record_print.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

namespace {

TEST(RecordPrint, tells_a_failed_test_what_differs) {
    const Dict crate{{"kind", "crate"}, {"size", Cell(3, 2)}};
    Dict large;
    for (Int uid = 1; uid < 40; uid++) large.set(uid, crate);
    Dict changed = large;
    changed.edit(7)["size"] = Cell(4, 2);
    changed.erase(9);
    changed.set("note", 5.0);

    const struct {
        Value value, other;
        std::string shown;
    } cases[] = {
        {crate, Dict(), R"({"kind":"crate","size":[3,2]})"},
        {5, 5.0, "5"},
        {Cell(3, 2), List{3, 2}, "[3,2] (a cell)"},
        {changed, large, "where they differ,\n    .7.size: [4,2]\n    .note: 5.0\n    .9: absent"},
    };
    for (const auto& [value, other, shown] : cases) EXPECT_EQ(RecordPrint::beside(value, other), shown);
    EXPECT_NONFATAL_FAILURE(EXPECT_EQ(changed, large), ".7.size: [3,2]");
}

}  // namespace
