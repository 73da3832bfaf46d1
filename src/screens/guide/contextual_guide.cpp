#include "screens/guide/contextual_guide.h"

#include "base/text.h"
#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/guide/first_use_lessons.h"
#include "rules/trade/trading.h"
#include "screens/combat/player_status_ui.h"
#include "screens/combat/production_guide.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_management.h"
#include "screens/guide/covered_places.h"
#include "screens/guide/guide_record.h"
#include "screens/guide/new_player_guide.h"
#include "screens/guide/places.h"
#include "screens/guide/screen_watch.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/map/map_pin.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shutter_action.h"
#include "screens/trade/counter_trade.h"

static constexpr const char* TOWN = "explore";  // the lesson that is given outside
static constexpr float WIDEST = 356, EDGE = 4;

ContextualGuide::ContextualGuide(ShopFront& front)
    : Layer(60, "ContextualGuide"), _front(front), _watch(add<ScreenWatch>()) {
    _build_card();
    on(_watch.beat, [this](bool changed) {
        if (changed) _look();
    });
    on(front.guidance.refused, [this] {
        if (!_front.guide.active()) _front.toast("引导进度暂未保存，将重试；玩法仍可操作。");
    });
    later([this] {
        if (const auto known = FirstUseLessons::migrated(_front.guidance.now()))
            _front.guidance.change(*known);
    });
}

void ContextualGuide::_build_card() {
    _card = &add<Panel>(DialogueTheme::frame(), "ContextGuideCard");
    _card->set_visible(false);
    auto& column = _card->add<Column>(6.f);  // low, so that it finds its place between other things
    auto& row = column.add<Row>(8.f);
    _heading = &row.add<Label>("", Font{15, true}, "ContextGuideTitle");
    _heading->wrap();
    _heading->fill_row();
    _note = &column.add<Label>("", Font{16}, "ContextGuideNote");
    _note->wrap();
    for (Label* label : {_heading, _note}) DialogueTheme::text(*label);
    _skip = &ShopMenuStyle::add_action(row, "跳过", "ContextGuideSkip", [this] { _put_away(); });
    _next_button = &ShopMenuStyle::add_action(row, "下一步", "ContextGuideNext", [this] { _next(); }, true);
    _skip->set_least_size({60, 0});
    _next_button->set_least_size({88, 0});
    _skip->across = _next_button->across = Fit();
}

// The record

bool ContextualGuide::_explains_fight() const {
    return is_fighting(_front.game.cycle) && FirstUseLessons::explains_fight(_front.guidance.now());
}

const Lesson* ContextualGuide::_given() const {
    return _explains_fight() ? FirstUseLessons::find(TOWN) : FirstUseLessons::given(_front.guidance.now());
}

Int ContextualGuide::_place() const {
    const Lesson& lesson = *_given();
    const Value entry = FirstUseLessons::entry(_front.guidance.now(), lesson.id);
    return std::max<Int>(0, lesson.place_of(entry["step"]));
}

void ContextualGuide::begin(const std::string& lesson, Int owner) {
    _front.guide.end_if_over();
    if (_front.guide.active() || !_front.guidance.problem().empty()) return;
    if (const auto begun = FirstUseLessons::begun(_front.game.state, lesson, owner, false))
        _front.guidance.change(*begun);
    refresh();
}

void ContextualGuide::refresh() {
    _watch.watch(_given() != nullptr);
    _look();
}

void ContextualGuide::_next() {
    const Value record = _front.guidance.now();
    const Lesson* lesson = _given();
    if (!lesson) return;
    if (!_front.guidance.problem().empty()) return _front.guidance.try_again();
    const auto next = static_cast<std::size_t>(_place()) + 1;
    if (_explains_fight())
        _front.guidance.change(FirstUseLessons::with_fight(record));
    else if (next < lesson->steps.size())
        _front.guidance.change(FirstUseLessons::at_step(record, lesson->steps[next].id));
    else
        _front.guidance.change(FirstUseLessons::ended(record, "done"));
    refresh();
}

void ContextualGuide::_put_away() {
    if (_given() != FirstUseLessons::given(_front.guidance.now())) return _next();
    if (!_given() || !_front.guidance.change(FirstUseLessons::ended(_front.guidance.now(), "paused"))) return;
    refresh();
    _front.toast("已收起，到电话里点「引导帮助」继续这一玩法。");
}

// Where he is

bool ContextualGuide::_is_at_facility(Int owner) const {
    if (!_front.game.state.has_item(owner)) return false;
    return _front.windows.is_open(owner) || (_front.popup.visible() && _front.popup.source_item_uid == owner);
}

bool ContextualGuide::_is_there(const Lesson& lesson) const {
    const Value entry = FirstUseLessons::entry(_front.guidance.now(), lesson.id);
    if (lesson.id == TOWN && is_fighting(_front.game.cycle))  // before it begins
        return _explains_fight() && Places::shown(_front.game, "StartFight");
    if (lesson.id != TOWN && _front.game.cycle.is_away()) return false;
    if (Places::shown(_front.game, "LocationBackpackRemedy")) return false;  // there he reads it anyway
    if (lesson.id == "buy" && _front.game.trading.mode != "buy") return false;
    const List& places = lesson.steps[static_cast<std::size_t>(_place())].places;
    if (places.empty()) return _is_at_facility(entry["owner"].whole());
    const Rect card = _card->visible() ? _card->window_rect() : Rect();
    return std::ranges::any_of(places.list(), [&](const Value& name) {
        const Control* place = Places::shown(_front.game, name.text());
        return place && Places::is_open(*place, card);
    });
}

// Whoever goes to a merchant, the lake or the wood hasn't begun to search the town.
static bool is_searching_town(const DayCycle& cycle) {
    const Exploration& outing = cycle.exploration();
    return outing.active() && ExplorationLocations::place(outing.current_place()).service.empty();
}

// Outside he goes on by himself: as soon as he sees what the next step is about, or has left, or is back.
void ContextualGuide::_follow() {
    const Value record = _front.guidance.now();
    const Lesson* lesson = _given();
    if (!lesson || lesson->id != TOWN || !_front.can_act() || !_front.guidance.problem().empty()) return;
    const auto sees = [&](const char* name) { return Places::shown(_front.game, name) != nullptr; };
    if (_explains_fight() && sees("BattleView"))  // he has begun it without a word
        return void(_front.guidance.change(FirstUseLessons::with_fight(record)));
    if (FirstUseLessons::given(record) != lesson) return;
    const Value entry = FirstUseLessons::entry(record, TOWN);
    const bool has_left = entry["departed"].flag();
    const std::string& step = lesson->steps[static_cast<std::size_t>(_place())].id;
    if (has_left && !_front.game.cycle.is_away()) {
        // Whoever was beaten on the way, or driven off, has seen no place yet.
        const bool got_there =
            step != "route" || _front.game.cycle.exploration().record["result"]["outcome"] == "returned";
        _front.guidance.change(got_there ? FirstUseLessons::ended(record, "done")
                                         : FirstUseLessons::forgotten(record));
    } else if (!has_left && is_searching_town(_front.game.cycle)) {
        _front.guidance.change(
            FirstUseLessons::at_step(FirstUseLessons::with(record, "departed", true), "route"));
    } else if (step == "map" && sees("LocationLoadout") && !entry["packed"].flag()) {
        _front.guidance.change(FirstUseLessons::with(record, "packed", true));
    } else if (step == "map" && sees("DepartSelected")) {  // whoever has packed knows how
        _front.guidance.change(FirstUseLessons::at_step(record, entry["packed"].flag() ? "depart" : "bag"));
    } else if (step == "route" && sees("FoundItemsGrid")) {
        _front.guidance.change(FirstUseLessons::at_step(record, "loot"));
    } else if (step == "loot" && std::exchange(_sees_finds, sees("FoundItemsGrid")) && !_sees_finds) {
        _front.guidance.change(FirstUseLessons::at_step(record, "return"));  // he has been through them
    }
}

void ContextualGuide::_look() {
    if (std::exchange(_looking, true)) return;
    _follow();
    const Lesson* lesson = _given();
    const bool shows = lesson && !_front.guide.active() && !_front.game.busy() && !_front.scene_busy() &&
                       !_front.help_sheet.visible() && _is_there(*lesson);
    _card->set_visible(shows);
    shows ? _show(*lesson) : _laid_out.clear();
    _looking = false;
}

void ContextualGuide::_show(const Lesson& lesson) {
    const Int place = _place(), steps = std::ssize(lesson.steps);
    const Lesson::Step& step = lesson.steps[static_cast<std::size_t>(place)];
    const bool is_saved = _front.guidance.problem().empty();
    const bool fights = lesson.id == TOWN && is_fighting(_front.game.cycle);
    const Control* order = Places::shown(_front.game, "MapOrderBackpack");
    const auto* notice = dynamic_cast<const Label*>(Places::shown(_front.game, "OutingNotice"));
    const bool lacks_bag = lesson.id == TOWN && !fights && order && notice && !notice->text().empty();
    std::string text = step.text;
    if (lacks_bag) text = notice->text() + "\n准备好后再选地点。";
    if (fights)
        text =
            "遇敌先检查武器和弹药，可用「预装弹药」装填。开始战斗后支持暂停和倍速；撤离有风险，先读清提示。";
    if (!is_saved) text = "引导进度未保存，请重试。游戏操作仍可继续。";
    _heading->set_text(fights ? "第一次探索 · 遇敌准备"
                              : format_text("%s · %d/%d", lesson.title, place + 1, steps));
    _note->set_text(text);
    _next_button->set_caption(!is_saved ? "重试保存" : fights || place + 1 == steps ? "我知道了" : "下一步");
    _next_button->set_enabled(!is_saved || fights || !(step.waits || lacks_bag));
    _skip->set_enabled(!_front.game.save_blocked());
    static const List OF_A_FIGHT{"PreparedWeapon_0",  "PreparedWeapon_1", "PreparationLoad",
                                 "PreparationNotice", "Stakes",           "SlipAwayRisk"};
    _place_card(lacks_bag ? List{order->name} : fights ? OF_A_FIGHT : step.targets);
}

// Where it covers the least: first of all what the step is about. The map moves under the card, which then
// makes way for what he may be looking for.
static const MapPin* pin_under(Rect card, const Node& map) {
    if (const auto* pin = dynamic_cast<const MapPin*>(&map))
        return Places::area(card.shared_with(pin->window_rect())) > 0 ? pin : nullptr;
    for (const auto& child : map.children())
        if (const MapPin* pin = pin_under(card, *child)) return pin;
    return nullptr;
}

void ContextualGuide::_place_card(const List& names) {
    const Size room = Scene::get().size();
    std::vector<Rect> targets;
    for (const Value& name : names.list())
        if (const Control* target = Places::shown(_front.game, name.text()))
            targets.push_back(target->window_rect().grown(10));
    std::string layout = _note->text() + to_text(room);
    for (const Rect& target : targets) layout += to_text(List{target.position, target.size});
    for (const FloatingFrame* window : _front.open_windows())  // one that is moved by hand chases no card
        layout += window->name + to_text(window->size());
    if (const Control* map = Places::shown(_front.game, "TownMap"))
        if (const MapPin* pin = pin_under(_card->window_rect(), *map))
            layout += to_text(pin->window_rect().position);
    if (std::exchange(_laid_out, layout) == layout) return;

    CoveredPlaces covered(_front, *_card);
    for (const Rect& target : targets) covered.add(target, 100);
    Rect best;
    float least = std::numeric_limits<float>::infinity();
    const float all = room.x - 2 * EDGE;
    for (const float width : {std::min(WIDEST, all), all}) {  // a wide card is a low one
        const float height = _card->least_height(width);
        for (float y = EDGE; y <= std::max(EDGE, room.y - height - EDGE); y += EDGE / 4) {
            for (const float x : {EDGE, room.x - width - EDGE}) {
                const Rect place{x, y, width, height};
                const float cost = covered.cost(place);
                if (cost >= least) continue;
                least = cost;
                best = place;
            }
        }
    }
    _card->place(best);
}

// Again

namespace {

// Where a lesson is given; or, if that is at a facility which he lacks, where he reads about it until then.
struct Way {
    std::string_view lesson;
    void (*lead)(ShopFront& front);
    std::vector<std::string_view> facilities;
};
const Way WAYS[] = {
    {"sign", [](ShopFront& front) { front.counter.open_sign(); }, {}},
    {"plant",
     [](ShopFront& front) { ProductionGuide::open(front, ProductionGuide::Subject::plants); },
     {"soil"}},
    {"animal",
     [](ShopFront& front) { ProductionGuide::open(front, ProductionGuide::Subject::animals); },
     {"cage", "coop"}},
    {"equipment", [](ShopFront& front) { PlayerStatusUi::open(front, PlayerStatusUi::Tab::equipment); }, {}},
    {"craft", [](ShopFront& front) { front.help_sheet.open(); }, {"workbench"}},
    {"buy", [](ShopFront& front) { front.help_sheet.open(); }, {}},
    {TOWN, [](ShopFront& front) { front.room.explore_button->press(); }, {}}};

Int facility_for(const GameState& state, const Way& way) {
    for (const Value& thing : state.contents("shop"))
        if (std::ranges::find(way.facilities, thing["kind"].text()) != way.facilities.end())
            return thing["uid"].whole();
    return 0;
}

}  // namespace

void ContextualGuide::open_lesson(const std::string& id) {
    const auto* way = std::ranges::find(WAYS, id, &Way::lesson);
    if (way == std::end(WAYS) || !_front.game.can_act()) return;
    if (id == TOWN && _front.game.cycle.phase != "morning")  // he'd pack for nothing
        return _front.toast(Exploration::ONLY_BEFORE_OPENING);
    if (_front.guide.active()) _front.guide.finish();
    if (_front.guide.active()) return;  // it couldn't be written down
    _front.close_popup(false);
    const Int facility = facility_for(_front.game.state, *way);
    if (facility == 0 && !way->facilities.empty()) {
        way->lead(_front);
        return _front.toast("先准备对应设施，第一次打开时会出现操作引导。");
    }
    if (const auto begun = FirstUseLessons::begun(_front.game.state, id, facility, true))
        _front.guidance.change(*begun);
    if (facility == 0 || !FacilityPanels::open_facility(_front, facility)) way->lead(_front);
    refresh();
}
