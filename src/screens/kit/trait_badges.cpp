/*
 * Makes a row of badges for an item and opens one explanation at a time over the view. The
 * constructor has traits_of choose where the traits come from and keeps them as entries; from then
 * on a badge knows its entry by index. Pressing a badge calls show_detail, which closes the open
 * panel and places a new one, while a press outside, hiding or leaving calls dismiss. The panel is
 * a child of the view and not of the row, so the row has to take it away itself.
 */
#include "screens/kit/trait_badges.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/scene.h"
#include "rules/items/weapon_traits.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/rat_traits.h"
#include "rules/livestock/seed_traits.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/skins.h"

static constexpr float EDGE = 8;  // that an explanation keeps from its badges and from the view's border
static constexpr float DETAIL_WIDTH = 250, LEAST_TEXT_WIDTH = 230;

// Entries

using Entries = std::vector<TraitBadges::Entry>;

// Rank 3 and above is gold, 2 is blue, and whatever is lower is good.
static std::string tone_of(Int rank) { return rank >= 3 ? "gold" : rank == 2 ? "blue" : "good"; }

static Entries animal_traits(const TraitTable& table, const List& ids) {
    Entries entries;
    for (const Value& id : ids.list()) {
        // An id that the table doesn't know gets no badge.
        if (const AnimalTrait* trait = table.find(id))
            entries.push_back({trait->id, trait->name, trait->text, trait->tone});
    }
    return entries;
}

static Entries seed_traits(const Value& item) {
    Entries entries;
    for (const Value& carried : item["state"]["seed_traits"].list()) {
        const SeedTrait* trait = SeedTraits::find(carried["id"]);
        if (!trait || trait->id == "life") continue;  // it no longer does anything
        Int rank = carried["rank"].whole();
        std::string title(trait->name);
        // A trait that has a single rank goes without a numeral.
        if (trait->ranks() > 1) title += WeaponTraits::numeral(rank);
        Int value = SeedTraits::value(item, carried["id"]);
        entries.push_back({carried["id"], title, format_chosen(trait->text, value), tone_of(rank)});
    }
    return entries;
}

// A harvest remembers only what its seed made better, in percent. Old ones may have other shares than those
// of today's ranks.
static void add_bonus(Entries& entries, const char* id, Int percent, const std::string& text) {
    // Without a bonus there is no entry. traits_of relies on this: an empty harvest list sends it
    // on to the weapon traits.
    if (percent <= 0) return;
    // Rounds up to the next ten and stays within 1 to 3: 10 percent gives (10 + 9) / 10 = 1, 11
    // gives 2, and 45 gives 5, cut to 3.
    Int rank = std::clamp<Int>((percent + 9) / 10, 1, 3);
    std::string title(SeedTraits::find(id)->name);
    // The numeral appears only when the percentage is exactly that of the rank. 20 gets the
    // numeral for 2; 15 has the color of rank 2 as well, but its title ends in +15%.
    title += percent == rank * 10 ? WeaponTraits::numeral(rank) : format_text(" +%d%%", percent);
    entries.push_back({id, title, text, tone_of(rank)});
}

static Entries harvest_traits(const Value& state) {
    Entries entries;
    Int price = state.get("crop_price_bonus", 0), calories = state.get("crop_kcal_bonus", 0);
    add_bonus(entries, "price", price, format_text("基础价值提高%d%%。", price));
    add_bonus(entries, "calories", calories, format_text("热量提高%d%%。", calories));
    return entries;
}

static Entries weapon_traits(const Value& state) {
    Entries entries;
    for (const Value& trait : state["weapon_traits"].list()) {
        entries.push_back({trait["id"], WeaponTraits::title(trait), WeaponTraits::description(trait),
                           tone_of(trait["rank"].whole())});
    }
    return entries;
}

// The source is the first part of each badge's name, and the entry's id follows it.
struct Traits {
    const char* source;
    Entries entries;
};

// The order matters: the kind is asked before the state, and seed traits before the bonuses of a
// harvest. An item that fits none of these is read as a weapon.
static Traits traits_of(const Value& item) {
    const Value& state = item["state"];
    if (item["kind"] == "rat") return {"RatTrait_", animal_traits(RatTraits::data(), RatTraits::ids(item))};
    if (item["kind"] == "chicken")
        return {"ChickenTrait_", animal_traits(ChickenTraits::data(), ChickenTraits::ids(item))};
    if (state.has("seed_traits")) return {"SeedTrait_", seed_traits(item)};
    if (Entries harvest = harvest_traits(state); !harvest.empty()) return {"FoodTrait_", harvest};
    return {"WeaponTrait_", weapon_traits(state)};
}

// Look

struct Tone {
    Color fill, edge, text;
};

static Tone colors_of(const std::string& tone) {
    if (tone == "good") return {0x304536, 0x90ab82, 0xd2e0c1};
    if (tone == "blue") return {0x2b4047, 0x7ea9b7, 0xcae2e5};
    if (tone == "bad") return {0x473432, 0xb78277, 0xedc4b8};
    // Gold and any tone not named above end up here.
    return {0x494234, 0xc3a268, 0xead6a7};
}

static const Color PRESSED_FILL = 0x222e29, DETAIL_EDGE = 0xb29865;

static Box frame(Color fill, Color edge) { return Box::flat(fill, edge, 2, 2, {6, 7}); }

// Hovering changes only the edge, to the color of the text. A press darkens the fill too, and the
// text stays as it is.
static ButtonLook badge_look(const std::string& tone) {
    auto [fill, edge, text] = colors_of(tone);
    return {.font = Font{15},
            .normal = frame(fill, edge),
            .hover = frame(fill, text),
            .pressed = frame(PRESSED_FILL, text),
            .color = text,
            .color_hover = text,
            .color_pressed = text,
            .least = Size{70, 38}};
}

TraitBadges& TraitBadges::attach(Control& parent, Control& view, const Value& item) {
    return parent.add<TraitBadges>(view, item);
}

TraitBadges::TraitBadges(Control& view, const Value& item) : Row(6, "TraitBadges"), _view(view) {
    // first_look has to hear of presses that land outside the row, or the explanation wouldn't
    // close on them.
    looks_first = true;
    align = Align::center;
    auto [source, entries] = traits_of(item);
    _entries = std::move(entries);
    for (Int index = 0; const Entry& entry : _entries) {
        // The button keeps its own copy of the index. That stays right because _entries isn't
        // changed after this.
        auto& badge = add<Button>(entry.title, source + entry.id, [this, index] { show_detail(index); });
        badge.style = badge_look(entry.tone);
        ++index;
    }
}

// Explanation

void TraitBadges::show_detail(Int index) {
    // The old panel goes first. Were this called after _selected is set, it would put it back to
    // -1.
    dismiss();
    // The view is held weakly and may be gone by now.
    if (!_view) return;
    // An index out of range throws here, when the old explanation is already closed. A negative
    // one becomes a huge number in the cast and throws as well.
    const Entry& entry = _entries.at(static_cast<std::size_t>(index));
    _selected = index;
    Box box = Skins::floating(frame(PRESSED_FILL, DETAIL_EDGE));
    auto& detail = _view->add<Panel>(box, "TraitDetail");
    _detail = detail;
    auto& column = detail.add<Column>();
    auto& bar = column.add<Row>();
    auto& title = bar.add<Label>(entry.title, Font{16, true});
    title.across = Fit::expand();
    title.style->color = colors_of(entry.tone).text;
    auto& close = bar.add<Button>("×", [this] { dismiss(); });
    FacilityButtonStyle::apply(close, FacilityButtonStyle::Role::close);
    close.style->font = Font{16};
    close.style->least = Size{36, 36};
    auto& text = column.add<Label>(entry.text);
    text.wrap();
    text.set_least_size({LEAST_TEXT_WIDTH, 0});
    detail.place({{}, {DETAIL_WIDTH, 0}});
    // This reads the panel's size, so it has to come after the content and the width are set.
    _place_detail();
}

// Places the panel below the left end of the row, then pushes it back into the view. With a view
// 400 wide and a panel of 250, 150 are to spare, so a left side at 200 moves to 150 - 8 = 142.
void TraitBadges::_place_detail() {
    Rect row = window_rect();
    Point under = _view->from_window({row.left(), row.bottom() + EDGE});
    Size room = _view->size() - _detail->size();
    // In a view too small for the panel, spare - EDGE falls below EDGE. The max keeps the limits
    // of clamp in order, and the panel then starts at 8.
    auto inside = [](float at, float spare) { return std::clamp(at, EDGE, std::max(EDGE, spare - EDGE)); };
    _detail->move({inside(under.x, room.x), inside(under.y, room.y)});
}

// Not at once: the row may just be leaving with the page around it.
void TraitBadges::dismiss() {
    if (_detail) _detail->free_later();
    // Forgotten now though it is freed later, so a second call does nothing and show_detail can
    // put a new panel here at once.
    _detail = {};
    _selected = -1;
}

void TraitBadges::first_look(PointerEvent& event) {
    if (!_detail || !event.is_press()) return;
    // The row itself doesn't count as outside, since a badge pressed there changes the explanation
    // on its own.
    bool outside = !_detail->window_rect().contains(event.window) && !window_rect().contains(event.window);
    if (outside) dismiss();
}

void TraitBadges::notice(Notice notice) {
    if (notice == Notice::hidden) dismiss();
}

void TraitBadges::left() { dismiss(); }
