// What the basket comes to, or the first reason why not. Reasons come in a fixed order, and want of money
// last.
#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/bought_goods.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"

namespace {

// Why it can't be sold from where it lies.
std::string place_error(const GameState& state, const Value& item, const Value& client) {
    const std::string refusal = SoldGoods::place_error(state, item["uid"].whole());
    const bool he_keeps_it = StorageRules::is_kept(item) && !StorageRules::is_customers_own(item);
    if (refusal == StorageRules::KEPT && he_keeps_it)  // it, and not just a box around it
        return "这件还留着自用，取消留用后再拿来卖吧。";
    if (!refusal.empty()) return refusal;
    return FoodQuality::usable(item) ? "" : DialogueCopy::line("S068", client);
}

std::string fish_error(const GameState& state, const Value& item, const Value& client) {
    const bool wants_fish = CustomerRequests::specifies(client, "fresh_fish");
    const Dict bond = FishingBond::record(state);
    // Others refuse it, and so does he when he comes for something else. It is no fish to cut or to show.
    if (!wants_fish && FishingBond::is_open(bond) && FishingBond::accepts_fish(bond, item))
        return format_text("老韩等着要%s，先留着，他再来问时卖给他。", FishingBond::target_name(bond));
    if (item["kind"] == "fresh_fish" && !wants_fish)
        return "这位顾客不买整鱼。放上宣传招牌，明天可吸引买鱼客；打烊后也能剔成鱼肉。";
    if (wants_fish && !ItemMetadata::has_tag(item["kind"], "fish")) return "这位买鱼客只挑带鱼类标签的整鱼。";
    return "";
}

// Why it is nothing to sell, or not yet.
std::string thing_error(const GameState& state, const Value& item) {
    if (ItemCatalog::get_definition(item["kind"]).starter_only) return "这是店里的固定水源，留着每天取水吧。";
    if (item["state"].has("brew_batch")) return SoldGoods::STILL_BREWS;
    if (FishingRods::has_tackle(item)) return FishingRods::TAKE_OFF_TACKLE;
    const std::string& inner = item["inner"];
    const bool is_rod = item["kind"].text().starts_with("fishing_rod_");
    if (inner.empty() || (is_rod && state.contents(inner).empty())) return "";
    return is_rod ? "请先取回鱼竿里的鱼饵。" : "当前顾客不收购店内设施。";
}

std::string sale_error(const GameState& state, const Value& item, const Value& client) {
    if (item.is_nothing()) return "待售物品已不在库存。";
    if (FishingBond::active(client) && item["kind"] == "fresh_fish") {
        const Dict bond = FishingBond::record(state);
        if (FishingBond::is_open(bond) && !FishingBond::accepts_fish(bond, item))
            return format_text("这回想找的是%s，其他鱼先留着吧。", FishingBond::target_name(bond));
    }
    if (std::string refusal = place_error(state, item, client); !refusal.empty()) return refusal;
    if (std::string refusal = fish_error(state, item, client); !refusal.empty()) return refusal;
    return thing_error(state, item);
}

// The basket, line by line, until something is wrong with it.
class Counting {
public:
    Counting(const Trading& trading, TradeQuote& quote)
        : _trading(trading), _client(trading.customer()), _quote(quote) {}

    // Each returns a refusal, or "".
    std::string sell(Int uid, Int units);
    std::string buy(const std::string& id, Int units);

private:
    std::string _count_wishes(const Value& item, Int units);
    void _count_returned(const std::string& kind, Int units, Int price);
    void _add(const Value& key, const Value& kind, Int units, Int price) {
        _quote.lines.push(Dict{{"key", key}, {"kind", kind}, {"quantity", units}, {"price", price}});
        _quote.base_total = sum(_quote.base_total, product(units, price));
    }

    const Trading& _trading;
    const Value& _client;
    TradeQuote& _quote;
    Dict _wanted;    // units so far by category of demand
    Dict _returned;  // and by kind, of what he has sold himself
    Int _requested = 0;
};

std::string Counting::sell(Int uid, Int units) {
    const Value& item = _trading.state.item(uid);
    if (std::string refusal = sale_error(_trading.state, item, _client); !refusal.empty()) return refusal;
    if (units > item["quantity"].whole()) return "库存没这么多了，少拿一些吧。";
    if (std::string refusal = _count_wishes(item, units); !refusal.empty()) return refusal;
    const Int price = _trading.sell_price(item);
    _count_returned(item["kind"], units, price);
    _add(uid, item["kind"], units, price);
    return "";
}

void Counting::_count_returned(const std::string& kind, Int units, Int price) {
    const BoughtGoods::Sold before = BoughtGoods::sold_today(_client, kind, _returned[kind].whole()),
                            now = BoughtGoods::sold_today(_client, kind, before.units + units);
    const Int worth = product(now.units - before.units, price),
              paid = std::min(worth, now.paid - before.paid);
    _returned.set(kind, now.units);
    _quote.return_discount += worth - paid;
    _quote.fixed += paid;
}

std::string Counting::_count_wishes(const Value& item, Int units) {
    const std::string category = Trading::trade_category(item);
    const std::string& kind = item["kind"];
    _wanted.edit()[category] += units;
    if (!_client["demand"].has(category)) return DialogueCopy::line("S065", _client);
    if (_wanted[category].whole() > _client["demand"][category].whole())
        return DialogueCopy::line("S064", _client);

    if (!CustomerRequests::specifies(_client, kind) || SoldGoods::is_empty_vessel(item)) {
        _quote.special_request = false;
        return "";
    }
    _requested += units;
    const Int remaining = _client["request"]["remaining"].whole();
    if (_requested <= remaining) return "";
    return remaining == 0 ? format_text("这次要的%s已经买齐了。", ItemCatalog::name_of(kind))
                          : "超出这次定制所需的数量，其余商品请另售。";
}

std::string Counting::buy(const std::string& id, Int units) {
    const Value& offer = _trading.offer(id);
    if (units > offer["quantity"].whole()) return "顾客带来的货物不够了。";
    if (std::string refusal = FishingBond::purchase_error(_trading, offer, units); !refusal.empty())
        return refusal;
    if (!FoodQuality::usable(offer)) return DialogueCopy::line("S068", _client);
    _add(id, offer["kind"], units, offer["price"].whole());
    return "";
}

// Before anybody looks at the goods.
std::string meeting_error(const Trading& trading, const std::string& direction, const Value& goods) {
    const Value& client = trading.customer();
    if (!trading.trading_open) return "还没开张，可没有客人来。开门后再招呼他们吧。";
    if (client.empty()) return "今天没有更多顾客了。";
    if (ShopVisitorEvents::active(client)) return "这位客人还在等换物或帮忙，先听听他的事吧。";
    if (client["social"]["departed"].flag()) return "这位客人已经走了，等下一位吧。";
    return goods.empty() ? "" : CustomerTradeRoles::error(client, direction);
}

// A tobacconist pays less for what he deals in.
Int trade_discount(const Value& lines) {
    Int discount = 0;
    for (const Value& line : lines.list()) {
        const std::string& kind = line["kind"];
        const bool his_trade =
            is_one_of(ItemCatalog::get_definition(kind).category, {"tobacco", "alcohol", "betel"}) ||
            is_one_of(kind, {"fresh_betel", "tobacco_seed", "betel_seedling"});
        const Int worth = product(line["price"].whole(), line["quantity"].whole());
        if (his_trade) discount += rounded(static_cast<double>(worth) * 0.1);
    }
    return discount;
}

bool bargain_holds(const Value& bargain, const std::string& direction, const Value& lines) {
    return bargain["accepted"].flag() && !bargain["honored"].flag() && bargain["mode"] == direction &&
           bargain["lines"] == lines;
}

Int adjusted(Int base, const std::string& tier, const std::string& direction) {
    if (tier == "normal" || base == 0) return base;
    const bool dearer = (direction == "sell") == (tier == "favorable");
    return ItemValues::whole_price(static_cast<double>(base) * (dearer ? 1.1 : 0.9));
}

}  // namespace

Int Trading::adjusted_total(Int base, const std::string& tier) const { return adjusted(base, tier, mode); }

TradeQuote Trading::quote(const std::string& tier, bool ignore_social) const {
    return quote_for(mode, basket, tier.empty() ? price_tier : tier, ignore_social);
}

TradeQuote Trading::quote_for(const std::string& direction, const Value& goods, const std::string& tier,
                              bool ignore_social) const {
    const Value& client = customer();
    const bool selling = direction == "sell";
    if (std::string refusal = meeting_error(*this, direction, goods); !refusal.empty()) return {refusal};
    if (client.has("bulk_order")) return BulkOrders::quote(*this, direction, goods, tier);

    TradeQuote quote{.special_request = selling && !goods.empty()};
    Counting counting(*this, quote);
    for (const auto& [key, count] : goods.dict()) {
        const Int units = count.whole();
        if (units < 1) return {"交易数量无效。"};
        const std::string refusal =
            selling ? counting.sell(key.whole(), units) : counting.buy(std::string(key.text()), units);
        if (!refusal.empty()) return {refusal};
    }
    if (tier == "favorable" && !bargain_holds(client["bargain"], direction, quote.lines))
        return {"请先为这批货争取更优价格；已接受的报价仅用于原货单一次。"};
    if (!is_one_of(tier, {"normal", "generous", "favorable"})) return {"报价方式无效。"};

    quote.wholesale_discount = CustomerSocial::discount(quote.lines, direction, client["offers"], client);
    if (!selling && OpeningProfiles::identity(state) == "mechanic")
        quote.profession_discount = trade_discount(quote.lines);
    // Whoever is generous insists neither on discounts nor on what he has haggled for. A won bargain comes on
    // top of them.
    const Int agreed = client["social"]["accepted_total"].whole();
    const bool is_agreed =
        !ignore_social && agreed > 0 && CustomerSocial::matches(client, direction, quote.lines);
    const Int price = tier == "generous" ? quote.asked() : is_agreed ? agreed : quote.discounted();
    quote.fixed = std::min(quote.fixed, price);
    quote.total = quote.fixed + adjusted(price - quote.fixed, tier, direction);
    if (selling && quote.total > client["budget"].whole()) quote.error = TradeQuote::OVER_BUDGET;
    if (!selling && quote.total > state.cash) quote.error = TradeQuote::OVER_CASH;
    return quote;
}
