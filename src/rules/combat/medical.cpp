/*
 * Looks up medicines in a fixed table and applies one unit to a record of wounds. In use, refusal
 * judges everything before the first write, so a refusal leaves both the record and the item
 * untouched. Descriptions and treatment take their amount from heal_amount, so the player reads
 * the number that he will get.
 */
#include "rules/combat/medical.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"
#include "rules/items/storage_rules.h"

namespace Medical {

namespace {

constexpr Int FULL_HEALTH = 100;
constexpr Int COOLDOWN = 30, LOCKED = 10;  // tenths of a second

struct Medicine {
    std::string_view kind;
    Int heals;
    const char* text;  // of what heals nothing
    // False for a kind that has a description but that use refuses.
    bool usable = true;
};
constexpr Medicine MEDICINES[] = {
    {"bandage", 0, "包扎伤口，清除受伤；不恢复生命。"},
    {"medkit", 30, ""},
    {"trauma_kit", 60, ""},
    {"disinfectant", 0, "战前消毒，下一场战斗受伤概率减半。"},
    {"sterile_dressing", 35, ""},
    {"surgery_kit", 100, ""},
    {"antibiotics", 0, "抗生素：感染机制尚未开放，目前可交易或赠送。", false},
};

const Medicine* find(const std::string& kind) {
    const Medicine* medicine = std::ranges::find(MEDICINES, kind, &Medicine::kind);
    return medicine == std::end(MEDICINES) ? nullptr : medicine;
}

}  // namespace

bool usable(const std::string& kind) { return find(kind) && find(kind)->usable; }

Int heal_amount(const std::string& kind, const GameState* shop) {
    // Without a shop the factor is 1. With an effect of 1.2, a medkit heals 36 instead of 30.
    const double skill = shop ? Proficiency::effect(*shop, "heal") : 1;
    return find(kind) ? rounded(static_cast<double>(find(kind)->heals) * skill) : 0;
}

std::string description(const std::string& kind, const GameState* shop) {
    const Int healed = heal_amount(kind, shop);
    if (healed > 0) return format_text("生命 +%d（最多恢复至100）；不清除受伤，不恢复体力。", healed);
    return find(kind) ? find(kind)->text : "";
}

static std::string refusal(const Value& item, const Value& status, bool in_battle) {
    const std::string& kind = item["kind"];
    if (!usable(kind)) return "请选择绷带、急救包或消毒液。";
    if (StorageRules::is_kept(item)) return "请先取消这件物品的留用或锁定。";
    if (in_battle && status["medical_cooldown"].whole() > 0) return "治疗间隔为3秒，请稍候。";
    // A bandage or disinfectant that would change nothing is refused, so no unit is wasted. What
    // gets past both is judged by health alone.
    if (kind == "bandage") return status["injured"].flag() ? "" : "没有需要包扎的伤口。";
    if (kind == "disinfectant") {
        if (in_battle) return "已经遇敌，来不及消毒了。";
        return status["antiseptic"].flag() ? "已经消毒，下一场战斗会生效。" : "";
    }
    return status["health"].whole() < FULL_HEALTH ? "" : "生命已满，不需要治疗。";
}

std::string use(GameState& state, Int uid, Edit status, bool in_battle) {
    // Held here until the end, because kind refers into this item while the state changes.
    const Value item = state.item(uid), before = status;
    if (std::string reason = refusal(item, before, in_battle); !reason.empty()) return reason;
    const std::string& kind = item["kind"];
    if (kind == "bandage") {
        status["injured"] = false;
    } else if (kind == "disinfectant") {
        status["antiseptic"] = true;
    } else {
        // Health of 90 and a medkit of 30 give 100, not 120.
        status["health"] = std::min(FULL_HEALTH, before["health"].whole() + heal_amount(kind, &state));
    }
    if (in_battle) {
        // Only a fight sets these two. While the first is above 0, refusal turns down the next
        // treatment.
        status["medical_cooldown"] = COOLDOWN;
        status["action_lock"] = LOCKED;
    }
    state.use_up(uid);
    state.changed();
    return "";
}

std::string validation_error(const Value& status) {
    // A record may lack any of these entries, but one that is there has to be a flag.
    for (const KeyView key : {KeyView("injured"), KeyView("antiseptic"), KeyView("protected_wounds")})
        if (status.has(key) && !status[key].is_flag()) return "受伤或消毒状态无效。";
    const bool counted = !status.has("injury_hits") || status["injury_hits"].is_whole(0, INT64_MAX);
    return counted ? "" : "受伤判定记录无效。";
}

}  // namespace Medical
