/*
 * Opens the page of a single thing and chooses what can be done with it. open_item() first gives
 * way to screens that replace the page, for rods, things to unpack and facilities. Then it builds
 * the common page and adds facts line by line, with early returns for weapons, crops and animals,
 * which bring their own endings. The rest get their buttons from uses(), as ThingAction values
 * that hold the uid. The order of the tests decides which page a thing gets.
 */
#include "screens/facilities/facility_panels.h"

#include "base/text.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/field_repair.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/livestock.h"
#include "screens/day/main.h"
#include "screens/facilities/blueprint_pages.h"
#include "screens/facilities/facility_management.h"
#include "screens/facilities/item_facts.h"
#include "screens/facilities/repair_kit_pages.h"
#include "screens/facilities/thing_page.h"
#include "screens/facilities/unpacking_pages.h"
#include "screens/facilities/use_page.h"
#include "screens/facilities/weapon_page.h"
#include "screens/fishing/rod_equipment_view.h"
#include "screens/livestock/gathering_view.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

// A crop is named after the species in its state. If that species isn't found, it gets its name
// the way other things do.
static std::string name_of(const Value& item) {
    const Crop* crop = item["kind"] == "crop" ? Crops::find(item["state"]["species"]) : nullptr;
    return crop ? crop->name : LivingResources::display_name(item);
}

// A plan already learned keeps its entry, but as one that isn't possible, with a caption that says
// it may be sold. Otherwise plans made at the stove are called recipes and the others blueprints.
static ThingAction learning(ShopFront& front, Int uid, const StationRecipe& plan) {
    const bool is_known = Blueprints::learned(front.game.state).contains(plan.id);
    return {.caption = is_known                  ? "已学会 · 可出售"
                       : plan.made_at == "stove" ? "学习配方"
                                                 : "学习图纸",
            .name = "LearnBlueprint",
            .work = [&front, uid] { BlueprintPages::learn(front, uid); },
            .possible = !is_known,
            .is_first = true};
}

// One handler serves both captions, putting on and taking off. Success reopens the page, because
// the caption depends on whether the armor now lies in "worn".
static void change_armor(ShopFront& front, Int uid) {
    if (ShopQuickActionsView::run(front, "armor", uid)) FacilityPanels::open_item(front, uid);
}

// If the action is refused, the page stays open. After success it is closed and not rebuilt, since
// the fish it showed has been cut up.
static void cut_fish(ShopFront& front, Int uid) {
    if (!front.act("fishing_process", uid)) return;
    front.close_popup();
    front.toast("鱼已处理，鱼肉按重量入库。");
}

// The refusal is worked out from species and weight while the page is built. It settles three
// things at once: whether the action is possible, the reason given, and whether it counts among
// the first.
static ThingAction cutting(ShopFront& front, const Value& fish) {
    const Value& state = fish["state"];
    const std::string refusal =
        FishFood::processing_error(FishStats::species_id(state), FishStats::weight_g(state));
    return {.caption = "剔成鱼肉",
            .name = "ProcessFish",
            .work = [&front, uid = fish["uid"].whole()] { cut_fish(front, uid); },
            .possible = refusal.empty(),
            .why_not = refusal,
            .is_first = refusal.empty()};
}

// What this very thing is good for, before all that can be done with any.
static std::vector<ThingAction> uses(ShopFront& front, const Value& item) {
    const std::string& kind = item["kind"];
    const Int uid = item["uid"].whole();
    // The first match wins, so a kind with a blueprint offers learning and nothing else from this
    // list.
    if (const StationRecipe* plan = Blueprints::find(ItemCatalog::get_definition(kind).blueprint))
        return {learning(front, uid, *plan)};
    // Away from home a fresh fish passes this line and ends at the general entry below.
    if (kind == "fresh_fish" && FishingInventory::at_home(front.game.cycle)) return {cutting(front, item)};
    if (FieldRepair::find_kit(kind))
        return {{.caption = "选择维修装备",
                 .name = "ChooseEquipment",
                 .work = [&front, uid] { RepairKitPages::choose_equipment(front, uid); },
                 .is_first = true}};
    if (Armor::is_armor(kind))
        return {{.caption = item["inventory"] == "worn" ? "脱下护甲" : "穿上护甲",
                 .name = "EquipArmor",
                 .work = [&front, uid] { change_armor(front, uid); },
                 .is_first = true},
                {.caption = "使用维修包",
                 .name = "RepairEquipment",
                 .work = [&front, uid] { RepairKitPages::choose_kit(front, uid); },
                 .is_first = true}};
    // The entry is there even when the thing can't be used, so that the reason can be told; it
    // moves to the first ones just for usable things.
    const bool is_usable = UsePage::can_use(item);
    return {{.caption = "使用",
             .name = "UseItem",
             .work = [&front, uid] { UsePage::use(front, uid); },
             .possible = is_usable,
             .why_not = "这件东西不能直接用。",
             .is_first = is_usable}};
}

static void add_plan(ShopFront& front, Control& page, const Value& item) {
    const StationRecipe* plan = Blueprints::find(ItemCatalog::get_definition(item["kind"]).blueprint);
    if (!plan) return;
    front.label(page,
                format_text("%d级%s · 学习一次，可反复制作", plan->level, Blueprints::station_name(*plan)),
                16, "BlueprintStation");
    if (const std::string materials = Blueprints::materials(plan->id); !materials.empty())
        front.label(page, materials, 15, "BlueprintMaterials");
}

// Neither fish nor meat is eaten raw.
static std::string way_to_plate(const Value& item) {
    if (Livestock::is_meat(item["kind"])) return "用炉灶烹饪后食用。";
    if (item["kind"] != "fresh_fish") return "";
    const Value& state = item["state"];
    // A fish that yields no edible grams gets no line, rather than a promise of 0 g.
    const Int grams = FishFood::edible_grams(FishStats::species_id(state), FishStats::weight_g(state));
    return grams > 0 ? format_text("可剔出鱼肉 %d g，用炉灶烹饪后食用。", grams) : "";
}

void FacilityPanels::open_item(ShopFront& front, Int uid) {
    // A copy, so that the item and the kind referring into it hold while the calls below refresh
    // the game and build the page.
    const Value item = front.game.state.item(uid);
    const std::string& kind = item["kind"];
    if (item.is_nothing()) return;
    if (!FishingRods::rod_id_for_kind(kind).empty()) {
        // An empty refusal means that the rod's view has opened. In both cases the common page is
        // left out.
        if (const std::string refusal = RodEquipmentView::open(front.game, uid); !refusal.empty())
            front.toast(refusal);
        return;
    }
    // Each opens its own screen and says so with true; unpacking is tried first. A kept facility
    // that would open its page in the shop yields false and goes on to the common page.
    if (UnpackingPages::open(front, uid) || open_facility(front, uid)) return;
    Column& page = ThingPage::open(front, uid, name_of(item), open_item);
    // Set before refresh(), so that the refresh already works with the new selection.
    front.selected_uid = uid;
    front.game.refresh();
    // WeaponPage writes the whole content itself, so none of the facts below are added for a
    // weapon.
    if (Weapons::base_profile(kind)) return WeaponPage::fill(front, page, item);
    ItemFacts::describe(front, page, item);
    // Crops leave before classify(), so their page has no lines for effects, classes and prices.
    if (kind == "crop") return ShopQuickActionsView::crop(front, uid);
    add_plan(front, page, item);
    if (FieldRepair::find_kit(kind))
        front.label(page, "也可点击要修理的武器或护甲，选择「使用维修包」。", 15);
    // A dead animal skips effects, classes and prices, yet still gets the animal actions further
    // down, because is_animal() goes by kind alone.
    if (!AnimalLifecycle::is_dead(item)) ItemFacts::classify(front, page, kind, item["state"]);
    if (const std::string way = way_to_plate(item); !way.empty()) front.label(page, way, 15, "WayToPlate");
    if (const std::string hint = front.game.cycle.survival().wound_hint(kind); !hint.empty())
        front.label(page, hint, 16, "WoundHint");
    if (Livestock::is_animal(kind)) return ShopQuickActionsView::animal(front, uid);
    ThingPage::add_actions(front, item, uses(front, item));
}
