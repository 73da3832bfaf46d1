// The sign in the shop that says what it buys: whoever sells brings some of it. Facilities and blueprints
// that sellers carry are priced here too.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"

class GameState;
class Trading;

namespace BuySign {

struct Tag {
    std::string_view key, caption;
};
inline constexpr std::string_view WITHDRAWN = "repair";  // old signs may still hold it; nobody can choose it
inline constexpr Tag TAGS[] = {{WITHDRAWN, "维修"},     {"food", "食物"},           {"water", "水"},
                               {"medical", "医疗用品"}, {"material", "材料"},       {"weapon", "武器"},
                               {"ammo", "弹药"},        {"equipment", "装备"},      {"household", "生活用品"},
                               {"tobacco", "香烟"},     {"alcohol", "酒"},          {"betel", "槟榔"},
                               {"luxury", "贵重品"},    {"facility", "设施"},       {"blueprint", "图纸"},
                               {"tool", "工具"},        {"combat_item", "战斗道具"}};

bool valid(const Value& tags);
bool valid_saved(const Value& tags);  // also as the first signs had them, with six places
std::string configure(GameState& state, const Value& choice);  // {uid, tags}
List selected(const GameState& state);                         // by the signs on the shop's floor

bool matches(const std::string& kind, const std::string& tag);
Dict offer(const std::string& kind, Int grade = 1);  // {} for what nobody supplies

void stock_facilities(Edit customer, Int day);  // for the two who travel
void attract(Trading& trading);                 // at opening

}  // namespace BuySign
