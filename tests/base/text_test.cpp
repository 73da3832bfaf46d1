#include "base/text.h"

#include <gtest/gtest.h>

TEST(Text, fills_templates) {
    EXPECT_EQ(format_text("%s升到%d级", "交易", 4), "交易升到4级");
    EXPECT_EQ(format_text("%02d:%02d", 7, 5), "07:05");
    EXPECT_EQ(format_text("%03d", -7), "-07");
    EXPECT_EQ(format_text("%d", -2.9), "-2");
    EXPECT_EQ(format_text("%.1f %.2f %.0f", 0.25, 2, 1e20), "0.2 2.00 100000000000000000000");
    EXPECT_EQ(format_text("%s说：%d%%", "100%d", 5), "100%d说：5%");
    Dict item{{"quantity", 3}, {"kind", "rice"}};
    EXPECT_EQ(format_text("%d %s", item["quantity"], item["kind"]), "3 rice");
    EXPECT_EQ(format_chosen("还差%d份", 2), "还差2份");
    EXPECT_DEATH(format_chosen("%d", "two"), "fitting argument");
}

TEST(Text, prints_records_in_order) {
    Dict record{{"b", List{1, 2.0, true, Value()}}, {7, "a \"b\""}, {"c", Cell(1, -2)}, {"d", 1e300}};
    EXPECT_EQ(to_text(record), R"({"b": [1, 2.0, true, nothing], 7: "a \"b\"", "c": (1, -2), "d": 1e+300})");
    EXPECT_EQ(to_text("plain"), "plain");
}

TEST(Text, counts_and_cuts_characters) {
    EXPECT_EQ(length_of("米饭ab★"), 5);
    EXPECT_EQ(part_of("米饭ab★", 1, 2), "饭a");
    EXPECT_EQ(part_of("米饭ab★", 3), "b★");
    EXPECT_EQ(part_of("米饭", -5, 6), "米");
    EXPECT_LT(std::string("z"), std::string("米"));
}
