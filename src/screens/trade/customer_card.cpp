#include "screens/trade/customer_card.h"

#include "base/text.h"
#include "engine/progress_bar.h"
#include "engine/rule.h"
#include "rules/business/small_orders.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/business/small_orders_ui.h"
#include "screens/day/shop_main.h"
#include "screens/kit/customer_portrait.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/trade_colors.h"

using namespace TradeColors;

namespace {

// One thing stands for a whole category.
Picture example_of(const std::string& category) {
    static const std::pair<std::string_view, const char*> EXAMPLES[] = {{"luxury", "silver_necklace"},
                                                                        {"seed", "tomato_seed"},
                                                                        {"combat_item", "molotov"},
                                                                        {"food", "canned_meat"},
                                                                        {"water", "water"},
                                                                        {"medical", "bandage"},
                                                                        {"material", "scrap"},
                                                                        {"weapon", "kitchen_knife"},
                                                                        {"ammo", "ammo"},
                                                                        {"equipment", "padded_coat"},
                                                                        {"tool", "gps"},
                                                                        {"household", "soap"},
                                                                        {"facility", "crate"},
                                                                        {"animal", "chicken"},
                                                                        {"alcohol", "beer"},
                                                                        {"tobacco", "cigarette"},
                                                                        {"betel", "betel"},
                                                                        {"blueprint", "bp_brewery"}};
    for (const auto& [key, kind] : EXAMPLES)
        if (key == category) return ShopArt::texture(kind);
    return {};
}

class Card {
public:
    Card(ShopFront& front, Column& page)
        : _front(front), _page(page), _customer(front.game.trading.customer()) {}

    void fill() {
        _introduce();
        if (SmallOrdersUi::entry(_front, _page))
            return CustomerServiceUi::news_entry(_front, _front.popup.fixed_footer());
        if (_came_for_help)
            _front.label(_page, "今天没有要买的东西。");
        else if (CustomerTradeRoles::buys(_customer))
            _list_wishes();
        _list_goods();
        CustomerServiceUi::customer_entry(_front, _front.popup.fixed_footer());
    }

private:
    void _introduce();
    void _list_wishes();
    void _list_goods();
    void _heading(const char* text);
    Grid& _tiles();

    ShopFront& _front;
    Column& _page;
    const Value _customer;
    const bool _came_for_help = !_customer["visit_event"].empty();  // and has had his answer
};

void Card::_introduce() {
    const Trading& trading = _front.game.trading;
    auto& row = _page.add<Row>(12.f);
    CustomerPortrait::add_framed(row, "CustomerCardPortrait", trading.contact_id(), trading.customer_id());

    auto& facts = row.add<Column>(5.f);
    facts.fill_row();
    const Int score = trading.relationships.score(trading.contact_id());
    _front.label(facts, format_text("关系 %d / 100", score), 16, "CustomerRelationship");
    facts.add<ProgressBar>(Relationships::MOST_SCORE).set_value(static_cast<double>(score));
    for (const Relationships::Faction& faction : Relationships::FACTIONS)
        if (_customer["social"]["faction"] == faction.id)
            _front.label(facts, std::string(faction.name), 15).style->color = MUTED;
    if (_came_for_help) return;
    _front.label(facts, CustomerTradeRoles::caption(_customer), 15, "CustomerTradeRole").style->color = MUTED;
    if (CustomerTradeRoles::buys(_customer) && SmallOrders::offer_for(trading).empty())
        _front.label(facts, format_text("现金 %d", _customer["budget"]), 18).style->color = GOLD;
}

void Card::_heading(const char* text) {
    auto& row = _page.add<Row>(8.f);
    row.add<Label>(text, Font{17, true}).style->color = GOLD;
    auto& line = row.add<Rule>();
    line.fill_row();
}

Grid& Card::_tiles() { return _page.add<Grid>(2, Size{6, 8}); }

void Card::_list_wishes() {
    _heading("想买");
    const Value& request = _customer["request"];
    const std::string& special = request["kind"];
    const bool asks = request["type"] == "custom" && request["remaining"].whole() > 0;
    if (asks)
        ThingTile::add(_page, ShopArt::texture(special),
                       CustomerRequests::wish_in_full(_front.game.state, _customer))
            .style->color = GOLD;
    const std::string special_category = asks ? ItemCatalog::get_definition(special).category : "";
    Grid* tiles = nullptr;
    for (const auto& [category, units] : _customer["demand"].dict()) {
        if (units.whole() <= 0) continue;
        if (!tiles) tiles = &_tiles();
        const std::string name(category.text());
        const std::string count =
            name == special_category ? format_text("共需%d份", units) : format_text("%d份", units);
        ThingTile::add(*tiles, example_of(name),
                       format_text("%s类 · %s", ItemMetadata::category_label(name), count));
    }
    if (!asks && !tiles) _front.label(_page, "已买齐");
    if (asks && _customer["demand"][special_category].whole() <= 0)
        _front.label(_page, "这类商品今天已买够，不再买了。");
}

void Card::_list_goods() {
    Grid* tiles = nullptr;
    for (const Value& offer : _customer["offers"].list()) {
        if (offer["quantity"].whole() <= 0) continue;
        if (!tiles) {
            _heading("带来的货");
            tiles = &_tiles();
        }
        ThingTile::add(*tiles, ShopArt::item_texture(BoughtGoods::as_item(_customer, offer)),
                       format_text("%s ×%d", LivingResources::display_name(offer), offer["quantity"]));
    }
}

}  // namespace

void CustomerCard::fill(ShopFront& front, Column& page) { Card(front, page).fill(); }
