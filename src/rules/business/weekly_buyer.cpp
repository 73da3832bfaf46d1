// The buyer's side of WeeklyBusiness: what he takes and what he pays.
#include <algorithm>

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/proficiency.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/water_value.h"
#include "rules/items/weapons.h"
#include "rules/trade/sold_goods.h"

namespace {

constexpr double SHARE_OF_VALUE = 0.8;

Int catalog_price(const std::string& kind) { return ItemCatalog::get_definition(kind).price; }

std::string occupied_error(const Value& item) {
    if (FishingRods::has_tackle(item)) return FishingRods::TAKE_OFF_TACKLE;
    if (!FoodQuality::usable(item)) return "这份还没加工好，做好再拿来吧。";
    if (item["state"].has("brew_batch")) return SoldGoods::STILL_BREWS;
    return item["state"].has("incubation") ? "先完成孵化并安置雏鸡，再出售孵蛋器吧。" : "";
}

std::string grid_title(const std::string& kind) {
    if (kind == "feeder") return "投食器";
    if (kind == "egg_bin") return "鸡蛋区";
    if (kind == "manure_bin") return "粪便区";
    return kind == "nursery" ? "待安置区" : "附属容器";
}

std::string contents_error(const GameState& state, Int uid) {
    const std::string inside = state.inner_id(uid);
    if (inside.empty()) return "";  // a cage's other grids come with its own
    if (!state.contents(inside).empty())
        return state.inventory_kind(inside) == "aquarium"
                   ? "鱼缸里还有鱼，开店前取出来才能卖。"  // he is here while it stays shut
                   : "里面还有物资，先取出来，免得一起卖掉。";
    for (const std::string& grid : state.grids_of(uid)) {
        if (!state.contents(grid).empty())
            return format_text("%s里还有物资，先取出来再出售。", grid_title(state.inventory_kind(grid)));
    }
    return "";
}

std::vector<Int> sorted_uids(const Dict& selection) {
    std::vector<Int> uids;
    for (const auto& [uid, units] : selection.dict()) uids.push_back(uid.whole());
    std::ranges::sort(uids);
    return uids;
}

bool is_selection(const Dict& selection) {
    return std::ranges::all_of(selection.dict(), [](const Table::Entry& chosen) {
        return chosen.key.whole() > 0 && chosen.value.whole() > 0;
    });
}

}  // namespace

std::string WeeklyBusiness::sale_error(Int uid) const {
    const Value& item = state.item(uid);
    if (item.is_nothing()) return "物品已不在库存。";
    std::string refusal = SoldGoods::place_error(state, uid);
    if (refusal.empty()) refusal = occupied_error(item);
    if (refusal.empty()) refusal = contents_error(state, uid);
    if (refusal.empty() && catalog_price(item["kind"]) <= 0) refusal = "此物品没有收购基础价。";
    return refusal;
}

double WeeklyBusiness::base_value(Int uid) const {
    const Value& item = state.item(uid);
    const std::string& kind = item["kind"];
    if (WaterValue::supports(kind)) return WaterValue::value(kind, item["state"]);
    Int value = catalog_price(kind);
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    if (weapon && weapon->is_ranged()) value += item["state"]["loaded"].whole() * catalog_price(weapon->ammo);
    return static_cast<double>(value);
}

Int WeeklyBusiness::unit_price(Int uid) const {
    return ItemValues::whole_price(base_value(uid) * SHARE_OF_VALUE);
}

Dict WeeklyBusiness::sale_batch_preview(const Dict& selection) const {
    Dict quote{
        {"error", ""},     {"day", state.day}, {"revision", record["revision"]}, {"selection", selection},
        {"lines", List()}, {"total", 0}};
    auto refused = [&quote](const std::string& sentence) {
        quote.set("error", sentence);
        return quote;
    };
    if (ended()) return refused(LEASE_OVER);
    if (!merchant_available()) return refused("收购商今天不在店。");
    if (selection.empty()) return refused("请先选择要出售的货物。");
    if (!is_selection(selection)) return refused("选货数量无效，请重新选择。");
    for (Int uid : sorted_uids(selection)) {
        const Value& item = state.item(uid);
        const Int units = selection[uid].whole(), price = unit_price(uid);
        if (std::string refusal = sale_error(uid); !refusal.empty()) return refused(refusal);
        if (units > item["quantity"].whole()) return refused("物品数量已变化。");
        quote.edit("lines").push(Dict{{"key", uid},
                                      {"kind", item["kind"]},
                                      {"quantity", units},
                                      {"price", price},
                                      {"source", item["inventory"]},
                                      {"item", item}});
        quote.set("total", quote["total"].whole() + price * units);
    }
    return quote;
}

std::string WeeklyBusiness::_sell_batch(const Value& quote) {
    if (!quote["selection"].is_dict()) return "选货记录无效。";
    const Dict current = sale_batch_preview(quote["selection"]);
    if (!current["error"].text().empty()) return current["error"];
    if (current != quote) return "货单或库存已变化，请重新核对。";
    for (const Value& line : current["lines"].list())
        _hand_over(line["key"].whole(), line["quantity"].whole(), line["price"].whole());
    _take_money(current["total"].whole());
    return "";
}

std::string WeeklyBusiness::_sell(Int uid, Int units, Int quoted) {
    if (!merchant_available()) return "收购商今天不在店。";
    if (std::string refusal = sale_error(uid); !refusal.empty()) return refusal;
    if (units < 1 || units > state.item(uid)["quantity"].whole()) return "物品数量已变化。";
    const Int price = unit_price(uid), proceeds = price * units;
    if (proceeds != quoted) return "报价已变化，请重新确认。";
    _hand_over(uid, units, price);
    _take_money(proceeds);
    return "";
}

void WeeklyBusiness::_hand_over(Int uid, Int units, Int price) {
    Proficiency::trade_credit(state, StackTradeCredit::sale_value(state.item(uid), units, price * units));
    state.use_up(uid, units);
}

void WeeklyBusiness::_take_money(Int amount) {
    state.cash = sum(state.cash, amount);
    record.set("last_line", format_text("行，这些我收了。%d给你，你点点。还有要出的，再拿来看看。", amount));
}
