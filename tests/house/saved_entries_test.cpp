// What `snapshot` saves, `restore` has to bring back. A line that was forgotten there costs the player this
// entry with everything he does. So each entry of a rich shop is changed here, and has to be found again.
#include <gtest/gtest.h>
#include <set>

#include "day/damage.h"
#include "day/rich_shop.h"

namespace {

// What can't change alone: the evening a week later on which the lease ends.
constexpr Int DAY = RichShop::DAY + 7, YESTERDAY = DAY - 1;
const std::vector<std::pair<const char*, Value>> A_WEEK_LATER{
    {"day", DAY},
    {"phase", "evening"},
    {"price_tier", "generous"},
    {"trade_mode", "buy"},
    {"basket", Dict{{"a", 1}}},
    {"generated_day", DAY},
    {"display/day", DAY},
    {"herd_day", YESTERDAY},
    {"farm_day", YESTERDAY},
    {"cooking_day", YESTERDAY},
    {"purification_day", YESTERDAY},
    {"survival/last_day", YESTERDAY},
    {"relationships/quality_day", DAY},
    {"relationships/quality_loss", 1},
    {"relationships/order", Dict{{"contact", "ahe"},
                                 {"kind", "water"},
                                 {"quantity", 2},
                                 {"payout", 14},
                                 {"status", "open"},
                                 {"issued_day", DAY},
                                 {"due_day", DAY + 2}}},
    {"relationships/visits",
     Dict{
         {"ahe", Dict{{"kind", "egg"}, {"quantity", 1}, {"premium", 5}, {"due", DAY + 4}, {"interval", 4}}}}},
    {"relationships/said", Dict{{"hello", Dict{{"ahe", 7}}}}},
    {"long_term/delivered_days", List{7, 10, 14}},
    {"inventories/shop/small_orders/active", List()},
    {"inventories/shop/industry/last_settled", YESTERDAY},
    {"weekly/next_due", DAY + 5},
    {"weekly/seen_kind", "landlord"},
    {"weekly/deadline", DAY},
    {"weekly/ended_day", DAY},
    {"weekly/ended_debt", 659},
    {"weekly/bills", List{Dict{{"due", DAY - 2},
                               {"amount", 600},
                               {"security", 100},
                               {"fee", 60},
                               {"paid", 1},
                               {"deferred", true}}}},
};

// These tell the form in which the others are saved, or follow from them.
const std::set<std::string> WRITTEN_ANEW{"schema",
                                         "stack_policy",
                                         "fish_grid_policy",
                                         "weekly/version",
                                         "inventories/shop/street_radio_stage",
                                         "inventories/shop/small_orders/version",
                                         "inventories/shop/industry/production_version"};

// Here anything may stand: it is only asked whether it is 3 or there.
const std::set<std::string> UNJUDGED{"stack_policy", "relationships/said", "exploration/result/insured",
                                     "exploration/result/premium"};

// How the finds of an area were drawn, and what the player reads there: nobody reckons with it.
const std::set<std::string> REMARKS{
    "loot_version",     "scene",       "area_id",      "points",         "baseline_value",
    "minimum_value",    "total_value", "scarcity_day", "sampled_grades", "guarantees_applied",
    "initial_specials", "area/name",   "area/hint",    "special_extras", "tutorial_added"};
bool is_remark(const std::string& path) {
    const bool is_drawn = path.ends_with("/name") || path.ends_with("/x") || path.ends_with("/y");
    return path.starts_with("exploration/") &&
           (is_drawn || std::ranges::any_of(REMARKS, [&](const std::string& name) {
                return path.find("/" + name) != std::string::npos &&
                       path.find("/area/points/") == std::string::npos;
            }));
}

// These come back in one piece, so what the checks let nobody change alone needs no second value.
bool is_in_a_table(const std::string& path) {
    return std::ranges::any_of(std::array{"items/", "inventories/", "customers/", "exploration/"},
                               [&](const char* table) { return path.starts_with(table); });
}

Value entry(Value world, const std::string& path) { return place_in(world, path); }

// Every entry that holds no others, one of each name: "items/12/state/locked" stands for that of all items.
void collect(const Value& record, const std::string& path, std::set<std::string>& names,
             std::vector<std::string>& entries) {
    std::string name = path;
    std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
    if (!names.insert(name).second) return;
    if (record.empty()) return entries.push_back(path);
    const std::string below = path.empty() ? "" : path + "/";
    for (const auto& [key, value] : record.dict())
        collect(value, below + (key.is_text() ? std::string(key.text()) : std::to_string(key.whole())), names,
                entries);
    for (Int place = 0; place < record.size() && record.is_list(); ++place)
        collect(record[place], below + std::to_string(place), names, entries);
}

// What might stand there instead.
std::vector<Value> others(const Value& value) {
    if (value.is_flag()) return {!value.flag()};
    if (value.is_whole()) return {value.whole() + 1, value.whole() - 1};
    if (value.is_real()) return {value.real() / 2};
    if (value.is_text()) return {value.text() + "2"};
    if (value.is_cell()) return {Cell(value.cell().x, value.cell().y + 1)};
    return {};
}

struct SavedEntries : testing::Test {
    Shop shop;
    const SoundWorld sound = RichShop().cycle.snapshot().found_sound();
    const Value& world = sound.world;
    std::set<std::string> names;
    std::vector<std::string> entries;

    SavedEntries() { collect(world, "", names, entries); }

    std::string bring_back(const Value& saved) { return shop.cycle.restore(SaveSnapshot(saved, sound)); }
    void expect(const std::string& path, const Value& saved) {
        const Value found = entry(shop.cycle.snapshot().world(), path);
        EXPECT_TRUE(found == saved) << "\"" << path << "\" was saved as " << to_text(saved)
                                    << " and came back as " << to_text(found)
                                    << ".\nWhere this is restored, is its line missing, or its key misspelt?";
    }
    // Alone in the world. False when the checks refuse everything else.
    bool changes(const std::string& path) {
        for (const Value& other : others(entry(world, path))) {
            Value changed = world;
            change(changed, path, other);
            if (!bring_back(changed).empty()) continue;
            expect(path, other);
            return true;
        }
        return false;
    }
};

TEST_F(SavedEntries, come_back) {
    Value later = world;
    for (const auto& [path, value] : A_WEEK_LATER) change(later, path, value);
    for (const Value& saved : {world, later}) {
        ASSERT_EQ(bring_back(saved), "");
        for (const std::string& path : entries) expect(path, entry(saved, path));
    }
    for (const std::string& path : entries) {
        const bool changed = entry(world, path) != entry(later, path) || WRITTEN_ANEW.contains(path);
        EXPECT_TRUE(changed || changes(path) || is_in_a_table(path))
            << "\"" << path << "\" is always " << to_text(entry(world, path))
            << " here. Name another value that goes with the others in A_WEEK_LATER.";
    }
}

// An entry without a check takes whatever a damaged file has there, and the rules reckon with it.
TEST_F(SavedEntries, are_judged) {
    for (const std::string& path : entries) {
        if (UNJUDGED.contains(path) || is_remark(path)) continue;
        const Value wrong = entry(world, path).is_list() ? Value("dragon") : Value(List{"dragon"});
        Value damaged = world;
        change(damaged, path, wrong);
        EXPECT_NE(SnapshotChecks::validation_error(damaged), "")
            << "\"" << path << "\" may be " << to_text(wrong) << ". Does a check look at it?";
    }
}

}  // namespace
