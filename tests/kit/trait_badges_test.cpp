#include "screens/kit/trait_badges.h"

#include "engine/player.h"

namespace {

struct Badges : Player {
    static Dict item(const std::string& kind, Dict state) { return {{"kind", kind}, {"state", state}}; }
    static List ranked(const char* id, Int rank) { return {Dict{{"id", id}, {"rank", rank}}}; }
};

}  // namespace

TEST_F(Badges, TellWhatIsSpecial) {
    struct Case {
        const char* what;
        Dict item;
        const char* expected;  // title, tone and text of each
    };
    const Case CASES[] = {
        {"a male rat has nothing that only females have",
         item("rat", {{"sex", "male"}, {"traits", List{"extra", "frugal"}}}), "省粮 good 食量减少20%。\n"},
        {"a mixed blessing", item("chicken", {{"sex", "male"}, {"traits", List{"glutton"}}}),
         "贪吃 mixed 食量增加25%，每日增重提高15%。\n"},
        {"a seed that only keeps longer", item("seed", {{"seed_traits", ranked("life", 2)}}), ""},
        {"without ranks", item("seed", {{"seed_traits", ranked("early", 1)}}),
         "早熟 good 首次成熟缩短1天，最低1天\n"},
        {"a seed before its harvest",
         item("seed", {{"seed_traits", ranked("dry", 2)}, {"crop_price_bonus", 20}}),
         "耐旱Ⅱ blue 耗水减少20%\n"},
        {"a harvest", item("tomato", {{"crop_kcal_bonus", 10}, {"crop_price_bonus", 20}}),
         "好吃Ⅱ blue 基础价值提高20%。\n饱满Ⅰ good 热量提高10%。\n"},
        {"a harvest of older seeds", item("tomato", {{"crop_price_bonus", 25}}),
         "好吃 +25% gold 基础价值提高25%。\n"},
        {"a weapon", item("rifle", {{"weapon_traits", ranked("penetrate", 2)}}),
         "穿透Ⅱ blue 40%概率穿透一个后方目标，后方目标受到45%伤害\n"},
        {"nothing", item("rice", {}), ""}};
    for (const Case& test : CASES) {
        std::string told;
        for (const auto& entry : TraitBadges::attach(root, root, test.item).entries())
            told += entry.title + " " + entry.tone + " " + entry.text + "\n";
        EXPECT_EQ(told, test.expected) << test.what;
    }
}

TEST_F(Badges, ExplainThemselvesInsideTheView) {
    auto& page = root.add<Control>();
    page.place({300, 800, 180, 38});
    auto& row = TraitBadges::attach(page, root, item("rat", {{"traits", List{"frugal", "hardy"}}}));
    auto detail = [&] { return root.find<Control>("TraitDetail"); };
    auto* first = row.find<Button>("RatTrait_frugal");
    auto* second = row.find<Button>("RatTrait_hardy");

    tap(*first);
    Rect shown = detail()->rect();
    EXPECT_EQ(shown.right(), 472);
    EXPECT_EQ(shown.bottom(), 852);
    EXPECT_EQ(row.selected(), 0);
    row.dismiss();
    wait(0.1);
    EXPECT_FALSE(detail());

    const std::function<void()> ENDS[] = {[&] { tap({10, 10}); }, [&] { page.set_visible(false); },
                                          [&] { page.free(); }};
    for (const auto& end : ENDS) {
        page.set_visible(true);
        second->press();
        tap(*detail());  // reading it closes nothing
        EXPECT_EQ(row.selected(), 1);
        end();
        wait(0.1);
        EXPECT_FALSE(detail());
    }
}
