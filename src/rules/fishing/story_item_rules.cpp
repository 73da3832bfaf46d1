/*
 * Tells one marked rod from others of its kind and guards it against disposal. The mark is a pair
 * of state entries from properties; special reads the one that counts, disposal_error looks for it
 * on an item and in what lies inside it, and migrate writes both to a rod that was handed over
 * unmarked.
 */
#include "rules/fishing/story_item_rules.h"

#include <set>
#include <vector>

#include "rules/items/game_state.h"

namespace StoryItemRules {

static constexpr const char *KIND = "fishing_rod_salvage", *REWARD = "fishing_bond_rod";

const std::string NAME = "归潮 · 老韩的特制海竿";
const std::string INTRODUCTION =
    "老韩用旧海竿重新配过导环和线轮，握柄缠着防滑绳，暗红绑线下留着修补的痕迹。"
    "不是摆着好看的纪念品，是交给你去沉船湾迎大鱼的家伙。";
const std::string ABILITY =
    "控鱼技巧：箭头出现后0.6秒内，按方向滑动圆钮，或向上提住约半秒；成功一次增加10点收线进度。"
    "提示与成功反馈期间鱼标向右，不因偏离绿条掉进度或累计挣脱。"
    "海钓每5秒、河湖每6秒触发一次，每次提示只生效一次。";
const std::string NOTICE = "剧情专属鱼竿，不能出售、换物或丢弃。";

bool special(const Value& item) { return item["kind"] == KIND && item["state"]["story_reward"] == REWARD; }

Dict properties() { return {{"story_reward", REWARD}, {"display_name", NAME}}; }

// Climbs from the item to the owner of its inventory, and so on upwards, so depth does not matter:
// a rod in a box in a crate is inside both. Owner 0 is the top; seen ends the climb if containers
// should own each other in a ring.
static bool lies_inside(const GameState& state, const Value& item, Int container) {
    std::set<Int> seen;
    const Value* at = &item;
    while (true) {
        Int owner = state.inventories[(*at)["inventory"]]["owner"].whole();
        if (owner == container) return true;
        if (owner == 0 || !seen.insert(owner).second) return false;
        at = &state.item(owner);
    }
}

std::string disposal_error(const GameState& state, Int uid) {
    const Value& item = state.item(uid);
    if (special(item)) return NOTICE;
    if (item["inner"].text().empty()) return "";
    for (const auto& [id, rod] : state.items().dict()) {
        if (special(rod) && lies_inside(state, rod, uid))
            return "容器里还有剧情专属鱼竿，不能一起出售或丢弃。";
    }
    return "";
}

static Int find_rod(const GameState& state) {
    std::vector<Int> candidates;
    for (const auto& [id, item] : state.items().dict()) {
        if (special(item)) return item["uid"].whole();
        if (item["kind"] == KIND) candidates.push_back(item["uid"].whole());
    }
    // With two unmarked rods there is no telling which was given, so 0 is returned rather than a
    // guess.
    return candidates.size() == 1 ? candidates[0] : 0;
}

void migrate(GameState& state) {
    const Value& bond = state.inventories["shop"]["fishing_bond"];
    if (!bond["rod_claimed"].flag()) return;
    Int uid = bond["rod_uid"].whole();
    if (uid == 0) uid = find_rod(state);
    if (state.item(uid)["kind"] != KIND) return;
    state.inventories.edit("shop")["fishing_bond"]["rod_uid"] = uid;
    const Dict marks = properties();
    for (const auto& [key, mark] : marks.dict()) state.edit_item(uid)["state"][key] = mark;
}

}  // namespace StoryItemRules
