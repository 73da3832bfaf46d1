#include "screens/trade/shop_visitor_event_ui.h"

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/page_buttons.h"
#include "screens/trade/sale_groups.h"

static constexpr Size REWARD{54, 54}, CHOICE{176, 58}, CHOICE_PICTURE{32, 44};

static const std::string& type_of(const Value& customer) { return customer["visit_event"]["type"]; }

void ShopVisitorEventUi::start(ShopFront& front, Int uid) {
    const Value& customer = front.game.trading.customer();
    if (!ShopVisitorEvents::active(customer)) return front.close_popup();
    const std::string& type = type_of(customer);
    const std::string caption = type == "barter" ? "换物 · 想要" + ShopVisitorEvents::terms(customer).label
                                : type == "beg"  ? "给一口吃的"
                                                 : "借点周转钱";
    constexpr PopupShape SHAPE{
        .width = 416, .greatest_height = 600, .top = 220, .talk = PopupShape::Talk::on_page, .of_wood = true};
    front.open_popup(SHAPE, caption).add<ShopVisitorEventUi>(front, uid);
}

ShopVisitorEventUi::ShopVisitorEventUi(ShopFront& front, Int uid)
    : Column(10.f, "ShopVisitorEventUi"), _front(front), _customer(front.game.trading.customer_id()) {
    const Main& game = front.game;
    _chosen = ShopVisitorEvents::valid_payment(game.state, game.trading.customer(), uid) ? uid : 0;
    _show();
}

void ShopVisitorEventUi::_show() {
    const Value& customer = _front.game.trading.customer();
    if (customer["id"] != _customer || !ShopVisitorEvents::active(customer)) return _front.close_popup();
    const std::string& type = type_of(customer);
    const DialogueReveal* said = _words.get();  // it outlasts what it stood on until this is over
    free_children();
    _show_request();
    if (said) _words->resume_from(*said);
    if (type == "barter") _show_reward();
    if (type == "beg") _front.label(*this, "送一份食物，帮助可增加好感与声望。");
    if (type == "loan") _front.label(*this, "借出 20 · 三天后归还\n帮助可增加好感与声望。");
    if (type != "loan") _show_choices();
    Column& footer = _front.popup.fixed_footer();
    footer.free_children();
    _add_answers(footer);
}

void ShopVisitorEventUi::_show_request() {
    auto& line = _front.label(*this, "", 16, "VisitorRequest");
    DialogueTheme::speech(line);
    _words = DialogueReveal::attach(line);
    _words->present(CustomerSocial::dialogue(_front.game.trading.customer()), _customer);
}

void ShopVisitorEventUi::_show_reward() {
    const Value& customer = _front.game.trading.customer();
    const ShopVisitorEvents::Terms terms = ShopVisitorEvents::terms(customer);
    auto& goods = add<Row>(8.f, "VisitorGoods");
    for (const auto& [key, units] : terms.goods.dict()) {
        const std::string kind(key.text());
        auto& cell = ThingTile::cell(goods, ShopArt::texture(kind), REWARD);
        cell.touch = Touch::pass;
        cell.tooltip = format_text("%s ×%d", ItemCatalog::name_of(kind), units);
    }
    _front.label(*this, format_text("你给：%s ×1\n收到：%s\n不补现金。", terms.label,
                                    ShopVisitorEvents::reward_text(customer)));
}

void ShopVisitorEventUi::_show_choices() {
    const GameState& state = _front.game.state;
    std::vector<Int> fitting;
    const auto is_new = [&](Int uid) {
        return std::ranges::none_of(fitting,
                                    [&](Int other) { return SaleGroups::look_alike(state, uid, other); });
    };
    for (const Int uid : StorageRules::spare_first(state))
        if (ShopVisitorEvents::valid_payment(state, _front.game.trading.customer(), uid) && is_new(uid))
            fitting.push_back(uid);
    if (fitting.empty()) _front.label(*this, "暂时没有符合需求的物品。");

    auto& grid = add<Grid>(2, Size{8, 8}, "VisitorChoices");
    for (const Int uid : _choices.page_of(fitting)) {
        const Value& item = state.item(uid);
        const bool chosen = SaleGroups::look_alike(state, uid, _chosen);
        auto choose = [this, uid] {
            _chosen = uid;
            _show();
        };
        const std::string caption = (chosen ? "✓ " : "") + LivingResources::display_name(item);
        auto& button = _front.customer_ui.button(grid, caption, "", choose, chosen);
        button.wrap(2);
        ThingTile::set_icon(button, ShopArt::item_texture(item), CHOICE_PICTURE);
        button.style->least = CHOICE;
        button.across = Fit::expand();
    }
    PageButtons::add(_front, *this, _choices, [this] { _show(); });
}

void ShopVisitorEventUi::_add_answers(Column& footer) {
    const Main& game = _front.game;
    const Value& customer = game.trading.customer();
    const std::string& type = type_of(customer);
    _front.label(footer, "确认前不会扣物品或现金。", 15);
    auto& row = footer.add<Row>(8.f);
    auto add_answer = [&](const char* caption, std::function<void()> action, const char* name = "",
                          bool primary = false) -> TouchActionButton& {
        auto& button = _front.customer_ui.button(row, caption, name, std::move(action), primary);
        button.across = Fit::expand();
        return button;
    };
    const char* accepts = type == "barter" ? "确认交换" : type == "beg" ? "送出" : "借出20";
    const std::string refusal = ShopVisitorEvents::accept_error(game.state, customer, _chosen);
    add_answer(
        accepts, [this] { commit(false); }, "ConfirmVisitorEvent", true)
        .set_enabled(game.can_act() && refusal.empty(), refusal);
    add_answer("婉拒", [this] { commit(true); }, "DeclineVisitorEvent");
    add_answer("再想想", [this] { _front.close_popup(false); });
}

void ShopVisitorEventUi::commit(bool decline) {
    Main& game = _front.game;
    _front.counter.settle([&] {
        return CounterActions::visitor_event(game.cycle, game.save_store, _customer, _chosen, decline);
    });
}
