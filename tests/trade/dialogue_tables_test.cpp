/*
 * Holds the text tables to the counts, occasions, placeholders and lengths that the rules rely on.
 * The helpers read the files afresh: all_lines gathers the variants under each id, and neighbours
 * groups the personal lines by speaker. The tests build what they expect from the trade roles and
 * the numbering of the lines, then compare it with what the tables hold. Ids are tied to their
 * position, so a line put in or taken out shifts the numbers of those after it.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <set>

#include "base/content.h"
#include "base/text.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"

using Texts = std::vector<std::string>;

// Three digits with leading zeros, such as S007, make the order of the texts the order of the
// numbers. The comparisons of ids below depend on that.
static std::string line_id(Int number) { return format_text("S%03d", number); }

// Every line with its variants, from both files that hold some.
static std::map<std::string, Texts> all_lines() {
    std::map<std::string, Texts> lines;
    for (const char* file : {"dialogue.tsv", "street_story.tsv"}) {
        for (const Content::Row& row : Content::Table(file))
            lines[row.text("line")].push_back(row.text("text"));
    }
    return lines;
}

// What each neighbour has to say, by occasion; in the order in which they stand.
struct Neighbour {
    std::string contact;
    std::map<std::string, std::set<std::string>> lines;
};
static std::vector<Neighbour> neighbours() {
    std::vector<Neighbour> all;
    for (const Content::Row& row : Content::Table("dialogue.tsv")) {
        const std::string& line = row.text("line");
        // Personal lines run from S072 to S230; the rest belongs to no neighbour.
        if (line < "S072" || line > "S230") continue;
        // A new entry starts whenever the speaker changes. The rows of one neighbour must
        // therefore stand together, or he would turn up twice and the counts below would fail.
        if (all.empty() || all.back().contact != row.text("who")) all.push_back({row.text("who"), {}});
        all.back().lines[row.text("when")].insert(line);
    }
    return all;
}

TEST(DialogueTables, have_every_line_with_its_variants) {
    // The digit at place n - 1 is the number of variants of line n. The blocks must be added in
    // the order of the ids, for one digit too many would shift all that follow.
    std::string variants;  // of each line, in one digit
    // Four tempers with 15 lines each cover S001 to S060; the agreement at the end of each block
    // has two variants instead of three.
    for (int temper = 0; temper < 4; ++temper) variants += "333333333333332";
    variants += "22433333342";
    // Who both buys and sells has five lines, anybody else four. The roles thus decide how many
    // digits fill S072 to S230.
    for (const Neighbour& neighbour : neighbours())
        variants += CustomerTradeRoles::for_contact(neighbour.contact) == "both" ? "33222" : "3322";
    variants += "322333223";            // orders for a later day
    variants += "222223232";            // appointments and repairs
    variants += "3333323323221";        // visitors without money
    variants += "1212111111121112111";  // the street's story
    // 45 lines with a single text, S281 to S325.
    variants += std::string(19 + 26, '1');

    const auto lines = all_lines();
    for (Int number = 1; number <= std::ssize(variants); ++number) {
        // This has to stop the test when a line is missing, since found is read right after.
        const auto found = lines.find(line_id(number));
        ASSERT_NE(found, lines.end()) << line_id(number);
        EXPECT_EQ(found->second.size(), variants[static_cast<std::size_t>(number - 1)] - '0') << found->first;
        EXPECT_NE(DialogueCopy::line(found->first), "") << found->first;
    }
}

TEST(DialogueTables, let_each_neighbour_speak_of_what_he_trades) {
    const std::vector<Neighbour> all = neighbours();
    EXPECT_EQ(all.size(), Relationships::all_contacts().size());
    for (const Neighbour& neighbour : all) {
        // Three occasions are common to all. Buying and selling are seen from the neighbour's
        // side: a seller has no line for "buy", a buyer none for "sell", and who does both has
        // five occasions.
        std::set<std::string> expected = {"normal", "familiar", "hobby"}, found;
        const std::string role = CustomerTradeRoles::for_contact(neighbour.contact);
        if (role != "seller") expected.insert("buy");
        if (role != "buyer") expected.insert("sell");
        for (const auto& [occasion, lines] : neighbour.lines) {
            found.insert(occasion);
            EXPECT_EQ(lines.size(), 1) << neighbour.contact << ", " << occasion;
        }
        EXPECT_EQ(found, expected) << neighbour.contact;
    }
}

// What the rules fill in, and in how many variants of a line it stands. A counter-offer always names its
// price.
TEST(DialogueTables, have_only_the_placeholders_that_are_filled) {
    // Keys join the id and the placeholder with its brackets. The regular ones for haggling are
    // added below.
    std::map<std::string, int> expected = {
        {"S231【预约日期】", 2}, {"S232【预约日期】", 1}, {"S234【预约日期】", 1}, {"S240【回访日期】", 1},
        {"S241【周期】", 1},     {"S258【还款日期】", 1}, {"S259【还款日期】", 1}};
    for (Int temper = 0; temper < 4; ++temper) {
        // Selling lines stand seven after the buying ones. For the third temper the counter-offers
        // are S032 and S039, the last ones S037 and S044.
        for (Int side : {0, 7}) {
            expected[line_id(15 * temper + side + 2) + "【报价金额】"] = 3;
            expected[line_id(15 * temper + side + 7) + "【最后金额】"] = 3;
        }
    }
    std::map<std::string, int> found;
    for (const auto& [id, texts] : all_lines()) {
        for (const std::string& text : texts) {
            // Goes from bracket to bracket. The step by one byte lands inside the bracket just
            // counted, so the search moves on without finding it again.
            for (std::size_t at = 0; (at = text.find("【", at)) != std::string::npos; ++at) {
                const std::size_t end = text.find("】", at);
                ASSERT_NE(end, std::string::npos) << text;
                // Positions are in bytes and the closing bracket takes several, hence its own size
                // in the length.
                ++found[id + text.substr(at, end + std::string("】").size() - at)];
            }
        }
    }
    // Comparing whole maps shows a placeholder nobody fills as well as one that has gone missing.
    EXPECT_EQ(found, expected);
}

// The speech bubble and the toast are made for these lengths.
TEST(DialogueTables, have_short_texts_and_none_twice) {
    // Each entry reaches from the one before up to its id, and the first that fits is taken: S065
    // is past S060, so it gets 12 to 18. The entries must stay in rising order.
    struct {
        const char* up_to;
        Int shortest, longest;
    } const LENGTHS[] = {
        {"S060", 8, 21}, {"S071", 12, 18}, {"S230", 13, 28}, {"S261", 12, 26}, {"S325", 8, 36}};

    // Shared by the three loops, so a text may not come back in another table either.
    std::set<std::string> texts;
    const auto check = [&texts](const std::string& text, Int shortest, Int longest) {
        EXPECT_TRUE(texts.insert(text).second) << "twice: " << text;
        EXPECT_GE(length_of(text), shortest) << text;
        EXPECT_LE(length_of(text), longest) << text;
        EXPECT_EQ(text.find_first_of(" ,!?;"), std::string::npos) << "marks are of full width: " << text;
    };
    for (const Content::Row& row : Content::Table("dialogue.tsv")) {
        const std::string& id = row.text("line");
        const auto* lengths =
            std::ranges::find_if(LENGTHS, [&](const auto& block) { return id <= block.up_to; });
        ASSERT_NE(lengths, std::end(LENGTHS)) << "no rule asks for " << id;
        // Its text must be exactly 70 long, far beyond the 36 of its block.
        if (id == "S306")
            check(row.text("text"), 70, 70);  // has a window of its own
        else
            check(row.text("text"), lengths->shortest, lengths->longest);
    }
    for (const Content::Row& row : Content::Table("street_story.tsv")) {
        if (row.is_empty("who"))
            check(row.text("text"), 4, 5);
        else
            check(row.text("text"), 8, 36);
    }
    for (const Content::Row& row : Content::Table("greetings.tsv")) check(row.text("text"), 8, 36);
}

TEST(DialogueTables, greet_with_the_stated_number_of_lines) {
    std::map<std::string, std::map<std::string, int>> greetings;
    for (const Content::Row& row : Content::Table("greetings.tsv"))
        ++greetings[row.text("who")][row.text("when")];

    const std::set<std::string> one_line = {"tang_ke",     "uncle_xu",   "sister_mei",   "master_song",
                                            "doctor_shen", "cook_luo",   "worker_xu",    "scout_du",
                                            "patrol_cui",  "carer_chen", "repair_zheng", "traveler_he",
                                            "egg_god",     "chili_king", "seed_aunt",    "clean_bro"};
    for (const Neighbour& neighbour : neighbours()) {
        const std::string& contact = neighbour.contact;
        std::map<std::string, int> expected;
        // These four have three openers in place of greetings.
        if (is_one_of(contact, {"ahe", "laozhou", "linlan", "merchant"}))
            expected["opener"] = 3;
        else
            expected["greeting"] = one_line.contains(contact) ? 1 : 2;
        if (CustomerTradeRoles::for_contact(contact) == "seller") expected["only sells"] = 1;
        if (contact == "stall_bai") expected["fish on show"] = expected["no fish on show"] = 1;
        if (contact == "ahe") expected["potatoes"] = 1;
        if (contact == "watchman_feng") expected["lamp still out"] = 3;
        // A contact without any row gets an empty map here and fails, because something is
        // expected of everyone.
        EXPECT_EQ(greetings[contact], expected) << contact;
    }
    // Finds rows for a speaker who is no contact, which the loop would never look up.
    EXPECT_EQ(greetings.size(), Relationships::all_contacts().size());
}
