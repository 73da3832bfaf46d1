#include "screens/fishing/fishing_notes.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/items/item_catalog.h"

static constexpr const char* HOW_TO_HOLD =
    "按住圆钮，绿条右移；松开，绿条左移\n让鱼留在绿条里，进度满了就钓上来";
static constexpr Point NOTICE{64, 36}, BELOW_BARS{64, 236};
static constexpr double CHUM_SECONDS = 4.5;
static constexpr Color INK = 0xf0e3c2, ALARM = 0xff9a7a, SHADE{0x10242c, 0.82f}, EDGE{0xb99a5d, 0.7f};

static const char* site_name(const std::string& place) {
    if (place == "reed_shallows") return "芦苇浅湾 · 入海口";
    return place == "sunken_bay" ? "沉船湾 · 深水钓点" : "湖湾渔站";
}

static Label& write(Control& parent, float size, Align align, const std::string& name) {
    auto& label = parent.add<Label>("", Font{size, true}, name);
    label.style->color = INK;
    label.align = align;
    return label;
}

static Panel& add_plate(Control& parent, const std::string& name, Label*& text, float size = 16,
                        float margin = 8) {
    auto& plate = parent.add<Panel>(Box::flat(SHADE, EDGE, 1, 6, {12, margin}), name);
    plate.touch = Touch::ignore;
    plate.set_visible(false);
    text = &write(plate, size, Align::center, "");
    text->wrap();
    return plate;
}

FishingNotes::FishingNotes(const std::string& place) : Control("FishingNotes") {
    touch = Touch::ignore;
    fill();
    const auto add_head = [this](const char* name) -> Label& {
        auto& plate = add<Panel>(Box::flat(SHADE.faded(0.75f), Color::CLEAR, 0, 5, {8, 1}));
        plate.touch = Touch::ignore;
        return write(plate, 15, Align::begin, name);
    };
    _angler = &add_head("FishingAngler");
    _angler->parent_control()->stretch({}, {6, 1, 6, 1});
    _angler->parent_control()->set_visible(false);
    Label& site = add_head("FishingSiteName");
    site.set_text(site_name(place));
    site.parent_control()->place({474 - site.parent_control()->least_width(), 1, 0, 0});

    _line_frame = &add_plate(*this, "FishingNotice", _line);
    _line_frame->place({NOTICE, {352, 0}});
    _chum_frame = &add_plate(*this, "ChumConsumptionNotice", _chum);
    _chum_frame->place({64, 136, 352, 0});
    _cue_frame = &add_plate(*this, "FishingCue", _cue, 28, 0);
    _cue_frame->place({150, 190, 180, 0});
}

static std::string on_the_hook(const CareerState& angler) {
    const Value& bait = angler.bait();
    if (!bait.is_nothing())
        return format_text("%s ×%d", ItemCatalog::name_of(bait["kind"]), bait["quantity"].whole());
    if (!FishingBait::available(angler.reach).empty()) return "鱼饵还没装上竿";
    return angler.reach.keeps(BaitStats::supports) ? "鱼饵留用着" : "没有鱼饵";
}

void FishingNotes::show_angler(const DayCycle& shop) {
    const CareerState angler(shop);
    _angler->set_text(format_text("体力 %d  ·  %s", shop.survival().stamina, on_the_hook(angler)));
    _angler->parent_control()->set_visible(true);
}

void FishingNotes::say(const std::string& text) {
    _hint = Hint::none;
    _line_frame->move(NOTICE);
    _line->set_text(text);
    _line_frame->set_visible(!text.empty());
}

static std::string how_to_cast() {
    return format_text("按住下方圆钮，松手抛竿 · 体力 -%d", CareerState::CAST_STAMINA_COST);
}

void FishingNotes::hint(Hint due) {
    const bool says_else = _hint == Hint::none && !_line->text().empty();
    if (due == _hint || says_else) return;
    say(due == Hint::none ? "" : due == Hint::casting ? how_to_cast() : HOW_TO_HOLD);
    _hint = due;
    if (due == Hint::fighting) _line_frame->move(BELOW_BARS);
}

void FishingNotes::tell_of_chum(const std::string& text) {
    _chum->set_text(text);
    _chum_frame->set_visible(!text.empty());
    _chum_seconds = CHUM_SECONDS;
}

void FishingNotes::show_cue(double bite, double danger) {
    constexpr double NEARLY_GONE = 0.6;
    const bool warns = danger >= NEARLY_GONE;
    _cue->set_text(warns ? "快挣脱了！" : "咬钩了！");
    _cue->style->color = warns ? ALARM : INK;
    _cue_frame->set_opacity(warns ? 1 : static_cast<float>(bite));
    _cue_frame->set_visible(warns || bite > 0);
}

void FishingNotes::advance(double seconds) {
    _chum_seconds = std::max(0.0, _chum_seconds - seconds);
    if (_chum_seconds == 0) _chum_frame->set_visible(false);
}
