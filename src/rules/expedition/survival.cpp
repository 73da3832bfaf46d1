/*
 * Keeps the player's health, stamina, wound and day counters, and lets them act on the shared
 * GameState through eating, drinking, medicine, foraging, reserving and selling. The actions
 * follow one pattern: they look for a reason to refuse and return it as text before changing
 * anything, and "" means the action was done. settle_day ends the day by refilling stamina and
 * clearing the meal count that eat works against. A saved record belongs in validation_error
 * before restore, because restore takes the numbers without checking their ranges.
 */
#include "rules/expedition/survival.h"

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"
#include "rules/combat/medical.h"
#include "rules/day/checks.h"
#include "rules/expedition/nearby_loot.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/put_units.h"
#include "rules/items/storage_rules.h"

// Only the presence of a kind is asked of this table here; the price comes from the item catalog.
static const Content::Once<Dict> SURPLUS([] { return Content::numbers("items.tsv", "kind", "surplus"); });

// The keys must stay the same as those that restore and validation_error read.
Dict Survival::snapshot() const {
    return {{"injured", injured},   {"antiseptic", antiseptic},   {"health", health},
            {"stamina", stamina},   {"hungry_days", hungry_days}, {"thirsty_days", thirsty_days},
            {"last_day", last_day}, {"forage_day", forage_day},   {"meals_eaten", meals_eaten}};
}

void Survival::restore(const Value& record) {
    injured = record["injured"].flag();
    antiseptic = record["antiseptic"].flag();
    // Health is demanded of a record only from schema 11 on, so an older one may lack it and then
    // counts as full health.
    health = record.get("health", 100);
    stamina = record["stamina"].whole();
    hungry_days = record["hungry_days"].whole();
    thirsty_days = record["thirsty_days"].whole();
    last_day = record["last_day"].whole();
    forage_day = record["forage_day"].whole();
    meals_eaten = record["meals_eaten"].whole();
}

std::string Survival::validation_error(const Value& record, Int schema, Int day) {
    if (!record.is_dict()) return "存档缺少个人补给记录。";
    // The count may be absent, but if it is there it must lie between 0 and DAILY_MEAL_LIMIT.
    if (record.has("meals_eaten") && !record["meals_eaten"].is_whole(0, DAILY_MEAL_LIMIT))
        return "存档每日食物份数无效。";
    if (std::string error = Medical::validation_error(record); !error.empty()) return error;
    if (!SnapshotChecks::are_counts(record,
                                    {"stamina", "hungry_days", "thirsty_days", "last_day", "forage_day"}))
        return "存档个人补给数值无效。";
    // Zero is refused too: a saved player has at least 1 health.
    if (schema >= 11 && !record["health"].is_whole(1, 100)) return "存档个人生命无效。";
    // The last rest must be exactly the day before the saved one, while a search may have been
    // today. On day 5, last_day 4 with forage_day 5 passes; last_day 3 or forage_day 6 does not.
    const bool is_of_today = record["last_day"] == difference(day, 1) && record["forage_day"].whole() <= day;
    return is_of_today && record["stamina"].whole() <= MOST_STAMINA ? "" : "存档个人补给日期或体力无效。";
}

// A day can be settled once: after settle_day(4) another call with 4 is refused and 5 goes
// through. Health is set, not added to, so a wounded player wakes with 50 whether he lay down with
// 20 or with 90. The wound itself stays, and the next night ends the same way until it is dressed.
Settlement Survival::settle_day(Int day) {
    if (day <= last_day) return {.error = "今天已经休息过。"};
    health = health_after_rest();
    stamina = MOST_STAMINA;
    hungry_days = thirsty_days = meals_eaten = 0;
    last_day = day;
    if (injured) return {.news = {MorningNews::failed, "休息完毕，伤势仍需包扎。"}};
    return {.news = {MorningNews::routine, "休息完毕，精神恢复。"}};
}

std::string Survival::rest_hint() const {
    if (!injured) return "";
    return format_text("伤口还没包扎，就这么睡，醒来生命只有%d；先用绷带，醒来就是满的。",
                       health_after_rest());
}

std::string Survival::wound_hint(const std::string& medicine) const {
    // Medicine that heals nothing gets no warning, since the night has no gain of it to undo.
    if (!injured || Medical::heal_amount(medicine) == 0) return "";
    return format_text("伤口还没包扎：睡一觉，生命就只有%d。先用绷带，醒来就是满的。", health_after_rest());
}

static bool lies_in_facility(const GameState& state, const Value& item) {
    // The kind of the inventory that holds the item decides, not the item. Both eat_error and
    // sell_one refuse what lies in such a place.
    const std::string& place = state.inventory_kind(item["inventory"]);
    return StorageRules::is_factory(place) || StorageRules::is_station(place) ||
           is_one_of(place, {"aquarium", "feeder", "egg_bin", "manure_bin"});
}

bool Survival::is_tiredness(const std::string& refusal) {
    static constexpr std::string_view TIRED[] = {TIRED_AT_HOME, TIRED_FOR_PLACE, TIRED_FOR_MERCHANT,
                                                 TIRED_FOR_FREIGHT, TIRED_BETWEEN_CAMPS};
    return std::ranges::any_of(TIRED, [&](std::string_view sentence) {
        // A refusal has its number already filled in, so only the text before the '%' can be
        // compared. A sentence without '%' is compared whole, because substr then runs to its end.
        // A new sentence must not begin with '%': its empty start would match every refusal.
        return refusal.starts_with(sentence.substr(0, sentence.find('%')));
    });
}

std::string Survival::meal_hint() const {
    // eat_error returns this same sentence as its refusal. The 3 is written out in it and has to
    // follow DAILY_MEAL_LIMIT.
    if (meals_eaten >= DAILY_MEAL_LIMIT) return "今天已吃满3份食物，请回家休息，明天再吃。";
    return format_text("今日食物 %d / %d份", meals_eaten, DAILY_MEAL_LIMIT);
}

std::string Survival::eat_error(const GameState& state, Int uid,
                                const std::vector<std::string>& carried) const {
    if (meals_eaten >= DAILY_MEAL_LIMIT) return meal_hint();
    const Value& food = state.item(uid);
    if (food.is_nothing()) return "食物已用完。";
    if (!FoodNutrition::is_meal(food["kind"])) return "这件物品不能食用。";
    // An empty list sets no limit, which is the default for eating at home; otherwise the food
    // must lie in one of the named inventories.
    if (!carried.empty() && std::ranges::find(carried, food["inventory"].text()) == carried.end())
        return "外出时只能吃提前带在身上的食物。";
    if (lies_in_facility(state, food)) return "请先把食物取到背包或店内库存。";
    const Value& marks = food["state"];
    // toggle_reserve sets "locked" and "personal" together, so food that he keeps for himself
    // stays edible, while a lock alone holds it back. A factory hold refuses in either case.
    const bool is_kept_for_others = marks["locked"].flag() && !marks["personal"].flag();
    if (marks.has("factory_hold") || is_kept_for_others) return "这份食物已留用，请先取消留用。";
    return FoodQuality::usable(food) ? "" : "这份还没做好，再等等吧。";
}

std::string Survival::meal_obstacle(const GameState& state, Int food,
                                    const std::vector<std::string>& carried) const {
    const std::string refusal = eat_error(state, food, carried);
    // Full stamina is an obstacle only here. eat doesn't ask about it and would use up the unit
    // for no gain.
    return refusal.empty() && stamina >= MOST_STAMINA ? NOT_TIRED : refusal;
}

std::string Survival::eat(GameState& state, Int uid, const std::vector<std::string>& carried) {
    if (std::string refusal = eat_error(state, uid, carried); !refusal.empty()) return refusal;
    // The gain is read while the unit still exists, before use_up. What goes over the limit is
    // lost: 95 and a gain of 17 make 100.
    stamina = std::min(MOST_STAMINA, stamina + stamina_gain(state.item(uid)));
    ++meals_eaten;
    state.use_up(uid);
    state.changed();
    return "";
}

bool Survival::can_drink(const Value& vessel) {
    // The vessel must hold a whole drink: 250 ml will do, 249 ml will not.
    return !LivingResources::dirty(vessel) && LivingResources::volume(vessel) >= DRINK_ML &&
           vessel["quantity"].whole() == 1 && !StorageRules::is_kept(vessel);  // a stack is alike
}

std::string Survival::drink(GameState& state, Int uid) {
    const Value vessel = state.item(uid);
    if (vessel.is_nothing()) return "容器已移走。";
    if (!can_drink(vessel)) return "没有可饮用的水。";
    // A drink takes 250 ml and leaves meals_eaten alone: 1000 ml become 750, and stamina of 95
    // rises to 100, not 103.
    LivingResources::set_volume(state.edit_item(uid), LivingResources::volume(vessel) - DRINK_ML);
    stamina = std::min(MOST_STAMINA, stamina + DRINK_STAMINA);
    state.changed();
    return "";
}

std::string Survival::use_medicine(GameState& state, Int uid) {
    if (!state.has_item(uid)) return "找不到药物。";
    // Medical::use works on this separate record, and the fields are copied back only after it
    // accepts. A refusal therefore leaves the player as he was.
    Dict patient{{"health", health}, {"injured", injured}, {"antiseptic", antiseptic}};
    if (std::string refusal = Medical::use(state, uid, patient); !refusal.empty()) return refusal;
    health = patient["health"].whole();
    injured = patient["injured"].flag();
    antiseptic = patient["antiseptic"].flag();
    return "";
}

Int Survival::stamina_gain(const Value& food) {
    // Whole division, but never less than 1: 350 kcal give 17 stamina, and 15 kcal would give 0
    // and are raised to 1.
    return std::max<Int>(1, FoodNutrition::kcal(food["kind"], 200) / 20);
}

bool Survival::can_reserve(const std::string& kind) {
    return kind == "water" || kind == "water_bucket" || LivingResources::sized_bottle(kind) ||
           FoodNutrition::edible(kind);
}

std::string Survival::forage_reward(const GameState& state) {
    const std::string opening = to_text(Dict(state.inventories["shop"]["opening"]));
    // The seed is made of the day, the minute and the shop's opening, so asking again within the
    // same minute gives the same reward and changes nothing. Another wording of the seed text
    // would change every find.
    return NearbyLoot::draw_reward(
        text_hash(format_text("nearby:%d:%d:%s", state.day, state.minute, opening)), state.day);
}

std::string Survival::forage(GameState& state, const std::string& destination) {
    constexpr Int MINUTES = 60, EFFORT = 10;
    if (stamina < EFFORT) return "体力不够了，休息后再去找找吧。";
    // A search may end exactly at midnight, but not a minute later.
    if (state.minute + MINUTES > GameState::MIDNIGHT) return "今天太晚了，明天再去找找吧。";
    if (!is_one_of(state.inventory_kind(destination), {"shop", "crate", "bag"}))
        return "请选择店铺、储物箱或背包接收。";
    // The reward has to be drawn before the minute moves on, or it would differ from the one that
    // forage_reward foretold. Time and stamina are spent only once the goods have found room.
    if (put_units(state, forage_reward(state), destination, 1) == 0)
        return "放不下搜集物资，先整理空间；时间和体力都没消耗。";
    forage_day = state.day;
    state.minute += MINUTES;
    stamina -= EFFORT;
    state.changed();
    return "";
}

std::string Survival::toggle_reserve(GameState& state, Int uid) {
    const Value& item = state.item(uid);
    if (item["state"].has("factory_hold")) return "这份肉料已为工厂预留，请先取消生产订单。";
    if (!can_reserve(item["kind"])) return "请选择口粮、叶菜、浆果或净水。";
    if (LivingResources::dirty(item)) return "污水不能留作个人饮水。";
    // Read before the edit below, as both marks are derived from the old state.
    const bool was_his = item["state"]["personal"].flag();
    const Edit marks = state.edit_item(uid)["state"];
    if (was_his)
        marks.erase("personal");
    else
        marks["personal"] = true;
    // The lock follows the personal mark both ways, so giving up the reserve also unlocks the
    // item.
    marks["locked"] = !was_his;
    state.changed();
    return "";
}

Int Survival::recovery_price(const std::string& kind) {
    // Half the price, rounded down but at least 1, because 0 means that the kind can't be sold
    // here: a price of 7 brings 3, and a price of 1 brings 1.
    return SURPLUS->has(kind) ? std::max<Int>(1, ItemCatalog::get_definition(kind).price / 2) : 0;
}

std::string Survival::sell_one(GameState& state, Int uid) {
    const Value item = state.item(uid);
    if (item.is_nothing()) return "物品已经不在库存。";
    // Price and checks come before use_up, so a refused sale costs neither goods nor cash.
    const Int price = recovery_price(item["kind"]);
    if (price == 0 || StorageRules::is_protected(item) || lies_in_facility(state, item) ||
        !FoodQuality::usable(item))
        return "这件物品不能交售，请检查留用标记。";
    state.use_up(uid);
    state.cash += price;
    state.changed();
    return "";
}
