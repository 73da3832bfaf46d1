/*
 * Shows the fishing lessons as a popup that is leafed through page by page, with a line about the
 * player's own rods and equipment under the first two. Both offer and open add the popup to the
 * game; offer does so on its own account and at most once per guide record, open whenever the game
 * can act. Turning pages runs through _turn_to, and leaving runs through _close, which records
 * that fishing is known and so keeps offer quiet afterwards.
 */
#include "screens/fishing/han_guide.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "engine/label.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/guide/first_use_lessons.h"
#include "screens/art/approved_art.h"
#include "screens/day/main.h"
#include "screens/guide/guide_record.h"

static constexpr int ABOVE_ALL = 180;  // over the lake and whatever is opened there
static constexpr const char* NAME = "HanFishingGuide";

namespace {

struct Page {
    std::string title, text;
};
const Content::Once<std::vector<Page>> LESSONS([] {
    std::vector<Page> lessons;
    for (const Content::Row& row : Content::Table("fishing_lessons.tsv"))
        lessons.push_back({row.text("title"), row.text("first") + "\n\n" + row.text("second")});
    return lessons;
});

}  // namespace

void HanGuide::offer(Main& game) {
    GuideRecord& known = game.guidance;
    // While the game cannot act, this returns before the flag is set, so the offer is not used up
    // and can still be made later.
    if (known.has_offered_fishing || FirstUseLessons::knows_fishing(known.now()) || !game.can_act()) return;
    known.has_offered_fishing = true;
    open(game);
}

void HanGuide::open(Main& game) {
    // The search goes by the name that the constructor sets, so a second call while the guide is
    // open adds nothing.
    if (game.can_act() && !game.find_below<HanGuide>(NAME)) game.add<HanGuide>(game);
}

HanGuide::HanGuide(Main& game) : MenuPopup("老韩的钓鱼课", ABOVE_ALL), _game(game) {
    name = NAME;
    constexpr float FACE = 60, LEAST_HEIGHT = 330;
    scroll().set_least_size({0, LEAST_HEIGHT});  // nothing moves when he turns the page
    auto& head = body().add<Row>(12.f);
    head.add<PictureView>(ApprovedArt::texture("portraits/fisher_han"), Size{FACE, FACE});
    _heading = &MenuBoard::add_text(head, "", 19, "HanGuideStep");
    _heading->fill_row();
    _heading->down = Fit::center();
    _text = &add_text("", 16, "HanGuideAdvice");
    _status = &add_text("", 15, "HanGuideEquipmentStatus");
    _status->style->color = 0xd5bc83;
    auto& row = footer().add<Row>(8.f);
    _previous = &wood_button(row, "上一段", "HanGuidePrevious", [this] { _turn_to(_page - 1); });
    _next = &wood_button(row, "下一段", "HanGuideNext", [this] { _turn_to(_page + 1); }, true);
    wood_button(footer(), "先逛逛，下次再看", "HanGuideSkip", [this] { _close(); });
    on(dismissed, [this] { _close(); });
    // Has to come last: it fills the labels and switches the buttons that are created above.
    _turn_to(0);
}

void HanGuide::_turn_to(Int page) {
    const Int pages = std::ssize(*LESSONS);
    // The button on the last page leads here. With five lessons it asks for page 5, which does not
    // exist, and the guide closes.
    if (page >= pages) return _close();
    _page = std::max<Int>(0, page);
    const Page& lesson = (*LESSONS)[static_cast<std::size_t>(_page)];
    // Pages count from 0 inside and from 1 on the screen.
    _heading->set_text(format_text("%d / %d · %s", _page + 1, pages, lesson.title));
    _text->set_text(lesson.text);
    const std::string advice = _advice_for(_page);
    _status->set_text(advice);
    _status->set_visible(!advice.empty());
    _previous->set_enabled(_page > 0);
    _next->set_caption(_page + 1 < pages ? "下一段" : "去试试");
    // Without these two lines a new page would open at the place where the last one had been
    // scrolled to.
    scroll().stop_motion();
    scroll().set_offset({});
}

// To the first two pages, what he has himself.
std::string HanGuide::_advice_for(Int page) const {
    // Page 1 passes on what the loadout check objects to; an empty answer means that the player
    // can start.
    if (page == 1) {
        const std::string lacks = FishingLoadout::entry_error(_game.cycle);
        return lacks.empty() ? "已装备本次能用的鱼竿。" : lacks;
    }
    if (page > 1) return "";
    // Page 0 counts the entries whose kind maps to a rod, not any amount held within an entry.
    const Int rods = std::ranges::count_if(_game.state.items().dict(), [](const auto& entry) {
        return !FishingRods::rod_id_for_kind(entry.value["kind"]).empty();
    });
    return rods > 0 ? format_text("你已有%d根鱼竿，不用为了听课再买一根。", rods)
                    : "还没有鱼竿？林哨竿售价80，量力准备就好。";
}

// However he leaves, he has heard enough.
void HanGuide::_close() {
    GuideRecord& known = _game.guidance;
    // After a repeated visit the record already holds the lesson and is left unchanged.
    if (!FirstUseLessons::knows_fishing(known.now()))
        known.change(FirstUseLessons::with_fishing(known.now()));
    free();
}
