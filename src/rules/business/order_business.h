// What regulars do for a shop that has served them twice: they improve a facility, build on, or give it more
// to do. And what their bookings have earned, to be fetched from here.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"

class GameState;

namespace OrderBusiness {

struct Option {
    std::string_view id;  // a facility that was improved carries it as `order_mod`
    const char* name;
    std::string_view focus;  // or tier, of the bookings that lead to it
    std::string_view kind;   // what is improved: a facility, or "shop"
    Int price;
    const char* text;
};
inline constexpr Option OPTIONS[] = {
    {"cold", "食品箱扩容", "food", "crate", 350, "储物箱增加两行，共多8格；不占店内额外位置。"},
    {"water", "净水器扩流", "water", "purifier", 450, "每晚净水上限增加2升，仍需原水、滤芯和接收空间。"},
    {"farm", "种植箱储水扩容", "farm", "soil", 300, "灌溉水缸增加6升。"},
    {"repair", "维修台校准", "repair", "repair_bench", 400, "每份基础材料可多恢复10点耐久。"},
    {"storage", "商队仓储扩建", "caravan", "shop", 600, "店铺增加两行，最多扩到18行。"},
    {"capacity", "扩展补给合作", "camp", "shop", 350, "同时可接3份约定。"}};
const Option* find(const Value& id);
bool is_reached(const GameState& state, const Option& option);  // by enough such bookings

// The quote for one of them, for that facility. It says `error` when it can't be had; `apply` wants it back
// as it was.
Dict preview(const GameState& state, const std::string& id, Int uid = 0);
std::string apply(GameState& state, const Value& expected);

// Fetches the rewards that wait, five at a time. Refused half-way, it has to run on a copy.
std::string claim(GameState& state, const Value& expected);

void expand_food_boxes(GameState& state);  // the grids of improved crates, as far as they are too small
std::string item_error(const Value& item, Int day);

}  // namespace OrderBusiness
