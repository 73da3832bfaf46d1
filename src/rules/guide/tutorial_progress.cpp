#include "rules/guide/tutorial_progress.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/livestock/livestock.h"

namespace TutorialProgress {

static constexpr Int VERSION = 2;

const Value& record_of(const GameState& state) { return state.inventories["shop"]["tutorial"]; }

Dict without_record(const Dict& inventories) {
    Dict others = inventories;
    if (others["shop"].has("tutorial")) others.edit("shop").erase("tutorial");
    return others;
}

static bool is_current(const Value& record) { return record["version"].whole() == VERSION; }

Int owner(const GameState& state) {
    for (const Value& item : state.contents("shop")) {
        if (Livestock::houses_animals(item["kind"])) return item["uid"].whole();
    }
    return 0;
}

Dict initial(const GameState& state, bool fresh) {
    return {
        {"version", VERSION}, {"course", "basic"},     {"active", true},           {"step_id", "open"},
        {"sales", 0},         {"owner", owner(state)}, {"started_day", state.day}, {"care_day", state.day},
        {"fresh", fresh}};
}

Dict migrated(const GameState& state) {
    const Dict old = record_of(state);
    if (old.empty() || is_current(old)) return old;

    // The first course counted ten steps.
    static constexpr std::string_view STEP_IDS[] = {"open",   "open",   "inspect", "offer", "bell",
                                                    "animal", "feeder", "water",   "rest",  "products"};
    const bool active = old["active"].flag();
    const Int step = old["step"].whole();
    const bool sold = old["sold"].flag() || step == 4;
    Dict record = initial(state, false);
    record.set("course", "legacy");
    record.set("active", active);
    record.set("step_id", active ? STEP_IDS[std::clamp<Int>(step, 0, 9)] : "done");
    record.set("sales", step >= 5 ? COURSE_SALES : Int{sold});
    record.set("care_day", old.get("care_day", state.day));
    // Lessons write into the record of a shop without a course too. What was learned there stays learned.
    for (std::string_view lesson : {"context_guides", "context_active", "han_fishing_seen"}) {
        if (old.has(lesson)) record.set(lesson, old[lesson]);
    }
    return record;
}

bool teaching(const GameState& state) {
    const Value& record = record_of(state);
    return is_current(record) && record["active"].flag() && record["fresh"].flag() &&
           record["sales"].whole() < COURSE_SALES;
}

void sale(GameState& state, Int amount, const std::string& customer) {
    if (!record_of(state)["active"].flag()) return;
    Edit record = state.inventories.edit("shop")["tutorial"];
    record["sold"] = true;
    if (!is_current(record)) return;

    const Int sales = record["sales"].whole();
    if (sales == 0) {
        record["first_customer"] = customer;
        record["bell"] = false;  // ringing for the next one only counts from here on
    }
    const bool buys_more = sales == 1 && record["first_customer"] == customer;
    if (!buys_more) record["sales"] = std::min(sales + 1, COURSE_SALES);
    record["last_income"] = amount;
}

void transferred(GameState& state, const std::string& source, const std::string& destination, Int quantity) {
    const Value record = record_of(state), from = state.inventories[source];
    if (!record["active"].flag() || !is_current(record) || quantity <= 0) return;

    const std::string to = state.inventory_kind(destination);
    const bool displayed = source != destination && to == "showcase" && record["step_id"] == "display";
    const bool collected = is_one_of(from["kind"], {"egg_bin", "manure_bin"}) &&
                           from["owner"] == record["owner"] && is_one_of(to, {"shop", "crate", "bag"});
    if (displayed) state.inventories.edit("shop")["tutorial"]["displayed"] = true;
    if (collected) state.inventories.edit("shop")["tutorial"]["collected"] = true;
}

}  // namespace TutorialProgress
