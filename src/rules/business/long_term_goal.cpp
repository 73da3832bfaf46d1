/*
 * Repairs the radio in three deliveries and then brings a caravan at regular intervals. preview
 * picks the current stage by the number of delivered days, gathers the goods for it from the stock
 * and lists item by item what would be taken; deliver makes this list anew and carries it out.
 * `delivered_days` is thus both the progress and the calendar, since the caravan's visits are
 * counted from its last entry. Water is reckoned in millilitres throughout, while the stages state
 * it in litres.
 */
#include "rules/business/long_term_goal.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/trading.h"

namespace {

// A stage with fewer than three needs leaves the rest at amount 0, which preview skips.
struct Need {
    std::string_view kind;
    Int amount = 0;  // units; of water litres
};
struct Delivery {
    const char* name;
    Int first_day, payout;
    Need needs[3];
};
// The order is the order of delivery, and a stage's place here equals the number of stages
// delivered before it. The "3" in preview's text is written out and has to follow the length of
// this table.
constexpr Delivery STAGES[] = {
    {"搭建无线电工作站", 7, 20, {{"scrap", 6}, {"fuel", 2}}},
    {"修复天线并试通联络", 10, 35, {{"scrap", 10}, {"water", 2}}},
    {"准备首支商队补给", 14, 50, {{"meal", 4}, {"water", 4}, {"fuel", 2}}},
};
constexpr Int LITRE = 1000;
constexpr Int DAYS_BETWEEN_VISITS = 3;

// Goods that are kept back, no longer usable or lying in an inventory that doesn't hold stock
// don't count, so a delivery can't draw on them.
bool is_within_reach(const GameState& state, const Value& item) {
    return !StorageRules::is_kept(item) && FoodQuality::usable(item) &&
           StorageRules::holds_stock(state.inventory_kind(item["inventory"]));
}

// What an item gives of it. Vessels in a stack share one state, so nothing can be poured out of one of them.
Int stock(const Value& item, std::string_view kind) {
    // Everything but water is counted by kind and in units. Water is counted by what a vessel
    // holds, whatever kind the vessel is; a dirty one gives nothing.
    if (kind != "water") return item["kind"] == kind ? item["quantity"].whole() : 0;
    const bool pours =
        LivingResources::vessel(item) && item["quantity"] == 1 && !LivingResources::dirty(item);
    return pours ? LivingResources::volume(item) : 0;
}

// Adds what there is of one need to the delivery. Tells whether it is enough.
bool gather(const GameState& state, const Need& need, Dict& quote) {
    const bool water = need.kind == "water";
    const Int wanted = need.amount * (water ? LITRE : 1);
    Int available = 0;
    // This order decides which items are drawn on first, as the lines are filled from the front.
    for (const Int uid : StorageRules::spare_first(state)) {
        const Value& item = state.item(uid);
        const Int here = stock(item, need.kind);
        if (here <= 0 || !is_within_reach(state, item)) continue;
        // Lines stop once the need is covered, but counting goes on for the text. For 2 litres
        // from vessels of 1500 and 1200, the lines take 1500 and 500, and the text reads 2700 /
        // 2000.
        if (available < wanted)
            quote.edit("lines").push(Dict{{"uid", uid},
                                          {"quantity", std::min(wanted - available, here)},
                                          {"water", water},
                                          {"state", item["state"]},
                                          {"inventory", item["inventory"]}});
        available += here;
    }
    const char* unit = state.individual_items ? "毫升" : "毫升（叠放的水请先拆开）";
    quote.set("text", quote["text"].text() + format_text("\n%s %d / %d%s", ItemCatalog::name_of(need.kind),
                                                         available, wanted, water ? unit : ""));
    return available >= wanted;
}

}  // namespace

bool LongTermGoal::complete() const { return delivered_days.size() == std::ssize(STAGES); }

// Visits fall on the day after the last delivery and every third day from there. With the last
// delivery on day 14 they are 15, 18, 21: asked on day 16, modulo(-1, 3) = 2 gives 18, and asked
// on day 18 it gives 18 itself. 0 means that the radio isn't finished.
Int LongTermGoal::next_visit(Int day) const {
    if (!complete()) return 0;
    const Int first = delivered_days[delivered_days.size() - 1].whole() + 1;
    return day <= first ? first : day + modulo(first - day, DAYS_BETWEEN_VISITS);
}

std::vector<LongTermGoal::Stage> LongTermGoal::stages() {
    std::vector<Stage> stages;
    for (const Delivery& stage : STAGES) stages.push_back({stage.name, stage.first_day});
    return stages;
}

Dict LongTermGoal::preview() const {
    Dict quote{{"stage", delivered_days.size()},
               {"day", state.day},
               {"error", ""},
               {"text", ""},
               {"lines", List()},
               {"payout", 0}};
    if (complete()) {
        quote.set("text",
                  format_text("无线电已修复，商队路线已开通。商队每 3 天来访；下次第 %d 天。可以继续经营。",
                              next_visit(state.day)));
        quote.set("error", "所有阶段已经完成。");
        return quote;
    }
    // complete() has returned above, so this place lies within STAGES.
    const Int place = delivered_days.size();
    const Delivery& stage = STAGES[place];
    quote.set("payout", stage.payout);
    quote.set("text", format_text("阶段 %d/3 · %s\n第 %d 天起交付，无截止日期。完成获得 %d 现金。", place + 1,
                                  stage.name, stage.first_day, stage.payout));
    // All needs are gathered even after one falls short, because each adds its own line to the
    // text.
    for (const Need& need : stage.needs) {
        if (need.amount > 0 && !gather(state, need, quote))
            quote.set("error", "可交付物资不足；留用或加工设备内的物品不计入。");
    }
    // Comes after the needs on purpose of order: before the first day this refusal replaces the
    // one about missing goods.
    if (state.day < stage.first_day)
        quote.set("error", format_text("第 %d 天起才能交付此阶段。", stage.first_day));
    return quote;
}

// The whole list is worked out before anything is touched, so a delivery with an error takes no
// goods at all.
std::string LongTermGoal::deliver() {
    const Dict quote = preview();
    if (!quote["error"].text().empty()) return quote["error"];
    for (const Value& line : quote["lines"].list()) {
        const Int uid = line["uid"].whole(), amount = line["quantity"].whole();
        // Water is poured out and the vessel stays with the player, holding the rest; other goods
        // are used up by units.
        if (line["water"].flag())
            LivingResources::set_volume(state.edit_item(uid),
                                        LivingResources::volume(state.item(uid)) - amount);
        else
            state.use_up(uid, amount);
    }
    state.cash = sum(state.cash, quote["payout"].whole());
    // The day must be added before the lines below: `street_radio_stage` takes the new count, 1 to
    // 3, and complete() becomes true only with the third entry.
    delivered_days.push(state.day);
    const Edit shop = state.inventories.edit("shop");
    shop["street_radio_stage"] = delivered_days.size();
    if (complete()) shop["order_radio_ready"] = true;
    return "";
}

// Does nothing except on a visiting day. The invitation's id carries the day, which tells one
// visit from the next.
void LongTermGoal::add_caravan(Trading& trading) const {
    const Int day = state.day;
    if (!complete() || next_visit(day) != day) return;
    // The kind doubles as the offer's id, so a kind should appear only once in the list below.
    const auto offer = [](const char* kind, Int units, Int price, const Dict& properties = {}) {
        return Dict{
            {"id", kind}, {"kind", kind}, {"quantity", units}, {"price", price}, {"state", properties}};
    };
    trading.invite(Dict{{"id", format_text("%d_caravan", day)},
                        {"story_node", "caravan_arrival"},
                        {"name", "商队 · 老周联络"},
                        {"contact", "laozhou"},
                        {"budget", 120},
                        {"demand", Dict{{"food", 8}, {"water", 6}, {"weapon", 2}}},
                        {"offers", List{offer("filter", 3, 4, {{"uses", 6}}), offer("fuel", 8, 1),
                                        offer("ammo", 18, 2), offer("meal", 4, 7, {{"born_day", day}})}}});
}

std::string LongTermGoal::validation_error(const Value& record, Int day) {
    const Value& days = record["delivered_days"];
    if (!days.is_list() || days.size() > std::ssize(STAGES)) return "存档无线电目标无效。";
    Int before = 0;
    for (Int place = 0; place < days.size(); ++place) {
        // Days may not run backwards, precede the stage's first day or lie in the future. After a
        // first delivery on day 12 the second may be on day 12 too, though its own first day is
        // 10; after one on day 7 it has to wait for day 10.
        if (!days[place].is_whole(std::max(before, STAGES[place].first_day), day))
            return "存档阶段交付日期无效。";
        before = days[place].whole();
    }
    return "";
}
