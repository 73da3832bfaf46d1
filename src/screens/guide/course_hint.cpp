#include "screens/guide/course_hint.h"

#include "base/text.h"
#include "rules/business/phone_orders.h"
#include "rules/facilities/tool_actions.h"
#include "rules/guide/new_player_course.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/animal_products.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/guide/places.h"
#include "screens/shop/shop_floor.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

namespace {

using DialogueCopy::line;

constexpr float AROUND = 4;  // of what glows

class HintMaker {
public:
    HintMaker(ShopFront& front, bool hesitates)
        : _front(front),
          _cycle(front.game.cycle),
          _state(front.game.state),
          _hesitates(hesitates),
          _home(NewPlayerCourse::animals(_state)) {}

    CourseHint make();

private:
    using Step = void (HintMaker::*)();
    struct Row {
        std::string_view step;
        Step make;
    };
    static const Row STEPS[];

    void _say(const std::string& text) { _hint.text = text; }
    void _say(const std::string& text, const char* place) {  // which glows
        _say(text);
        _point_at(place);
    }

    // What glows. What can't be reached makes the step impossible for now.
    void _point(Rect place);
    void _point_at(const Control* control) { _point(control ? Places::reached(*control) : Rect()); }
    void _point_at(const std::string& name) { _point_at(Places::shown(_front.canvas, name)); }
    void _point_at_cells(const std::string& inventory, Cell cell, Cell cells);
    void _point_at_thing(Int uid);
    ShopGrid* _grid_of(const std::string& inventory) const;

    bool _is_served() const { return _cycle.phase == "open" && !_front.game.trading.customer().empty(); }
    bool _is_kept_closed();
    void _wait_for_somebody();
    void _leave_room_to_trade();
    bool _deals();
    void _buy_first();

    void _open();
    void _inspect();
    void _offer();
    void _confirm();
    void _ring();
    void _sell_again();
    void _sign();
    void _display();
    void _animal();
    void _manage();
    void _feeder();
    void _load_feed();
    void _feed();
    void _water();
    void _close();
    void _rest();
    void _products();
    void _collect();

    // The way there, as far as it still has to be gone: the home, its window, its care.
    bool _is_in_care();
    void _lead_to_device(const std::string& name);

    ShopFront& _front;
    const DayCycle& _cycle;
    const GameState& _state;
    const bool _hesitates;
    const Int _home;
    CourseHint _hint;
};

const HintMaker::Row HintMaker::STEPS[] = {
    {"open", &HintMaker::_open},         {"inspect", &HintMaker::_inspect},
    {"offer", &HintMaker::_offer},       {"confirm", &HintMaker::_confirm},
    {"bell", &HintMaker::_ring},         {"second", &HintMaker::_sell_again},
    {"sign", &HintMaker::_sign},         {"display", &HintMaker::_display},
    {"animal", &HintMaker::_animal},     {"manage", &HintMaker::_manage},
    {"feeder", &HintMaker::_feeder},     {"load_feed", &HintMaker::_load_feed},
    {"feed", &HintMaker::_feed},         {"water", &HintMaker::_water},
    {"close", &HintMaker::_close},       {"rest", &HintMaker::_rest},
    {"products", &HintMaker::_products}, {"collect", &HintMaker::_collect}};

CourseHint HintMaker::make() {
    const Value& record = TutorialProgress::record_of(_state);
    const auto* row = std::ranges::find(STEPS, NewPlayerCourse::step_of(record), &Row::step);
    if (row != std::end(STEPS)) (this->*row->make)();
    if (_front.counter.quick_sale_mode()) _hint.is_possible = false;  // he taps what he wants to sell
    if (_home == 0 && NewPlayerCourse::title_of(record) == NewPlayerCourse::CARE)
        _hint = {.text = "原笼舍已不在店内，可到电话里点「引导帮助」重新选择。"};
    return _hint;
}

void HintMaker::_point(Rect place) {
    if (Places::area(place) > 0)
        _hint.places.push_back(place.grown(AROUND));
    else
        _hint.is_possible = false;
}

ShopGrid* HintMaker::_grid_of(const std::string& inventory) const {
    if (inventory == "shop") return &_front.floor.grid();
    return dynamic_cast<ShopGrid*>(Places::shown(_front.canvas, "Grid_" + inventory));
}

void HintMaker::_point_at_cells(const std::string& inventory, Cell cell, Cell cells) {
    const ShopGrid* grid = _grid_of(inventory);
    _point(grid ? Places::reached(*grid, Places::on_grid(*grid, cell, cells)) : Rect());
}

void HintMaker::_point_at_thing(Int uid) {
    const Value& thing = _state.item(uid);
    _point_at_cells(thing["inventory"], {thing["x"].whole(), thing["y"].whole()},
                    ItemCatalog::item_footprint(thing));
}

// Selling

// The shutter doesn't go up yet, or no more today.
bool HintMaker::_is_kept_closed() {
    if (_cycle.phase != "morning") return false;
    if (_cycle.phone_orders().blocks_opening()) {
        _say("柜台上有订来的货，先拖回库存，再开门。", "Delivery_0");
        _hint.is_possible = false;  // he may have to make room first
        return true;
    }
    if (_state.minute < DayCycle::LAST_OPENING) return false;
    _say(DayCycle::TOO_LATE, "ShutterRest");
    return true;
}

void HintMaker::_open() {
    if (_is_kept_closed()) return;
    if (_cycle.phase == "evening") return _say("今天已打烊，先休息，明早再开门。", "ShutterRest");
    _say(line("S281"), "ShutterLever");
}

// Before anything else when nobody stands at the counter, as on a later day.
void HintMaker::_wait_for_somebody() {
    if (_is_kept_closed()) return;
    if (_cycle.phase == "morning") return _say("先开门营业，再继续接待客人。", "ShutterLever");
    if (_cycle.phase == "evening")
        return _say("今天已打烊，先点「休息」，明天再继续练习交易。", "ShutterRest");
    _say("今天的客人已接待完。按住拉杆打烊，休息后明天再继续。", "ShutterLever");
}

void HintMaker::_inspect() {
    if (!_is_served()) return _wait_for_somebody();
    if (_deals()) return;
    _say(line("S282"), "TradeCounter");
}

void HintMaker::_offer() {
    if (!_is_served()) return _wait_for_somebody();
    if (_deals()) return;
    const Int wanted = TutorialProgress::sale_item(_front.game.trading);
    if (_front.popup.visible()) {
        const bool shows_it = wanted != 0 && _front.popup.source_item_uid == wanted;
        _say(shows_it ? "客人要的就是它，点「放上柜台」。" : "先关闭窗口，露出店内商品。");
        return _point_at(shows_it ? "SellItem" : "PopupClose");
    }
    if (wanted == 0) {
        _say("这位客人没有合适需求，可换客或先补货。", "CustomerBell");
        _hint.is_possible = false;  // he may have come for something else
        return;
    }
    _say("把商品拖到桌面上，再点「议价」查看货单。");
    _point_at_thing(wanted);
    _point_at("TradeCounter");
    _hint.is_carried = true;
}

// What he has taken from the customer keeps him from selling, until he has paid or thinks better of it.
void HintMaker::_buy_first() {
    if (_front.popup.visible()) return _say("选好的货先付钱买下，再来卖货。");
    _say("选好的货还没付钱，点「议价」查看货单。", "CounterNegotiate");
}

void HintMaker::_confirm() {
    if (Places::shown(_front.canvas, "CustomerConfirm"))
        return CustomerSocial::better_offer(_front.game.trading) > 0
                   ? _say("客人还了价，点「讲价」就能接受。", "CustomerNegotiate")
                   : _say("核对货物与收入，再点「确认出售」。", "CustomerConfirm");
    if (Places::shown(_front.canvas, "AcceptCustomerCounter"))
        return _say("客人还了价。点「接受总价」答应他，再确认出售。");
    if (Places::shown(_front.canvas, "QuickSaleAtInvoicePrice"))
        return Places::shown(_front.canvas, "SubmitCustomerOffer")
                   ? _say("可以报一个价格，也可以点「成交」直接出售。")
                   : _say("不用再报价了，点「成交」就能卖出。", "QuickSaleAtInvoicePrice");
    _say("商品已摆上桌面，点「议价」查看货单并成交。", "CounterNegotiate");
}

// Whoever goes, or is sent away, takes along what he has brought, and his money.
void HintMaker::_leave_room_to_trade() {
    if (!_is_served()) return;
    const Value& customer = _front.game.trading.customer();
    _hint.is_possible = false;
    if (CustomerTradeRoles::brings_something(customer))
        _hint.text += "\n想买柜台上的货，先拖到下方库存。";
    else if (CustomerTradeRoles::wants_something(customer))
        _hint.text += "\n客人还想买的，可以接着卖。";
}

// What he has begun with the customer comes before anything else, and nothing is closed to him until then.
bool HintMaker::_deals() {
    const Trading& trading = _front.game.trading;
    if (!_is_served() || trading.basket.empty()) return false;
    trading.mode == "sell" ? _confirm() : _buy_first();
    _hint.is_possible = false;
    return true;
}

void HintMaker::_ring() {
    if (_cycle.phase != "open") return _wait_for_somebody();  // he has closed after his first sale
    if (_deals()) return;
    _say(line("S285"), "CustomerBell");
    _leave_room_to_trade();
}

void HintMaker::_sell_again() {
    if (!_is_served() || _hesitates) return _offer();
    _say(line("S286"));
}

// The end of the day

void HintMaker::_close() {
    if (_deals()) return;
    const bool is_basic = TutorialProgress::record_of(_state)["course"] == "basic";
    is_basic ? _say("今天先到这里。按住右边的拉杆，关门打烊。") : _say(line("S295"));
    _point_at("ShutterLever");
    if (!is_basic) _hint.is_possible = false;  // there may be more to sell today
    _leave_room_to_trade();
}

void HintMaker::_rest() {
    const bool is_basic = TutorialProgress::record_of(_state)["course"] == "basic";
    if (!is_basic && _cycle.phase != "evening")  // nobody sleeps a day away for his rats
        return _say("食物备好了，先照常开店吧。休息过夜后再来看产物。");
    is_basic ? _say("点「休息」进入下一天，之后就可以自由经营了。其他玩法第一次用到时再教。")
             : _say(line("S296"));
    _point_at("ShutterRest");
}

// The sign

void HintMaker::_sign() { _say(line("S287"), "ShopSign"); }

void HintMaker::_display() {
    const Int thing = NewPlayerCourse::display_item(_state);
    if (thing == 0) return _say("先补一件可展示的货，再放进招牌吸引顾客。", "CustomerBell");
    if (!Places::shown(_front.canvas, "Window_promotion"))
        return _say("再点开招牌，把商品放进展示格。", "ShopSign");
    _say(line("S288"));
    _point_at_thing(thing);
    _point_at("Grid_promotion");
    _hint.is_carried = true;
}

// Animals

bool HintMaker::_is_in_care() {
    if (Places::shown(_front.canvas, format_text("AnimalManagement_%d", _home))) return true;
    const Control* window = Places::shown(_front.canvas, "Window_" + _state.inner_id(_home));
    window ? _point_at(Places::shown(*window, "AnimalManage")) : _point_at_thing(_home);
    return false;
}

void HintMaker::_lead_to_device(const std::string& name) {
    if (!_is_in_care()) return;
    _point_at(Places::shown(*Places::shown(_front.canvas, format_text("AnimalManagement_%d", _home)), name));
}

void HintMaker::_animal() {
    _say(line("S289"));
    _point_at_thing(_home);
}

void HintMaker::_manage() {
    _say(line("S290"));
    _is_in_care();
}

void HintMaker::_feeder() {
    _say(line("S291"));
    _lead_to_device("Device_feeder");
}

void HintMaker::_load_feed() {
    const Int food = NewPlayerCourse::supply_item(_state);
    const std::string feeder = ToolActions::feeder_id(_home);
    if (food == 0) return _say("缺少食物或饲料，可先向客人补货。");
    if (!_grid_of(feeder)) return _feeder();
    _say(line("S292"));
    _point_at_thing(food);
    _point_at("Grid_" + feeder);
    _hint.is_carried = true;
}

void HintMaker::_feed() {
    const Control* window = Places::shown(_front.canvas, "Window_" + ToolActions::feeder_id(_home));
    if (!window) return _feeder();
    _say(line("S293"));
    _point_at(Places::shown(*window, "FeedConfirm"));
}

// Of older courses, until the next step is saved.
void HintMaker::_water() { _say("食物备好了，可以关门休息了。"); }

void HintMaker::_products() {
    _say(line("S297"));
    _lead_to_device(NewPlayerCourse::product_bin(_state.item(_home)));
}

void HintMaker::_collect() {
    const std::string kind = NewPlayerCourse::product_bin(_state.item(_home)),
                      bin = AnimalProducts::inventory_id(_home, kind);
    const std::vector<Value> products = _state.contents(bin);
    if (products.empty()) return _say("产物栏为空，到电话里点「引导帮助」检查照料。");
    if (!_grid_of(bin)) return _products();
    const Value& product = products.front();
    const Cell cell = _state.first_space(product["kind"], "shop");
    _point_at_thing(product["uid"].whole());
    if (cell == GameState::NO_CELL) {
        _say("店内放不下，请整理或把产物拖进空箱子。");
        _hint.is_possible = false;
        return;
    }
    _say(line("S298"));
    _point_at_cells("shop", cell, ItemCatalog::footprint(product["kind"]));
    _hint.is_carried = true;
}

}  // namespace

CourseHint CourseHint::now(ShopFront& front, bool hesitates) { return HintMaker(front, hesitates).make(); }
