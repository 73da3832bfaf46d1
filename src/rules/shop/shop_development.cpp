#include "rules/shop/shop_development.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/facility_recycling.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

static constexpr Int MORE_ROWS = 2;

namespace {

struct Expansion {
    Int rows;  // of the floor before it
    Int first_day, price;
};
constexpr Expansion EXPANSIONS[] = {{6, 7, 80}, {8, 14, 140}, {10, 21, 200}};

struct Resale {
    std::string_view facility;
    Int price;
};
constexpr Resale RESALES[] = {
    {"crate", 8},    {"cage", 12},     {"coop", 14},         {"soil", 10},      {"bag", 8},
    {"stove", 8},    {"purifier", 10}, {"repair_bench", 10}, {"workbench", 10}, {"processing_bench", 10},
    {"showcase", 0},
};

}  // namespace

static void quote_expansion(const GameState& state, Dict& quote) {
    const Cell size = quote["size"].cell();
    const Expansion* plan = std::ranges::find(EXPANSIONS, Int{size.y}, &Expansion::rows);
    if ((size.x != 6 && size.x != 10) || plan == std::end(EXPANSIONS)) {
        quote.set("error", "当前店铺没有进一步扩建方案。");
        return;
    }
    quote.set("price", plan->price);
    quote.set("text", format_text("向下扩建 2 行：%d×%d → %d×%d，支付 %d 现金。已有物品保持原位。", size.x,
                                  size.y, size.x, size.y + MORE_ROWS, plan->price));
    if (state.day < plan->first_day) {
        quote.set("error", format_text("第 %d 天起可进行这次扩建。", plan->first_day));
    } else if (state.cash < plan->price) {
        quote.set("error", format_text("现金不足，需要 %d。", plan->price));
    }
}

// Why a facility can't be sold as it is, or "".
static std::string resale_refusal(const GameState& state, const Value& facility) {
    const Value& setting = facility["state"];
    auto holds_something = [&](const char* grid) {
        return !state.contents(format_text("%s_%d", grid, facility["uid"])).empty();
    };
    if (setting["locked"].flag()) return "请先取消设施留用。";
    if (!state.contents(facility["inner"]).empty()) return "请先清空设施内的物品、动物或作物。";
    if (holds_something("nursery")) return "请先安置或出售该笼的待安置幼鼠。";
    if (holds_something("egg_bin") || holds_something("manure_bin")) return "请先取出鸡蛋和粪便。";
    if (holds_something("feeder")) return "请先清空投食设备。";
    if (facility["kind"] == "stove" && !setting["recipe"].text().empty()) return "请先取消炉灶的加工安排。";
    if (facility["kind"] == "purifier" && setting["batch"].whole() > 0) return "请先取消净水安排。";
    return "";
}

static void quote_resale(const GameState& state, Dict& quote) {
    const Value argument = quote["argument"];
    const Value& facility = state.item(argument.whole());
    const std::string& kind = facility["kind"];
    const Resale* resale = std::ranges::find(RESALES, kind, &Resale::facility);
    if (!argument.is_whole() || resale == std::end(RESALES)) {
        quote.set("error", "请选择店内设施。");
        return;
    }
    std::string text =
        format_text("出售空%s，获得 %d 现金，腾出原占地。", ItemCatalog::name_of(kind), resale->price);
    if (kind == "soil") {
        text += format_text(" 土槽内剩余水 %d、肥力 %d 随设施交付，不额外折价。",
                            facility["state"]["water"].whole(), facility["state"]["fertility"].whole());
    } else if (FacilityRecycling::holds_supplies(facility)) {
        text += FacilityRecycling::SUPPLIES_GO_ALONG;
    }
    text += FacilityRecycling::last_of_its_kind(state, facility);
    quote.set("price", resale->price);
    quote.set("text", text);
    quote.set("item", facility);
    quote.set("error", resale_refusal(state, facility));
}

Dict ShopDevelopment::preview(const std::string& action, const Value& argument) const {
    if (action == "upgrade") return FacilityUpgrade::preview(state, argument.whole());
    Dict quote{{"action", action},
               {"argument", argument},
               {"error", ""},
               {"price", 0},
               {"text", ""},
               {"cash", state.cash},
               {"day", state.day},
               {"size", state.inventories["shop"]["size"]},
               {"next_uid", state.next_uid}};
    if (action == "expand") {
        quote_expansion(state, quote);
    } else if (action == "sell") {
        quote_resale(state, quote);
    } else {
        quote.set("error", action == "buy" ? "设备请通过电话订购，睡醒后送到柜台。" : "未知店铺发展操作。");
    }
    return quote;
}

std::string ShopDevelopment::apply(const std::string& action, const Value& argument) {
    if (action == "upgrade") return FacilityUpgrade::apply(state, argument.whole());
    const Dict quote = preview(action, argument);
    if (quote["error"] != "") return quote["error"];
    if (action == "expand") {
        const Cell size = quote["size"].cell();
        state.inventories.edit("shop")["size"] = Cell(size.x, size.y + MORE_ROWS);
        state.cash -= quote["price"].whole();
    } else {
        state.remove_item_tree(argument.whole());
        state.cash += quote["price"].whole();
    }
    return "";
}

// The supplier came for the first time on day 7, and then every week.
Int ShopDevelopment::supply_period(Int day) { return std::max<Int>(0, difference(day, 7) / 7); }

std::string ShopDevelopment::supply_validation_error(const Value& record, Int day) {
    if (!record["period"].is_whole(0, supply_period(day))) return "设施供货日期无效。";
    if (!record["purchased"].is_dict()) return "设施供货记录无效。";
    for (const auto& [kind, count] : record["purchased"].dict()) {
        const bool was_sold = is_one_of(std::string(kind.text()), {"crate", "cage", "coop", "soil", "bag"});
        if (!was_sold || !count.is_whole(0, 1)) return "设施供货数量无效。";
    }
    return "";
}
