/*
 * Prices what the player can decide in the park and carries it out. A preview only reads the state
 * and returns a dict of figures with an `error`. That dict comes back through apply, which finds
 * the action by name; an action with a quote makes it anew, compares the two, and only then takes
 * cash or hands over to FactoryParcels. The park's revision ties both halves together, since apply
 * raises it after an action from its table succeeds and earlier quotes then stop matching.
 * Purchase has to come first, as apply refuses the other actions while there is no park.
 */
#include "rules/industry/park_actions.h"

#include <algorithm>
#include <set>

#include "base/outside.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/factory_plans.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/industrial_storage.h"
#include "rules/items/storage_rules.h"

using FactoryParcels::MAX_PARCEL_ITEMS;

namespace IndustrialPark {

// Quotes

static constexpr const char* NO_PARK = "还没有工厂仓库。";
static constexpr const char* NO_FACTORY = "还没有这个工厂。";
static constexpr const char* NO_CASH = "现金不足。";

// Of which day and which state of the park it is: it goes stale with any change.
static Dict quote_of_today(const GameState& state, const Dict& told) {
    // Works on a copy, so the caller's figures stay as they were. Day and revision become part of
    // the quote and therefore part of the comparison in agreement_error, even when the prices have
    // stayed the same.
    Dict quote = told;
    quote.set("day", state.day);
    quote.set("revision", data(state)["revision"]);
    quote.set("error", "");
    return quote;
}
// An empty error leaves the quote acceptable, so the result of a check can be passed straight in,
// as the order previews do with order_error.
static Dict refused(Dict quote, const std::string& error) {
    quote.set("error", error);
    return quote;
}

static bool has_room_for_parcel(const GameState& state) {
    return FactoryParcels::all(state).size() < FactoryParcels::MAX_PARCELS;
}

// Compares the factory as it is with the same factory holding one machine more. A scrap station
// and a factory that isn't owned are refused before any economy is worked out.
Dict equipment_preview(const GameState& state, const std::string& id) {
    const FactoryInfo factory = factory_info(state, id);
    if (factory.kind.is_scrap_station())
        return {{"id", id}, {"error", "废品站通过雇佣工人增加回收量，最多3人。"}};
    const Int price = factory.equipment_price;
    Dict quote = quote_of_today(
        state, {{"id", id}, {"cash", state.cash}, {"equipment", factory.equipment}, {"total", price}});
    if (!factory.owned) return refused(quote, "请先建设这个工厂。");

    // Both sides come from economy_preview, so the differences below are due to the extra machine
    // alone.
    const EconomyPreview now = economy_preview(state, id),
                         then = economy_preview(state, id, -1, factory.equipment + 1);
    const double added_profit = then.profit - now.profit;
    quote.set("added_capacity", factory.units(factory.kind.capacity));
    quote.set("new_capacity", factory.units(factory.capacity + factory.kind.capacity));
    quote.set("added_profit", added_profit);
    quote.set("added_employees", then.employees - now.employees);
    quote.set("added_maintenance", factory.kind.maintenance);
    // Full days, rounded up: a price of 1000 with 300 more profit a day gives 3.33, so 4. Without
    // added profit it is 0, which also keeps the division from a zero or negative divisor.
    quote.set("payback_days", added_profit > 0 ? ceiled(static_cast<double>(price) / added_profit) : 0);
    // The limit and the cash are checked last, so a refused quote still carries the figures for
    // the player to see.
    if (factory.equipment >= MAX_EQUIPMENT) return refused(quote, "设备已达上限。");
    return state.cash < price ? refused(quote, NO_CASH) : quote;
}

// Costs nothing, so neither day nor cash is in it. The revision alone makes it go stale.
Dict auto_delivery_preview(const GameState& state, const std::string& id, bool enabled) {
    return {{"id", id},
            {"enabled", enabled},
            {"revision", data(state)["revision"]},
            {"error", factory_info(state, id).owned ? "" : NO_FACTORY}};
}

static constexpr Int MOST_OF_A_KIND = 40;  // in an order

// Why so many things can't be sent for so much, or "".
static std::string order_error(const GameState& state, Int count, Int total) {
    // The first obstacle is the one that is told: a free place among the parcels, then the cash,
    // then what the save can hold.
    if (!has_room_for_parcel(state)) return FactoryParcels::TOO_MANY;
    if (total > state.cash) return NO_CASH;
    return IndustrialStorage::may_add(state, count) ? "" : "东西已经太多，先卖掉或用掉一些再订购。";
}

// Looks at the keys the player sent, which the loop over the catalog in basket_preview passes
// over. The test for text comes first because the price lookup needs the key as a string. A count
// of 0 is allowed, and so is an empty dict; the total count is checked by the caller.
static bool is_order(const Value& counts) {
    return std::ranges::all_of(counts.dict(), [](const auto& line) {
        return line.key.is_text() && get_order_price(std::string(line.key.text())) > 0 &&
               line.value.is_whole(0, MOST_OF_A_KIND);
    });
}

// Goes through the catalog, not through the given counts, so the lines come in catalog order.
// `counts` in the quote holds just the kinds with more than 0 units. When order_basket feeds that
// dict in again, the same dict comes out, and the two quotes can be equal.
Dict basket_preview(const GameState& state, const Value& counts, const std::string& destination) {
    Dict ordered;
    List lines;
    Int count = 0, total = 0;
    for (const std::string& kind : catalog()) {
        const Int units = counts[kind].whole(), price = get_order_price(kind);
        if (units <= 0) continue;
        ordered.set(kind, units);
        lines.push(
            Dict{{"kind", kind}, {"count", units}, {"unit_price", price}, {"total", product(units, price)}});
        // The sums are made before the counts have been checked, so that a refused quote has its
        // totals too.
        count = sum(count, units);
        total = sum(total, product(units, price));
    }
    const Dict quote = quote_of_today(state, {{"counts", ordered},
                                              {"items", lines},
                                              {"count", count},
                                              {"cash", state.cash},
                                              {"due", state.day + 1},
                                              {"total", total},
                                              {"destination", destination}});
    if (!own(state)) return refused(quote, NO_PARK);
    if (!is_one_of(destination, {"warehouse", "home"})) return refused(quote, "请选择送到厂库或小卖部。");
    // Catches what the loop left out or took as it came: kinds without a price, negative counts
    // and more than 40 of a kind.
    if (!is_order(counts)) return refused(quote, "每类请选择0到40件目录内物资。");
    // The limit for the parcel as a whole. Three kinds of 40 pass is_order, but make 120 and are
    // refused here.
    if (count < 1 || count > MAX_PARCEL_ITEMS) return refused(quote, "一份订单请选择1到96件物资。");
    return refused(quote, order_error(state, count, total));
}

// The short form for a single kind. A price of 0 means that the kind can't be ordered.
Dict order_preview(const GameState& state, const std::string& kind, Int count) {
    const Int price = get_order_price(kind), total = product(price, count);
    const Dict quote = quote_of_today(state, {{"kind", kind},
                                              {"count", count},
                                              {"cash", state.cash},
                                              {"due", state.day + 1},
                                              {"total", total},
                                              {"items", List()}});
    if (!own(state)) return refused(quote, NO_PARK);
    if (price == 0 || count < 1 || count > MOST_OF_A_KIND) return refused(quote, "请选择1到40件可订购物资。");
    return refused(quote, order_error(state, count, total));
}

// An order gives back money, other parcels give back their goods, and the quote shows one or the
// other. An unknown id finds nothing: the loop has no deliveries, the description stays empty, and
// the refusal comes at the end.
Dict cancel_preview(const GameState& state, Int id) {
    const Value& parcel = FactoryParcels::find(state, id);
    const bool is_order = parcel["kind"] == "order";
    Int refund = 0, units = 0;
    List items;
    // Only what is still in the parcel counts, for the units as well as for the refund.
    for (const Value& delivery : parcel["deliveries"].list()) {
        const Value& item = state.item(delivery["uid"].whole());
        items.push(item);
        units += item["quantity"].whole();
        if (is_order) refund += FactoryParcels::refund_value(state, delivery);
    }
    const std::string description =
        is_order ? format_text("取消后退还%d现金，已送达的物资不会退款。", refund)
                 : format_text("取消后退回%d件物资；原库存放不下的保留在退回包裹中。", units);
    // The whole parcel is part of the quote, so a change in its deliveries makes an agreed
    // cancellation stale even if the refund is the same.
    const Dict quote = quote_of_today(state, {{"id", id},
                                              {"kind", parcel["kind"]},
                                              {"cash", state.cash},
                                              {"due", state.day + 1},
                                              {"refund", refund},
                                              {"return_count", is_order ? 0 : units},
                                              {"count", units},
                                              {"items", items},
                                              {"parcel", parcel},
                                              {"description", parcel.is_nothing() ? "" : description}});
    if (!own(state)) return refused(quote, NO_PARK);
    if (parcel.is_nothing()) return refused(quote, "包裹已收完或不存在，不能重复取消。");
    // A "return" parcel is itself the result of a cancellation and can't be cancelled again.
    return parcel["kind"] == "return" ? refused(quote, "该包裹已经取消，剩余物资正在退回。") : quote;
}

Dict upgrade_preview(const GameState& state) {
    // Indexed by the present level: from 1 to 2 costs 600, from 2 to 3 costs 1200. The clamp below
    // keeps the index between 1 and 3 whatever the record says.
    constexpr Int HIGHEST = 3, PRICES[] = {0, 600, 1200, 0};  // of the level after this one
    const Int level = std::clamp<Int>(data(state).get("level", 1), 1, HIGHEST), price = PRICES[level];
    // `size` is that of the next level, held at the highest one, so the quote can be made there
    // too before it is refused.
    const Dict quote = quote_of_today(state, {{"level", level},
                                              {"cash", state.cash},
                                              {"total", price},
                                              {"size", warehouse_size(std::min(level + 1, HIGHEST))}});
    if (level == HIGHEST) return refused(quote, "仓库已升到最高级。");
    return state.cash < price ? refused(quote, NO_CASH) : quote;
}

// Checks one move by itself and returns "" when it can be made. Duplicates within the list are
// left to dispatch_preview.
static std::string move_error(const GameState& state, const Value& move) {
    const Int uid = move["uid"].whole();
    const Value& item = state.item(uid);
    if (!move["uid"].is_whole() || item.is_nothing()) return "调度物资已变化。";
    const auto [to, inventory] = FactoryParcels::destination_of(move);
    if (!is_one_of(to, {"home", "warehouse"}) || !transferable(item)) return "设备、容器或留用物资不能调度。";
    const bool goes_home = to == "home";
    // The goods have to start on the opposite side: in the warehouse for a move home, within reach
    // of the shop for a move to the warehouse.
    if (goes_home ? item["inventory"] != WAREHOUSE : !StorageRules::shop_accessible(state, uid))
        return "请在厂库和店内库存之间调度。";
    // Cell and rotation may be left out, but if they are given they must have the right type.
    if (move.has("cell") && !move["cell"].is_cell()) return "调度落点无效。";
    if (move.has("rotated") && !move["rotated"].is_flag()) return "调度方向无效。";
    if (!goes_home) return inventory == WAREHOUSE ? "" : "送往厂库的落点无效。";
    // Which boxes come into question depends on the kind of thing, so the list is asked for anew
    // with each item.
    const std::vector<std::string> boxes = StorageRules::destinations(state, item["kind"]);
    return std::ranges::find(boxes, inventory) != boxes.end() ? "" : "请选择店铺或可用储物箱。";
}

// Sending is free, hence the total of 0. The items are collected before the checks, leaving out
// uids that no longer exist, so a refused quote can still show the rest.
Dict dispatch_preview(const GameState& state, const Value& moves) {
    Dict quote = quote_of_today(state, {{"moves", List(moves)}, {"due", state.day + 1}, {"total", 0}});
    List items;
    for (const Value& move : moves.list())
        if (const Value& item = state.item(move["uid"].whole()); !item.is_nothing()) items.push(item);
    quote.set("items", items);
    if (!own(state)) return refused(quote, NO_PARK);
    if (moves.empty() || moves.size() > MAX_PARCEL_ITEMS) return refused(quote, "请选择1到96件调度物资。");
    if (!has_room_for_parcel(state)) return refused(quote, FactoryParcels::TOO_MANY);
    std::set<Int> known;
    for (const Value& move : moves.list()) {
        // insert tells whether the uid is new. With uids 7 and 7 the second move is refused, and
        // with it the whole list, since one thing can't go to two places.
        const bool is_new = known.insert(move["uid"].whole()).second;
        const std::string error = is_new ? move_error(state, move) : "调度物资已变化。";
        if (!error.empty()) return refused(quote, error);
    }
    return quote;
}

// Actions

namespace {

// What he has agreed to is what it would be now.
std::string agreement_error(const Value& shown, const Value& now, const char* when_changed) {
    // Equality covers the figures as well as the error. An action that gets "" back may therefore
    // take amounts from the quote it was given, as they have just been worked out again.
    return shown == now ? now["error"].text() : when_changed;
}
// The same where he may also ask without having seen a quote.
std::string request_error(const Value& asked, const Value& now, const char* when_changed) {
    // The revision marks a quote. Without one, the fresh quote is compared with itself, and only
    // its own error can refuse.
    return agreement_error(asked.has("revision") ? asked : now, now, when_changed);
}

// Is called by apply before the check for a park, and doesn't raise the revision.
std::string purchase(GameState& state) {
    if (own(state)) return "已经有工厂产业园。";
    if (state.cash < PRICE) return "产业园、罐头厂和共享厂库需要6000现金。";
    state.cash -= PRICE;
    ensure(state);
    return "";
}

std::string compact(GameState& state, const Value&) {
    state.merge_stacks(WAREHOUSE);
    return "";
}

// Most factories start running at full capacity. A scrap station starts idle with a target of 0
// until set_target hires somebody.
std::string build(GameState& state, const Value& args) {
    const FactoryInfo factory = factory_info(state, args["id"]);
    const FactoryKind& kind = factory.kind;
    if (!kind.exists() || factory.owned) return "这个工厂已经拥有或不存在。";
    if (state.cash < kind.price) return format_text("现金不足，建设需要%d。", kind.price);
    state.cash -= kind.price;
    const bool works = !kind.is_scrap_station();
    Dict record{{"owned", true},   {"running", works},
                {"equipment", 1},  {"target", works ? kind.capacity : 0},
                {"last_count", 0}, {"last_day", 0}};
    // Drawn once and kept in the record. The range is the one that park_checks.cpp demands of a
    // saved seed.
    if (!works) record.set("salvage_seed", Outside::chance().whole(1, 1'000'000'000));
    edit_data(state)["factories"][kind.id] = record;
    return "";
}

// Scrap stations don't get past the agreement, because their preview always has an error.
std::string add_machine(GameState& state, const Value& quote) {
    const std::string& id = quote["id"];
    const std::string refusal =
        agreement_error(quote, equipment_preview(state, id), "设备报价已变化，请重新确认。");
    if (!refusal.empty()) return refusal;
    const FactoryInfo factory = factory_info(state, id);
    state.cash -= factory.equipment_price;
    const Edit record = edit_data(state)["factories"][id];
    record["equipment"] = factory.equipment + 1;
    // The target grows only if it stood at full capacity. With 10 a machine and two machines, a
    // target of 20 becomes 30, while a chosen target of 12 stays.
    if (factory.target == factory.capacity) record["target"] = factory.target + factory.kind.capacity;
    return "";
}

// The target also switches the factory: 0 stops it, more than 0 starts it, even if it had been
// stopped with toggle.
std::string set_target(GameState& state, const Value& args) {
    const FactoryInfo factory = factory_info(state, args["id"]);
    const Value& count = args["count"];
    if (!factory.owned || !count.is_whole(0, factory.capacity))
        return factory.kind.is_scrap_station() ? "雇佣人数应为0到3人。" : "生产数量超过设备日产量。";
    const Edit record = edit_data(state)["factories"][factory.kind.id];
    record["target"] = count;
    record["running"] = count.whole() > 0;
    return "";
}

std::string toggle(GameState& state, const Value& args) {
    const FactoryInfo factory = factory_info(state, args["id"]);
    if (!factory.owned) return NO_FACTORY;
    // Only the switch changes. The target is kept for when the factory runs again.
    edit_data(state)["factories"][factory.kind.id]["running"] = !factory.running;
    return "";
}

std::string set_auto_delivery(GameState& state, const Value& quote) {
    const std::string& id = quote["id"];
    // Has to come before flag() is read, and before the preview is made with it.
    if (!quote["enabled"].is_flag()) return "自动送店设置无效。";
    const bool enabled = quote["enabled"].flag();
    const std::string refusal =
        agreement_error(quote, auto_delivery_preview(state, id, enabled), "送货设置已变化，请重新确认。");
    if (refusal.empty()) edit_data(state)["factories"][id]["auto_home_delivery"] = enabled;
    return refusal;
}

// Cash, level and the size of the warehouse change together. inventory_error refuses a save in
// which the size doesn't fit the level.
std::string upgrade(GameState& state, const Value& args) {
    const Dict quote = upgrade_preview(state);
    const std::string refusal = request_error(args, quote, "扩容报价已变化，请重新确认。");
    if (!refusal.empty()) return refusal;
    state.cash -= quote["total"].whole();
    edit_data(state)["level"] += 1;
    state.inventories.edit(WAREHOUSE)["size"] = quote["size"];
    return "";
}

// Turns the single kind into a basket of one line, and sends it to the warehouse in every case.
std::string order(GameState& state, const Value& args) {
    const Dict quote = order_preview(state, args["kind"], args["count"].whole());
    const std::string refusal = request_error(args, quote, "订购报价已变化，请重新确认。");
    if (!refusal.empty()) return refusal;
    const Dict counts{{quote["kind"].text(), quote["count"]}};
    return FactoryParcels::order(state, counts, quote["total"].whole(), "warehouse");
}

std::string order_basket(GameState& state, const Value& quote) {
    // basket_preview goes through the counts as a dict, so the type is settled first. Unlike
    // order, this needs the quote that was shown.
    if (!quote["counts"].is_dict()) return "订购物品清单无效。";
    const std::string destination = quote.get("destination", "warehouse");
    const std::string refusal = agreement_error(quote, basket_preview(state, quote["counts"], destination),
                                                "订购清单或报价已变化，请重新确认。");
    if (!refusal.empty()) return refusal;
    return FactoryParcels::order(state, quote["counts"], quote["total"].whole(), destination);
}

std::string cancel(GameState& state, const Value& quote) {
    const Int id = quote["id"].whole();
    const std::string refusal =
        agreement_error(quote, cancel_preview(state, id), "包裹内容或退款已变化，请重新确认。");
    // The refund is the one just confirmed by the fresh preview.
    if (refusal.empty()) FactoryParcels::cancel(state, id, quote["refund"].whole());
    return refusal;
}

// Preview and dispatch get the same moves, so what was checked is what is sent.
std::string dispatch(GameState& state, const Value& args) {
    const std::string refusal =
        request_error(args, dispatch_preview(state, args["moves"]), "调度物资已变化，请重新确认。");
    return refusal.empty() ? FactoryParcels::dispatch(state, args["moves"]) : refusal;
}

std::string retry(GameState& state, const Value& args) {
    return FactoryParcels::deliver(state, args["id"].whole());
}

std::string fetch_old_stock(GameState& state, const Value&) {
    // Moving nothing counts as a refusal, and so leaves the revision and the open quotes as they
    // were.
    return migrate_stock(state) > 0 ? "" : "没有可转入的旧原料，或共享厂库没有空位；原料继续保留。";
}

// One signature for all, so that apply can call them alike; some leave the arguments unused.
struct Action {
    std::string_view name;
    std::string (*run)(GameState& state, const Value& args);
};
// Purchase is missing because it must work without a park. Two names lead to cancel.
constexpr Action ACTIONS[] = {{"compact", compact},
                              {"build", build},
                              {"equipment", add_machine},
                              {"target", set_target},
                              {"toggle", toggle},
                              {"auto_delivery", set_auto_delivery},
                              {"upgrade", upgrade},
                              {"order", order},
                              {"order_basket", order_basket},
                              {"cancel", cancel},
                              {"cancel_parcel", cancel},
                              {"dispatch", dispatch},
                              {"retry", retry},
                              {"migrate_stock", fetch_old_stock}};

}  // namespace

// The order matters: purchase is taken first, then a park is required, then the name is looked up.
// "" means done, other text is the reason for the refusal.
std::string apply(DayCycle& copy, const std::string& name, const Value& args) {
    GameState& state = copy.state;
    if (name == "purchase") return purchase(state);
    if (!own(state)) return NO_PARK;
    const auto action = std::ranges::find(ACTIONS, name, &Action::name);
    if (action == std::end(ACTIONS)) return "找不到这项工厂操作。";
    std::string refusal = action->run(state, args);
    // Makes earlier quotes stale, also those for other factories or parcels. A refused action
    // leaves them valid.
    if (refusal.empty()) edit_data(state)["revision"] += 1;
    return refusal;
}

}  // namespace IndustrialPark
