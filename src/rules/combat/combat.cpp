// What the player may do in a fight, and what a blow does to him.
#include "rules/combat/combat.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/combat/battlefield.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/medical.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"

namespace {

// In ticks of 0.1 s: 3 s to get ready for a retreat, 1 s for changing armor.
constexpr Int RETREAT_TICKS = 30, ARMOR_TICKS = 10;
constexpr double GUARD_DAMAGE = 1.2, GRACE_DELAY = 1.5, WOUND_DELAY = 1.15;

// Both are waiting times, so a factor above 1 makes the weapon slower. Repeated calls multiply:
// grace and a wound together give 1.5 * 1.15 = 1.725.
void slow_down(WeaponProfile& weapon, double delay) {
    weapon.interval *= delay;
    weapon.reload *= delay;
}

}  // namespace

// Works one way only: a metal arrow serves where an arrow is asked for, but not the reverse.
bool Combat::serves_as(const std::string& kind, const std::string& ammo) {
    return kind == ammo || (ammo == "arrow" && kind == "metal_arrow");
}

Combat::Combat(GameState& world, std::string carried_bag, Edit battle)
    : state(world), bag(std::move(carried_bag)), data(battle) {
    // Enemies already dead in such a record count as paid, so that no experience is given for them
    // now; the living stay unpaid. Fields that exist are left alone.
    for (const Edit& enemy : enemies())
        if (!enemy.has("xp_paid")) enemy["xp_paid"] = !Battlefield::is_alive(enemy);
    if (!data.has("remote_enabled")) data["remote_enabled"] = true;
    if (!data.has("wear_grace")) data["wear_grace"] = List();
}

void Combat::choose_initial() { CombatEquipment::ensure(*this); }

// Ids start at 1 and are places in the list plus 1. The results are handles, so writing to one
// changes the record.
std::vector<Edit> Combat::enemies() const {
    std::vector<Edit> all;
    const Int count = data["enemies"].size();
    all.reserve(static_cast<std::size_t>(count));
    for (Int id = 1; id <= count; ++id) all.push_back(enemy(id));
    return all;
}

// An item without an inventory is refused first, as its empty name could otherwise match an empty
// bag name.
bool Combat::carries(const Value& item) const {
    const std::string& inventory = item["inventory"];
    return !inventory.empty() && (inventory == bag || inventory == "hands");
}

// Starts from the item's own profile each time and stores nothing, so the bonuses and delays here
// never pile up between calls.
WeaponProfile Combat::weapon_profile(Int uid) const {
    WeaponProfile weapon = Weapons::profile(state.item(uid));
    if (OpeningProfiles::identity(state) == "guard")
        weapon.damage = rounded(static_cast<double>(weapon.damage) * GUARD_DAMAGE);
    // Weapons listed in wear_grace can be used until the fight ends, at the price of being slower.
    if (is_fighting() && data["wear_grace"].contains(uid)) {
        weapon.usable = true;
        slow_down(weapon, GRACE_DELAY);
    }
    if (data["injured"].flag()) slow_down(weapon, WOUND_DELAY);
    return weapon;
}

// Leaves out what is in the hands. For "arrow", 3 arrows and 2 metal arrows make 5.
Int Combat::ammo_count(const std::string& ammo) const {
    Int count = 0;
    for (const Value& item : state.contents(bag))
        if (serves_as(item["kind"], ammo)) count += item["quantity"].whole();
    return count;
}

// The enemy the player chose wins as soon as it can be hit within reach, even if another is
// nearer. Otherwise it is the nearest, and between equals the lower id.
Int Combat::target(Int reach) const {
    // One more than the reach, so that an enemy exactly at its edge still counts as nearer.
    Int nearest = 0, distance = reach + 1;
    for (const Edit& enemy : enemies()) {
        if (!Battlefield::can_be_hit(enemy) || enemy["distance"].whole() > reach) continue;
        if (enemy["id"] == data["target"]) return enemy["id"].whole();
        if (enemy["distance"].whole() >= distance) continue;
        nearest = enemy["id"].whole();
        distance = enemy["distance"].whole();
    }
    return nearest;
}

// Being hit.

static bool is_wounded_now(const Combat& fight) {
    // The draw is seeded from the record, so replaying the same hit gives the same result. The
    // count of hits is part of the seed, which sets apart two hits in one tick. The chance is 15
    // %, or 7.5 % with protected_wounds.
    const Edit& battle = fight.data;
    Random random(text_hash(
        format_text("wound:%s:%s:%d:%d", battle["node"], fight.bag, battle["ticks"], battle["injury_hits"])));
    return random.whole(0, 9999) < (battle["protected_wounds"].flag() ? 750 : 1500);
}

// What the equipment lets through goes on to the armor, and only the remainder costs health.
void Combat::receive_hit(Int amount, Int attacker) {
    const Int damage = Armor::absorb(state, CombatEquipment::absorb(*this, amount));
    Battlefield::lower(data, "health", damage);
    // Comes before the check for zero damage, so a close attacker is hurt even by a blow that was
    // fully absorbed. With attacker 0 there is nobody to strike back at.
    if (attacker > 0 && enemy(attacker)["distance"].whole() <= MELEE_REACH)
        Battlefield::lower(enemy(attacker), "health", data["trait_reflect"].whole());
    if (damage <= 0) return;
    // Raised before the wound is drawn, since the count is part of its seed.
    data["injury_hits"] += 1;
    if (is_wounded_now(*this)) data["injured"] = true;
}

// Retreating.

bool Combat::is_scavenger() const { return OpeningProfiles::identity(state) == "scavenger"; }

std::string Combat::retreat_hint() const {
    return is_scavenger()
               ? "拾荒客天赋：必定逃脱，直接带着背包物资回家。确认撤退？"
               : "准备3秒后尝试撤退回家，可能失败；期间仍会受攻击。失败后需冷却10秒才能再次尝试。确认撤退？";
}

// Seeded by the number of attempts: asking twice about one attempt gives one answer, while a new
// attempt gets a new draw.
bool Combat::retreat_succeeds() const {
    if (is_scavenger()) return true;
    Random random(text_hash(
        format_text("escape:%d:%s:%s:%d", state.day, bag, data["node"], data["retreat_attempts"].whole())));
    return random.real() < 0.5;
}

// The cooldown of 100 ticks is the 10 s that retreat_hint promises; the two must be changed
// together.
void Combat::fail_retreat() {
    data["retreat_failed"] = true;
    data["retreat_requested"] = false;
    data["retreat"] = 0;  // one that had begun before
    data["retreat_cooldown"] = RETREAT_FAILURE_COOLDOWN;
}

// The actions.

std::string Combat::set_speed(GameState& state, const Value& speed) {
    if (!speed.is_whole(1, 3)) return "请选择1倍、2倍或3倍战斗速度。";
    // Kept with the shop and not in the record of the fight, so it does not end with the fight.
    if (state.inventories.has("shop")) state.inventories.edit("shop")["combat_speed"] = speed;
    return "";
}

namespace {

std::string change_speed(Combat& fight, const Value& speed) { return Combat::set_speed(fight.state, speed); }

std::string change_armor(Combat& fight, const Value& argument) {
    if (!argument.is_whole()) return "请选择护甲。";
    // 0 or less stands for the armor worn now, which lets the player take it off without naming
    // it.
    const Int uid = argument.whole() > 0 ? argument.whole() : Armor::worn(fight.state);
    const Value& armor = fight.state.item(uid);
    if (armor.is_nothing() || (armor["inventory"] != fight.bag && armor["inventory"] != "worn"))
        return "只能更换随身护甲。";
    // May still refuse, so the lock and the cancelled attack come only after it has succeeded.
    if (std::string refusal = Armor::toggle(fight.state, uid, fight.bag); !refusal.empty()) return refusal;
    fight.data["action_lock"] = ARMOR_TICKS;
    CombatEquipment::cancel_attack(fight);
    return "";
}

std::string use_medicine(Combat& fight, const Value& uid) {
    // Held as a value of its own and not as a reference, because its kind is still needed for the
    // sound after Medical::use has run.
    const Value medicine = uid.is_whole() ? fight.state.item(uid.whole()) : Value();
    if (medicine.is_nothing() || medicine["inventory"] != fight.bag) return "只能使用随身背包里的药物。";
    std::string refusal = Medical::use(fight.state, uid.whole(), fight.data, true);
    if (!refusal.empty()) return refusal;
    CombatEquipment::cancel_attack(fight);
    CombatAudioEvents::emit(fight.state, "medicine", medicine["kind"]);
    return "";
}

// Stops only ticks; other actions are still carried out during a pause.
std::string pause(Combat& fight, const Value& paused) {
    if (!paused.is_flag()) return "暂停状态无效。";
    fight.data["paused"] = paused;
    return "";
}

std::string choose_target(Combat& fight, const Value& id) {
    // The range is checked first, as enemy() would otherwise look up a place outside the list. A
    // hidden enemy may be chosen, but target() passes over it until it can be hit.
    if (!id.is_whole(1, fight.data["enemies"].size()) || !Battlefield::has_arrived(fight.enemy(id.whole())))
        return "请选择已经出现且仍存活的目标。";
    fight.data["target"] = id;
    return "";
}

std::string toggle_weapon(Combat& fight, const Value& uid) {
    return uid.is_whole() ? CombatEquipment::toggle(fight, uid.whole()) : "请选择背包里的装备。";
}

std::string allow_shooting(Combat& fight, const Value& allowed) {
    if (!allowed.is_flag()) return "远程开关无效。";
    // Only a shot under way is broken off; a melee attack is not cancelled here.
    if (!allowed.flag() && fight.data["player_attack_kind"] == "ranged")
        CombatEquipment::cancel_attack(fight);
    fight.data["remote_enabled"] = allowed;
    CombatEquipment::ensure(fight);
    CombatEquipment::sync(fight);
    return "";
}

// A scavenger leaves within this call. For others it only starts the countdown of RETREAT_TICKS.
std::string retreat(Combat& fight, const Value&) {
    const Edit& battle = fight.data;
    if (const Int ticks = battle["retreat_cooldown"].whole(); ticks > 0)
        return format_text("撤退冷却中，还需 %.1f 秒。", static_cast<double>(ticks) / 10);
    if (battle["retreat"].whole() > 0) return "正在准备撤退。";
    battle["retreat_failed"] = false;
    battle["retreat_requested"] = true;
    // Counted before the outcome is drawn, because retreat_succeeds uses the number as part of its
    // seed.
    battle["retreat_attempts"] += 1;
    if (!fight.is_scavenger()) {
        battle["retreat"] = RETREAT_TICKS;
        return "";
    }
    CombatEquipment::cancel_attack(fight);
    // Ends is_fighting, so act refuses whatever comes after.
    battle["status"] = "escaped";
    battle["wear_grace"] = List();
    return "";
}

std::string reload(Combat& fight, const Value&) { return CombatEquipment::reload_all(fight); }

struct Action {
    std::string_view name;
    std::string (*carry_out)(Combat&, const Value& argument);
};
// act looks names up here, so a new action needs a row. "tick" has none because act handles it
// itself.
constexpr Action ACTIONS[] = {
    {"combat_speed", change_speed},
    {"armor", change_armor},
    {"throw", CombatItems::throw_item},
    {"medicine", use_medicine},
    {"pause", pause},
    {"target", choose_target},
    {"weapon", toggle_weapon},
    {"remote", allow_shooting},
    {"retreat", retreat},
    {"reload", reload},
};

}  // namespace

std::string Combat::act(const std::string& action, const Value& argument) {
    if (!is_fighting()) return "本场战斗已经结束。";
    if (action == "tick") {
        if (!argument.is_whole(1, 100)) return "战斗步长无效。";
        // Checked before each step: if the fight ends in step 3 of 10, the other 7 are dropped. A
        // paused fight takes no step and still returns no refusal.
        for (Int step = 0; step < argument.whole() && is_fighting() && !data["paused"].flag(); ++step)
            _tick();
        return "";
    }
    const Action* row = std::ranges::find(ACTIONS, action, &Action::name);
    return row == std::end(ACTIONS) ? "未知战斗操作。" : row->carry_out(*this, argument);
}
