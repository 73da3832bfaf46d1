// The town beyond the street, until one can go there: the player is always at home.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/expedition/survival.h"

class DayCycle;
class GameState;

class Exploration {
public:
    Exploration(GameState& state, Survival& survival) : _state(state), _survival(survival) {}
    Dict record;  // of the outing, or of the last one

    bool active() const { return false; }
    static Dict empty_record() { return {{"status", "home"}}; }
    static std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*items*/,
                                        const std::string& /*phase*/) {
        return "";
    }
    static std::string battle_validation_error(const Value& /*record*/, const Value& /*items*/) { return ""; }
    static std::string return_validation_error(const Value& /*record*/, const Value& /*items*/,
                                               Int /*next_uid*/) {
        return "";
    }
    static std::string area_cache_validation_error(const Value& /*record*/) { return ""; }
    static std::string loot_validation_error(const Value& /*record*/, const Value& /*items*/) { return ""; }
    static std::string unlock_place(const std::string& /*place*/) { return "这份情报无效。"; }

    // The places on the map. Some can only be learnt of: from a customer, or from a map.
    static inline const std::vector<std::string> INTEL_PLACES;
    bool may_learn_of(const std::string& /*place*/) const { return false; }  // neither known nor given up
    std::string current_place() const { return ""; }
    std::string travel_error() const { return ""; }
    Int return_minutes() const { return 0; }
    std::string radar(const std::string& /*phase*/) { return "周边的地点都已经找到啦。"; }
    std::string delete_place(const std::string& /*place*/) { return "找不到这个地点。"; }
    std::string restore_place(const std::string& /*place*/) { return "这个地点没有被隐藏。"; }

    // Going there and back.
    std::string depart(Int /*bag*/, const std::string& /*phase*/, const std::string& /*place*/ = "",
                       bool /*insured*/ = false, const std::string& /*vehicle*/ = "walk") {
        return "找不到这个地点。";
    }
    std::string advance(const std::string& /*destination*/) { return "请先从店铺出发。"; }
    std::string return_home() { return "已经在店里。"; }

    // Searching, and what lies on the ground.
    std::string search_point(const std::string& /*point*/) { return "这里暂时不能搜索。"; }
    std::string search_location() { return "这里不能搜索。"; }
    std::string collect(Int /*find*/) { return "请选择当前节点尚未收取的物资。"; }
    std::string transfer_search(const Value& /*drag*/) { return "请在搜索物资时拖动。"; }
    std::string rotate_find(Int /*find*/) { return "请选择当前搜索物资。"; }
    std::string rotate_carried(Int /*uid*/) { return "请在探索或搜索时整理物品。"; }
    std::string discard_loot(Int /*uid*/) { return "只能在非战斗节点放弃本次战利品。"; }
    std::string abandon_loot() { return "请先结束战斗。"; }

    std::string battle_action(const std::string& /*command*/, const Value& /*argument*/) {
        return "当前没有进行中的战斗。";
    }
    std::string use_medicine(Int uid) { return _survival.use_medicine(_state, uid); }

private:
    GameState& _state;
    Survival& _survival;
};

// Large places are searched room by room.
namespace ExplorationStages {

inline bool current(const Exploration& /*exploration*/) { return false; }
inline bool all_searched(const Exploration& /*exploration*/) { return false; }
inline void sync(Exploration& /*exploration*/) {}
inline std::string revisit(Exploration& /*exploration*/, Int /*stage*/) {
    return "请先结束战斗，再返回已探索区域。";
}

}  // namespace ExplorationStages

namespace DepartureLoadout {

inline std::string apply(GameState& /*state*/, const Value& /*plan*/) { return "准备清单无效。"; }

}  // namespace DepartureLoadout

namespace OutingEquipment {

inline std::string equip(DayCycle& /*cycle*/, const Value& /*choice*/) { return "找不到本次背包或载具。"; }

}  // namespace OutingEquipment
