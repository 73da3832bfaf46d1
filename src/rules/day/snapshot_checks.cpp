// All that is checked in a saved world, in its order.
#include "base/changes.h"
#include "base/mistake.h"
#include "base/text.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/weekly_business.h"
#include "rules/day/checks.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/game_state.h"
#include "rules/trade/relationships.h"
#include "rules/trips/travel.h"

namespace SnapshotChecks {

namespace {

using World = const SavedWorld&;

// A check that only saves from one schema on can pass.
struct Row : Check<SavedWorld> {
    using Check::Check;
    consteval Row(Int schema, const auto&... check) : Check(check...), since(schema) {}
    Int since = 0;
};

bool is_yesterday(World world, const KeyView& key) {
    return world.entries["day"].is_whole() && world.entries[key] == world.yesterday;
}

bool are_whole(const Value& record, std::initializer_list<KeyView> keys) {
    return std::ranges::all_of(keys, [&](const KeyView& key) { return record[key].is_whole(); });
}

bool knows_the_day(World world) { return world.entries["day"].is_whole(); }

// While customers may come, what is on show stays as it was when the shop opened.
bool is_display_locked(const Value& display, World world) {
    const Value& phase = world.entries["phase"];
    if (phase == "morning") return display["day"] == 0;
    return (phase != "open" && phase != "evening") || display["day"] == world.day;
}

bool is_basket(const Value& basket, World world) {
    const bool selling = world.entries["trade_mode"] == "sell";
    return std::ranges::all_of(basket.dict(), [&](const auto& line) {
        return whole<1>(line.value) && (selling ? line.key.is_whole() : line.key.is_text());
    });
}

// What the marks on finds are judged by.
Dict meaning_of_marks(const Value& outing) {
    return {{"status", outing["status"]}, {"day", outing["day"]}, {"loot_uids", outing["loot_uids"]}};
}

// Numbers grow from day to day, and are added up. With so much room above them that never leaves the range.
bool can_be_reckoned_with(const Value& now, const Value& before) {
    constexpr Int MOST = Int{1} << 53;
    if (now.shares_with(before)) return true;
    if (now.is_whole()) return now.is_whole(-MOST, MOST);
    for (Int place = 0; place < std::ssize(now.list()); ++place)
        if (!can_be_reckoned_with(now[place], before[place])) return false;
    return std::ranges::all_of(
        now.dict(), [&](const auto& entry) { return can_be_reckoned_with(entry.value, before[entry.key]); });
}

bool has_usual_numbers(World world) {
    return std::ranges::all_of(world.entries.dict(), [&](const auto& entry) {
        if (entry.key == "basket") return true;  // more than there is never stays in it
        const bool are_items = entry.key == "items";
        return can_be_reckoned_with(are_items ? world.changed_items : entry.value, world.sound[entry.key]);
    });
}

// Those with a key judge an entry if it is there. So they do for two that are required, but that not every
// save has: the first shops knew no long_term, and others no way out into the town.
constexpr Row ROWS[] = {
    {"fish_grid_policy", whole<1, FISH_GRID_POLICY>, "鱼获占格版本无效。"},
    {"weekly", knows_the_day, "租约日期无效。"},
    {"weekly",
     [](const Value& lease, World world) { return WeeklyBusiness::validation_error(lease, world.day); }},
    {"minute", whole<GameState::MORNING, GameState::LAST_MINUTE>, "存档时间无效。"},
    {"individual_items", flag, "物品占格规则无效。"},
    {13, knows_the_day, "存档日期无效。"},
    {13, "long_term",
     [](const Value& goal, World world) { return LongTermGoal::validation_error(goal, world.day); }},
    {[](World world) { return world.schema > 0; }, "存档版本不兼容。"},
    {7, [](World world) { return is_yesterday(world, "cooking_day"); }, "存档烹饪日期无效。"},
    {6, [](World world) { return is_yesterday(world, "purification_day"); }, "存档净水结算日期无效。"},
    {5, knows_the_day, "存档日期无效。"},
    {5,
     [](World world) { return Relationships::validation_error(world.entries["relationships"], world.day); }},

    {2,
     [](World world) {
         return Survival::validation_error(world.entries["survival"], world.schema, world.day);
     }},

    // The counter and the day.
    {3,
     [](World world) {
         const Value& display = world.entries["display"];
         return are_whole(display, {"day", "profile"}) && display["scores"].is_list();
     },
     "存档陈列记录无效。"},
    {3, "display",
     [](const Value& display, World world) {
         return knows_the_day(world) && (display["day"] == 0 || display["day"] == world.day) &&
                display["profile"].is_whole(-1, 2) && display["scores"].size() == 3;
     },
     "存档陈列日期或客群无效。"},
    {3, "display",
     [](const Value& display) { return std::ranges::all_of(display["scores"].list(), whole<0>); },
     "存档陈列价值无效。"},
    {3, "display", is_display_locked, "存档营业与陈列锁定记录不一致。"},
    {4,
     [](World world) { return is_one_of(world.entries["price_tier"], {"normal", "generous", "favorable"}); },
     "存档报价方式无效。"},
    {[](World world) {
         return world.items.is_dict() && world.inventories.is_dict() && world.entries["basket"].is_dict();
     },
     "存档缺少库存或柜台信息。"},
    {[](World world) {
         return are_whole(world.entries, {"next_uid", "cash", "day", "herd_day", "farm_day", "customer_index",
                                          "generated_day"});
     },
     "存档日期或数值格式错误。"},
    {[](World world) {
         return world.day >= 1 && world.entries["cash"].whole() >= 0 &&
                is_one_of(world.entries["phase"], {"morning", "open", "evening"}) &&
                is_one_of(world.entries["trade_mode"], {"sell", "buy"});
     },
     "存档经营状态无效。"},
    {[](World world) {
         return is_yesterday(world, "herd_day") && is_yesterday(world, "farm_day") &&
                world.entries["generated_day"] == world.day;
     },
     "存档的日结算记录不一致。"},
    {[](World world) {
         const Value& customers = world.entries["customers"];
         return customers.is_list() && world.entries["morning_report"].is_list() &&
                world.entries["customer_index"].is_whole(0, customers.size());
     },
     "存档顾客队列无效。"},
    {[](World world) { return world.inventories.has("shop"); }, "存档缺少店铺或物品数量异常。"},
    {[](World world) { return world.items.size() <= GameState::MOST_ITEMS; },  // a player's own doing
     "东西已经多得数不清了，先卖掉、用掉或丢弃一些吧。"},
    {[](World world) { return world.shop.is_dict(); }, "店铺资料无效。"},
    {[](World world) { return shop_error(world); }},

    // The outing, as far as it can be judged without a look at what was brought home.
    {9, "exploration",
     [](const Value& outing, World world) {
         return Exploration::validation_error(outing, world.day, world.items, world.entries["phase"]);
     }},
    {9, "exploration",
     [](const Value& outing, World world) { return Vehicles::trip_validation_error(outing, world.shop); }},
    {10, "exploration",
     [](const Value& outing, World world) {
         return Exploration::battle_validation_error(outing, world.items);
     }},
    {11, "exploration",
     [](const Value& outing, World world) {
         return Exploration::return_validation_error(outing, world.items, world.next_uid);
     }},

    {[](World world) { return items_error(world); }},
    {[](World world) { return containers_error(world); }},
    {[](World world) { return FishingBait::validation_error(world.items, world.inventories, world.places); }},
    {[](World world) { return FishingChum::validation_error(world.inventories); }},
    {[](World world) { return FishingCapacity::validation_error(world.inventories); }},
    {[](World world) {
        const bool old_shapes = !world.entries.has("fish_grid_policy");
        return FishingAquarium::validation_error(world.items, world.inventories, world.places, old_shapes);
    }},
    {[](World world) { return loans_error(world); }},
    {[](World world) { return customers_error(world); }},
    {[](World world) { return commissions_error(world); }},
    {"basket", is_basket, "存档柜台数量无效。"},
    {"morning_report",
     [](const Value& report) {
         return std::ranges::all_of(report.list(), [](const Value& line) { return line.is_text(); });
     },
     "存档报告格式无效。"},
    {[](World world) { return layout_error(world); }},
    {12, [](World world) { return HuntingTrail::day_error(world.shop, world.day); }},
    {12, "exploration",
     [](const Value& outing, World world) {
         return Exploration::area_cache_validation_error(outing, world.sound["exploration"]);
     }},
    {12, "exploration", [](const Value& outing) { return Hunting::validation_error(outing); }},
    {12, "exploration",
     [](const Value& outing, World world) {
         const Value& before = world.sound["exploration"];
         return Exploration::loot_validation_error(
             outing, world.items, world.items_judged_by(meaning_of_marks(outing), meaning_of_marks(before)));
     }},
    {[](World world) { return insurance_error(world); }},
    {has_usual_numbers, "存档数值超出范围。"},
};

bool have_same_grids(const Value& before, const Value& now) {
    return before.size() == now.size() && std::ranges::all_of(before.dict(), [&](const auto& entry) {
               const Value &grid = entry.value, &same = now[entry.key];
               return grid.shares_with(same) ||
                      (grid["size"] == same["size"] && grid["kind"] == same["kind"] &&
                       grid["owner"] == same["owner"]);
           });
}

// Whether an item can only have become wrong by a change of its own.
bool are_judged_alike(const Value& before, const Value& now) {
    constexpr KeyView RULES[] = {"schema", "stack_policy", "fish_grid_policy", "individual_items", "day"};
    return std::ranges::all_of(RULES, [&](const KeyView& key) { return before[key] == now[key]; }) &&
           before["next_uid"].whole() <= now["next_uid"].whole() &&
           have_same_grids(before["inventories"], now["inventories"]);
}

Dict changed_items(const Value& before, const Value& now) {
    Dict changed;
    for (const auto& [uid, was, item] : Changes(before["items"], now["items"]).entries)
        changed.set(uid, item);
    return changed;
}

std::string find_fault(const SavedWorld& world) {
    for (const Row& row : ROWS) {
        if (world.schema < row.since) continue;
        if (std::string error = row.error(world); !error.empty()) return error;
    }
    return "";
}

}  // namespace

std::string validation_error(const Value& world) {
    ItemPlaces places;
    places.rebuild(world["items"]);
    return validation_error(world, places, Value());
}

std::string validation_error(const Value& world, const ItemPlaces& places, const Value& sound_before) {
    if (!sound_before.is_nothing() && sound_before == world) return "";
    static const Value NONE;
    // Earlier schemas are judged by fewer rows.
    const Value& sound = sound_before["schema"] == world["schema"] ? sound_before : NONE;
    std::string error =
        find_fault({world, places, sound,
                    are_judged_alike(sound, world) ? changed_items(sound, world) : world["items"]});
#ifdef KESTRAVIN_CHECKED
    ItemPlaces found_anew;
    found_anew.rebuild(world["items"]);
    if (error != find_fault({world, found_anew, Value(), world["items"]}))
        mistake("a fault was overlooked in what seemed to be as before");
#endif
    return error;
}

}  // namespace SnapshotChecks

const std::string& SaveSnapshot::error() const {
    if (_error) return *_error;
    const SoundWorld before = std::exchange(_before, SoundWorld());
    _places = before.places;
    _places.follow(before.world["items"], _world["items"]);
    _error = SnapshotChecks::validation_error(_world, _places, before.world);
    return *_error;
}
