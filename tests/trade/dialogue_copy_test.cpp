/*
 * Checks what customers say: which variant of a line is picked, how amounts are filled in, and how
 * greeting, wish and wares make up the opening speech. The first tests hand plain records to
 * DialogueCopy and compare the text with a line asked for by its id. Most Greetings tests serve a
 * customer first, and several let CustomerSocial::greet speak and read the speech back. Words
 * already used are remembered in relations.said, which outlasts a single customer; two tests empty
 * it to get a certain wording.
 */
#include "rules/trade/dialogue_copy.h"

#include <map>
#include <set>

#include "trade/one_customer.h"

namespace {

using DialogueCopy::Scene;

// Two records are the same person when their ids are; what he says changes as the haggling goes on.
TEST(DialogueCopy, keeps_to_one_variant_until_the_haggling_goes_on) {
    const Dict known{{"id", "7_person_cook_luo"}};
    Dict customer{{"id", "7_person_cook_luo"}, {"contact", "cook_luo"}, {"social", Dict{{"rounds", 0}}}};
    std::set<std::string> said;
    for (Int rounds = 0; rounds <= 3; ++rounds) {
        customer.edit("social")["rounds"] = rounds;
        const std::string line = DialogueCopy::line("S063", customer);
        EXPECT_EQ(DialogueCopy::line("S063", customer), line);
        // A record without a social part speaks like one with no rounds yet.
        if (rounds == 0) EXPECT_EQ(DialogueCopy::line("S063", known), line);
        said.insert(line);
    }
    // Four rounds must bring at least two texts, though two rounds may share one.
    EXPECT_GT(said.size(), 1);
    // S325 is the last id in the tables, so this one yields an empty text.
    EXPECT_EQ(DialogueCopy::line("S326", customer), "");
}

TEST(DialogueCopy, fills_in_what_it_is_given) {
    // Without values the placeholder stays in the text. A value that the line has no place for,
    // here 名字, does no harm.
    const std::string open = DialogueCopy::line("S002"),
                      filled = DialogueCopy::line("S002", {}, Dict{{"报价金额", 57}, {"名字", "老魏"}});
    EXPECT_NE(open.find("【报价金额】"), std::string::npos);
    EXPECT_EQ(filled.find("【"), std::string::npos);
    EXPECT_NE(filled.find("57"), std::string::npos);
}

TEST(DialogueCopy, has_fifteen_haggling_lines_for_each_temper) {
    const auto customer = [](const char* temper) {
        return Dict{{"id", "1_0"}, {"social", Dict{{"temper", temper}, {"rounds", 1}}}};
    };
    // Each temper owns 15 ids: seven for buying, seven for selling and one for the agreement.
    // Shrewd is the third block, so its last counter when selling is 30 + 7 + 7 = S044. An empty
    // mode counts as selling (45 + 7 + 1 = S053), and an unknown temper speaks like the easy one.
    const struct {
        const char *temper, *mode;
        Scene scene;
        const char* id;
    } LINES[] = {{"easy", "buy", Scene::complaint, "S001"},
                 {"careful", "buy", Scene::leaving, "S021"},
                 {"shrewd", "sell", Scene::last_counter, "S044"},
                 {"impatient", "", Scene::complaint, "S053"},
                 {"moody", "sell", Scene::glad, "S010"}};
    for (const auto& [temper, mode, scene, id] : LINES) {
        // A counter and a last counter name their amount differently, so both names are given
        // here, while negotiate picks the right one by the scene.
        const Dict amounts{{"报价金额", 9}, {"最后金额", 9}};
        EXPECT_EQ(DialogueCopy::negotiate(customer(temper), mode, scene, 9),
                  DialogueCopy::line(id, customer(temper), amounts));
    }
    EXPECT_EQ(DialogueCopy::agreed(customer("impatient")), DialogueCopy::line("S060", customer("impatient")));
}

struct Greetings : OneCustomer {};

TEST_F(Greetings, tell_what_a_customer_brings_and_wants) {
    // The two chickens are added up to 2; salt has no units left and is not named, nor is
    // pickling_veg. In the demand, medical drops out with its 0.
    const Value offers = List{offer("chicken", 1, 1), offer("salt", 0, 1),    offer("pickling_veg", 3, 1),
                              offer("soap", 1, 1),    offer("chicken", 1, 1), offer("tissue", 4, 1)};
    Edit customer =
        serve("scout_du", {{"offers", offers}, {"demand", Dict{{"food", 2}, {"medical", 0}, {"water", 1}}}});
    const Value hello = said();
    const List speech = DialogueCopy::opening(trading, customer);
    ASSERT_EQ(speech.size(), 3);
    EXPECT_EQ(speech[0], hello);
    // Putting the opening together must not change what he is saying now.
    EXPECT_EQ(said(), hello);
    EXPECT_EQ(speech[1], "今天想补些食物类2份、水类1份。");
    EXPECT_EQ(speech[2], "我带了鸡2份、肥皂1份、纸巾4份，你看看有没有用得上的。");

    // Nails are the fourth kind to be named, so the list stops after three and ends in 等货. As a
    // seller he no longer says what he wants, which leaves two lines.
    customer["offers"].push(offer("nails", 1, 1));
    customer["trade_role"] = "seller";
    relations.change_score("scout_du", 20);
    // With the memory emptied the greeting can be compared word for word with the first; the score
    // of 20 adds just the words in front.
    relations.said = Dict();
    const List later = DialogueCopy::opening(trading, customer);
    ASSERT_EQ(later.size(), 2);
    EXPECT_EQ(later[0], "又见面了。" + speech[0].text());
    EXPECT_TRUE(later[1].text().starts_with("我带了鸡2份、肥皂1份、纸巾4份等货，")) << later[1].text();
}

// Whoever comes often is heard to say all that he has.
TEST_F(Greetings, change_from_one_visit_to_the_next) {
    const auto hellos = [](const char* contact, Int visits) {
        std::set<std::string> heard;
        for (Int visit = 0; visit < visits; ++visit) heard.insert(DialogueCopy::hello(contact, visit));
        return heard.size();
    };
    EXPECT_EQ(hellos("ahe", 5), 5);
    EXPECT_EQ(hellos("farmer_wu", 4), 4);
    EXPECT_EQ(DialogueCopy::hello("nobody", 3), "老板，今天来看看你这儿的货。");
}

TEST_F(Greetings, are_others_whenever_he_comes_again) {
    std::set<std::string> heard;
    std::string before;
    for (Int visit = 0; visit < 12; ++visit) {
        serve("repair_zheng");
        CustomerSocial::greet(trading);
        // On the first visit this also shows that he says something, since before is still empty.
        EXPECT_NE(said(), before);
        heard.insert(before = said().text());
    }
    EXPECT_GE(heard.size(), 6);
}

TEST_F(Greetings, tell_the_same_wish_in_other_words) {
    const Dict wish{{"type", "custom"}, {"kind", "sugar"}, {"remaining", 2}};
    // His own question, then a sentence made from the request, then his question again: the memory
    // of the last visit decides, though he is served anew each time.
    for (const char* words : {"有糖吗？", "今天想买白糖，还缺2份。", "有糖吗？"}) {
        const Edit customer = serve("ahe", {{"request", wish}, {"demand", Dict{{"food", 2}}}});
        CustomerSocial::ask(customer, "有糖吗？");
        CustomerSocial::greet(trading);
        // Entry 0 is the greeting. The Edit still refers to the customer at the counter, so it
        // shows what greet has written.
        EXPECT_EQ(customer["social"]["speech"][1], words);
    }
}

// Neither does he thank as he did last time, nor as somebody else just did.
TEST_F(Greetings, daily_words_go_round) {
    std::map<std::string, std::string> own;
    std::string before;
    for (Int deal = 0; deal < 60; ++deal) {
        // The squares give the order 0, 1, 1, 2, 2, 1, 1 and start over, so the same customer
        // comes both twice in a row and after others.
        const std::string who = List{"ahe", "cook_luo", "egg_god"}[deal * deal % 7 % 3];
        serve(who);
        const std::string words = DialogueCopy::fresh_line(trading, "S063");
        EXPECT_NE(words, before);
        // S063 has four variants. His own last words and those of the customer before rule out two
        // at most, so there is something left to say.
        EXPECT_NE(words, own[who]);
        own[who] = before = words;
    }
}

TEST_F(Greetings, leave_the_wish_to_his_own_words) {
    const auto speech = [&](const char* contact, const Dict& request) {
        Edit customer = serve(contact, {{"request", request}, {"demand", Dict{{"food", 2}}}});
        CustomerSocial::ask(customer, "有盐吗？");
        // The later question replaces the earlier one; no speech below mentions salt.
        CustomerSocial::ask(customer, "有糖吗？");
        relations.said = Dict();
        CustomerSocial::greet(trading);
        return customer["social"]["speech"];
    };
    const Dict wish{{"type", "custom"}, {"kind", "sugar"}, {"remaining", 2}};
    const std::string hello = DialogueCopy::hello("ahe", state.day);
    EXPECT_EQ(speech("ahe", wish), Value(List{hello, "有糖吗？"}));
    EXPECT_EQ(speech("ahe", {}), Value(List{hello, "今天想补些食物类2份。"}))
        << "he has thought better of it";
    // With the origin "visit" the question joins the greeting in one entry, and there is no second
    // one.
    const Dict agreed{{"type", "custom"}, {"kind", "sugar"}, {"remaining", 2}, {"origin", "visit"}};
    EXPECT_EQ(speech("ahe", agreed), Value(List{hello + " 有糖吗？"}))
        << "who comes as agreed says only that";
}

TEST_F(Greetings, name_the_one_thing_that_he_came_for) {
    const Dict wish{{"type", "custom"}, {"kind", "soap"}, {"remaining", 5}};
    // The wish is capped by what he still needs of its category: 2 of 5 when household stands at
    // 2, all 5 when it stands at 9. At 0 he speaks of the categories instead, three at most, and
    // with no demand at all he has everything.
    const struct {
        Dict demand;
        const char* line;
    } WISHES[] = {{{{"household", 2}}, "今天想买肥皂，还缺2份。"},
                  {{{"household", 9}, {"food", 1}}, "今天想买肥皂，还缺5份。"},
                  {{{"household", 0}, {"food", 1}}, "今天想补些食物类1份。"},
                  {{{"food", 1}, {"water", 2}, {"tool", 3}, {"ammo", 4}},
                   "今天想补些食物类1份、水类2份、工具类3份等物资。"},
                  {{}, "今天要买的已经齐了。"}};
    for (const auto& [demand, line] : WISHES)
        EXPECT_EQ(DialogueCopy::buying_line(Dict{{"request", wish}, {"demand", demand}}), line);
}

TEST_F(Greetings, depend_on_how_well_we_know_each_other) {
    const Edit customer = serve("egg_god");
    // Familiarity begins at a score of 20; 19 still gets the normal line.
    EXPECT_EQ(DialogueCopy::person(customer, "normal", 19), DialogueCopy::line("S122", customer));
    EXPECT_EQ(DialogueCopy::person(customer, "normal", 20), DialogueCopy::line("S123", customer));
    // An occasion he has no line for gives an empty text, and so does an unknown contact.
    EXPECT_EQ(DialogueCopy::person(customer, "sell"), "");
    EXPECT_EQ(DialogueCopy::person(Dict{{"contact", "nobody"}}, "hobby"), "");
}

}  // namespace
