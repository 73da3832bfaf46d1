// The record of the shop, where many subjects keep their own.
#include "rules/business/business_goal.h"
#include "rules/business/phone_orders.h"
#include "rules/business/small_orders.h"
#include "rules/business/world_events.h"
#include "rules/day/checks.h"
#include "rules/facilities/blueprints.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/remote_factory.h"
#include "rules/items/proficiency.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/story_progress.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"

namespace SnapshotChecks {

namespace {

struct SavedRecord {
    const SavedWorld& world;
    const Value& entries;
};
using Record = const SavedRecord&;

bool is_one(const Value& value) { return value.is_whole(1, 1); }

// How the shop began.
constexpr Check<SavedRecord> OPENING[] = {
    {[](Record opening) {
         return OpeningProfiles::is_profession(opening.entries["id"]) &&
                OpeningProfiles::is_bag(opening.entries["bag"]) && is_one(opening.entries["version"]);
     },
     "开局资料无效。"},
    {"profession_revision", is_one, "职业设备版本无效。"},
    {"supply_bonus", whole<0, 30>, "永久补给点无效。"},
    {"settlement_cash", whole<0>, "起步资产记录无效。"},
    {"settlement_items", whole<0>, "起步资产记录无效。"},
    {[](Record opening) {
         return opening.entries.has("settlement_cash") == opening.entries.has("settlement_items");
     },
     "起步资产记录不完整。"},
    {"supplies",
     [](const Value& supplies, Record opening) {
         return OpeningSupplies::validation_error(supplies, opening.entries["supply_bonus"].whole());
     }},
    {"supplies", [](Record opening) { return opening.entries["start_day"].is_whole(1, opening.world.day); },
     "携带物起始日期无效。"},
};

bool are_blueprints(const Value& learnt) {
    const auto& recipes = learnt.list();
    for (auto recipe = recipes.begin(); recipe != recipes.end(); ++recipe) {
        if (!Blueprints::is_recipe(*recipe) || std::find(recipes.begin(), recipe, *recipe) != recipe)
            return false;
    }
    return learnt.is_list();
}

// Out with the freight, one is out with its bag and its vehicle.
bool agrees_with_outing(const Value& freight, Record shop) {
    const Value &trip = freight["trip"], &outing = shop.world.expedition;
    if (trip.empty() || outing.is_nothing() || outing["status"] == "home") return true;
    return outing["paused"].flag() && outing["bag"] == trip["bag"] &&
           outing["transport"].get("vehicle", "") == FreightDelivery::trip_vehicle(trip);
}

constexpr Check<SavedRecord> SHOP[] = {
    {"factory",
     [](const Value& factory, Record shop) {
         return RemoteFactory::validation_error(factory, shop.world.day, shop.world.items);
     }},
    {"industry",
     [](const Value& industry, Record shop) {
         return IndustrialPark::validation_error(industry, shop.world.day, shop.world.items,
                                                 shop.world.inventories);
     }},
    {"industry",
     [](const Value& industry, Record shop) {
         const Value& before = shop.world.sound["inventories"]["shop"]["industry"];
         return IndustrialPark::goods_error(industry, shop.world.items_judged_by(industry, before));
     }},
    {"freight", agrees_with_outing, "探索和货运行装不一致。"},
    {"freight",
     [](const Value& freight, Record shop) {
         return FreightTrade::validation_error(freight, shop.world.day, shop.world.items, shop.entries);
     }},
    {"arms_friendship",
     [](const Value& friendship, Record shop) {
         return MapMerchants::friendship_error(friendship, shop.world.day);
     }},
    {"map_merchants", [](const Value& merchants,
                         Record shop) { return MapMerchants::validation_error(merchants, shop.world.day); }},
    {"merchant_visit",
     [](const Value& visit, Record shop) { return MapMerchants::visit_error(visit, shop.world.entries); }},
    {[](Record shop) {
         const bool waits_somewhere =
             shop.entries.has("merchant_visit") || !shop.entries["freight"]["trip"].empty();
         return waits_somewhere || !shop.world.expedition["paused"].flag();
     },
     "暂停探索缺少当前位置。"},
    {"merchant_reset",
     [](const Value& receipt, Record shop) { return MapMerchants::reset_error(receipt, shop.world); }},
    {"world_events",
     [](const Value& events, Record shop) { return WorldEvents::validation_error(events, shop.world.day); }},
    {"business_goal",
     [](const Value& goal, Record shop) { return BusinessGoal::validation_error(goal, shop.world.day); }},
    {"vehicles",
     [](const Value& vehicles, Record shop) {
         return Vehicles::validation_error(vehicles, shop.world.day, Dict(shop.entries["business_goal"]));
     }},
    {"street_story",
     [](const Value& story, Record shop) { return StoryProgress::validation_error(story, shop.world.day); }},
    {"fishing_profile",
     [](const Value& profile, Record shop) {
         return FishingProfile::validation_error(profile, shop.world.day);
     }},
    {"fishing_bond",
     [](const Value& bond, Record shop) { return FishingBond::validation_error(bond, shop.world.day); }},
    {"street_radio_stage", whole<0, 3>, "街坊无线电阶段无效。"},
    {"order_radio_ready", flag, "补给合作状态无效。"},
    {"small_orders",
     [](const Value& orders, Record shop) { return SmallOrders::validation_error(orders, shop.world.day); }},
    {"proficiency", [](const Value& learnt) { return Proficiency::validation_error(learnt); }},
    {"smoke_batch_serial", whole<0, 1000000000>, "加工批次记录无效。"},
    {"smoke_business_revision", is_one, "烟酒职业版本无效。"},
    {"weapon_craft_seed", whole<0, 4294967295>, "制造随机记录无效。"},
    {"phone_orders",
     [](const Value& orders, Record shop) { return PhoneOrders::validation_error(orders, shop.world.day); }},
    {"facility_supply",
     [](const Value& supply, Record shop) {
         return ShopDevelopment::supply_validation_error(supply, shop.world.day);
     }},
    {"workbench_unlock", whole<1, 3>, "制造解锁等级无效。"},
    {"combat_speed", whole<1, 3>, "战斗速度设置无效。"},
    {"trip_bag", whole<0>, "出行背包记录无效。"},
    {"opening", [](const Value& opening,
                   Record shop) { return first_error<SavedRecord>(OPENING, {shop.world, opening}); }},
    {"learned_blueprints", are_blueprints, "图纸记录无效。"},
    {"harvest_units", whole<0>, "收获记录无效。"},
};

}  // namespace

std::string shop_error(const SavedWorld& world) {
    return first_error<SavedRecord>(SHOP, {world, world.shop});
}

}  // namespace SnapshotChecks
