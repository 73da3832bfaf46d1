#include "rules/guide/new_player_course.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/facilities/tool_actions.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/trading.h"

using TutorialProgress::record_of;

namespace NewPlayerCourse {

static bool is_basic(const Value& record) { return record["course"] == "basic"; }

std::string step_of(const Value& record) { return record.get("step_id", "done"); }

std::string title_of(const Value& record) {
    const std::string step = step_of(record);
    if (is_basic(record) && is_one_of(step, {"close", "rest"})) return "打烊与休息";
    if (is_one_of(step, {"sign", "display"})) return "招牌招揽客人";
    if (is_one_of(step, {"bell", "second"})) return "自己再做一单";
    if (is_one_of(step, {"open", "inspect", "offer", "confirm"})) return "开张第一单";
    return CARE;
}

// The herd

Int animals(const GameState& state) {
    const Int home = record_of(state)["owner"].whole();
    const Value& item = state.item(home);
    return item["inventory"] == "shop" && Livestock::houses_animals(item["kind"]) ? home : 0;
}

std::string product_bin(const Value& home) { return home["kind"] == "coop" ? "egg_bin" : "manure_bin"; }

bool food_ready(const DayCycle& cycle) {
    const Int home = animals(cycle.state);
    const Husbandry& husbandry = cycle.husbandry;
    if (home == 0) return false;
    return cycle.state.individual_items ? husbandry.stored_kcal(home) >= husbandry.feed_kcal_requirement(home)
                                        : husbandry.stored_feed(home) >= husbandry.feed_requirement(home);
}

// Steps

static std::string after_selling(const DayCycle& cycle, const std::string& step) {
    const Value& record = record_of(cycle.state);
    const Trading& trading = cycle.trading;
    const bool lies_out = !trading.laid_out().empty();
    if (record["sales"].whole() == 1 && step != "bell" && step != "second") return "bell";
    if (step == "open" && cycle.phase == "open") return "inspect";
    if (step == "inspect" && record["inspect"].flag()) return "offer";
    if (step == "offer" && lies_out) return "confirm";
    if (step == "confirm" && !lies_out) return "offer";
    const bool sees_another =
        record.has("first_customer") && record["first_customer"] != trading.customer_id();
    if (step == "bell" && (record["bell"].flag() || sees_another)) return "second";
    return step;
}

static std::string after_feeding(const DayCycle& cycle, const std::string& step) {
    const Int home = animals(cycle.state);
    if (home == 0) return step;
    if (food_ready(cycle)) return "close";
    const bool is_loaded = ToolActions::pending_kcal(cycle.state, home) > 0;
    if (step == "feeder" && record_of(cycle.state)["feeder"].flag()) return "load_feed";
    if (step == "load_feed" && is_loaded) return "feed";
    if (step == "feed" && !is_loaded) return "load_feed";
    return step;
}

static std::string after_closing(const DayCycle& cycle, const std::string& step) {
    const Value& record = record_of(cycle.state);
    const bool is_open = cycle.phase == "open", is_over = cycle.state.day > record["care_day"].whole();
    if (is_basic(record)) {
        if (cycle.state.day > record["started_day"].whole()) return "done";
        return is_open ? "close" : "rest";
    }
    if (is_over) return "products";
    if (!food_ready(cycle)) return "feeder";
    return is_open ? step : "rest";
}

static std::string after_showing(const DayCycle& cycle, const std::string& step) {
    const Value& record = record_of(cycle.state);
    if (step == "sign") return record["sign"].flag() ? "display" : step;
    if (!record["displayed"].flag() || SignAttraction::goods(cycle.state).empty()) return step;
    return record["owner"].whole() != 0 ? "animal" : "done";
}

std::string next_step(const DayCycle& cycle) {
    const Value& record = record_of(cycle.state);
    const std::string step = step_of(record);
    if (is_one_of(step, {"open", "inspect", "offer", "confirm", "bell", "second"})) {
        if (record["sales"].whole() < TutorialProgress::COURSE_SALES) return after_selling(cycle, step);
        return is_basic(record) ? "close" : "sign";
    }
    if (is_one_of(step, {"sign", "display"})) return after_showing(cycle, step);
    if (is_one_of(step, {"animal", "manage"}) && record["manage"].flag()) return "feeder";
    if (step == "animal" && record["animal"].flag()) return "manage";
    if (is_one_of(step, {"feeder", "load_feed", "feed"})) return after_feeding(cycle, step);
    if (step == "water") return "close";  // animals need none; the first course taught it
    if (is_one_of(step, {"close", "rest"})) return after_closing(cycle, step);
    if (is_one_of(step, {"products", "collect"})) {
        if (record["collected"].flag()) return "done";
        if (record["products"].flag()) return "collect";
    }
    return step;
}

// Things

Int display_item(const GameState& state) {
    const std::vector<Int> goods = TutorialProgress::candidates(state);
    const auto fits = std::ranges::find_if(goods, [&](Int uid) {
        const Value& item = state.item(uid);
        return state.inventory_kind(item["inventory"]) != "showcase" &&
               state.first_space(item["kind"], "promotion") != GameState::NO_CELL;
    });
    return fits == goods.end() ? 0 : *fits;
}

Int supply_item(const GameState& state) {
    Int other = 0;
    for (const Int uid : state.uids()) {
        const Value& item = state.item(uid);
        if (StorageRules::is_kept(item) ||
            !is_one_of(state.inventory_kind(item["inventory"]), {"shop", "crate", "bag"}))
            continue;
        if (item["kind"] == "feed") return uid;
        if (FoodNutrition::feedable(item["kind"])) other = uid;
    }
    return other;
}

// Records

Dict at_step(const GameState& state, const std::string& step) {
    Dict record = record_of(state);
    record.set("step_id", step);
    if (step == "animal") record.set("care_day", state.day);
    if (step == "done") record.set("active", false);
    return record;
}

// What the lessons remember isn't the course's to forget.
Dict begun_again(const GameState& state) {
    Dict record = TutorialProgress::initial(state, false);
    for (const std::string_view kept : {"context_guides", "context_active", "han_fishing_seen"})
        if (record_of(state).has(kept)) record.set(kept, record_of(state)[kept]);
    return record;
}

Dict with_animals(const GameState& state) {
    Dict record = begun_again(state);
    record.set("course", "animal");
    record.set("sales", TutorialProgress::COURSE_SALES);
    record.set("step_id", "animal");
    return record;
}

Dict with_other_animals(const GameState& state, Int home) {
    Dict record = at_step(state, "animal");
    record.set("owner", home);
    for (const std::string_view event :
         {"animal", "manage", "feeder", "feed", "water", "products", "collected"})
        record.erase(event);
    return record;
}

}  // namespace NewPlayerCourse
