/*
 * Checks that a damaged world is refused with the right message and a sound one passes. One sound
 * world is built from a rich shop; each case copies it, changes or removes values by path, and
 * compares what validation_error() returns, where an empty text means sound. Since only one
 * message comes back, many cases also fix the order in which the checks are made. Further tests
 * cover older saves, items that overlap, an insured outing and the number of items.
 */
#include "damage.h"
#include "rich_shop.h"

namespace {

// A path leads through the world with slashes. Several changes in one case are made in the order
// in which they are listed.
struct Change {
    const char* path;
    Value value;  // nothing: what is there goes
};
struct Case {
    std::vector<Change> changes;
    std::string message;
};
// A Value that holds nothing. As the value of a change it removes the entry, which is not the same
// as setting it to 0 or to an empty text.
const Value GONE;

// Built at the first call and then shared by all tests, so whoever wants to change it has to take
// a copy.
const Value& sound_world() {
    static const Value WORLD = RichShop().cycle.snapshot().world();
    return WORLD;
}

void expect_messages(const std::vector<Case>& cases) {
    for (const auto& [changes, message] : cases) {
        // A fresh copy for each case, or the damage of one would show up in the next.
        Value world = sound_world();
        std::string what;
        for (const auto& [path, value] : changes) {
            change(world, path, value);
            what += format_text("%s = %s; ", path, to_text(value));
        }
        // Names the path and value of each change, because the same message is expected in many
        // cases and wouldn't tell which of them failed.
        EXPECT_EQ(SnapshotChecks::validation_error(world), message) << what;
    }
}

// Limits are tried from both sides where that matters: minutes 420 and 1800 pass, 419 and 1801
// don't. 500.0 lies between them and is still refused, because it isn't a whole number. A missing
// minute passes, while a missing day doesn't. Cash has three ways to fail, each with its own
// message: 1.5 has the wrong form, -1 is no possible state, and the largest number is out of
// range.
TEST(SnapshotChecks, judge_the_day_and_the_counter) {
    // Cases with two faults show which check comes first. Schema 14 alone gives the message about
    // the version, but with minute 419 the one about the time, so the time is judged before the
    // schema. A missing day is first noticed by the lease; only without the weekly record does the
    // plain message about the date appear. Other pairs are no faults at all: a health of 0 passes
    // under schema 10, and a display locked for today is right once the phase is open.
    expect_messages({
        {{}, ""},
        {{{"schema", 14}}, "存档版本不兼容。"},
        {{{"schema", GONE}}, "存档版本不兼容。"},
        {{{"schema", 14}, {"minute", 419}}, "存档时间无效。"},
        {{{"minute", 420}}, ""},
        {{{"minute", 1800}}, ""},
        {{{"minute", 1801}}, "存档时间无效。"},
        {{{"minute", 500.0}}, "存档时间无效。"},
        {{{"minute", GONE}}, ""},
        {{{"fish_grid_policy", 3}}, "鱼获占格版本无效。"},
        {{{"day", GONE}}, "租约日期无效。"},
        {{{"day", GONE}, {"weekly", GONE}}, "存档日期无效。"},
        {{{"schema", 12}, {"day", GONE}, {"weekly", GONE}}, "存档烹饪日期无效。"},
        {{{"weekly/version", 4}, {"schema", 99}}, "租约版本无效。"},
        {{{"individual_items", 1}}, "物品占格规则无效。"},
        {{{"cooking_day", RichShop::DAY}}, "存档烹饪日期无效。"},
        {{{"cooking_day", RichShop::DAY}, {"schema", 6}}, ""},
        {{{"purification_day", GONE}}, "存档净水结算日期无效。"},
        {{{"survival", 5}}, "存档缺少个人补给记录。"},
        {{{"survival/meals_eaten", 4}}, "存档每日食物份数无效。"},
        {{{"survival/thirsty_days", -1}}, "存档个人补给数值无效。"},
        {{{"survival/health", 0}}, "存档个人生命无效。"},
        {{{"survival/health", 0}, {"schema", 10}}, ""},
        {{{"survival/stamina", 101}}, "存档个人补给日期或体力无效。"},
        {{{"survival/last_day", RichShop::DAY}}, "存档个人补给日期或体力无效。"},
        {{{"display", GONE}}, "存档陈列记录无效。"},
        {{{"display/profile", 3}}, "存档陈列日期或客群无效。"},
        {{{"display/scores/1", 0.5}}, "存档陈列价值无效。"},
        {{{"display/day", RichShop::DAY}}, "存档营业与陈列锁定记录不一致。"},
        {{{"display/day", RichShop::DAY}, {"phase", "open"}}, ""},
        {{{"phase", "evening"}}, "存档营业与陈列锁定记录不一致。"},
        {{{"price_tier", "cheap"}}, "存档报价方式无效。"},
        {{{"basket", List()}}, "存档缺少库存或柜台信息。"},
        {{{"items", GONE}}, "存档缺少库存或柜台信息。"},
        {{{"cash", 1.5}}, "存档日期或数值格式错误。"},
        {{{"cash", -1}}, "存档经营状态无效。"},
        {{{"cash", INT64_MAX}}, "存档数值超出范围。"},
        {{{"phase", "noon"}}, "存档经营状态无效。"},
        {{{"generated_day", 8}}, "存档的日结算记录不一致。"},
        {{{"farm_day", 9}}, "存档的日结算记录不一致。"},
        {{{"customer_index", 2}}, ""},
        {{{"customer_index", 3}}, "存档顾客队列无效。"},
        {{{"inventories/shop", GONE}}, "存档缺少店铺或物品数量异常。"},
        {{{"inventories/shop", 1}}, "店铺资料无效。"},
        {{{"basket/1", 0}}, "存档柜台数量无效。"},
        {{{"trade_mode", "buy"}}, "存档柜台数量无效。"},
        {{{"morning_report/0", 1}}, "存档报告格式无效。"},
        {{{"next_uid", 5}}, "存档探索收益记录无效。"},
    });
}

// Mostly single values in the record of the shop that are too large, too small or of the wrong
// type. The seed for crafting is tried on both sides: 4294967295, the largest number in 32 bits,
// passes, and one more is refused. Flags have to be true or false, so a 1 in order_radio_ready is
// an error and not another way to write true.
TEST(SnapshotChecks, judge_the_record_of_the_shop) {
    // Some cases put a small record in place of a whole one. An exploration that is paused without
    // a position contradicts itself, and one under way together with a freight trip contradicts
    // the other record, though neither value is wrong alone. A list of blueprints is refused both
    // for naming the same one twice and for being a text instead of a list.
    expect_messages({
        {{{"inventories/shop/street_radio_stage", 4}}, "街坊无线电阶段无效。"},
        {{{"inventories/shop/order_radio_ready", 1}}, "补给合作状态无效。"},
        {{{"inventories/shop/proficiency/trade", 10201}}, "熟练度经验无效。"},
        {{{"inventories/shop/smoke_batch_serial", 1000000001}}, "加工批次记录无效。"},
        {{{"inventories/shop/smoke_business_revision", 2}}, "烟酒职业版本无效。"},
        {{{"inventories/shop/weapon_craft_seed", 4294967295}}, ""},
        {{{"inventories/shop/weapon_craft_seed", 4294967296}}, "制造随机记录无效。"},
        {{{"inventories/shop/facility_supply", 1}}, "设施供货日期无效。"},
        {{{"inventories/shop/phone_orders/next_id", 0}}, "电话订单编号无效。"},
        {{{"inventories/shop/workbench_unlock", 0}}, "制造解锁等级无效。"},
        {{{"inventories/shop/combat_speed", 4}}, "战斗速度设置无效。"},
        {{{"inventories/shop/opening", 1}}, "开局资料无效。"},
        {{{"inventories/shop/opening/version", 2}}, "开局资料无效。"},
        {{{"inventories/shop/opening/profession_revision", 0}}, "职业设备版本无效。"},
        {{{"inventories/shop/opening/supply_bonus", 31}}, "永久补给点无效。"},
        {{{"inventories/shop/opening/settlement_cash", -1}}, "起步资产记录无效。"},
        {{{"inventories/shop/opening/settlement_items", GONE}}, "起步资产记录不完整。"},
        {{{"inventories/shop/opening/start_day", 10}}, "携带物起始日期无效。"},
        {{{"inventories/shop/learned_blueprints", List{"cage", "cage"}}}, "图纸记录无效。"},
        {{{"inventories/shop/learned_blueprints", "cage"}}, "图纸记录无效。"},
        {{{"inventories/shop/harvest_units", -1}}, "收获记录无效。"},
        {{{"inventories/shop/world_events/serial", 0}}, "营地事件日历无效。"},
        {{{"inventories/shop/fishing_profile/supplies/cork", 10001}}, "钓鱼职业记录无效。"},
        {{{"inventories/shop/visitor_loans", 20}}, "借款记录无效。"},
        {{{"inventories/shop/visitor_loans/0/amount", 21}}, "借款记录无效。"},
        {{{"inventories/shop/visitor_loans/0/due", 0}}, "借款记录无效。"},
        {{{"exploration", Dict{{"status", "route"}, {"paused", true}}}}, "暂停探索缺少当前位置。"},
        {{{"exploration", Dict{{"status", "route"}}},
          {"inventories/shop/freight", Dict{{"trip", Dict{{"bag", 4}}}}}},
         "探索和货运行装不一致。"},
        {{{"inventories/shop/fishing_profile", Dict{{"estuary_capacity_unlocked", 1}}}},
         "鱼篓扩容标记无效。"},
        // A fish that never finds room would keep the rod out of the water for good.
        {{{"inventories/shop/fishing_profile/pending/id", "dragon"}}, "钓鱼职业记录无效。"},
        {{{"inventories/shop/fishing_profile/fish/0/weight_g", 1000001}}, "钓鱼职业记录无效。"},
    });
}

// What is allowed depends on the kind of item, so the same field is tried on several. A durability
// of 101 is refused for the vest and ignored on scrap; 1001 ml are too much for the small water,
// while the large one takes 2000 and not 2001. A missing inner grid is an error for the cage, but
// the fishing rod may do without its bait slot once its own inner is empty too. Whoever adds a
// kind has to look at each of these rules.
TEST(SnapshotChecks, judge_every_item) {
    // Some values are chosen to slip past a careless comparison. The fraction in talent_wear has
    // to stay below 1, so 0.999 passes and 1.0 doesn't; NaN is neither below nor above anything,
    // so a check that only looks for values outside the range would let it through. The largest
    // number as water in the soil mustn't overflow on the way to the comparison. The bucket is
    // judged by both its fields together: 6 fits without a remainder and is too much with a
    // remainder of 1.
    expect_messages({
        {{{"items/0", Dict()}}, "存档物品标识无效。"},
        {{{"items/rat", 5}}, "产业园物资结构无效。"},
        {{{"items/rat/uid", 6}}, "存档物品结构无效。"},
        {{{"items/rat/kind", "dragon"}}, "存档物品结构无效。"},
        {{{"items/rat/state", GONE}}, "存档物品结构无效。"},
        {{{"items/rat/x", 1.0}}, "存档物品位置或数量无效。"},
        {{{"items/rat/rotated", GONE}}, "存档物品朝向无效。"},
        {{{"items/bandage/state/unload_keep", 10001}}, "卸货补给记录无效。"},
        {{{"items/rabbit_pelt/state/pelt_quality", 4}}, "皮毛品质无效。"},
        {{{"items/scrap/state/buy_tags", List()}}, "求购标签无效。"},
        {{{"items/tobacco_seed/state/seed_traits/0/rank", 4}}, "种子词条无效。"},
        {{{"items/scrap/state/facility_level", 2}}, "设施等级无效。"},
        {{{"items/crate/state/facility_level", 4}}, "设施等级无效。"},
        {{{"items/crate/state/box_number", "12345"}}, "箱子数字标签无效。"},
        {{{"items/cage/state/box_number", "1"}}, "箱子数字标签无效。"},
        {{{"items/crate/state/auto_storage", 1}}, "容器自动收纳设置无效。"},
        {{{"items/bag/state/auto_storage", true}}, "容器自动收纳设置无效。"},
        {{{"items/cage/state/supply_priority", 100}}, "存档设施补料安排无效。"},
        {{{"items/cage/state/auto_supply", GONE}}, "存档设施补料安排无效。"},
        {{{"items/coop/state/auto_supply", true}, {"items/coop/state/supply_priority", 1}},
         "存档设施补料安排无效。"},
        {{{"items/scrap/state/liquid_ml", 0}}, "存档资源容量无效。"},
        {{{"items/water/state/liquid_ml", 1001}}, "存档资源容量无效。"},
        {{{"items/water_2l/state/liquid_ml", 2000}}, ""},
        {{{"items/water_2l/state/liquid_ml", 2001}}, "存档资源容量无效。"},
        {{{"items/cage/state/feed_kcal", 20001}}, "存档资源容量无效。"},
        {{{"items/stove/state/burn_units", 11}}, "存档资源容量无效。"},
        {{{"items/cage/state/tank_ml", 1}}, "存档资源容量无效。"},
        {{{"items/soil/state/irrigation_remainder", 250}}, "存档资源容量无效。"},
        {{{"items/soil/state/water", 24}}, "灌溉水缸超过容量。"},
        {{{"items/soil/state/water", INT64_MAX}}, "灌溉水缸超过容量。"},
        {{{"items/water_bucket/state/water", 6}, {"items/water_bucket/state/water_remainder", 1}},
         "水桶超过容量。"},
        {{{"items/water_bucket/state/water", 6}, {"items/water_bucket/state/water_remainder", GONE}}, ""},
        {{{"items/water_bucket/state/capacity", 5}}, "存档净水容量或次数无效。"},
        {{{"items/heirloom_pickles/state/pickled_on", 10}}, "腌菜记录无效。"},
        {{{"items/pickling_veg/inventory", "shop"}}, "腌制蔬菜必须留在坛内。"},
        {{{"items/knife/state/weapon_traits/0/rank", 0}}, "武器词条无效。"},
        {{{"items/pistol/state/first_spent", 1}}, "首发记录无效。"},
        {{{"items/scrap/state/first_spent", true}}, "首发记录无效。"},
        {{{"items/chicken/state/weight_g", 3600}}, ""},
        {{{"items/rat/state/weight_g", 1201}}, "动物体重无效。"},
        {{{"items/meat_large/state/fish_yield_g", GONE}}, "鱼肉来源记录无效。"},
        {{{"items/meat_large/state/fish_species", "whale"}}, "鱼肉来源记录无效。"},
        {{{"items/meat_large/state/fish_yield_g", 901}}, "鱼肉来源重量无效。"},
        {{{"items/meat_large/state/fish_yield_g", 299}}, "鱼肉来源重量无效。"},
        {{{"items/meat_large/state/medium_horizontal", 1}}, "肉块方向标记无效。"},
        {{{"items/scrap/state/mass_g", 10}}, "肉块重量无效。"},
        {{{"items/water/state/dirty", true}}, "水质状态无效。"},
        {{{"items/scrap/state/locked", 1}}, "存档留用标记无效。"},
        {{{"items/water/state/locked", false}}, "存档个人预留物资无效。"},
        {{{"items/wood/state/personal", true}}, "存档个人预留物资无效。"},
        {{{"items/bag/inner", "container_9"}}, "存档设施缺少内部库存。"},
        {{{"inventories/crate", GONE}}, "容器自动收纳设置无效。"},
        {{{"inventories/cage", GONE}}, "存档设施缺少内部库存。"},
        {{{"items/fishing_rod_forest/inner", ""}, {"inventories/fishing_bait_slot", GONE}}, ""},
        {{{"items/scrap/inner", "shop"}}, "普通物品不能拥有内部库存。"},
        {{{"items/rat/state/life_age", 1000001}}, "动物日龄无效。"},
        {{{"items/rat/state/satiety", GONE}}, "存档生长状态无效。"},
        {{{"items/crop/state/harvests", -1}}, "存档生长状态无效。"},
        {{{"items/cage/state/hygiene", "clean"}}, "存档生长状态无效。"},
        {{{"items/soil/state/growth_next_uid", 100000}}, "土槽供给轮换记录无效。"},
        {{{"items/purifier/state/batch", 4}}, "存档净水容量或次数无效。"},
        {{{"items/filter/state/uses", 9}}, "存档净水容量或次数无效。"},
        {{{"items/longlife_filter/state/uses", 61}}, "存档净水容量或次数无效。"},
        {{{"items/water_pit/state/water_ml", 6001}}, "集水桶储量或日期无效。"},
        {{{"items/water_pit/quantity", 2}}, "集水桶储量或日期无效。"},
        {{{"items/concentrated_fertilizer/state/fertility_units", 0}}, "浓缩肥料剩余额度无效。"},
        {{{"items/egg/state/born_day", 10}}, "存档食品批次日期无效。"},
        {{{"items/leather_vest/state/durability", 101}}, "存档武器耐久无效。"},
        {{{"items/scrap/state/durability", 101}}, ""},
        {{{"items/pistol/state/loaded", 100}}, "存档武器弹匣数量无效。"},
        {{{"items/knife/state/talent_wear", 1.0}}, "天赋小数累计无效。"},
        {{{"items/knife/state/talent_wear", 0.999}}, ""},
        {{{"items/knife/state/talent_wear", std::nan("")}}, "天赋小数累计无效。"},
        {{{"items/rat/state/talent_feed", 1}}, "天赋小数累计无效。"},
        {{{"items/rat/state/talent_gain", 1}}, "天赋小数累计无效。"},
        {{{"items/soil/state/talent_water", 1}}, "天赋小数累计无效。"},
        {{{"items/soil/state/talent_fertility", 1}}, "天赋小数累计无效。"},
        {{{"items/rat/state/adult_xp_paid", 1}}, "动物成长经验标记无效。"},
        {{{"items/scrap/state/trade_xp_paid", 1}}, "物品交易经验标记无效。"},
        {{{"items/scrap/state/trade_xp_unpaid", 5}}, "物品交易经验份数无效。"},
        {{{"items/stove/state/recipe", GONE}}, "存档炉灶配方无效。"},
        {{{"items/chicken/state/dead", 0}}, "存档动物状态不完整。"},
        {{{"items/chicken/state/sex", "hen"}}, "存档动物性别无效。"},
        {{{"items/chicken/state/traits", List{"dragon"}}}, "存档鸡词条无效。"},
        {{{"items/chicken/state/traits", GONE}}, ""},
        {{{"items/rat/state/father_traits", List{"prolific"}}}, "存档老鼠词条无效。"},
        {{{"items/rat/state/mother_uid", -1}}, "存档老鼠育种状态无效。"},
        {{{"items/rat/state/father_uid", -1}}, "存档老鼠育种状态无效。"},
        {{{"items/rat/state/late_fed", -1}}, "存档老鼠育种状态无效。"},
        {{{"items/rat/state/breeding_seed", -1}}, "存档老鼠育种状态无效。"},
        {{{"items/rat/state/litter_count", 0}}, "存档产仔数量无效。"},
        {{{"items/crop/state/species", "rock"}}, "存档作物种类无效。"},
    });
}

// A grid is judged by its kind, its size and its owner, and these have to agree. A workbench of
// the unknown kind "bench" fails at the size, while "repair_bench" is a known kind and fails
// because it doesn't fit the facility that owns it. Owner 9999 belongs to no item at all.
TEST(SnapshotChecks, judge_every_grid) {
    // The cellar, the creel and the attic are new grids, added whole because the fault lies in
    // their being there without the right record or owner. Sizes are tried on both sides for the
    // promotion sign: 3 by 2 passes and 3 by 3 doesn't.
    expect_messages({
        {{{"inventories/crate/owner", GONE}}, "存档容器结构无效。"},
        {{{"inventories/crate/size", 4}}, "存档容器结构无效。"},
        {{{"inventories/crate/size", Cell(4, 25)}}, "存档容器尺寸无效。"},
        {{{"inventories/shop/size", Cell(24, 48)}}, ""},
        {{{"inventories/workbench/kind", "bench"}}, "存档容器尺寸无效。"},
        {{{"inventories/workbench/owner", 9999}}, "存档容器没有所属物品。"},
        {{{"inventories/bag/combat_loadout", List{0, 0}}}, ""},
        {{{"inventories/bag/combat_loadout", List{0}}}, "背包装备记录无效。"},
        {{{"inventories/bag/combat_loadout", List{0, -1}}}, "背包装备编号无效。"},
        {{{"inventories/cellar", Dict{{"kind", "factory_parcel"}, {"owner", 0}, {"size", Cell(24, 24)}}}},
         "工厂库存缺少对应记录。"},
        {{{"inventories/creel", Dict{{"kind", "fishing_catch"}, {"owner", 0}, {"size", Cell(8, 6)}}}},
         "鱼获暂存格归属或尺寸无效。"},
        {{{"inventories/shop/owner", 3}}, "存档店铺归属无效。"},
        {{{"inventories/worn/size", Cell(3, 2)}}, "护甲装备位无效。"},
        {{{"inventories/hands/kind", "worn"}}, "手持装备位无效。"},
        {{{"inventories/promotion/size", Cell(3, 2)}}, ""},
        {{{"inventories/promotion/size", Cell(3, 3)}}, "宣传招牌格子无效。"},
        {{{"inventories/manure_bin/size", Cell(2, 2)}}, "产物收集区归属无效。"},
        {{{"inventories/manure_bin/kind", "egg_bin"}}, "产物收集区归属无效。"},
        {{{"inventories/feeder/size", Cell(4, 4)}}, "投食设备归属无效。"},
        {{{"inventories/attic", Dict{{"kind", "nursery"}, {"owner", 1}, {"size", Cell(4, 4)}}}},
         "待安置区不属于有效鼠笼。"},
        {{{"inventories/workbench/kind", "repair_bench"}}, "容器与设施归属不一致。"},
    });
    // The name of this grid contains the key of its owner, which is known only at run time, so the
    // case can't stand in the table above. If the cage had the key 12, the grid would be
    // egg_bin_12.
    Value world = sound_world();
    const Int cage = key_of(world["items"], "cage").whole();
    // The owner exists and is a cage, but eggs need a coop, so the kind of the owner is what gives
    // the fault away.
    world.edit("inventories")[format_text("egg_bin_%d", cage)] =
        Dict{{"kind", "egg_bin"}, {"owner", cage}, {"size", Cell(4, 1)}};
    EXPECT_EQ(SnapshotChecks::validation_error(world), "鸡蛋区需要属于鸡笼。");
}

// Customer 0 has left something for repair and customer 1 has goods to offer, so each is damaged
// where he has something to lose. A roll of 100 is no possible value, whereas 10 is possible but
// contradicts the result that was noted, hence the two messages. Without a bargain the customer is
// refused, except under schema 3.
TEST(SnapshotChecks, judge_every_customer) {
    // With a fault in offer 0 and another in offer 1 the message is about offer 0, because the
    // offers are judged in order. A repair is checked from both ends: the request has to fit the
    // equipment, equipment without a request is refused, and an item marked as a customer's has to
    // lie on the repair bench.
    expect_messages({
        {{{"customers/0", 1}}, "存档客户信息不完整。"},
        {{{"customers/1/budget", -1}}, "存档客户信息不完整。"},
        {{{"customers/0/trade_role", "thief"}}, "存档客人买卖身份无效。"},
        {{{"customers/0/contact", 5}}, "存档熟客身份无效。"},
        {{{"customers/0/loyal_supply", 1}}, "存档熟客供货标记无效。"},
        {{{"customers/0/wealth_funded", 1}}, "存档来客标记无效。"},
        {{{"customers/1/repair_attracted", true}}, "维修来客缺少委托。"},
        {{{"customers/1/price_rules/premium", 51}}, "存档顾客价格规则无效。"},
        {{{"customers/1/price_rules/favorite", "dragon"}}, "存档顾客价格规则无效。"},
        {{{"customers/1/bargain", GONE}}, "存档缺少议价记录。"},
        {{{"customers/1/bargain", GONE}, {"schema", 3}}, ""},
        {{{"customers/1/bargain/honored", 0}}, "存档议价状态无效。"},
        {{{"customers/1/bargain/roll", 100}}, "存档议价数值无效。"},
        {{{"customers/1/bargain/roll", 10}}, "存档议价结果不一致。"},
        {{{"customers/1/bargain/lines", List()}}, "存档议价结果不一致。"},
        {{{"customers/0/bargain/honored", true}}, "存档议价结果不一致。"},
        {{{"customers/0/demand/veg", 0.5}}, "存档顾客需求无效。"},
        {{{"customers/1/offers/0/kind", "dragon"}}, "存档供货信息无效。"},
        {{{"customers/1/offers/1/price", 0}}, "存档赠品领取记录无效。"},
        {{{"customers/1/offers/1/state/crop_kcal_bonus", 31}}, "作物产物加成无效。"},
        {{{"customers/1/offers/2/state/facility_level", 0}}, "供货设施等级无效。"},
        {{{"customers/1/offers/0/state/durability", -1}}, "存档供货武器耐久无效。"},
        {{{"customers/1/offers/0/state/loaded", 99}}, "存档供货弹匣数量无效。"},
        {{{"customers/1/offers/0/base_price", 0}}, "存档供货基础价无效。"},
        {{{"customers/1/offers/1/state/born_day", 0}}, "存档供货食品批次无效。"},
        {{{"customers/1/offers/0/base_price", 0}, {"customers/1/offers/1/price", 0}}, "存档供货基础价无效。"},
        // What he left for repair.
        {{{"customers/0/request/agreed_fee", GONE}}, "维修委托与装备不一致。"},
        {{{"customers/0/request/kind", "pistol"}}, "维修委托与装备不一致。"},
        {{{"customers/0/id", "9_wang"}}, "维修委托与装备不一致。"},
        {{{"customers/0/request/done", true}}, "维修装备编号无效。"},
        {{{"customers/0/request/item_uid", GONE}}, "客人装备缺少维修委托。"},
        {{{"items/scrap/state/repair_owner", "9_lin"}}, "客人装备必须留在维修台。"},
    });
}

// Schema 1 takes away the duty to have these fields, all of them missing at once. Under the schema
// of the sound world a missing display alone is refused, so a check for a new field has to ask for
// the schema first, or old saves could no longer be loaded.
TEST(SnapshotChecks, accept_what_an_older_save_lacks) {
    std::vector<Change> older{{"schema", 1}};
    for (const char* later :
         {"survival", "display", "price_tier", "purification_day", "cooking_day", "stack_policy"})
        older.push_back({later, GONE});
    expect_messages({{older, ""}});
}

TEST(SnapshotChecks, tell_what_lies_where_it_may_not) {
    // Refers to the shared world, which stays as it is, so the numbers and places read here are
    // those that each case starts from.
    const Value& items = sound_world()["items"];
    const Value &wood = items[key_of(items, "wood")], &stove = items[key_of(items, "stove")];
    // Scrap and wood lie in the same box, so new coordinates are enough to make them overlap. The
    // egg has to change its grid as well, because a place counts only within its own grid. The
    // message names the grid, the item and its number, so that the player can find it; a second
    // piece in the hands is refused without them.
    expect_messages({
        {{{"items/scrap/x", wood["x"]}, {"items/scrap/y", wood["y"]}},
         format_text("存档物品占格存在冲突。储物箱 · 0412／零件 #%d：这块位置已经有物品了。",
                     items[key_of(items, "scrap")]["uid"])},
        {{{"items/egg/inventory", "shop"}, {"items/egg/x", stove["x"]}, {"items/egg/y", stove["y"]}},
         format_text("存档物品占格存在冲突。店内空间／鸡蛋 #%d：这块位置已经有物品了。",
                     items[key_of(items, "egg")]["uid"])},
        {{{"items/knife/quantity", 2}}, "存档物品占格存在冲突。手持装备只能一件。"},
        {{{"items/wood/quantity", 1000}},
         format_text("存档物品占格存在冲突。储物箱 · 0412／木料 #%d：无效堆叠数量", wood["uid"])},
    });
}

struct InsuredOuting : testing::Test {
    // Built from the shared sound world for each test, and const, so that a case can't leave
    // damage behind.
    const Value world = insured_outing(sound_world());

    // For a single change on top of the insured outing. It returns the message instead of
    // comparing it, so the caller can say what it expects.
    std::string error_with(const std::string& path, const Value& value) {
        Value damaged = world;
        change(damaged, path, value);
        return SnapshotChecks::validation_error(damaged);
    }
};

TEST_F(InsuredOuting, is_sound_as_it_is_and_as_it_was_insured) {
    EXPECT_EQ(SnapshotChecks::validation_error(world), "");
    // Things may get lost on the way while the insurance still lists them. It keeps records of its
    // own, so their absence from the world mustn't be taken for damage.
    const Change LOST[] = {{"items/leather_vest", GONE}, {"items/bandage", GONE}};
    Value robbed = world;
    for (const auto& [path, value] : LOST) change(robbed, path, value);
    EXPECT_EQ(SnapshotChecks::validation_error(robbed), "");

    // The name of the bag's grid depends on the item carried, so it is made from the outing's own
    // record.
    const std::string bag = format_text("container_%d", world["exploration"]["bag"]);
    // Each path is added to the one of the insurance, and the empty one replaces the whole record
    // by a 1. The knife moved to the shop is outside what was carried, and moved into the bag it
    // is outside what this insurance covers, which are two different messages. The insured items
    // and grids go through the same checks as the real ones: a wrong lock gives the usual text
    // with a few words in front that name the insurance.
    const struct {
        const char* path;
        Value value;
        std::string message;
    } FAULTS[] = {
        {"", 1, "投保记录无效。"},
        {"/scope", "all", "承保范围无效。"},
        {"/inventory", GONE, "投保记录无效。"},
        {"/premium", 9, "保费记录无效。"},
        {"/value", 0, "保费记录无效。"},
        {"/items/bag", GONE, "缺少承保背包。"},
        {"/start_uid", "x", "承保时间记录无效。"},
        {"/start_uid", 1, "承保时间记录无效。"},
        {"/items/knife", 1, "承保物品记录无效。"},
        {"/items/knife/inventory", "shop", "承保物品不在随身装备或背包。"},
        {"/items/knife/inventory", bag, "装备保险不承保背包内物品。"},
        {"/items/knife/state/locked", 1, "承保快照：存档留用标记无效。"},
        {"/inventory/size", Cell(99, 1), "承保快照：存档容器尺寸无效。"},
    };
    for (const auto& [path, value, message] : FAULTS)
        EXPECT_EQ(error_with("exploration/insurance" + std::string(path), value), message) << path;
}

// A find that came home has a number among the items, so it has to be unique and below next_uid.
// If next_uid were 50, a find with 50 would clash with the next item made. An unknown kind is
// refused as for any item, but a quantity of 0 is accepted here.
TEST_F(InsuredOuting, counts_the_finds_that_came_home) {
    const std::string find = "exploration/pending/0/";
    EXPECT_EQ(error_with(find + "returned_uid", 1), "搜索物资编号重复。");
    EXPECT_EQ(error_with(find + "returned_uid", world["next_uid"]), "存档的物品编号会发生重复。");
    EXPECT_EQ(error_with(find + "kind", "dragon"), "存档物品结构无效。");
    EXPECT_EQ(error_with(find + "quantity", 0), "");
}

// Fills up until there is one more than MOST_ITEMS: with 30 items there and a limit of 1000, 971
// would be added. The entries are bare numbers and no items, so the expected message comes only if
// the items are counted before they are judged one by one.
TEST(SnapshotChecks, count_the_items) {
    Value world = sound_world();
    for (Int uid = 10000; world["items"].size() <= GameState::MOST_ITEMS; ++uid) world.edit("items")[uid] = 1;
    EXPECT_EQ(SnapshotChecks::validation_error(world), "东西已经多得数不清了，先卖掉、用掉或丢弃一些吧。");
}

}  // namespace
