#include "rules/expedition/old_street.h"

#include <algorithm>
#include <map>

#include "base/chance.h"
#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_loot_rules.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/opening_profiles.h"

namespace OldStreet {

using ExplorationLootRules::new_find;

namespace {

constexpr const char* TOO_LATE = "夜深了，该返程休息了。";

const std::vector<Node> NODES{
    {"street", "街口", false, {"homes", "hardware", "market"}, "选择一条资源路线，选定后不能折返。", "低"},
    {"homes", "居民楼", false, {"alley"}, "食物与饮水较多；前方小巷有僵尸。", "中"},
    {"hardware", "五金店", false, {"alley"}, "零件与弹药较多；前方小巷有僵尸。", "中"},
    {"market", "旧菜市场", false, {"alley"}, "搜索摊位和旧货架。", "中"},
    {"alley", "小巷", true, {"warehouse"}, "狭窄道路，需要清除僵尸才能继续。", "中"},
    {"warehouse", "仓库", true, {"exit"}, "装备物资较多，敌人更强。", "高"},
    {"exit", "撤离点", false, {}, "可以带着背包物资回店。", "无"}};

bool has_fight(const std::string& node) { return find(node) && find(node)->has_fight; }
bool is_first_stretch(const std::string& node) { return is_one_of(node, {"homes", "hardware", "market"}); }
bool is_scavenger(const Exploration& exploration) {
    return OpeningProfiles::identity(exploration.state) == "scavenger";
}

struct Goods {
    std::string kind;
    Int quantity = 1;
};
using Bundle = std::vector<Goods>;

Bundle fixed_bundle(const std::string& node) {
    static const std::map<std::string, Bundle> BUNDLES{
        {"market", {{"veg", 3}, {"seed", 2}, {"grain_seed", 2}}},
        {"homes", {{"meal", 2}, {"water", 2}, {"seed", 2}}},
        {"hardware", {{"scrap", 4}, {"ammo", 6}, {"fuel", 2}}},
        {"alley", {{"scrap", 2}, {"ammo", 4}}},
        {"warehouse", {{"shell", 3}, {"scrap", 4}, {"water", 2}}}};
    const auto found = BUNDLES.find(node);
    return found == BUNDLES.end() ? Bundle() : found->second;
}

// What is dear is found more often where it is dangerous.
double loot_weight(const std::string& kind, Int danger) {
    const auto price = static_cast<double>(ItemCatalog::get_definition(kind).price);
    return 1 + static_cast<double>(danger) * std::min(3.0, price / 100);
}

std::string drawn(const List& kinds, Int danger, bool is_weighted, Random& chance) {
    const std::string first = kinds[chance.index(kinds.size())];
    if (!is_weighted || danger == 0) return first;
    double total = 0;
    for (const std::string& kind : kinds.list()) total += loot_weight(kind, danger);
    double roll = chance.real(0, total);
    for (const std::string& kind : kinds.list()) {
        roll -= loot_weight(kind, danger);
        if (roll <= 0) return kind;
    }
    return kinds[kinds.size() - 1];
}

Bundle themed_bundle(const Exploration& exploration, const std::string& node) {
    const ExplorationLocations::Place& place = ExplorationLocations::place(exploration.current_place());
    if (place.primary.empty()) return fixed_bundle(node);
    const GameState& state = exploration.state;
    Random chance(text_hash(format_text("loot:%d:%d:%s:%s", state.day, state.minute, place.id, node)));
    const Int danger = exploration.danger_level();
    const bool is_weighted = exploration.record.has("risk_base");
    Bundle bundle;
    for (int draw = 0; draw < 4; ++draw) {
        const std::string kind =
            drawn(draw < 3 ? place.primary : place.secondary, danger, is_weighted, chance);
        const Int most = ItemCatalog::get_definition(kind).stack;
        bundle.push_back({kind, std::min(most, chance.whole(1, 3))});
    }
    return bundle;
}

std::string scavenged(const Exploration& exploration, const Bundle& bundle, const std::string& node) {
    std::vector<std::string> kinds;
    for (const Goods& goods : bundle) kinds.push_back(goods.kind);
    return AreaCaches::scavenged(kinds, text_hash(format_text("scavenge:%d:%s:%s", exploration.state.day,
                                                              exploration.current_place(), node)));
}

}  // namespace

const Node* find(const std::string& id) {
    const auto found = std::ranges::find(NODES, id, &Node::id);
    return found == NODES.end() ? nullptr : &*found;
}

List ways_on(const std::string& node) {
    List ways;
    if (!find(node)) return ways;
    for (const std::string_view id : find(node)->next) {
        const Node& next = *find(std::string(id));
        ways.push(Dict{{"id", next.id},
                       {"name", next.name},
                       {"kind", next.has_fight ? "combat" : "route"},
                       {"hint", next.hint},
                       {"danger", next.danger}});
    }
    return ways;
}

std::string advance(Exploration& exploration, const std::string& destination) {
    Dict& record = exploration.record;
    if (record["status"] == "combat") return "战斗尚未结束，不能继续前进；撤退须通过战斗流程。";
    const Node* here = find(exploration.current_node());
    if (!here || std::ranges::find(here->next, destination) == here->next.end())
        return "只能沿当前节点的前方路线移动，不能折返或跳过节点。";
    if (exploration.progress_of(exploration.current_place()) >= 100) return "没有探索的必要了。";
    if (exploration.survival.stamina < STEP_STAMINA) return "体力不足，只能回家。";
    if (!exploration.has_time_for(STEP_MINUTES)) return TOO_LATE;

    exploration.survival.stamina -= STEP_STAMINA;
    exploration.state.minute += STEP_MINUTES;
    record.set("talent_travel_paid", true);
    record.set("pending", List());
    record.erase("point_search");
    record.edit("path").push(destination);
    const std::string place = exploration.current_place();
    const Int gained = exploration.progress_of(place) + ExplorationLocations::progress_gain(place);
    record.edit("progress")[place] = std::min<Int>(100, gained);
    exploration.arrive(destination);
    record.set("talent_travel_paid", false);
    return "";
}

bool meets_somebody(Exploration& exploration, const std::string& node) {
    const bool is_of_today = exploration.has_five_levels();
    if (!is_of_today && !is_first_stretch(node) && !(has_fight(node) && is_scavenger(exploration)))
        return has_fight(node);
    const GameState& state = exploration.state;
    Random chance(text_hash(
        is_of_today ? format_text("encounter_v1:%d:%s:%s", state.day, exploration.current_place(), node)
                    : format_text("%d:%d:%s", state.day, state.minute, node)));
    const double usual = !is_of_today && has_fight(node) ? 0.25 : exploration.encounter_chance();
    if (node != "exit" && chance.real() < usual) return true;
    if (has_fight(node) && !exploration.record["cleared"].contains(node))
        exploration.record.edit("cleared").push(node);
    return false;
}

Int danger_level(const Exploration& exploration) {
    const Int minute = exploration.state.minute;
    const Int by_hour = minute >= 1200 ? 2 : minute >= 1080 ? 1 : 0;
    return std::max(exploration.record["risk_base"].whole(), by_hour);
}

double encounter(Int danger) {
    constexpr double CHANCES[] = {0.2, 0.5, 0.8};
    return CHANCES[std::clamp<Int>(danger, 0, 2)];
}

void enter_area(Exploration& exploration) {
    Dict& record = exploration.record;
    const std::string place = exploration.current_place();
    const Dict area =
        ExplorationRegions::area(place, exploration.current_node(), exploration.progress_of(place));
    const std::string key = AreaCaches::key(place, area);
    if (!record["areas"].has(key)) {
        const Int seed = text_hash(format_text("area_v1:%d:%s", exploration.state.day, key));
        const Dict cache = AreaCaches::fresh(exploration, area, seed);
        record.edit("areas")[key] = cache;
    }
    const Value cache = record["areas"][key];
    record.set("region_context", Dict{{"key", key}, {"area", cache["area"]}, {"hint", cache["hint"]}});
}

Dict area_info(const Exploration& exploration) {
    const Dict& record = exploration.record;
    const std::string place = exploration.current_place(), node = exploration.current_node();
    Dict area = ExplorationRegions::area(place, node, exploration.progress_of(place));
    if (record["searched"].contains(node))
        area.set("hint", "这里已经搜过了。");
    else if (record["point_search"]["node"] == node)
        area.set("hint", "这里翻过一部分，可能还有遗漏。");
    else if (exploration.progress_of(place) >= 60)
        area.set("hint", "看起来已经被搜刮得差不多了。");
    return area;
}

// The finds of a stretch, spread over the points of its area.
Dict pool(Exploration& exploration) {
    const List ground = exploration.record["pending"], searched = exploration.record["searched"];
    prepare_loot(exploration, exploration.current_node());
    const List finds = exploration.record["pending"];
    exploration.record.set("pending", ground);
    exploration.record.set("searched", searched);

    const List points = exploration.area_info()["points"];
    Dict pool;
    for (const Value& point : points.list()) pool.set(point["id"], List());
    std::map<std::string, std::size_t> turns;
    for (const Value& find : finds.list()) {
        const std::string category = AreaCaches::search_category(find["kind"]);
        std::vector<Value> fitting;
        std::ranges::copy_if(points.list(), std::back_inserter(fitting),
                             [&](const Value& point) { return point["category"] == category; });
        Value id = points[points.size() - 1]["id"];
        for (const Value& point : points.list())
            if (point["category"] == "misc") id = point["id"];
        if (!fitting.empty()) id = fitting[turns[category]++ % fitting.size()]["id"];
        pool.edit(id).push(find);
    }
    return pool;
}

std::string search_node(Exploration& exploration) {
    constexpr Int MINUTES = 30, STAMINA = 10;
    if (exploration.survival.stamina < STAMINA) return "体力不足，只能回家。";
    if (!exploration.has_time_for(MINUTES)) return TOO_LATE;
    exploration.survival.stamina -= STAMINA;
    exploration.state.minute += MINUTES;
    prepare_loot(exploration, exploration.current_node());
    return "";
}

void prepare_loot(Exploration& exploration, const std::string& node) {
    Dict& record = exploration.record;
    const std::string place = exploration.current_place();
    const Int day = exploration.state.day, minute = exploration.state.minute;
    if (record["searched"].contains(node)) return;
    record.edit("searched").push(node);

    Bundle bundle = themed_bundle(exploration, node);
    const std::vector<std::string> goods = ExplorationLocations::everyday_goods(place);
    const Int good = text_hash(format_text("daily_goods:%d:%d:%s", day, minute, node)) % std::ssize(goods);
    bundle.push_back({goods[static_cast<std::size_t>(good)]});

    const std::string blueprint = AreaCaches::blueprint_of_day(place, day);
    List finds;
    if (!blueprint.empty() && is_first_stretch(node)) finds.push(new_find(blueprint));
    for (const Goods& entry : bundle) finds.push(new_find(entry.kind, entry.quantity));
    if (is_scavenger(exploration)) finds.push(new_find(scavenged(exploration, bundle, node)));

    const bool is_near_home = is_one_of(place, {"homes", "hardware", ""});
    if (!record["first_gun_secured"].flag() && is_near_home && is_one_of(node, {"homes", "hardware"})) {
        finds.push(ExplorationLootRules::first_gun());
        finds.push(new_find("ammo", 8));
    }
    if (node == "homes" && is_one_of(place, {"homes", ""})) finds.push(new_find("medkit"));
    record.set("pending", finds);
}

static void migrate_searches(Exploration& exploration) {
    Dict& record = exploration.record;
    if (!record.has("searched")) record.set("searched", record["path"]);
    if (record.has("progress")) return;
    record.set("progress", Dict());
    const std::string place = record["path"][1];
    if (!is_first_stretch(place)) return;
    List nodes;
    for (const std::string& node : record["searched"].list())
        if (is_one_of(node, {place, "alley", "warehouse"}) && !nodes.contains(node)) nodes.push(node);
    record.edit("progress")[place] = nodes;
}

static void begin_missing_fight(Exploration& exploration) {
    Dict& record = exploration.record;
    record.set("battle", Combat::new_battle(exploration.current_node()));
    Combat(exploration.state, exploration.bag_grid(), record.edit("battle")).choose_initial();
}

void migrate(Exploration& exploration) {
    Dict& record = exploration.record;
    migrate_searches(exploration);
    const Dict fresh = Exploration::empty_record();
    for (const auto& [key, value] : fresh.dict())
        if (!record.has(key))
            record.set(
                key, key == "start_uid" && exploration.active() ? Value(exploration.state.next_uid) : value);
    ExplorationStages::migrate(exploration);
    if (exploration.active() && !record.has("encounters")) record.set("encounters", List());
    const Value progress = record["progress"];
    for (const auto& [place, value] : progress.dict())
        if (value.is_list())
            record.edit("progress")[place] = exploration.progress_of(std::string(place.text()));

    if (record["status"] != "combat") return;
    if (record["battle"].empty()) begin_missing_fight(exploration);
    if (!record["battle"].has("retreat")) record.edit("battle")["retreat"] = 0;
    if (record["battle"]["status"] == "lost") exploration.finish_return("defeated");
}

}  // namespace OldStreet
