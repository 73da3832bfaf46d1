/*
 * Shows one profession on a board with two tabs, its story and its starting goods. Tabs and page
 * buttons change nothing in place: each calls show again, which opens the board anew with the tab
 * and page it was given. The plan is passed along by reference through all of these handlers, so
 * it must outlive the board.
 */
#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/rule.h"
#include "rules/facilities/blueprints.h"
#include "rules/menu/opening_profiles.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/page_turner.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/turning_row.h"
#include "screens/menu/new_shop_board.h"
#include "screens/menu/new_shop_pages.h"

static constexpr float ROOM = 360;  // for the longest list: the tabs stay where they are
static constexpr Size PORTRAIT{120, 120}, THING{28, 28};
static constexpr Int THINGS = 12;  // on a page

static void introduce(Column& page, const Profession& job, const std::string& words) {
    auto& head = page.add<Row>(10.f);
    head.add<PictureView>(ApprovedArt::texture("openings/" + job.id), PORTRAIT, "JobSelectedIcon");
    auto& hint = MenuBoard::add_text(head, words, 18, "OpeningJobHint");
    DialogueTheme::speech(hint);
    hint.fill_row();
}

static void tell_story(Column& page, const Profession& job) {
    introduce(page, job, job.hint);
    // A story that is the same as the hint would stand there twice, as introduce has just shown
    // the hint.
    if (job.story != job.hint) MenuBoard::add_text(page, job.story, 16, "OpeningJobStory");
    page.add<Rule>();
    MenuBoard::add_text(page, "专长：" + job.perk, 16, "OpeningFullPerk").style->color = ShopMenuStyle::GOLD;
    if (!job.assets.empty()) MenuBoard::add_text(page, "自带资产：" + job.assets, 16);
    std::vector<std::string> plans;
    for (const std::string& plan : job.plans.list()) plans.push_back(Blueprints::name(plan));
    MenuBoard::add_text(page, "已掌握：" + joined(plans, "、"), 16);
}

// Declared ahead because list_goods and show call each other. Without a place the list starts at
// its first page, as it does when a tab is pressed.
static void show(NewShopPlan& plan, bool shows_goods, Int place = 0);

// Lays out one page of the goods. With 12 to a page, 30 things make three pages, the last with 6.
static void list_goods(Column& page, NewShopPlan& plan, const Profession& job, Int place) {
    PageTurner turner(THINGS);
    turner.turn_to(place);
    const std::vector<StartingThing> things = OpeningProfiles::starting_things(job);
    auto& list = page.add<Column>(8.f, "OpeningGearList");
    list.down = Fit::expand();
    Grid* grid = nullptr;
    for (const StartingThing& thing : turner.page_of(things)) {
        // A thing without a kind has no picture to look up, so it becomes a line of text across
        // the whole list.
        if (thing.kind.empty()) {
            MenuBoard::add_text(list, thing.text, 15);
            continue;
        }
        // Made at the first thing with a picture and then used for the rest of the page. A page of
        // text alone thus gets no empty grid, and a text that comes after pictured things stands
        // below all of them.
        if (!grid) grid = &list.add<Grid>(2, Size{8, 4});
        auto& row = grid->add<Row>(8.f);
        row.across = Fit::expand();
        ThingTile::cell(row, ShopArt::texture(thing.kind), THING).down = Fit::center();
        MenuBoard::add_text(row, thing.text, 15).fill_row();
    }
    const auto turn = [&plan](Int other) { show(plan, true, other); };
    TurningRow{{"‹ 上页", "OpeningGearPrevious"},
               {"下页 ›", "OpeningGearNext"},
               turner.place(),
               turner.pages(),
               turn}
        .add_to(page, [](Button& way) { FacilityButtonStyle::apply(way); });
}

static void show(NewShopPlan& plan, bool shows_goods, Int place) {
    // The result is used without a check, so plan.job must name a known profession before this is
    // called.
    const Profession& job = *OpeningProfiles::find_profession(plan.job);
    const auto back = [&plan] { NewShopPages::choose_job(plan); };
    NewShopBoard& board =
        NewShopBoard::open(plan.menu, job.name + (job.announced ? " · 预告" : " · 详情"), back);
    auto& tabs = board.body().add<Row>(8.f);
    board.add_tab(tabs, "职业说明", "OpeningDetail_story", !shows_goods, [&plan] { show(plan, false); });
    board.add_tab(tabs, "起步物资", "OpeningDetail_goods", shows_goods, [&plan] { show(plan, true); });
    auto& page = board.body().add<Column>(10.f);
    page.set_least_size({0, ROOM});
    // An announced profession has only its introduction on either tab: the hint on the first, the
    // brief list of assets on the second. It never reaches list_goods, so place has no effect for
    // it.
    if (job.announced)
        introduce(page, job, shows_goods ? job.brief_assets : job.hint);
    else if (shows_goods)
        list_goods(page, plan, job, place);
    else
        tell_story(page, job);
    board.add_step("返回选择", "OpeningDetailBack", back);
    NewShopPages::add_next_step(board, plan);
}

void NewShopPages::show_job_details(NewShopPlan& plan) { show(plan, false); }
