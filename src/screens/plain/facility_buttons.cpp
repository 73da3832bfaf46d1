// What the facility offers into which the player looks.
#include <algorithm>

#include "base/text.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/facilities/repair.h"
#include "rules/facilities/station_actions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "screens/facilities/facility_management.h"
#include "screens/plain/plain_shop.h"
#include "screens/plain/plain_tables.h"

using ItemCatalog::name_of;
using About = PlainShop::About;

namespace {

Int uid_of(const Value& facility) { return facility["uid"].whole(); }

// Cages and coops

constexpr PlainRow HOME_ROWS[] = {
    {"Pup",
     [](const PlainShop&, const Asked& it) { return format_text("待安置幼鼠 #%d · 点选处理", it.choice); },
     [](PlainShop& shop, const Asked& it) { shop.pick_out(it.choice.whole()); }, nullptr,
     [](const PlainShop& shop, const Value& home) {
         // The choices are uids, because the caption shows the number and pick_out takes it to
         // find the animal.
         List pups;
         for (const Value& pup : shop.husbandry.waiting(uid_of(home))) pups.push(pup["uid"]);
         return pups;
     }},
};

// Soil

std::string describe_soil(const PlainShop& shop, const Value& soil) {
    const std::string report = shop.farming.report(uid_of(soil));
    // The farming report ends by telling the player to drag seeds, but here he taps. Only that
    // closing sentence is exchanged. Its length is counted in bytes on both sides, so the cut
    // falls exactly between two sentences. A report that ends otherwise passes unchanged.
    constexpr std::string_view BY_DRAGGING = "把种子拖进空土格。";
    if (!report.ends_with(BY_DRAGGING)) return report;
    return report.substr(0, report.size() - BY_DRAGGING.size()) + "点选空土格，再选种子。";
}

constexpr PlainRow SOIL_ROWS[] = {
    {"Water", [](const PlainShop&, const Asked&) { return std::string("补水 · 净水 1"); },
     [](PlainShop& shop, const Asked& it) {
         // The rule may hold references because `change` uses it before it returns its result.
         // Actions behind a question copy their values instead, since the answer comes later.
         shop.change("水箱补入 1 份净水。", [&](DayCycle& copy) { return copy.farming.water(it.uid()); });
     }},
    {"Fertilize", [](const PlainShop&, const Asked&) { return std::string("施肥 · 肥料 1"); },
     [](PlainShop& shop, const Asked& it) {
         shop.change("土壤肥力已恢复。", [&](DayCycle& copy) { return copy.farming.fertilize(it.uid()); });
     }},
};

// Purifier

std::string describe_purifier(const PlainShop& shop, const Value& purifier) {
    Int raw = 0, uses = 0;
    for (const Value& item : shop.state.contents(purifier["inner"])) {
        // What the player has set aside counts neither as water nor as filter. With stacks of 3
        // and 2 raw water and a kept one of 4, the panel shows 5.
        if (StorageRules::is_kept(item)) continue;
        if (item["kind"] == "raw_water") raw += item["quantity"].whole();
        // Filters are told by their definition and not by name, so each kind with a filter value
        // adds its remaining uses.
        if (ItemCatalog::get_definition(item["kind"]).filters > 0) uses += item["state"]["uses"].whole();
    }
    return shop.cycle.purification().report(uid_of(purifier)) +
           format_text(
               "\n可用原水 %d · 滤芯剩余 %d 次\n"
               "单批 1–%d 份，缺材料或桶容量时整批暂停。点选水桶取水。",
               raw, uses, FacilityUpgrade::limit(purifier, "batch"));
}

constexpr PlainRow PURIFIER_ROWS[] = {
    {"Purify",
     [](const PlainShop&, const Asked& it) {
         return it.choice == 0 ? "取消加工" : format_text("加工 %d 份", it.choice);
     },
     [](PlainShop& shop, const Asked& it) {
         const Int litres = it.choice.whole();
         // One rule serves for both: a choice of 0 schedules nothing and so cancels the batch.
         const auto rule = [&](DayCycle& copy) { return copy.purification().schedule(it.uid(), litres); };
         // `change` is given the words for cancelling in either case. If water was scheduled, the
         // second message follows with the report, which can only be asked for once the change is
         // made.
         if (shop.change("已取消本批加工。", rule) && litres > 0)
             shop.tell(About::things, "已安排夜间加工。" + shop.cycle.purification().report(it.uid()));
     },
     nullptr,
     [](const PlainShop&, const Value& purifier) {
         // A limit of 3 gives 1, 2, 3 and then 0. The 0 stands last and becomes the button for
         // cancelling.
         List amounts;
         for (Int litres = 1; litres <= FacilityUpgrade::limit(purifier, "batch"); ++litres)
             amounts.push(litres);
         amounts.push(0);
         return amounts;
     }},
};

// Stove

std::string describe_stove(const PlainShop& shop, const Value& stove) {
    const Int uid = uid_of(stove);
    const std::string report = shop.cycle.cooking().report(uid);
    const auto recipe = shop.cycle.cooking().tonight(uid);
    // With no recipe set for tonight there are no ingredients to list, so the player is told how
    // to begin. This return also guards the use of `recipe` below.
    if (!recipe) return report + "\n选择配方查看用料。食材放入炉内，夜间加工，次日移动取出成品。";
    std::vector<std::string> inputs;
    for (const auto& [kind, amount] : recipe->inputs.dict())
        inputs.push_back(format_text("%s %d", name_of(kind), amount));
    return report +
           format_text("\n%s：%s → 成品 %d 份", recipe->name, joined(inputs, " + "), recipe->quantity);
}

constexpr PlainRow STOVE_ROWS[] = {
    {"Cook",
     [](const PlainShop&, const Asked& it) {
         // The list is kept in a variable because the iterator found next points into it. A choice
         // that matches no recipe gets the words for cancelling.
         const auto recipes = Cooking::recipes();
         const auto recipe = std::ranges::find(recipes, it.choice.text(), &StationRecipe::id);
         return recipe == recipes.end() ? "取消烹饪" : "烹饪" + recipe->name;
     },
     [](PlainShop& shop, const Asked& it) {
         const auto rule = [&](DayCycle& copy) { return copy.cooking().schedule(it.uid(), it.choice); };
         // As with the purifier, the words given to `change` are those for cancelling, and a
         // chosen recipe is followed by its report from the changed day.
         if (shop.change("已取消本批烹饪。", rule) && it.choice != "")
             shop.tell(About::things, shop.cycle.cooking().report(it.uid()));
     },
     nullptr,
     [](const PlainShop&, const Value&) {
         List recipes;
         for (const StationRecipe& recipe : Cooking::recipes()) recipes.push(recipe.id);
         recipes.push("");
         return recipes;
     }},
};

// Repair bench

List worn_pieces(const PlainShop& shop, const Value& bench) {
    // Goes by the equipment level, not by wear. Whether a piece can be repaired is told by the
    // preview, in the panel's text and in the button's reason.
    List pieces;
    for (const Value& item : shop.state.contents(bench["inner"]))
        if (ItemCatalog::equipment_level(item["kind"]) > 0) pieces.push(item["uid"]);
    return pieces;
}

std::string describe_bench(const PlainShop& shop, const Value& bench) {
    std::string text = format_text(
        "维修台 · 每份零件恢复最多 %d 点耐久，一次修满。"
        "武器与零件放在同一台；留用零件不消耗，武器可保留留用。",
        FacilityUpgrade::limit(bench, "repair_points"));
    // The same list makes the repair buttons, so the text and the buttons speak of the same pieces
    // in the same order.
    const List pieces = worn_pieces(shop, bench);
    if (pieces.empty()) return text + "\n还没有待修武器。点选背包里的武器，选「移动」，再点维修台内空格。";
    for (const Value& piece : pieces.list()) {
        const Dict plan = shop.cycle.repair().preview(piece.whole());
        // A plan may carry a description, an error or both. Whichever is there gets its own line,
        // so a piece that can't be repaired still shows why.
        for (const KeyView& key : {KeyView("text"), KeyView("error")})
            if (plan[key] != "") text += "\n" + plan[key].text();
    }
    return text;
}

constexpr PlainRow BENCH_ROWS[] = {
    {"Repair",
     [](const PlainShop& shop, const Asked& it) {
         return format_text("维修 %s #%d", name_of(shop.state.item(it.choice.whole())["kind"]), it.choice);
     },
     [](PlainShop& shop, const Asked& it) { PlainTables::ask_repair(shop, it.choice.whole()); },
     [](const PlainShop& shop, const Asked& it) -> std::string {
         // A blocked save comes before the preview's own error, because a repair has to be saved.
         return shop.save_blocked() ? Main::UNREADABLE
                                    : shop.cycle.repair().preview(it.choice.whole())["error"].text();
     },
     worn_pieces},
};

// Tank

std::string describe_tank(const PlainShop&, const Value&) {
    return "家用鱼缸 · 最多养5条鱼。点选一条鱼，选「移动」，再点鱼缸里的空格。";
}

// Ties the kind of a grid to what is shown for it: a text and rows of buttons. One panel may serve
// several kinds, as for cage and coop, and the aquarium has a text but no rows.
struct Facility {
    std::string_view grid;  // its kind
    PlainPanel panel;
};

std::string describe_home(const PlainShop& shop, const Value& home) {
    return shop.husbandry.report(uid_of(home));
}

constexpr Facility FACILITIES[] = {
    {"cage", {describe_home, HOME_ROWS}},    {"coop", {describe_home, HOME_ROWS}},
    {"soil", {describe_soil, SOIL_ROWS}},    {"purifier", {describe_purifier, PURIFIER_ROWS}},
    {"stove", {describe_stove, STOVE_ROWS}}, {"repair_bench", {describe_bench, BENCH_ROWS}},
    {"aquarium", {describe_tank, {}}},
};

}  // namespace

// The pointer leads into the constant table and stays valid as long as the program runs. A kind
// without an entry gives null.
static const Facility* find(const std::string& grid) {
    const auto* found = std::ranges::find(FACILITIES, grid, &Facility::grid);
    return found == std::end(FACILITIES) ? nullptr : found;
}

// True for a kind with a panel here and for one that needs no management at all. False is left for
// those that are managed elsewhere but have no panel in this table.
bool PlainTables::can_be_used(const std::string& kind) {
    return find(kind) || !FacilityPanels::has_management(kind);
}

// The kind is that of the owner's inner grid, not of the item itself. Callers must expect null for
// whatever has no panel.
const PlainPanel* PlainTables::facility(const PlainShop& shop, const Value& owner) {
    const Facility* found = find(shop.state.inventory_kind(owner["inner"]));
    return found ? &found->panel : nullptr;
}

void PlainTables::ask_repair(PlainShop& shop, Int equipment) {
    // Previewed once: the question shows this plan, and the repair gets a copy of the same one, so
    // it is carried out on the terms the player accepted. The plan's error goes to `ask` along
    // with the question.
    const Dict plan = shop.cycle.repair().preview(equipment);
    shop.ask(
        {.name = "RepairWeapon",
         .title = "确认维修",
         .text = plan["text"].text() + "\n\n确认后消耗零件并保存；武器仍在台内，移动取出后可出售或携带。",
         .accept = "消耗零件并维修",
         .cancel = "暂不维修"},
        plan["error"], [=, &shop] {
            shop.take(
                About::things,
                {.done = "武器已修复至耐久 100，仍在维修台内。",
                 .refused = "尚未维修：",
                 .saved = "维修结果已保存"},
                [&] { return StationActions::repair_weapon(shop.cycle, shop.save_store, equipment, plan); });
        });
}
