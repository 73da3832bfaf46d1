// What the player asks the older factory for, and what he gives its employee.
#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/industry/factory_meat.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/remote_factory.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"

namespace RemoteFactory {

namespace {

// Carries out what the player asks for. apply looks the action up by name, and each one returns an
// empty text for success or the reason for its refusal. order pays and either queues the batch or
// puts the player's meat on hold; hand_over cuts that meat into parts and sends it off; cancel
// gives back money and meat; collect and collect_meat bring things into the shop. All share the
// factory's record and its counter of ids, and the hold on an item is what ties it to its batch.
constexpr Int PRICE = 6000;
constexpr const char* CANS = "luncheon_meat";

// Runs before apply asks for a factory and leaves by its own way, so neither the revision nor the
// employee's day is touched afterwards. That is why staff_day is set right here when the shop is
// open.
std::string purchase(DayCycle& copy) {
    GameState& state = copy.state;
    if (own(state)) return "已经有工厂了。";
    if (state.cash < PRICE) return "远程厂区、罐头线与人员接入需要6000现金。";
    state.cash -= PRICE;
    state.inventories.edit("shop")["factory"] = Dict{{"version", 1},
                                                     {"revision", 0},
                                                     {"next_id", 1},
                                                     {"orders", List()},
                                                     {"raw", List()},
                                                     {"stock", List()},
                                                     {"history", List()},
                                                     {"builds", Dict()},
                                                     {"pig_day", 0},
                                                     {"pig_used", 0},
                                                     {"staff_day", copy.phase == "open" ? state.day : 0}};
    IndustrialPark::ensure(state);  // it grows around every such factory
    return "";
}

// Batches and shipments draw from the same counter, so no id is used twice between them. The
// checks want every id to be below next_id.
Int new_id(GameState& state) {
    const Int id = data(state)["next_id"].whole();
    edit_data(state)["next_id"] = id + 1;
    return id;
}

// Makes a part of a single piece. The weight stands in mass, unit_mass and the properties alike,
// and a saved part whose mass and unit_mass differ is refused.
Dict part_of(const std::string& kind, Dict properties, Int grams) {
    properties.set("mass_g", grams);
    return {{"kind", kind}, {"props", properties}, {"mass", grams}, {"unit_mass", grams}, {"quantity", 1}};
}

// Both marks go together, as order sets them together.
void release(Edit meat) {
    meat["state"].erase("factory_hold");
    meat["state"].erase("locked");
}

// So many grams of the player's meat, cut up for the factory. None when the rest of a piece finds no room.
List extract(GameState& state, Int uid, Int grams) {
    release(state.edit_item(uid));
    // Kept by value and read after the release: take_meat changes the stack, while the parts below
    // still need its kind and properties, without the hold.
    const Value meat = state.item(uid);
    const Int mass = Livestock::mass(meat);
    if (!take_meat(state, uid, grams)) return {};
    List parts;
    // Cuts piece by piece and makes the last one smaller: 250g from pieces of 100g become parts of
    // 100, 100 and 50.
    for (Int piece = 0; grams > 0; ++piece, grams -= mass)
        parts.push(
            part_of(meat["kind"], StackTradeCredit::properties_for(meat, 1, piece), std::min(grams, mass)));
    return parts;
}

// Takes from the front of the stock and splits the part at which the need ends. From parts of 200g
// and 300g, 350g use the first and 150g of the second, and 150g stay. It doesn't report a
// shortage, so the caller must not ask for more than there is.
List use_stock(GameState& state, Int grams) {
    List used, stays;
    for (const Value& part : data(state)["stock"].list()) {
        const Int mass = part["mass"].whole(), taken = std::min(grams, mass);
        grams -= taken;
        if (taken > 0) used.push(part_of(part["kind"], part["props"], taken));
        // A split part leaves just one remainder, so the stock never grows in number here.
        if (taken < mass) stays.push(taken > 0 ? part_of(part["kind"], part["props"], mass - taken) : part);
    }
    edit_data(state)["stock"] = stays;
    return used;
}

void send(GameState& state, const List& parts, bool home) {
    Dict shipment{{"id", new_id(state)}, {"due", state.day + 1}, {"parts", parts}};
    // The mark decides where the meat ends up: without it receive_meat puts it into stock, with it
    // the player has to collect it.
    if (home) shipment.set("return_home", true);
    edit_data(state)["raw"].push(shipment);
}

// The batch of that id, if it is in such a state; -1: there is none.
Int place_of(const GameState& state, const Value& args, std::initializer_list<std::string_view> states = {}) {
    // With no states given, any state will do. The position holds only until a batch is removed
    // from the list.
    const auto& orders = data(state)["orders"].list();
    const auto found = std::ranges::find_if(orders, [&](const Value& batch) {
        return batch["id"] == args["id"] && (states.size() == 0 || is_one_of(batch["status"], states));
    });
    return found == orders.end() ? -1 : found - orders.begin();
}

std::string order(DayCycle& copy, const Value& quote) {
    GameState& state = copy.state;
    // Works the quote out afresh from the state as it is now. The phase counts too, as it can
    // shift the start when meat comes from home.
    const Dict now = preview(state, quote["count"].whole(), quote["home"].flag(), copy.phase);
    if (now != quote) return "材料或报价已经变化，请重新确认。";
    // A quote with an error can match its copy perfectly, so equality alone doesn't allow the
    // order.
    if (now["error"] != "") return now["error"];

    const Int id = new_id(state), farmed = now["industry"].whole();
    const List stock = use_stock(state, now["stock"].whole());
    for (const Value& part : now["parts"].list()) {
        // The whole stack is held and locked even if the batch needs only some of it: for 100g out
        // of 500g all 500g are blocked until the meat is handed over or the order is cancelled.
        const Edit meat = state.edit_item(part["uid"].whole());
        meat["state"]["factory_hold"] = id;
        meat["state"]["locked"] = true;
    }
    state.cash -= now["total"].whole();
    const Edit record = edit_data(state);
    if (farmed > 0) {
        // Adds to today's use, or begins anew when the last use was on another day. pig_day must
        // be read here before the next line overwrites it.
        record["pig_used"] = farmed + (record["pig_day"] == state.day ? record["pig_used"].whole() : 0);
        record["pig_day"] = state.day;
    }
    const Dict bill{{"meat", now["meat_cost"]},
                    {"pack", now["pack_cost"]},
                    {"labor", now["labor"]},
                    {"delivery", now["delivery"]}};
    // A batch without meat from home is queued at once. materials and stock_parts begin alike, but
    // only materials grows when the player's meat comes in; stock_parts remains as the list of
    // what a cancelled batch returns to the stock.
    record["orders"].push(Dict{{"id", id},
                               {"count", now["count"]},
                               {"paid", now["total"]},
                               {"day", state.day},
                               {"status", now["parts"].empty() ? "queued" : "waiting"},
                               {"home_g", now["home_g"]},
                               {"stock_g", now["stock"]},
                               {"buy_g", now["buy_g"]},
                               {"parts", now["parts"]},
                               {"materials", stock},
                               {"stock_parts", stock},
                               {"home_parts", List()},
                               {"bill", bill},
                               {"industry", farmed},
                               {"industry_day", state.day},
                               {"start", now["start"]},
                               {"due", now["due"]},
                               {"left", now["count"]},
                               {"raw_due", 0}});
    // A queued batch may begin on the day it was ordered if the line has room, and from then on it
    // can't be cancelled.
    start_ready(state);
    return "";
}

std::string hand_over(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    if (copy.phase != "open" || data(state)["staff_day"] != state.day)
        return "请开始营业，再把原料交给来访员工。";
    const Int place = place_of(state, args, {"waiting"});
    if (place < 0) return "本批已经交付或不存在。";
    const Edit batch = edit_data(state)["orders"][place];
    // Each reservation names a stack and the grams promised from it. The hold is compared once
    // more before cutting, so that meat promised to another batch isn't taken.
    const Value reservations = batch["parts"];
    List given;
    for (const Value& reserved : reservations.list()) {
        const Int uid = reserved["uid"].whole();
        if (state.item(uid)["state"]["factory_hold"] != args["id"]) return "预留原料已变化。";
        const List parts = extract(state, uid, reserved["mass"].whole());
        if (parts.empty()) return "余料放不下，请先整理原箱子。";
        for (const Value& part : parts.list()) given.push(part);
    }
    // The meat is noted twice: in materials as what goes into the cans, and in home_parts so that
    // a cancellation knows what belongs to the player.
    for (const Value& part : given.list()) batch["materials"].push(part);
    batch["home_parts"] = given;
    batch["status"] = "transit";
    batch["raw_due"] = state.day + 1;
    // The line can't begin before the meat is there tomorrow, but a start further off is kept.
    batch["start"] = std::max(batch["start"].whole(), state.day + 1);
    batch["due"] = batch["start"].whole() + DAYS_TO_SHOP;
    return "";
}

std::string send_meat(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    if (copy.phase != "open") return "请开始营业后联系员工托运。";
    const Int uid = args["uid"].whole();
    // The uid comes with the request, so it has to be among the same stacks that a quote may draw
    // on.
    const std::vector<Int> sources = home_sources(state);
    if (std::ranges::find(sources, uid) == sources.end()) return "请选择未留用的店内/储物箱肉料。";
    const Value meat = state.item(uid);
    // The whole stack goes, and since the mark for home is missing it ends up in the factory's
    // stock.
    send(state, extract(state, uid, grams_of(meat)), false);
    return "";
}

// The factory's meat goes back into its stock, and what that can't take travels there once more.
void return_to_stock(GameState& state, const Value& parts) {
    List stock = data(state)["stock"], left;
    // Parts beyond MOST_PARTS go out as a new shipment that is due tomorrow, and receive_meat
    // takes them in as room appears.
    for (const Value& part : parts.list()) (stock.size() < MOST_PARTS ? stock : left).push(part);
    edit_data(state)["stock"] = stock;
    if (!left.empty()) send(state, left, false);
}

std::string cancel(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    const Int place = place_of(state, args);
    if (place < 0) return "本批已处理。";
    // Kept by value, as the record is edited several times before the batch is finally removed.
    const Value batch = data(state)["orders"][place];
    if (!can_cancel(batch)) return "已经开工，不能取消。";
    for (const Value& reserved : batch["parts"].list()) {
        const Int uid = reserved["uid"].whole();
        // Only a hold by this very batch is lifted, so a stack that is now held for another one
        // keeps its marks.
        if (state.item(uid)["state"]["factory_hold"] == batch["id"]) release(state.edit_item(uid));
    }
    // Each source gets back its own: the factory's meat returns to stock, and the player's meat
    // travels back and can be collected from tomorrow.
    return_to_stock(state, batch["stock_parts"]);
    if (!batch["home_parts"].empty()) send(state, batch["home_parts"], true);
    const Edit record = edit_data(state);
    // The share of the pigs is given back only if the counter still stands for the day of the
    // order. A batch from day 5 must not lower what was used on day 6.
    if (batch["industry_day"] == record["pig_day"])
        record["pig_used"] = std::max<Int>(0, record["pig_used"].whole() - batch["industry"].whole());
    state.cash += batch["paid"].whole();
    record["orders"].erase(place);
    return "";
}

void write_history(GameState& state, const Value& batch) {
    List history = data(state)["history"];
    history.push(Dict{{"id", batch["id"]},
                      {"count", batch["count"]},
                      {"paid", batch["paid"]},
                      {"home_g", batch["home_g"]},
                      {"received", state.day}});
    while (history.size() > MOST_HISTORY) history.erase(0);
    edit_data(state)["history"] = history;
}

std::string collect(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    const std::string inventory = args.get("inventory", "shop");
    const std::vector<std::string> boxes = StorageRules::destinations(state, CANS);
    if (std::ranges::find(boxes, inventory) == boxes.end()) return "请选择店内储物箱或店铺空地。";
    const Int place = place_of(state, args, {"arrived"});
    const Int waiting = data(state)["orders"][place]["left"].whole();
    // Cans go in one at a time until one finds no room. If 7 of 10 fit, left becomes 3 and the
    // batch stays "arrived" for another visit.
    Int left = waiting;
    while (left > 0 && state.add_item(CANS, inventory, state.first_space(CANS, inventory)) > 0) --left;
    if (left == waiting) return "当前放不下，成品继续保留在待收单。";
    edit_data(state)["orders"][place]["left"] = left;
    if (left > 0) return "";
    // The entry is written only when the last can is out, and before the batch is erased, because
    // it is read from there.
    write_history(state, data(state)["orders"][place]);
    edit_data(state)["orders"].erase(place);
    return "";
}

std::string collect_meat(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    const auto& raw = data(state)["raw"].list();
    const auto found = std::ranges::find_if(raw, [&](const Value& shipment) {
        return shipment["id"] == args["id"] && shipment["return_home"].flag() &&
               shipment["due"].whole() <= state.day;
    });
    if (found == raw.end()) return "还没有可以领取的返还原料。";
    const Int place = found - raw.begin();
    // Kept by value, since unpacking changes the state that the shipment is read from.
    const Value parts = (*found)["parts"];
    for (const Value& part : parts.list())
        if (!unpack_meat(state, part, "shop")) return "原料暂时放不下，整理空位后再收。";
    edit_data(state)["raw"].erase(place);
    return "";
}

std::string develop(DayCycle& copy, const Value& args) {
    GameState& state = copy.state;
    const auto build = std::ranges::find(BUILDS, args["id"].text(), &Build::id);
    // Each build can be bought once; having its key in the record is enough, even while it isn't
    // in use yet.
    if (build == std::end(BUILDS) || data(state)["builds"].has(build->id)) return "设备已经安排或不存在。";
    if (state.cash < build->price) return format_text("现金不足，这项发展需要%d。", build->price);
    state.cash -= build->price;
    edit_data(state)["builds"][build->id] = state.day + build->days;
    return "";
}

struct Action {
    std::string_view name;
    std::string (*run)(DayCycle& copy, const Value& args);
};
// "purchase" is missing here because it is the one action that must work without a factory.
constexpr Action ACTIONS[] = {{"order", order},   {"handover", hand_over}, {"send_raw", send_meat},
                              {"cancel", cancel}, {"collect", collect},    {"collect_raw", collect_meat},
                              {"build", develop}};

// Each stack gives what it can. One that isn't needed is free again.
void keep_promise(GameState& state, Edit batch) {
    // Spreads the promised grams anew over all stacks that carry the batch's hold. With 500g
    // promised and stacks of 300, 300 and 100g, the first gives 300, the second 200, and the third
    // is released. This needs the hold to be on the parted stacks as well.
    Int missing = batch["home_g"].whole();
    List parts;
    for (const Int uid : state.uids()) {
        if (state.item(uid)["state"]["factory_hold"] != batch["id"]) continue;
        const Int grams = std::min(missing, grams_of(state.item(uid)));
        missing -= grams;
        if (grams > 0)
            parts.push(Dict{{"uid", uid}, {"mass", grams}});
        else
            release(state.edit_item(uid));
    }
    batch["parts"] = parts;
}

}  // namespace

bool can_cancel(const Value& batch) { return is_one_of(batch["status"], {"waiting", "transit", "queued"}); }

void keep_promises(GameState& state) {
    const Value orders = data(state)["orders"];
    for (Int place = 0; place < orders.size(); ++place) {
        const Value& batch = orders[place];
        // A reservation larger than its stack shows that the stack was parted or used.
        const bool was_parted = std::ranges::any_of(batch["parts"].list(), [&](const Value& reserved) {
            return reserved["mass"].whole() > grams_of(state.item(reserved["uid"].whole()));
        });
        // The state has to be checked because parts still names the old stacks after the handover,
        // when they may be gone or smaller.
        if (batch["status"] == "waiting" && was_parted)
            keep_promise(state, edit_data(state)["orders"][place]);
    }
}

std::string apply(DayCycle& copy, const std::string& name, const Value& args) {
    if (name == "purchase") return purchase(copy);
    if (!own(copy.state)) return "还没有远程工厂。";
    const auto action = std::ranges::find(ACTIONS, name, &Action::name);
    if (action == std::end(ACTIONS)) return "找不到这项工厂操作。";
    std::string refusal = action->run(copy, args);
    if (!refusal.empty()) return refusal;
    // Only a success raises the revision, and with it every quote made before goes stale.
    edit_data(copy.state)["revision"] += 1;
    if (copy.phase == "open") staff_today(copy.state);  // whoever has something for the employee needn't wait
    return "";
}

}  // namespace RemoteFactory
