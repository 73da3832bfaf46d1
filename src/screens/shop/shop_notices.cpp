#include "screens/shop/shop_notices.h"

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/day/save_store.h"
#include "rules/industry/remote_factory.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trade_quote.h"
#include "rules/trade/trading.h"
#include "screens/art/palette.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/day/rest_transition.h"
#include "screens/guide/covered_places.h"
#include "screens/guide/new_player_guide.h"
#include "screens/guide/places.h"
#include "screens/industry/remote_factory_pages.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/skins.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shutter_action.h"

static constexpr double TOAST_SECONDS = 4, LETTER_READ = 0.1;  // the longer counts
static constexpr Color ALARM = 0xce9d8a;
static const Sides HINT_MARGINS{14, 6};

static const Rect RENT{149, 90, 182, 28};
// News hang between the rent and the bed. Once the shutter is up, they hang above whoever stands there.
static const Rect NEWS{119, 122, 242, 28}, NEWS_WHILE_OPEN{119, 50, 242, 28};
static constexpr float NEWS_BEYOND = 2;

static void hang(Control& plate, Rect place, float beyond) {
    plate.place({place.left(), place.top() - beyond, place.size.x, place.size.y + 2 * beyond});
}

// A small plate on the shutter. A finger finds more of it than the eye, where there is room.
static TouchActionButton& add_plate(Control& canvas, const char* name, Rect place, float beyond = 8) {
    auto plate = [beyond](Color fill, Color edge) {
        Box box = Box::flat(fill, edge, 1, 2);
        box.spread = {0, -beyond};
        return box;
    };
    auto& button = canvas.add<TouchActionButton>("", name);
    hang(button, place, beyond);
    const Box plain = plate(0x1d211e, 0x7c7150), lit = plate(0x33382f, Palette::WOOD[4]);
    button.style = {.normal = plain,
                    .hover = lit,
                    .pressed = lit,
                    .disabled = plain,
                    .focus = Box::empty(),
                    .least = Size{}};
    return button;
}

ShopNotices::ShopNotices(ShopFront& front) : Node("ShopNotices"), _front(front) {
    _rent = &add_plate(front.canvas, "WeeklyRentNotice", RENT);
    _rent->style->font = Font{15};
    _rent->tooltip = "查看店铺租约";
    on(_rent->pressed, [this] { WeeklyBusinessUi::show_landlord(_front); });

    _event = &add_plate(front.canvas, "WorldEventNotice", NEWS, NEWS_BEYOND);
    _event->style->font = Font{15};
    _event->tooltip = "查看营地消息";
    on(_event->pressed, [this] {
        if (_employee_is_here())
            RemoteFactoryPages::employee(_front);
        else
            WorldEventsUi::events(_front);
    });

    _save_warning = &add_plate(front.canvas, "RetrySaveNotice", {122, 56, 236, 28});
    _save_warning->style->font = Font{15};
    _save_warning->style->color = _save_warning->style->color_disabled = ALARM;
    _save_warning->set_visible(false);
    on(_save_warning->pressed, [this] {
        std::string problem = _front.game.save_now();
        _tell(problem.empty() ? "进度已保存。" : problem);
    });

    _hint = &front.canvas.add<Label>("", "ShopHint");
    _hint->wrap();
    _hint->align = _hint->align_down = Align::center;
    _hint->style->font = Font{16};
    DialogueTheme::text(*_hint);
    _hint->style->box = Skins::box("skins/paper", HINT_MARGINS);
    _hint->set_visible(false);
    for (Control* words : std::initializer_list<Control*>{_rent, _event, _hint})
        words->join(RestTransition::NOT_AT_NIGHT);
}

double ShopNotices::reading_seconds(const std::string& text) {
    return std::max(TOAST_SECONDS, LETTER_READ * static_cast<double>(length_of(text)));
}

void ShopNotices::toast(const std::string& text) {
    const Value& customer = _front.game.trading.customer();
    _tell(text == TradeQuote::OVER_BUDGET ? DialogueCopy::line("S066", customer)
          : SaveStore::is_refusal(text)   ? DialogueCopy::line("S324", customer) + "\n" + text
                                          : text);
}

void ShopNotices::add(const std::string& news) {
    _news = news;
    later([this] { _news.clear(); });
    _tell("");
}

void ShopNotices::_tell(std::string shown) {
    _fading.stop();
    if (!_news.empty()) shown += (shown.empty() ? "" : "\n") + _news;
    if (_front.guide.notify_message(shown)) shown.clear();  // it stands on his card
    _hint->set_text(shown);
    _show_hint(!shown.empty());
    _hint->raise();
    _place_hint();
    _around.clear();  // it may change in this very moment
    if (shown.empty()) return;
    _fading = later(reading_seconds(shown), [this] {
        _show_hint(false);
        _warn_about_lives();
    });
}

void ShopNotices::_show_hint(bool shown) {
    _hint->set_visible(shown);
    processing = shown;  // otherwise the game sleeps between its frames
}

Rect ShopNotices::_place_of_news() const {
    return _front.game.cycle.phase == "open" ? NEWS_WHILE_OPEN : NEWS;
}

std::vector<Rect> ShopNotices::_plates_shown() const {
    std::vector<Rect> shown;
    if (_rent->visible()) shown.push_back(RENT);
    if (_event->visible()) shown.push_back(_place_of_news());
    return shown;
}

// Below the plates of the day and the cash, and as far down that no other looks out half from under it.
float ShopNotices::_top_of_hint(float height) const {
    float top = FloatingFrame::TOP;
    for (const Rect plate : _plates_shown())
        if (plate.top() < top + height) top = std::max(top, plate.bottom() - height);
    return top;
}

// Nor beside it.
Rect ShopNotices::_over_plates(Rect hint) const {
    for (const Rect plate : _plates_shown())
        if (Places::area(plate.shared_with(hint)) > 0 && plate.size.x > hint.size.x)
            hint = {plate.left(), hint.top(), plate.size.x, hint.size.y};
    return hint;
}

// Where it hides nobody's face and no title: above the shop where the window has room there, else below the
// plates, or over the floor, as a long one would hide the way to bed. There, and where pages fill all that,
// it hides as little as it can, and neither the way to bed nor that to the door.
void ShopNotices::_place_hint() {
    static constexpr float WIDEST = 472, GAP = 6, EDGE = 2;
    static constexpr float REST = 151, FLOOR = 348;  // where "休息" begins, and the floor
    static constexpr float WAY_OUT = 100;            // for each unit of area, as in CoveredPlaces
    const float edges = HINT_MARGINS.left + HINT_MARGINS.right;
    const TextLayout words(_hint->text(), _hint->style[&LabelLook::font],
                           {.width = WIDEST - edges, .even = true});
    const float width = std::ceil(words.size().x) + edges + 1, height = _hint->least_height(width),
                above = (_front.size().y - ShopFront::CANVAS.y) / 2, below_plates = _top_of_hint(height);
    const Point canvas = _front.canvas.window_rect().position;
    const auto at = [&](float top) {
        return _over_plates({(ShopFront::CANVAS.x - width) / 2, top, width, height});
    };
    const auto in_window = [&](float top) { return Rect{canvas + at(top).position, at(top).size}; };
    const bool fits_above = above >= height + 2 * GAP,
               hides_rest = !fits_above && below_plates + height > REST;
    float best = fits_above ? -height - GAP : hides_rest ? FLOOR : below_plates;
    const Control* card = Places::shown(_front.game, "ContextGuideCard");
    if (hides_rest || _front.hides_title(in_window(best)) ||
        (card && Places::area(card->window_rect().shared_with(in_window(best))) > 0)) {
        CoveredPlaces covered(_front, *_hint);
        for (const Control* way : {_front.room.sleep_button, _front.room.explore_button})
            covered.add(Places::reached(*way, way->window_rect()), WAY_OUT);
        for (float top = _front.open_windows().empty() ? FLOOR : EDGE; top + height < ShopFront::CANVAS.y;
             top += 10)
            if (covered.cost(in_window(top)) < covered.cost(in_window(best))) best = top;
    }
    _hint->place(at(best));
}

// It outlasts the page that it was about, and others are opened under it; in the morning the plates return.
void ShopNotices::process(double) {
    std::string around = std::to_string(_front.popup.page());
    for (const Control* plate : {_rent, _event}) around += plate->visible() ? "+" : "-";
    for (const FloatingFrame* window : _front.open_windows())
        around += window->name + to_text(window->title().position);
    if (std::exchange(_around, around) == around) return;
    _place_hint();
    _hint->raise();
}

// Once for each news, and not in place of what is still being read.
void ShopNotices::_warn_about_lives() {
    const GameState& state = _front.game.state;
    const std::string warning = AnimalLifecycle::tonight(state);
    const std::string news = format_text("%d:%s", state.day, warning);
    if (warning.empty() || news == _last_life_warning || _front.scene_busy() || _hint->visible()) return;
    _last_life_warning = news;
    toast(warning);
}

void ShopNotices::update_save_warning() {
    const Main& game = _front.game;
    _save_warning->set_visible(!game.last_save_error().empty());
    _save_warning->set_caption(game.save_blocked() ? "存档无法读取 · 请查看电话" : "上次保存失败 · 点此重试");
    _save_warning->set_enabled(game.can_act(), game.last_save_error());
    _save_warning->tooltip = game.last_save_error();
    if (_save_warning->visible()) _save_warning->raise();
    if (_hint->visible()) _hint->raise();  // it is soon gone
}

// Of the older factory. He waits while the shop is open.
bool ShopNotices::_employee_is_here() const {
    return _front.game.cycle.phase == "open" && RemoteFactory::staff_needed(_front.game.state);
}

void ShopNotices::refresh() {
    const DayCycle& cycle = _front.game.cycle;
    _rent->set_caption(cycle.weekly().reminder());
    _rent->set_visible(cycle.phase != "open" && !_front.scene_busy());
    _rent->style->color = cycle.weekly().overdue()              ? ALARM
                          : cycle.weekly().landlord_available() ? Color(0xdfc892)
                                                                : Color(0xdedbc3);
    const std::string news =
        _employee_is_here() ? "工厂员工 · 免费托运，明日到厂" : WorldEvents::headline(_front.game.state);
    _event->set_caption(news);
    hang(*_event, _place_of_news(), NEWS_BEYOND);
    _event->set_visible(!news.starts_with(WorldEvents::CALM) && !_front.scene_busy());
    if (_hint->visible()) process(0);  // it makes room for them at once
    update_save_warning();
    _warn_about_lives();
}
