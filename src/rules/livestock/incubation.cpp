/*
 * Hatches fertilized eggs in an incubator and moves the chicks to a coop. Starting and collecting
 * each have a preview, which returns a quote of the facts it rests on, and a commit, which builds
 * the quote again and goes ahead only if it equals the one handed in. start() stores the batch
 * under "incubation" in the device's state; collecting reads it there and erases it once the last
 * chick is placed. Chicks are drawn from hashed seeds, so asking again about the same egg or batch
 * gives the same chick.
 */
#include "rules/livestock/incubation.h"

#include <algorithm>

#include "base/text.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/menu/release_features.h"
#include "rules/shop/shop_quick_actions.h"

namespace Incubation {

// Chicks

static Dict roll_chick(Int seed) {
    // One generator serves both draws, sex first because the traits depend on it. Changing the
    // order or adding a draw between them would turn existing seeds into different chicks.
    Random random(seed);
    const std::string sex = random.real() < 0.5 ? "female" : "male";
    return {{"sex", sex}, {"traits", ChickenTraits::random_traits(random, sex)}};
}

// Eggs of one stack are told apart by how many there are when one is taken.
Dict egg_chick(const Value& egg) {
    const Value& state = egg["state"];
    // An egg without a "hatch_seed" gets one derived from its uid and the day it was laid, with
    // day 1 if that is not recorded, so its chick is repeatable too.
    const Int seed = state.get("hatch_seed",
                               text_hash(format_text("old-egg:%d:%d", egg["uid"], state.get("born_day", 1))));
    // In a stack of 3 the text hashed is "seed:3", and for the next egg "seed:2", so eggs sharing
    // one seed can still differ.
    return roll_chick(text_hash(format_text("%d:%d", seed, egg["quantity"])));
}

Dict chick_for_batch(Int incubator, const Value& record, Int index) {
    // A record that stores its chick ignores `index`. Older ones do not, and there the index is
    // what tells the chicks of one batch apart.
    if (record.has("chick")) return record["chick"];
    return roll_chick(text_hash(format_text("legacy-hatch:%d:%d:%d", incubator, record["started"], index)));
}

static bool valid_chick(const Value& chick) {
    const Value &sex = chick["sex"], &traits = chick["traits"];
    // Exactly these two keys are allowed. Age, health and the like are added to a copy in
    // settle_chicks(), so they must not be written back into the record.
    if (chick.size() != 2 || (sex != "female" && sex != "male") || !ChickenTraits::valid(traits))
        return false;
    return std::ranges::all_of(
        traits.list(), [&](const Value& id) { return ChickenTraits::data().allowed_for_sex(id, sex); });
}

std::string item_error(const Value& item, Int day) {
    const Value &state = item["state"], &record = state["incubation"];
    const bool is_egg = item["kind"] == "egg";
    // Both egg marks are refused on any other kind of item, as well as when their type is wrong.
    if (state.has("fertilized") && !(is_egg && state["fertilized"].is_flag())) return "受精蛋标记无效。";
    if (state.has("hatch_seed") && !(is_egg && state["hatch_seed"].is_whole())) return "受精蛋记录无效。";
    if (!state.has("incubation")) return "";
    if (item["kind"] != "incubator" || !record.is_dict()) return "孵化记录无效。";
    // Types are settled first, so that the date and count checks below work on real whole numbers.
    for (const KeyView key : {KeyView("started"), KeyView("ready"), KeyView("total"), KeyView("left")}) {
        if (!record[key].is_whole()) return "孵化数值无效。";
    }

    // A record with no version is an old one and must hold exactly the four numbers above. Any
    // version other than 2 is judged by the same rule, and fails it because the version itself is
    // a fifth key.
    const bool is_old = record.get("version", 1) != 2;
    if (is_old && record.size() != 4) return "孵化记录无效。";
    if (!is_old && (record.size() != 6 || !valid_chick(record["chick"]))) return "雏鸡记录无效。";
    // Old batches keep their own terms: 3 nights and up to 4 eggs.
    const Int nights = is_old ? 3 : NIGHTS, most = is_old ? 4 : MAX_EGGS;
    const Int started = record["started"].whole();
    // An old batch begun on day 5 must be ready on day 8, and none may begin in the future. "left"
    // cannot be 0, because an emptied batch has its record erased instead.
    const bool sound = started >= 1 && started <= day && record["ready"] == started + nights &&
                       record["total"].is_whole(1, most) &&
                       record["left"].is_whole(1, record["total"].whole());
    return sound ? "" : "孵化日期或数量无效。";
}

// Eggs

static bool in_reach(const GameState& state, const Value& egg, const Value& incubator) {
    const Int uid = egg["uid"].whole();
    // Eggs that are set aside are out wherever they lie, so this is asked before any place is
    // considered.
    if (ShopQuickActions::is_protected(egg) || egg["state"].has("factory_hold") ||
        egg["state"]["unload_keep"].whole() > 0)
        return false;
    // An egg already lying inside this incubator qualifies without the shop access test; eggs in
    // an "egg_bin" have a test of their own below.
    if (egg["inventory"] == incubator["inner"] || StorageRules::shop_accessible(state, uid)) return true;
    return state.inventory_kind(egg["inventory"]) == "egg_bin" &&
           ShopQuickActions::accessible(state, uid, false);
}

// Shared by candidates() and start_refusal(), so an egg offered in the list is judged by the same
// rule when it is chosen.
static bool eligible(const GameState& state, const Value& egg, const Value& incubator) {
    return egg["kind"] == "egg" && egg["state"]["fertilized"].flag() && FoodQuality::usable(egg) &&
           in_reach(state, egg, incubator);
}

std::vector<Value> candidates(const GameState& state, Int incubator) {
    const Value& device = state.item(incubator);
    std::vector<Value> eggs;
    if (device.is_nothing()) return eggs;
    for (const auto& [uid, item] : state.items().dict()) {
        if (eligible(state, item, device)) eggs.push_back(item);
    }
    // Sorting by uid gives the list an order that does not depend on how the items are stored.
    std::ranges::sort(eggs, {}, [](const Value& egg) { return egg["uid"].whole(); });
    return eggs;
}

// Steps

static bool stands_ready(const Value& item, const char* kind) {
    return item["kind"] == kind && item["inventory"] == "shop" && !ShopQuickActions::is_protected(item);
}

static std::string start_refusal(const GameState& state, const Value& device, const Value& egg) {
    if (!ReleaseFeatures::INCUBATION) return "孵蛋装置已停用。";
    if (!stands_ready(device, "incubator")) return "请选择店内未留用的孵蛋器。";
    // A finished batch blocks the device as well, until its last chick has been collected.
    if (device["state"].has("incubation")) return "这批还在孵化或等待领取，请先安置雏鸡。";
    if (egg.is_nothing()) return "请先选择一枚受精蛋。普通鸡蛋不能孵化。";
    return eligible(state, egg, device) ? "" : "请选择店内未留用、未变质的受精蛋。";
}

// The quote holds the complete device and egg, not just their uids, so any change to either before
// the player confirms makes start() refuse. On a refusal the egg list is empty and the count 0.
Dict start_preview(const GameState& state, Int incubator, Int egg) {
    const Value &device = state.item(incubator), &chosen = state.item(egg);
    const std::string refusal = start_refusal(state, device, chosen);
    const bool possible = refusal.empty();
    return {{"uid", incubator},
            {"egg_uid", egg},
            {"day", state.day},
            {"device", Dict(device)},
            {"eggs", possible ? List{Dict{{"item", chosen}, {"amount", 1}}} : List()},
            {"count", possible ? 1 : 0},
            {"ready", state.day + NIGHTS},
            {"error", refusal}};
}

ActionReport start(GameState& state, const Value& expected) {
    const Int incubator = expected["uid"].whole(), egg = expected["egg_uid"].whole();
    const Dict quote = start_preview(state, incubator, egg);
    if (std::string refusal = quote["error"]; !refusal.empty()) return {refusal};
    if (quote != expected) return {"受精蛋或孵化状态已变化，请重新确认。"};
    const Dict chick = egg_chick(state.item(egg));  // before the stack is one smaller
    ShopQuickActions::take(state, egg, 1);
    // The chick is fixed here because the egg it came from has left its stack. These six keys are
    // what item_error() expects of version 2; adding one means changing its size check.
    state.edit_item(incubator)["state"]["incubation"] =
        Dict{{"version", 2}, {"started", state.day}, {"ready", quote["ready"]}, {"total", 1},
             {"left", 1},    {"chick", chick}};
    state.changed();
    return {"", "已放入一枚受精蛋，无需燃料，睡一晚即可领取雏鸡。"};
}

static std::string collect_refusal(const GameState& state, const Value& device, const Value& coop) {
    const Value& record = device["state"]["incubation"];
    if (!stands_ready(device, "incubator") || record.is_nothing()) return "没有可领取的雏鸡。";
    // Checked before "ready" is used, so a damaged record is not reported as a waiting time.
    if (!item_error(device, state.day).empty()) return "孵化记录无效，请重新读取存档。";
    // A batch ready on day 6 asks for 1 more night on day 5 and can be collected from day 6 on.
    if (const Int nights = record["ready"].whole() - state.day; nights > 0)
        return format_text("还需等待%d晚。", nights);
    return stands_ready(coop, "coop") ? "" : "请选择店内未留用的鸡舍。";
}

// As many as there is room for. Returns how many.
static Int settle_chicks(GameState& state, Int incubator, const std::string& coop) {
    // A copy, not a reference, since adding chicks changes the state while the loop still reads
    // the record.
    const Value record = state.item(incubator)["state"]["incubation"];
    // With 4 in total and 3 left, the numbering resumes at 1, so a batch collected in parts goes
    // on with the chicks not yet handed out.
    const Int left = record["left"].whole(), first = record["total"].whole() - left;
    Int placed = 0;
    for (; placed < left; ++placed) {
        Dict chick = chick_for_batch(incubator, record, first + placed);
        for (const KeyView key : {KeyView("age"), KeyView("growth"), KeyView("life_age")}) chick.set(key, 0);
        chick.set("health", 100);
        // The day the batch was ready, not the day of collection, even though age starts at 0 when
        // the chick is placed.
        chick.set("hatched_on", record["ready"]);
        const Cell cell = state.first_space("chicken", coop, false, 0, chick);
        // A full coop ends the loop without an error; the chicks not placed stay in the record.
        if (cell == GameState::NO_CELL || state.add_item("chicken", coop, cell, 1, chick) == 0) break;
    }
    Edit device = state.edit_item(incubator)["state"];
    // Erasing the record frees the incubator for start(). Otherwise only "left" shrinks, and
    // "total" stays as it is because the numbering above relies on it.
    if (placed == left)
        device.erase("incubation");
    else
        device["incubation"]["left"] = left - placed;
    return placed;
}

namespace {

// The answer for the player together with the state that would result, both from one run.
struct Collecting {
    Dict quote;
    GameState after;
};

}  // namespace

static Collecting try_collecting(const GameState& state, Int incubator, Int coop) {
    const Value& device = state.item(incubator);
    // Works on a copy of the whole game, so a preview can really place chicks to learn how many
    // fit.
    Collecting tried{{}, state};
    std::string refusal = collect_refusal(state, device, state.item(coop));
    Int placed = 0;
    if (refusal.empty()) {
        placed = settle_chicks(tried.after, incubator, state.inner_id(coop));
        // Placing some of the chicks is a success; only placing none becomes a refusal.
        if (placed == 0) refusal = "鸡舍已满，雏鸡保留在孵蛋器等待安置。";
    }
    // Items, inventories and the next uid are those before collecting, so a change to them since
    // the preview makes the quotes differ. "left" is worked out from the untouched device: 3 left
    // and 2 placed gives 1.
    tried.quote = Dict{{"uid", incubator},
                       {"coop", coop},
                       {"day", state.day},
                       {"items", state.items()},
                       {"inventories", TutorialProgress::without_record(state.inventories)},
                       {"next_uid", state.next_uid},
                       {"count", placed},
                       {"left", device["state"]["incubation"]["left"].whole() - placed},
                       {"error", refusal}};
    return tried;
}

Dict collect_preview(const GameState& state, Int incubator, Int coop) {
    return try_collecting(state, incubator, coop).quote;
}

ActionReport collect(GameState& state, const Value& expected) {
    const Collecting tried = try_collecting(state, expected["uid"].whole(), expected["coop"].whole());
    const Dict& quote = tried.quote;
    if (std::string refusal = quote["error"]; !refusal.empty()) return {refusal};
    if (quote != expected) return {"鸡舍或孵化状态已变化，请重新确认。"};
    // Taken over only after the quotes agree, so what happens is the very run that was quoted and
    // a refusal leaves the game as it was.
    state.take_over(tried.after);
    state.changed();
    return {"", format_text("已安置%d只雏鸡，%d只仍待领取。", quote["count"], quote["left"])};
}

}  // namespace Incubation
