#include "rules/items/weapon_traits.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "base/text.h"

namespace WeaponTraits {

namespace {

constexpr Int MOST_ROLLS = 1'000'000'000;
constexpr double MOST_BLOCK = 0.7;

bool any(const WeaponProfile&) { return true; }
bool shield(const WeaponProfile& weapon) { return weapon.is_shield(); }
bool armed(const WeaponProfile& weapon) { return !weapon.is_shield(); }
bool melee(const WeaponProfile& weapon) { return weapon.is_melee(); }
bool ranged(const WeaponProfile& weapon) { return weapon.is_ranged(); }
bool piercing(const WeaponProfile& weapon) { return is_one_of(weapon.ammo, {"arrow", "bolt", "rifle_ammo"}); }
bool loaded(const WeaponProfile& weapon) { return weapon.has_magazine(); }

struct Trait {
    std::string_view id;
    const char* name;
    Int weight;  // how often it is drawn, against the others
    Int values[3];
    const char* description;
    bool (*suits)(const WeaponProfile&);
};
// A craftsman's draws go through it in this order.
constexpr Trait TRAITS[] = {
    {"block", "坚固", 30, {5, 10, 15}, "格挡提高%d个百分点，最多70%%", shield},
    {"attack", "攻击", 30, {10, 20, 30}, "伤害提高%d%%", armed},
    {"speed", "攻速", 25, {10, 20, 30}, "攻击频率提高%d%%", armed},
    {"reach", "范围", 15, {10, 20, 30}, "攻击距离提高%d%%", armed},
    {"durable", "耐用", 20, {10, 20, 30}, "%d%%概率不损耗耐久", any},
    {"critical", "重击", 15, {10, 15, 20}, "%d%%概率造成双倍伤害", armed},
    {"light", "轻巧", 10, {15, 30, 45}, "换上装备耗时缩短%d%%", armed},
    {"bleed", "撕裂", 20, {2, 4, 6}, "命中后每秒造成%d点伤害，持续3秒", melee},
    {"push", "击退", 20, {10, 20, 30}, "%d%%概率将目标推退1.2米", melee},
    {"stagger", "震慑", 15, {10, 15, 20}, "%d%%概率使目标停顿0.5秒", melee},
    {"sweep", "横扫", 20, {20, 35, 50}, "额外目标受到%d%%伤害；原有横扫增强副目标", melee},
    {"execute", "追击", 20, {15, 30, 45}, "对生命低于30%%的目标伤害提高%d%%", melee},
    {"recover", "回气", 10, {1, 2, 3}, "亲自击败目标恢复%d点生命", melee},
    {"conserve", "节弹", 10, {10, 20, 30}, "%d%%概率不消耗本次弹药", ranged},
    {"reload", "快装", 20, {10, 20, 30}, "装填或拉弓时间缩短%d%%", ranged},
    {"pierce_armor", "破甲", 20, {10, 20, 30}, "厚皮敌人的减伤降低%d个百分点", ranged},
    {"suppress", "压制", 15, {10, 20, 30}, "命中后移动速度降低%d%%，持续1秒", ranged},
    {"penetrate", "穿透", 15, {20, 40, 60}, "%d%%概率穿透一个后方目标", piercing},
    {"first", "首发", 15, {20, 35, 50}, "完成装填后的第一发伤害提高%d%%", loaded},
    {"buffer", "缓冲", 20, {15, 30, 45}, "受到的停顿与干扰时间缩短%d%%", shield},
    {"reflect", "反震", 15, {2, 4, 6}, "格挡近身攻击后反伤%d点", shield},
};
constexpr Int DAMAGE_BEHIND[] = {30, 45, 60};  // per cent, to whom a penetrating shot hits second

struct Odds {
    Int up_to_level;  // of the craftsman
    Int number_of_traits[3], rank[3];
};
constexpr Odds ODDS[] = {
    {2, {65, 30, 5}, {70, 25, 5}},
    {5, {45, 40, 15}, {55, 35, 10}},
    {8, {25, 45, 30}, {40, 40, 20}},
    {10, {10, 45, 45}, {25, 45, 30}},
};

const Odds& odds_of(Int crafter_level) {
    const Odds* odds = std::begin(ODDS);
    while (crafter_level > odds->up_to_level && odds + 1 != std::end(ODDS)) ++odds;
    return *odds;
}

const Trait* find(const std::string& id) {
    const Trait* found = std::ranges::find(TRAITS, id, &Trait::id);
    return found == std::end(TRAITS) ? nullptr : found;
}

std::vector<const Trait*> suitable(const WeaponProfile& profile) {
    std::vector<const Trait*> traits;
    for (const Trait& trait : TRAITS)
        if (trait.suits(profile)) traits.push_back(&trait);
    return traits;
}

std::size_t step(const Value& trait) {
    return static_cast<std::size_t>(std::clamp<Int>(trait["rank"].whole(), 1, 3) - 1);
}

Int value_of(const Value& trait) {
    const Trait* row = find(trait["id"]);
    return row ? row->values[step(trait)] : 0;
}

}  // namespace

double value(const Value& item, const std::string& id) {
    for (const Value& trait : item["state"]["weapon_traits"].list())
        if (trait["id"] == id) return static_cast<double>(value_of(trait));
    return 0;
}

bool chance(Edit item, const std::string& trait) {
    const double likely = value(item, trait);
    if (likely == 0) return false;
    item["state"]["trait_rolls"] += 1;
    Random random(
        text_hash(format_text("weapon_proc:%d:%s:%d", item["uid"], trait, item["state"]["trait_rolls"])));
    return static_cast<double>(random.whole(1, 100)) <= likely;
}

double share_behind(const Value& item) {
    for (const Value& trait : item["state"]["weapon_traits"].list())
        if (trait["id"] == "penetrate") return static_cast<double>(DAMAGE_BEHIND[step(trait)]) / 100;
    return 0;
}

void modify(const Value& item, WeaponProfile& profile) {
    auto more = [&](const char* trait) { return 1 + value(item, trait) / 100; };
    profile.damage = rounded(static_cast<double>(profile.damage) * more("attack"));
    profile.range_cm = rounded(static_cast<double>(profile.range_cm) * more("reach"));
    profile.interval /= more("speed");
    profile.reload *= 1 - value(item, "reload") / 100;
    if (profile.draw) profile.reload /= more("speed");  // drawing is what takes a bow its time
    if (profile.is_shield()) profile.block = std::min(MOST_BLOCK, profile.block + value(item, "block") / 100);
}

std::vector<std::string> pool(const WeaponProfile& profile) {
    std::vector<std::string> ids;
    for (const Trait* trait : suitable(profile)) ids.emplace_back(trait->id);
    return ids;
}

Int pick(std::span<const Int> weights, Random& random) {
    Int left = random.whole(1, std::accumulate(weights.begin(), weights.end(), Int{0}));
    std::size_t place = 0;
    while (left > weights[place]) left -= weights[place++];
    return static_cast<Int>(place);
}

std::string odds(Int crafter_level) {
    const auto& [level, number, rank] = odds_of(crafter_level);
    return format_text("一个%d%%、两个%d%%、三个%d%%；等级Ⅰ%d%%、Ⅱ%d%%、Ⅲ%d%%", number[0], number[1],
                       number[2], rank[0], rank[1], rank[2]);
}

List generate(const WeaponProfile& profile, Int crafter_level, Random& random) {
    const Odds& odds = odds_of(crafter_level);
    std::vector<const Trait*> choices = suitable(profile);
    List traits;
    for (Int wanted = pick(odds.number_of_traits, random) + 1; wanted > 0; --wanted) {
        std::vector<Int> weights;
        for (const Trait* trait : choices) weights.push_back(trait->weight);
        auto chosen = choices.begin() + pick(weights, random);
        traits.push(Dict{{"id", (*chosen)->id}, {"rank", pick(odds.rank, random) + 1}});
        choices.erase(chosen);
    }
    return traits;
}

std::string numeral(Int rank) {
    static constexpr const char* NUMERALS[] = {"Ⅰ", "Ⅱ", "Ⅲ"};
    return NUMERALS[std::clamp<Int>(rank, 1, 3) - 1];
}

std::string title(const Value& trait) {
    const Trait* row = find(trait["id"]);
    return row ? std::string(row->name) + numeral(trait["rank"].whole()) : "";
}

std::string description(const Value& trait) {
    const Trait* row = find(trait["id"]);
    if (!row) return "";
    std::string text = format_chosen(row->description, value_of(trait));
    if (row->id == "penetrate") text += format_text("，后方目标受到%d%%伤害", DAMAGE_BEHIND[step(trait)]);
    return text;
}

std::string summary(const Value& item, bool details) {
    std::string text;
    for (const Value& trait : item["state"]["weapon_traits"].list()) {
        if (!text.empty()) text += details ? "\n" : " · ";
        text += title(trait);
        if (details) text += "：" + description(trait);
    }
    return text;
}

std::string validation_error(const Value& item) {
    const Value& state = item["state"];
    if (!state.has("weapon_traits")) return "";
    const Value& traits = state["weapon_traits"];
    const WeaponProfile* profile = Weapons::base_profile(item["kind"]);
    if (!profile || !traits.is_list() || traits.size() < 1 || traits.size() > 3) return "武器词条数量无效。";
    std::set<std::string> seen;
    for (const Value& trait : traits.list()) {
        const Trait* row = find(trait["id"]);
        if (!row || !row->suits(*profile) || !seen.insert(trait["id"]).second ||
            !trait["rank"].is_whole(1, 3))
            return "武器词条无效。";
    }
    if (state.has("trait_rolls") && !state["trait_rolls"].is_whole(0, MOST_ROLLS))
        return "武器词条随机记录无效。";
    return "";
}

}  // namespace WeaponTraits
