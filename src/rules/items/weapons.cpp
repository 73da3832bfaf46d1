/*
 * Reads how each kind of weapon fights from weapons.tsv and derives from it the profile and the
 * player's texts for one actual item. The table holds each kind as new. profile() copies that
 * entry, lets the item's traits change it and then lays its wear on top, and both headline() and
 * description() are built from that result. A kind that isn't in the table gives an empty profile
 * or an empty text.
 */
#include "rules/items/weapons.h"

#include <algorithm>
#include <unordered_map>

#include "base/content.h"
#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapon_traits.h"
#include "rules/trade/dialogue_copy.h"

namespace Weapons {

// In points of durability out of 100. The warning in description() spells out this limit and the
// 50% of WORN_DELAY by hand, so a change here needs one there.
static constexpr Int WORN_BELOW = 30;
static constexpr double WORN_DELAY = 1.5;
static constexpr Int ATTACK_TICKS = 6;

static WeaponProfile read(const Content::Row& row) {
    // An empty cell counts as 0, which is what makes a row without "block" no shield.
    auto real = [&](std::string_view column) { return row.is_empty(column) ? 0 : row.real(column); };
    WeaponProfile weapon;
    weapon.range_cm = row.whole("range_cm");
    weapon.damage = row.whole("damage");
    weapon.interval = row.real("interval");
    weapon.reload = real("reload");
    weapon.magazine = row.whole("magazine", 0);
    weapon.ammo = row.text("ammo");
    weapon.attack_ticks = row.whole("attack_ticks", ATTACK_TICKS);
    weapon.wear_every = row.whole("wear_every", 1);
    weapon.sweep = row.whole("sweep", 0) != 0;
    weapon.draw = row.whole("draw", 0) != 0;
    weapon.block = real("block");
    // A table entry stands for a new item, so it is whole and usable until profile() puts the
    // item's own state in its place.
    weapon.durability = 100;
    weapon.usable = true;
    return weapon;
}

static const Content::Once<std::unordered_map<std::string, WeaponProfile>> PROFILES([] {
    std::unordered_map<std::string, WeaponProfile> profiles;
    for (const Content::Row& row : Content::Table("weapons.tsv")) profiles[row.text("kind")] = read(row);
    return profiles;
});

// The pointer leads into the shared table, which is why profile() copies the entry before changing
// it.
const WeaponProfile* base_profile(const std::string& kind) {
    auto found = PROFILES->find(kind);
    return found == PROFILES->end() ? nullptr : &found->second;
}

WeaponProfile profile(const Value& item) {
    const WeaponProfile* base = base_profile(item["kind"]);
    if (!base) return {};
    WeaponProfile weapon = *base;
    // Traits come before wear, so the slowdown below multiplies an interval that they have already
    // changed, and the durability set next can't be overwritten by them.
    WeaponTraits::modify(item, weapon);
    // An item without a recorded durability counts as new.
    weapon.durability = std::clamp<Int>(item["state"].get("durability", 100), 0, 100);
    weapon.usable = weapon.durability > 0;
    // Worn means 1 to 29. With an interval of 2.0 seconds, a weapon at 30 keeps it and one at 29
    // needs 3.0; at 0 it is unusable instead, and its times stay as they were.
    weapon.worn = weapon.usable && weapon.durability < WORN_BELOW;
    if (weapon.worn) {
        weapon.interval *= WORN_DELAY;
        weapon.reload *= WORN_DELAY;
    }
    return weapon;
}

// Rounds rather than truncates, since 0.29 * 100 is slightly below 29 in floating point.
static Int percent(double share) { return rounded(share * 100); }

static std::string headline_of(const WeaponProfile& weapon) {
    if (weapon.is_shield()) return format_text("攻击伤害 0 · 减少 %d%% 直接伤害", percent(weapon.block));
    return format_text("单次伤害 %d · 攻击间隔 %.1f 秒", weapon.damage, weapon.interval);
}

// The order of the tests matters: once melee weapons and bows have returned, what is left has a
// magazine. The loaded rounds come from the item, the rest from its profile.
static std::string range_text(const WeaponProfile& weapon, const Value& item) {
    const double meters = static_cast<double>(weapon.range_cm) / 100;
    if (weapon.is_melee()) return format_text("\n攻击范围 %.1f 米，不消耗弹药。", meters);
    if (weapon.draw)
        return format_text("\n使用箭 · 每次拉弓 %.1f 秒 · 射程 %.1f 米，卸下取消拉弓。", weapon.reload,
                           meters);
    return format_text("\n射程 %.1f 米\n使用%s · 弹匣 %d 发 · 已装 %d 发 · 换弹 %.1f 秒", meters,
                       ItemCatalog::name_of(weapon.ammo), weapon.magazine, item["state"].get("loaded", 0),
                       weapon.reload);
}

std::string headline(const Value& item) {
    return base_profile(item["kind"]) ? headline_of(profile(item)) : "";
}

std::string description(const Value& item) {
    const std::string& kind = item["kind"];
    if (!base_profile(kind)) return "";
    const WeaponProfile weapon = profile(item);
    const Int level = ItemCatalog::equipment_level(kind);
    // Shields return here, so the attack texts below never describe one.
    if (weapon.is_shield())
        return format_text(
            "攻击伤害 0 · 格挡装备\n等级 %d · 需要同级维修台\n耐久 %d / 100\n"
            "减少 %d%% 直接伤害，每 %d 次格挡消耗 1 点耐久；双盾取较强的一面。",
            level, weapon.durability, percent(weapon.block), weapon.wear_every);

    std::string text = headline_of(weapon);
    text += format_text("\n等级 %d · 耐久 %d / 100 · 需要同级维修台", level, weapon.durability);
    if (weapon.sweep) text += "\n横扫：命中攻击范围内全部可攻击目标，耐久按挥击次数计算，不按命中数量计算。";
    text += range_text(weapon, item);
    if (!weapon.usable) text += "\n" + DialogueCopy::line("S312");
    if (weapon.worn) text += "\n耐久低于 30：攻击和换弹耗时增加 50%，无随机炸膛。";
    text += format_text("\n每 %d 次攻击消耗 1 点耐久；本场降到 0，战后停用。", weapon.wear_every);
    return text;
}

}  // namespace Weapons
