// How things are classed for lists, buyers and searches: the categories and tags of kinds, in words.
#pragma once

#include <string>
#include <string_view>

#include "base/value.h"

namespace ItemMetadata {

struct Category {
    std::string_view key, label;
};
inline constexpr Category CATEGORIES[] = {  // in the order of the item codex
    {"luxury", "贵重品"},  {"seed", "种子与种苗"}, {"combat_item", "战斗道具"},
    {"food", "食物"},      {"water", "水"},        {"medical", "医疗用品"},
    {"material", "材料"},  {"weapon", "武器"},     {"ammo", "弹药"},
    {"equipment", "装备"}, {"tool", "工具"},       {"household", "生活用品"},
    {"facility", "设施"},  {"animal", "动物"},     {"crop", "作物"},
    {"alcohol", "酒"},     {"tobacco", "香烟"},    {"betel", "槟榔"},
    {"blueprint", "图纸"}};

// What the table says of a kind: its `tags`, and where they differ from the usual its `unit` and the two
// reference prices. ItemValues::item_metadata completes it.
const Value& row(const std::string& kind);
bool has_tag(const std::string& kind, const std::string& tag);
const List& new_ids();  // kinds of the last large addition

std::string category_label(const std::string& key);  // the key itself when it has none
std::string tag_label(const std::string& tag);       // "" when it has none

}  // namespace ItemMetadata
