/*
 * Turns experience in each skill into levels, and levels into the effects of talents. Experience
 * is kept in the proficiency record of the shop inventory; award adds to it, while level and
 * effect work out their answers from it at each call, so no level is stored that could go stale.
 * Talents are read from a table whose faults are reported by row. Fractions of trade value and of
 * costs are carried over as remainders, so small amounts aren't lost.
 */
#include "rules/items/proficiency.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/content.h"
#include "base/text.h"
#include "rules/items/game_state.h"

namespace Proficiency {

// Entry n is the experience needed for level n + 1. The first must be 0 and the rest must rise,
// since level counts the entries reached and cap takes the last.
static constexpr Int THRESHOLDS[] = {0, 100, 300, 650, 1200, 2000, 3200, 4900, 7200, 10200};
static constexpr Int FISHING_THRESHOLDS[] = {0, 15, 40, 80, 140, 225, 340, 490, 680, 920};
static constexpr Int CASH_PER_XP = 10;

// What talents change: factors, which are 1 without one, and amounts that are added.
static bool is_factor(const std::string& effect) {
    return is_one_of(effect, {"wear", "stamina", "heal", "sell", "phone", "water", "fertility", "feed",
                              "gain", "fishing_capture", "fishing_loss"});
}
static bool is_added(const std::string& effect) {
    return is_one_of(effect, {"bargain", "harvest", "health", "fishing_escape", "fishing_window"});
}

static bool is_branch(std::string_view key) {
    return std::ranges::find(NAMES, key, &Branch::key) != std::end(NAMES);
}

// An effect has to be listed in is_factor or is_added, or the row is refused. A talent with an
// empty effect is allowed and needs no value.
static const Content::Once<std::map<std::string, std::vector<Talent>>> TALENTS([] {
    std::map<std::string, std::vector<Talent>> talents;
    for (const Content::Row& row : Content::Table("talents.tsv")) {
        if (!is_branch(row.text("branch"))) row.fault("branch", "there is no such skill");
        Talent talent{row.whole("level"), row.text("name"), row.text("description"), row.text("effect")};
        if (!talent.effect.empty()) {
            if (!is_factor(talent.effect) && !is_added(talent.effect))
                row.fault("effect", "no talent does that");
            talent.value = row.real("value");
        }
        talents[row.text("branch")].push_back(talent);
    }
    return talents;
});

const std::vector<Talent>& talents(const std::string& branch) { return TALENTS->at(branch); }

std::span<const Int> thresholds(const std::string& branch) {
    return branch == "fishing" ? FISHING_THRESHOLDS : THRESHOLDS;
}

Int cap(const std::string& branch) { return thresholds(branch).back(); }

Int xp(const GameState& state, const std::string& branch) {
    const Value& shop = state.inventories["shop"];
    const Value& record = shop["proficiency"];
    // Whoever fished before it was a skill has experience of another measure.
    if (branch == "fishing" && !record.has(branch))
        return std::clamp<Int>(shop["fishing_profile"]["xp"].whole() / 10, 0, cap(branch));
    return record.get(branch, 0);
}

Int level(const GameState& state, const std::string& branch) {
    const Int experience = xp(state, branch);
    // With 320 experience an ordinary branch has reached 0, 100 and 300, which is level 3; fishing
    // has reached six of its entries and is at level 6.
    const Int reached =
        std::ranges::count_if(thresholds(branch), [&](Int needed) { return experience >= needed; });
    return std::max<Int>(reached, 1);
}

static Edit record_of(GameState& state) {
    Edit shop = state.inventories.edit("shop");
    if (!shop.has("proficiency")) shop["proficiency"] = Dict();
    return shop["proficiency"];
}

void award(GameState& state, const std::string& branch, Int amount) {
    if (amount <= 0 || !is_branch(branch) || !state.inventories.has("shop")) return;
    // Read through xp, so the first award for fishing carries the converted old experience into
    // the record. From then on the old profile is no longer consulted.
    const Int reached = std::min(cap(branch), sum(xp(state, branch), amount));
    record_of(state)[branch] = reached;
}

void trade_credit(GameState& state, Int value) {
    if (value <= 0 || !state.inventories.has("shop")) return;
    Edit record = record_of(state);
    // The part below CASH_PER_XP waits for the next trade: 7 left over and a sale of 25 make 32,
    // which gives 3 experience and keeps 2.
    const Int total = sum(record.get("trade_value", 0), value);
    record["trade_value"] = total % CASH_PER_XP;
    award(state, "trade", total / CASH_PER_XP);
}

Int fishing_xp_for(Int value) {
    const double worth = static_cast<double>(std::max<Int>(value, 0));
    // Grows with the logarithm of the value: 700 gives log2(8) = 3. A worthless catch still earns
    // 1, and 100000 would come to about 10 but is held at 8.
    return std::clamp<Int>(rounded(std::log2(1 + worth / 100)), 1, 8);
}

// If several levels are gained at once, the last matching talent in the table's order is the one
// named.
std::string learnt(const std::string& branch, Int before, Int now) {
    std::string name;
    for (const Talent& talent : talents(branch))
        if (talent.level > before && talent.level <= now) name = talent.name;
    return name.empty() ? "" : format_text("学会了「%s」", name);
}

std::string level_message(const std::string& branch, Int before, Int now) {
    if (now <= before) return "";
    // The branch must be one of NAMES, as the entry found is read straight away.
    const char* name = std::ranges::find(NAMES, branch, &Branch::key)->name;
    const std::string risen = format_text("%s升到%d级", name, now), talent = learnt(branch, before, now);
    return talent.empty() ? risen : risen + "，" + talent;
}

double effect(const GameState& state, const std::string& key) {
    double value = is_added(key) ? 0 : 1;
    // A later match replaces an earlier one and isn't combined with it. Talents with the same
    // effect must therefore stand in rising order, each with its full value.
    for (const auto& [branch, learnt] : *TALENTS)
        for (const Talent& talent : learnt)
            if (talent.effect == key && level(state, branch) >= talent.level) value = talent.value;
    return value;
}

// Tells the whole units due without changing the remainder; the other overload can also store it.
Int cost(const Value& owner, const KeyView& remainder_key, double amount) {
    return floored_loosely(amount + owner[remainder_key].number());
}

Int cost(Edit owner, const KeyView& remainder_key, double amount, bool apply) {
    const double exact = amount + owner[remainder_key].number();
    const Int units = floored_loosely(exact);
    // With 0.7 left over and an amount of 0.4, 1 unit is due and about 0.1 is kept. The lower
    // bound keeps the stored remainder from falling below 0.
    if (apply) owner[remainder_key] = std::max(0.0, exact - static_cast<double>(units));
    return units;
}

Dict fishing_fight(const GameState& state, const Value& specification) {
    Dict fight = specification;
    const double capture = effect(state, "fishing_capture");
    const double efficiency = fight.has("capture_efficiency") ? fight["capture_efficiency"].number() : 1.5;
    fight.set("gain", fight["gain"].number() * capture);
    // Better capture shortens this time while it raises the gain: a factor of 1.25 turns 10
    // seconds into 8 and a gain of 8 into 10.
    fight.set("control_seconds", fight["control_seconds"].number() / capture);
    fight.set("capture_efficiency", efficiency * capture);
    fight.set("loss", fight["loss"].number() * effect(state, "fishing_loss"));
    fight.set("escape", fight["escape"].number() + effect(state, "fishing_escape"));
    return fight;
}

std::string validation_error(const Value& record) {
    if (!record.is_dict()) return "熟练度记录无效。";
    for (const auto& [key, value] : record.dict()) {
        const bool credit = key == "trade_value";
        if (!credit && !is_branch(key.text())) return "熟练度经验无效。";
        // trade_credit leaves at most 9 behind and award stops at the cap, so larger numbers can't
        // come from play. A new key in the record must be admitted here as well.
        const Int most = credit ? CASH_PER_XP - 1 : cap(std::string(key.text()));
        if (!value.is_whole(0, most)) return "熟练度经验无效。";
    }
    return "";
}

}  // namespace Proficiency
