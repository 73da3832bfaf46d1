#include "rules/hunting/dead_eye.h"

#include <algorithm>

#include "rules/day/day_cycle.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/menu/opening_profiles.h"

namespace Hunting {

bool is_hunter(const DayCycle& cycle) { return OpeningProfiles::identity(cycle.state) == "hunter"; }

bool dead_eye_active(const Value& hunt) {
    const Value& moment = hunt["dead_eye"];
    const Int wall = wall_time(hunt);
    return is_alive(hunt) && !moment.is_nothing() && wall >= moment["start"].whole() &&
           wall < moment["end"].whole();
}

std::string dead_eye_error(const DayCycle& cycle) {
    const Value& hunt = data(cycle);
    if (!is_hunter(cycle)) return "死神之眼是猎人专属能力。";
    if (!is_alive(hunt)) return "发现活着的猎物后才能开启死神之眼。";
    const bool rests = !dead_eye_active(hunt) && wall_time(hunt) < hunt["dead_eye"]["ready_at"].whole();
    return rests ? "死神之眼正在恢复。" : "";
}

void end_dead_eye(const Edit& hunt) {
    if (!hunt.has("dead_eye")) return;
    const Edit moment = hunt["dead_eye"];
    moment["end"] = std::max(moment["start"].whole(), std::min(moment["end"].whole(), wall_time(hunt)));
}

void clear_marks(const Edit& hunt) {
    hunt.erase("marks");
    hunt.erase("volley");
}

std::string toggle_dead_eye(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    if (hunt["volley"].flag()) return "正在射击标记。";
    if (std::string refusal = dead_eye_error(cycle); !refusal.empty()) return refusal;
    if (dead_eye_active(hunt)) {
        end_dead_eye(hunt);
        clear_marks(hunt);
        return "";
    }
    const Int wall = wall_time(hunt);
    hunt["dead_eye"] = Dict{{"start", wall},
                            {"end", wall + DEAD_EYE_DURATION_MS},
                            {"ready_at", wall + DEAD_EYE_COOLDOWN_MS},
                            {"offset", wall - clock(hunt, wall)},
                            {"clock_scale", 0.0}};
    return "";
}

std::string mark(DayCycle& cycle, const Edit& hunt, const Value& argument) {
    if (std::string refusal = HuntingTrail::range_error(cycle, hunt); !refusal.empty()) return refusal;
    if (!is_hunter(cycle) || !dead_eye_active(hunt) || hunt["volley"].flag())
        return "开启狩猎时刻后，点击红色弱点进行标记。";
    if (argument["seq"] != hunt["seq"] || !is_mark(argument)) return "标记位置已变化，请重新标记。";
    if (hunt["marks"].size() >= std::min(MAX_MARKS, shot_ammunition(cycle, hunt)))
        return "标记已达到本次弹药数量。";
    if (!hunt.has("marks")) hunt["marks"] = List();
    hunt["marks"].push(Dict{{"zone", argument["zone"]}, {"offset", argument["offset"]}});
    return "";
}

std::string begin_volley(DayCycle& cycle, const Edit& hunt, const Value& /*argument*/) {
    if (!is_hunter(cycle) || !is_alive(hunt) || hunt["marks"].empty())
        return "先点击红色弱点，留下红叉标记。";
    if (hunt["volley"].flag()) return "正在射击标记。";
    if (shot_ammunition(cycle, hunt) == 0) return "弹药用尽。";
    hunt["volley"] = true;
    end_dead_eye(hunt);
    return "";
}

std::string cancel_marks(DayCycle& /*cycle*/, const Edit& hunt, const Value& argument) {
    clear_marks(hunt);
    hunt["message"] = argument == "weapon" ? "当前武器无法继续，标记射击已停止，可换武器或补充弹药。"
                                           : "树干挡住视线，标记射击已停止。";
    return "";
}

}  // namespace Hunting
