// The handbook's first part: how things are done, what animals are born with, and what the player has learnt.

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "rules/business/weekly_business.h"
#include "rules/items/proficiency.h"
#include "rules/items/weapon_traits.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/rat_traits.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "screens/art/approved_art.h"
#include "screens/day/main.h"
#include "screens/guide/book_menu.h"
#include "screens/guide/book_visual_style.h"
#include "screens/guide/smoke_business_guide.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"

using BookMenu::Tab;

// Topics

static std::string on_trading() {
    return "按住右边的拉杆开门。把客人要的货拖到柜台上，点「议价」，再点「成交」。卖完按铃，请下一位。\n\n"
           "点一下货，看它有什么用，也能「放上柜台」；上下滑动翻看库存，按住片刻就能拖走。\n\n"
           "不肯买？点一下客人，看看要的是哪类货。把想卖的摆上「特价」招牌，会引来要它的人。";
}

static std::string on_outings() {
    return "清晨点「门口」，选「装配」：拿好武器，再用「准备物资」装背包。拿在左右手里的东西，不占背包的格子"
           "。\n\n"
           "在地图上点一个地点，看清路程和危险。勾上「投保」，战败也会还你手里、身上的装备和背包，包里的东西"
           "不赔。再点「出发」。\n\n"
           "到了地方，点搜索标记找物资。看到僵尸靠近的提示，先想好是打是走。想收工，点「回家」。";
}

static std::string on_age() {
    const AnimalLifecycle::LifeSpan rat = AnimalLifecycle::life_span("rat"),
                                    chicken = AnimalLifecycle::life_span("chicken");
    return format_text(
        "老鼠能活%d天，%d天起算老年。\n鸡能活%d天，%d天起算老年。\n\n"
        "老了吃得多、长得慢；老母鼠不再受孕，老母鸡下的蛋平均少一半。\n\n"
        "点一下动物，就能看到它的年龄和剩下的日子。从旧存档来的，就算超了龄，也至少还能活一周。",
        rat.limit, rat.old, chicken.limit, chicken.old);
}

static std::string on_production() {
    return "把材料放进设施，休息一晚，回来收成品。\n\n"
           "养动物之前，先备好吃的。\n\n"
           "自己要用的东西，点开选「留用」，就不会误卖。";
}

static std::string on_supplies() {
    return format_text(
        "租金%d天一交。交租前一天罗老板来收货：把货拖上柜台，或在「货单」里点「继续选货」逐样挑；"
        "核对数量和八折报价，点「确认出售」一次结清。\n\n"
        "缺设备、补给和材料，打电话「订购」，睡醒就送到柜台；先收进店里，再开门。"
        "日子一久，水和吃的越来越贵，电话里也一样。\n\n"
        "集水桶每天接些污水，用净水器过滤或锅炉烧开，就是净水。体力第二天就会恢复。",
        WeeklyBusiness::WEEK);
}

static void open_help_sheet(ShopFront& front) {
    front.close_popup();
    front.help_sheet.open();
}

static void show_rat_traits(ShopFront& front);
static void show_chicken_traits(ShopFront& front);

namespace {
struct Way {
    const char *caption, *name;
    void (*open)(ShopFront&);
};
struct Guide {
    const char* topic;
    std::string (*text)();  // none: its one way leads to pages of its own
    std::vector<Way> ways;
};
}  // namespace

static const Guide GUIDES[] = {
    {"开店交易", on_trading, {{"查看店铺说明图", "BookShopOverview", open_help_sheet}}},
    {"出发探索", on_outings, {}},
    {"动物年龄", on_age, {}},
    {"生产与照料",
     on_production,
     {{"老鼠词条与育种", "BookRatTraits", show_rat_traits},
      {"鸡词条与产蛋", "BookChickenTraits", show_chicken_traits},
      {"查看设备位置与用途", "BookShopOverview", open_help_sheet}}},
    {"烟酒生意", nullptr, {{"", "", [](ShopFront& front) { SmokeBusinessGuide::open(front); }}}},
    {"经营补给", on_supplies, {}}};

static void show_guide(ShopFront& front, const Guide& guide) {
    if (!guide.text) return guide.ways.front().open(front);
    Column& page =
        BookMenu::detail(front, Tab::guides, guide.topic, {"新手指南", [&front] { BookMenu::home(front); }});
    front.label(page, guide.text(), 17, "BookText");
    for (const Way& way : guide.ways)
        front.button(front.popup.fixed_footer(), way.caption, way.name,
                     [&front, open = way.open] { open(front); });
}

// Traits

static Column& open_traits(ShopFront& front, const char* caption) {
    return BookMenu::section_with_foot(front, Tab::guides, caption,
                                       {"返回指南", [&front] { BookMenu::home(front); }});
}

static void show_rat_traits(ShopFront& front) {
    Column& page = open_traits(front, "老鼠词条与育种");
    front.label(page,
                "每只有1至3个词条：1个占20%，2个占60%，3个占20%。先随父母，不够的随机补上。不会重复，"
                "也不会自相矛盾；标着【仅母鼠】的，公鼠身上没有。",
                15);
    front.label(page, "「繁殖困难」公母都可能有。一方或双方带有，每晚受孕机会都是50%。", 15);
    for (const AnimalTrait& trait : RatTraits::data().rows())
        front.label(page, (trait.female ? "【仅母鼠】" : "") + trait.name + "：" + trait.text, 15,
                    "RatTraitGuide_" + trait.id);
}

static void show_chicken_traits(ShopFront& front) {
    Column& page = open_traits(front, "鸡词条与产蛋");
    front.label(page, "每只最多3个词条。母鸡喂饱就会下蛋，不需要公鸡；公鸡可以养来吃肉。", 15);
    for (const AnimalTrait& trait : ChickenTraits::data().rows())
        front.label(page, trait.name + "：" + trait.text + (trait.female ? "（仅母鸡生效）" : ""), 15);
}

// Skills

static void show_branch(ShopFront& front, const Proficiency::Branch& branch);

static void show_progress(ShopFront& front, Control& card, const Proficiency::Branch& branch) {
    const GameState& state = front.game.state;
    const auto steps = Proficiency::thresholds(branch.key);
    const auto level = static_cast<std::size_t>(Proficiency::level(state, branch.key));
    const bool is_full = level >= steps.size();
    const Int gained = Proficiency::xp(state, branch.key) - steps[level - 1],
              needed = is_full ? 1 : steps[level] - steps[level - 1];
    auto& bar = card.add<ProgressBar>(static_cast<double>(needed));
    bar.set_value(static_cast<double>(is_full ? needed : gained));
    bar.style->thickness = 16;
    bar.style->track = Box::flat(0xd8c18f, 0xb6a078, 1);
    bar.style->filled = Box::flat(0x7d8f57);
    front.label(card, is_full ? "已满级" : format_text("%d / %d 经验", gained, needed), 15);
}

static void show_skills(ShopFront& front);

// Who the player was before he had this shop, and what of it helps him now.
static void show_background(ShopFront& front, const Profession& job) {
    Column& page = BookMenu::section_with_foot(front, Tab::guides, "身世与专长",
                                               {"返回个人专长", [&front] { show_skills(front); }});
    auto& head = page.add<Row>(12.f);
    head.add<PictureView>(ApprovedArt::texture("openings/" + job.id), Size{96, 96});
    front.label(head, job.name, 22).fill_row();
    front.label(page, job.story, 17, "BackgroundStory");
    front.label(page, "专长：" + job.perk, 17);
    const Value& opening = front.game.state.inventories["shop"]["opening"];
    front.label(page, "携带物：" + OpeningProfiles::find_bag(opening["bag"])->name);
    for (const auto& [id, units] : opening["supplies"].dict()) {
        const SupplyOption& option = *OpeningSupplies::find_option(id);
        front.label(page, option.name + (option.special ? " · " + option.text : format_text(" ×%d", units)),
                    15);
    }
}

static void show_skills(ShopFront& front) {
    Column& page = BookMenu::section_with_foot(front, Tab::guides, "个人专长",
                                               {"返回目录", [&front] { BookMenu::home(front); }});
    const Profession* job = OpeningProfiles::find_profession(OpeningProfiles::identity(front.game.state));
    if (job)
        BookMenu::entry(front, page, ApprovedArt::texture("openings/" + job->id), 56,
                        job->name + " · 身世与专长", "BookBackground",
                        [&front, job] { show_background(front, *job); });
    auto& cards = page.add<Grid>(2, Size{12, 18});
    for (const Proficiency::Branch& branch : Proficiency::NAMES) {
        auto& card = cards.add<Column>(4.f);
        card.across = Fit::expand();
        front.button(
            card, format_text("%s · %d级", branch.name, Proficiency::level(front.game.state, branch.key)),
            std::string("BookSkill_") + branch.key, [&front, &branch] { show_branch(front, branch); });
        show_progress(front, card, branch);
    }
}

static std::string how_it_grows(const std::string& branch) {
    if (branch == "fishing")
        return "每条得1至8点经验，鱼越贵得的越多。同一条鱼后来卖掉、剔肉或送人，不再另算。";
    if (branch == "craft")
        return "新做的武器会有1至3个随机词条，按动手前的等级抽取；做成了才得经验。\n1至2级的词条数量：" +
               WeaponTraits::odds(1) + "。";
    return "";
}

static void show_branch(ShopFront& front, const Proficiency::Branch& branch) {
    Column& page = BookMenu::section_with_foot(front, Tab::guides, std::string(branch.name) + "专长",
                                               {"返回个人专长", [&front] { show_skills(front); }});
    const Int level = Proficiency::level(front.game.state, branch.key);
    if (const std::string text = how_it_grows(branch.key); !text.empty()) front.label(page, text, 15);
    front.label(page, format_text("当前%d级 · 同类高等级效果替换低等级", level), 15);
    for (const Proficiency::Talent& talent : Proficiency::talents(branch.key)) {
        auto& lines = page.add<Column>(2.f);
        front.label(lines,
                    format_text("%s %s · %d级", level >= talent.level ? "✓" : "○", talent.name, talent.level),
                    18);
        front.label(lines, talent.description, 15);
    }
}

// The last night

static void show_morning_report(ShopFront& front) {
    Column& page =
        BookMenu::detail(front, Tab::guides, "清晨记录", {"新手指南", [&front] { BookMenu::home(front); }});
    const List& report = front.game.cycle.morning_report;
    front.label(page, format_text("第 %d 天", front.game.state.day), 20);
    for (const Value& line : report.list()) front.label(page, line, 17);
    if (report.empty()) front.label(page, "昨夜平安无事。", 17);
}

// The first page

void BookMenu::home(ShopFront& front) {
    Column& page = first_page(front, Tab::guides).add<Column>(8.f);
    const auto add = [&](const std::string& caption, const char* name, std::function<void()> go) {
        front.button(page, caption + "  ›", name, std::move(go)).align = Align::begin;
    };
    add("清晨记录", "BookMorning", [&front] { show_morning_report(front); });
    add("店铺功能一览", "BookShopOverview", [&front] { open_help_sheet(front); });
    for (const Guide& guide : GUIDES) add(guide.topic, "", [&front, &guide] { show_guide(front, guide); });
    add("个人专长", "BookProficiency", [&front] { show_skills(front); });
}
