/*
 * Plans and settles the nights of the water purifiers, sells them and bottles their water. A plan
 * assigns litres and filter uses to single items in the machine; the night carries out just those
 * shares, and only if the plan has no error. The report and the warnings about idle machines are
 * drawn from the same plan, so they agree with what the night would do to the present contents.
 * Afterwards the clean water stands in a bucket until it is collected.
 */
#include "rules/facilities/purification.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/put_units.h"
#include "rules/items/storage_rules.h"

// Batches are counted in litres and volumes in millilitres, so every crossing between the two goes
// through this factor.
static constexpr Int ML_PER_LITRE = 1000, FIRST_DAY = 6;
static constexpr const char *BUCKET = "water_bucket", *FILTER = "filter";

// Returns a list of its own, so settle_day can edit items while it goes through the machines.
std::vector<Value> Purification::machines() const {
    std::vector<Value> found = state.contents("shop");
    std::erase_if(found, [](const Value& item) { return item["kind"] != "purifier"; });
    return found;
}

std::string Purification::schedule(Int purifier, Int litres) {
    const Value& machine = state.item(purifier);
    // The batch is compared with the level's limit here, when it is set. Zero passes and cancels
    // the night.
    if (machine["kind"] != "purifier" || litres < 0 || litres > FacilityUpgrade::limit(machine, "batch"))
        return "请选择有效设备和该等级允许的批量；0 表示取消。";
    state.edit_item(purifier)["state"]["batch"] = litres;
    state.changed();
    return "";
}

// The plan

namespace {

// Something that a night needs, gathered thing by thing.
struct Need {
    // `missing` counts down to 0. The shares are written straight into the plan, which therefore
    // has to outlive the need.
    Int missing;
    std::vector<PurifierPlan::Share>& shares;

    // Takes no more than is missing: of 5 available with 3 missing, it records 3. False means that
    // the item gave nothing, and it can then be offered to another need.
    bool take(const Value& item, Int available) {
        const Int taken = std::min(missing, available);
        if (taken <= 0) return false;
        shares.push_back({item["uid"].whole(), taken});
        missing -= taken;
        return true;
    }
};

}  // namespace

// At the top level 5 litres take 0.7 × 5 = 3.5, rounded up to 4 uses. Below that each litre takes
// one.
Int Purification::filter_uses(const Value& machine) {
    const Int litres = machine["state"]["batch"].whole();
    return FacilityUpgrade::level(machine) == FacilityUpgrade::TOP_LEVEL
               ? ceiled_loosely(0.7 * static_cast<double>(litres))
               : litres;
}

static Int clean_litres_free(const Value& item) {
    if (item["kind"] != BUCKET || LivingResources::dirty(item)) return 0;
    // Only whole litres count, as the division drops the rest: with 9500 ml free, a bucket can
    // take 9 litres.
    return (LivingResources::capacity(item) - LivingResources::volume(item)) / ML_PER_LITRE;
}

// A bottle that holds less gives nothing. In the first shops a stack of so many bottles was so many litres.
static Int dirty_litres(const GameState& state, const Value& item) {
    if (!LivingResources::dirty(item)) return 0;
    return state.individual_items ? LivingResources::volume(item) / ML_PER_LITRE : item["quantity"].whole();
}

// The definition is asked first, so a `uses` field on something that is no filter isn't counted.
static Int uses_left(const Value& item) {
    return ItemCatalog::get_definition(item["kind"]).filters > 0 ? item["state"]["uses"].whole() : 0;
}

// Changes nothing. An error may come with shares that were already gathered, so a plan must be
// carried out only when its error is empty.
PurifierPlan Purification::preview(Int purifier) const {
    const Value& machine = state.item(purifier);
    PurifierPlan plan{.amount = machine["state"]["batch"].whole()};
    if (machine["kind"] != "purifier")
        plan.error = "找不到净水器。";
    else if (machine["inventory"] != "shop")
        plan.error = FacilityUpgrade::STORED_AWAY;
    else if (plan.amount == 0)
        plan.error = "尚未安排加工。";
    if (!plan.error.empty()) return plan;

    // Room and raw water are both needed for the full batch, and there are no partial nights: one
    // litre short of either stops all of it.
    Need room{plan.amount, plan.buckets}, raw{plan.amount, plan.raw},
        uses{filter_uses(machine), plan.filters};
    for (const Value& item : state.contents(machine["inner"])) {
        if (StorageRules::is_kept(item)) continue;
        // The chain stops at the first need that takes something, so an item serves one need at
        // most. Later items fill up what is still missing.
        room.take(item, clean_litres_free(item)) || raw.take(item, dirty_litres(state, item)) ||
            uses.take(item, uses_left(item));
    }
    // Only the first lack is told, in the order of buckets, raw water, filters.
    plan.error = room.missing > 0   ? "缺少未留用且容量足够的接收水桶。"
                 : raw.missing > 0  ? "设备内原水不足，整批暂停。"
                 : uses.missing > 0 ? "滤芯剩余次数不足，整批暂停。"
                                    : "";
    return plan;
}

std::string Purification::report(Int purifier) const {
    const PurifierPlan plan = preview(purifier);
    const std::string tonight = plan.error.empty()
                                    ? format_text("今晚原水 %d + 滤芯次数 %d → 净水 %d；次日装瓶取出。",
                                                  plan.amount, filter_uses(state.item(purifier)), plan.amount)
                                    : plan.error;
    return format_text("净水器 #%d · 批量 %d：%s", purifier, plan.amount, tonight);
}

Lines Purification::idle_machines() const {
    Lines lines;
    for (const Value& machine : machines()) {
        const Int uid = machine["uid"].whole();
        const PurifierPlan plan = preview(uid);
        // No batch is set, yet dirty water lies inside. The plan's own error would only say that
        // nothing is scheduled, so this case gets its own sentence below.
        const bool is_forgotten =
            plan.amount == 0 && std::ranges::any_of(state.contents(machine["inner"]), LivingResources::dirty);
        // A batch is set but can't run. Machines with `auto_supply` are passed over here. As one
        // case needs an amount of 0 and the other more, they never hold together.
        const bool is_stuck =
            plan.amount > 0 && !plan.error.empty() && !machine["state"]["auto_supply"].flag();
        if (is_forgotten || is_stuck)
            lines.push_back(format_text("净水器 #%d：%s", uid,
                                        is_stuck ? plan.error : "污水还没安排净水，今晚不会过滤。"));
    }
    return lines;
}

// The night

static void purify(GameState& state, const PurifierPlan& plan) {
    for (const auto& [uid, litres] : plan.raw) {
        const Int volume = LivingResources::volume(state.item(uid));
        if (state.individual_items) {
            // The volume is in millilitres: 3 litres taken from 5000 ml leave 2000.
            LivingResources::set_volume(state.edit_item(uid), volume - litres * ML_PER_LITRE);
        } else {
            // Without individual items one unit of the stack stands for one litre, as in
            // dirty_litres.
            state.use_up(uid, litres);
        }
    }
    for (const auto& [uid, uses] : plan.filters) state.edit_item(uid)["state"]["uses"] -= uses;
    // A bucket's `water` is in litres, the unit that collect reads, so nothing is converted.
    for (const auto& [uid, litres] : plan.buckets) state.edit_item(uid)["state"]["water"] += litres;
}

// A day that was already settled, or an earlier one, is refused, so a repeated call can't consume
// materials twice.
Settlement Purification::settle_day(Int day) {
    if (day <= last_day) return {.error = "今天的净水已经结算。"};
    MorningNews news;
    for (const Value& machine : machines()) {
        const Int uid = machine["uid"].whole();
        // Planned just before it is carried out, on the state that the machines before it have
        // left.
        const PurifierPlan plan = preview(uid);
        if (plan.amount == 0) continue;
        if (!plan.error.empty()) {
            // A machine that fails keeps its batch and so tries again on the next night.
            news.tell(MorningNews::failed, format_text("净水器 #%d：%s 未消耗材料。", uid, plan.error));
            continue;
        }
        purify(state, plan);
        // A finished batch is cleared; the player has to schedule the next one.
        state.edit_item(uid)["state"]["batch"] = 0;
        news.tell(MorningNews::gained,
                  format_text("净水器 #%d 完成 %d 份净水，水桶内等待取出。", uid, plan.amount));
    }
    // Set even if machines failed, for their failure is the result of that day.
    last_day = day;
    return {.news = news};
}

// Buying and bottling

std::string Purification::install() {
    // All refusals come before the first change, so no copy of the state is needed.
    const Int price = ItemCatalog::get_definition("purifier").price;
    if (state.day < FIRST_DAY) return format_text("第 %d 天起可添置净水设备。", FIRST_DAY);
    if (state.cash < price) return format_text("净水套装需要 %d 现金，包含水桶与一枚滤芯。", price);
    const Cell place = state.first_space("purifier", "shop");
    if (place == GameState::NO_CELL) return "需要一块 2×2 的店内空地。";
    // The machine is added first, because its inner grid is found by the uid that it gets then.
    const std::string inside = state.inner_id(state.add_item("purifier", "shop", place));
    state.add_item(BUCKET, inside, {0, 0});
    state.add_item(FILTER, inside, {1, 0});
    state.cash -= price;
    state.changed();
    return "";
}

// All or nothing: either every litre in the bucket becomes a unit of water at the destination, or
// the bucket stays full.
std::string Purification::collect(Int uid, const std::string& destination) {
    const Value bucket = state.item(uid);
    if (bucket["kind"] != BUCKET) return "找不到接收水桶。";
    if (LivingResources::dirty(bucket)) return "污水不能作为食用水装瓶。";
    const Int litres = bucket["state"]["water"].whole();
    if (StorageRules::is_kept(bucket) || litres <= 0) return "水桶为空或已经留用。";
    if (!StorageRules::holds_stock(state.inventory_kind(destination)))
        return "请将净水装瓶放入店铺或储物空间。";

    GameState copy = state;
    // Some bottles may have been placed by now, but only in the copy, which is dropped with the
    // refusal.
    if (put_units(copy, "water", destination, litres) < litres) return "装瓶后的净水放不下，水仍保留在桶里。";
    copy.edit_item(uid)["state"]["water"] = 0;
    state.take_over(copy);
    state.changed();
    return "";
}
