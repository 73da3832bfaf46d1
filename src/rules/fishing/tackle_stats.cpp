/*
 * Lists the tackle and works out what fitted pieces change. Callers look up an id, ask compatible
 * whether two may share a rod, then pass the fitted ids to window_bonus for the green window and
 * to apply_fight for the fish's fight. Nothing here keeps state; the pointer and the span that are
 * handed out lead into the constant table and stay valid.
 */
#include "rules/fishing/tackle_stats.h"

#include <algorithm>

#include "base/text.h"

namespace TackleStats {

static constexpr FishingTackle TACKLE[] = {
    {"cork", "绿条总长度增加1.2个百分点；可用20次。",
     "一根小木头，负责替你盯梢。它一沉，你的心跳也跟着沉——钓鱼的乐趣至少有一半在它身上。"},
    {"sinker", "鱼的突进速度、加速度及挣扎频率降低25%；可用20次。",
     "一颗小铅疙瘩，作用是把你的希望精准送到鱼嘴边。丢了不心疼，少了它整根线都在水上飘着。"},
    {"long_float", "绿条总长度增加2.4个百分点；不能与软木浮漂同装；可用20次。",
     "细长的漂尾，把水下那点动静放大给你看。手忙一点，也不必急着收竿。"},
    {"fast_reel", "捕获效率1.5→1.8，理想控鱼用时缩短约17%；可用20次。",
     "老韩修过的绕线器，摇起来利索了不少。鱼还在挣，你已经多收回半圈线。"},
    {"shock_bead", "离开绿条时进度损失减少35%，挣脱前多0.8秒反应时间；可用20次。",
     "几颗不起眼的胶珠，替鱼线接住突然的一下。给你留点回过神来的余地。"},
};

std::span<const FishingTackle> all() { return TACKLE; }

const FishingTackle* info(const std::string& id) {
    auto found = std::ranges::find(TACKLE, id, &FishingTackle::id);
    return found == std::end(TACKLE) ? nullptr : found;
}

std::string id_for_kind(const std::string& kind) {
    std::string_view prefix = "fishing_";
    if (!kind.starts_with(prefix)) return "";
    std::string id = kind.substr(prefix.size());
    return info(id) ? id : "";
}

bool compatible(const std::string& a, const std::string& b) {
    if (a.empty() || b.empty()) return true;
    bool two_floats = is_one_of(a, {"cork", "long_float"}) && is_one_of(b, {"cork", "long_float"});
    return a != b && !two_floats;
}

static bool has(const std::vector<std::string>& ids, std::string_view id) {
    return std::ranges::find(ids, id) != ids.end();
}

double window_bonus(const std::vector<std::string>& ids) {
    // Half the width, so 0.012 is the 2.4 points of the description and 0.006 the 1.2; text and
    // number have to change together. The long float is asked for first, and the two never add up.
    if (has(ids, "long_float")) return 0.012;
    return has(ids, "cork") ? 0.006 : 0;
}

Dict apply_fight(const Value& profile, const std::vector<std::string>& ids) {
    constexpr double PLAIN_EFFICIENCY = 1.5, FAST_EFFICIENCY = 1.8;
    double efficiency = has(ids, "fast_reel") ? FAST_EFFICIENCY : PLAIN_EFFICIENCY;
    Dict fight = profile;
    fight.set("capture_efficiency", efficiency);
    // The fast reel multiplies the gain by 1.8 / 1.5 = 1.2 and divides the time by the same: a
    // gain of 10 becomes 12, and 12 seconds become 10. Without it the factor is 1.
    fight.set("gain", profile["gain"].number() * efficiency / PLAIN_EFFICIENCY);
    fight.set("control_seconds", profile["control_seconds"].number() * PLAIN_EFFICIENCY / efficiency);
    if (has(ids, "shock_bead")) {
        fight.set("loss", profile["loss"].number() * 0.65);
        fight.set("escape", profile["escape"].number() + 0.8);
    }
    return fight;
}

}  // namespace TackleStats
