/*
 * Lets the player choose the profession for a new shop. choose_job(menu) finds or makes the plan,
 * and choose_job(plan) builds the page from it. A press on a card writes the job into the plan and
 * builds the page again, so cards, summary and next step agree with plan.job.
 */
#include "screens/menu/new_shop_pages.h"

#include "base/text.h"
#include "engine/label.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/release_features.h"
#include "screens/art/approved_art.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/menu/new_shop_board.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/picture_card.h"
#include "screens/menu/shop_archive_pages.h"

static constexpr int COLUMNS = 3;
static constexpr float CARD = 92, SUMMARY = 174;  // their least heights; the longest summary fits

static void add_card(Grid& cards, NewShopPlan& plan, const Profession& job) {
    auto& card = cards.add<PictureCard>(ApprovedArt::texture("openings/" + job.id), job.name, "Job_" + job.id,
                                        job.id == plan.job);
    card.set_least_size({0, CARD});
    card.down = Fit::expand();
    if (job.announced) card.add_note("尽情期待", Align::center);
    // The references stay with the card, so the plan and the list of careers have to outlive it.
    card.on_later(card.pressed, [&plan, &job] {
        plan.job = job.id;
        NewShopPages::choose_job(plan);
    });
}

static void sum_up(Column& page, const Profession& job) {
    auto& summary = page.add<Panel>(DialogueTheme::frame(), "OpeningSummary");
    summary.set_least_size({0, SUMMARY});
    Theme ink;
    ink.label.color = DialogueTheme::INK;
    summary.set_theme(ink);
    auto& lines = summary.add<Column>(5.f);
    auto& head = lines.add<Row>(8.f);
    head.add<Label>(job.name, Font{22, true}).across = Fit::expand();
    // An announced job can't be started, so its cash and perk are left out.
    if (!job.announced)
        head.add<Label>(format_text("现金 %d", ReleaseFeatures::opening_cash(job.cash)), Font{20},
                        "OpeningCash");
    MenuBoard::add_text(lines, job.hint, 16, "OpeningBriefHint").style->color =
        DialogueTheme::EDGE.darkened(0.2f);
    if (!job.announced) MenuBoard::add_text(lines, "专长：" + job.brief_perk, 17, "OpeningBriefPerk");
    MenuBoard::add_text(lines, "起步：" + job.brief_assets, 16, "JobStartingAssets");
}

void NewShopPages::choose_job(OpeningMenu& menu) {
    // Checked each time the way begins, as no new shop may open while the ledger has an error.
    if (!menu.settlements.load_ledger().error.empty()) return ShopArchivePages::offer_new_ledger(menu);
    // The plan is a child of the menu, not of a page, so it survives open_page() and keeps earlier
    // choices.
    auto* plan = menu.find<NewShopPlan>("NewShopPlan");
    choose_job(plan ? *plan : menu.add<NewShopPlan>(menu));
}

void NewShopPages::choose_job(NewShopPlan& plan) {
    OpeningMenu& menu = plan.menu;
    NewShopBoard& board = NewShopBoard::open(menu, "以前，你靠什么吃饭？", [&menu] { menu.home(); });
    board.down = Fit::expand();
    auto& cards = board.body().add<Grid>(COLUMNS, Size{6, 6}, "OpeningJobs");
    cards.down = Fit::expand();
    for (const Profession& job : OpeningProfiles::careers())
        if (ReleaseFeatures::career_visible(job.id)) add_card(cards, plan, job);
    // plan.job has to be a known profession: the result is used without a check, here and in
    // add_next_step.
    sum_up(board.body(), *OpeningProfiles::find_profession(plan.job));
    board.add_step("查看详情", "OpeningDetails", [&plan] { show_job_details(plan); });
    add_next_step(board, plan);
}

void NewShopPages::add_next_step(NewShopBoard& board, NewShopPlan& plan) {
    // An announced job gets the same button with another caption, disabled, so it can't lead on to
    // the luggage.
    const bool announced = OpeningProfiles::find_profession(plan.job)->announced;
    board.add_step(
             announced ? "尽情期待" : "下一步", "OpeningNext", [&plan] { choose_luggage(plan); }, true)
        .set_enabled(!announced);
}
