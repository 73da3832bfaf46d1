// What can be done with the chosen thing.
#include "base/text.h"
#include "rules/combat/medical.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/facilities/tool_actions.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"
#include "screens/plain/plain_shop.h"
#include "screens/plain/plain_tables.h"

using About = PlainShop::About;
using LivingResources::display_name;
using PlainTables::unless_closed, PlainTables::unless_saved;

namespace {

// This goes by the kind alone, so a dead animal still counts as one. Where it has to be alive,
// is_dead must be asked too.
bool is_animal(const Value& thing) { return Livestock::is_animal(thing["kind"]); }
bool is_dead(const Value& thing) { return AnimalLifecycle::is_dead(thing); }
// Locked and personal are separate marks in the state, each with a note of its own and a row of
// its own to take it off. A thing can bear both.
bool is_locked(const Value& thing) { return thing["state"]["locked"].flag(); }
bool is_personal(const Value& thing) { return thing["state"]["personal"].flag(); }
// A kind without filters has 0 here and is never spent. A missing "uses" counts as a full filter:
// with 10 in the definition and no entry, 10 are left; only a stored 0 makes it spent.
bool is_spent(const Value& thing) {
    const Int litres = ItemCatalog::get_definition(thing["kind"]).filters;
    return litres > 0 && thing["state"].get("uses", litres) == 0;
}

// Puts the shop's own grid before the containers, so that it is the first choice among the
// buttons.
List with_shop(List places) {
    places.insert(0, "shop");
    return places;
}

// Guards the rows that take a thing away for good: Discard, Recover and Butcher. The player has to
// lift the mark himself before any of them can be pressed.
std::string unless_kept(const PlainShop&, const Asked& it) {
    return StorageRules::is_protected(it.thing) ? "请先取消留用。" : "";
}

// What a thing says of itself

constexpr std::string (*NOTES[])(const PlainShop& shop, const Value& thing) = {
    [](const PlainShop&, const Value& thing) { return when(is_personal(thing), "已预留，禁止误售。"); },
    [](const PlainShop& shop, const Value& thing) {
        return is_animal(thing) ? shop.husbandry.animal_description(thing) : "";
    },
    [](const PlainShop&, const Value& thing) {
        // The same default as in is_spent: without an entry the filter is new. The two must agree,
        // or a new filter could be shown as used up.
        const Int litres = ItemCatalog::get_definition(thing["kind"]).filters;
        return when(litres > 0,
                    format_text("滤芯剩余 %d 次，每份净水消耗一次。", thing["state"].get("uses", litres)));
    },
    [](const PlainShop&, const Value& thing) {
        if (thing["kind"] != "water_bucket") return std::string();
        const bool is_dirty = LivingResources::dirty(thing);
        // The state counts water in portions while capacity is in millilitres, hence the division:
        // a capacity of 5000 is shown as 5. Dirty water changes both the first word and the advice
        // at the end.
        return format_text("%s %d / %d 份，%s。", is_dirty ? "污水" : "净水", thing["state"]["water"].whole(),
                           LivingResources::capacity(thing) / 1000,
                           is_dirty ? "净化后才能饮用" : "装瓶后可饮用、浇水或出售");
    },
    [](const PlainShop&, const Value& thing) {
        // Whatever isn't armor goes to Weapons::description, be it food or an animal, so that
        // function has to cope with any kind.
        return Armor::is_armor(thing["kind"]) ? Armor::description(thing) : Weapons::description(thing);
    },
    [](const PlainShop& shop, const Value& thing) -> std::string {
        const std::string& place = shop.state.inventory_kind(thing["inventory"]);
        // A thing with a grid of its own is a facility or a container, not goods lying in one, so
        // the advice to take it out doesn't apply.
        if (!thing["inner"].text().empty()) return "";
        if (place == "stove") return "炉内货物：使用移动取出后才能出售或食用。";
        return is_one_of(place, {"workbench", "repair_bench"}) ? "台内物品：使用移动取出后才能出售或携带。"
                                                               : "";
    },
    [](const PlainShop& shop, const Value& thing) {
        return Medical::description(thing["kind"], &shop.state);
    },
    [](const PlainShop& shop, const Value& thing) { return shop.cycle.survival().wound_hint(thing["kind"]); },
};

// Name, amount and mark come first, then the notes in the order of the table. A note that returns
// an empty text adds no line, so a new note needs only to return "" for things it doesn't concern.
std::string describe(const PlainShop& shop, const Value& thing) {
    std::string text =
        format_text("%s × %d%s", display_name(thing), thing["quantity"], is_locked(thing) ? " · 已留用" : "");
    for (const auto& note : NOTES)
        if (std::string line = note(shop, thing); !line.empty()) text += "\n" + line;
    return text;
}

// What it can be put to

void discard(PlainShop& shop, const Asked& it) {
    // Only the uid is kept for the answer, because the row's data needn't last as long as the
    // question.
    shop.ask({.name = "Discard",
              .title = "确认清理",
              .text = format_text("清理 %s × %d？\n物品将被删除，不获得现金，无法撤回。",
                                  display_name(it.thing), it.thing["quantity"]),
              .accept = "确认清理",
              .cancel = "保留物品"},
             "", [&shop, uid = it.uid()] {
                 shop.change("已清理，空出的格子可以继续使用。", [uid](DayCycle& copy) {
                     // The thing may have gone between question and answer, so it is looked for
                     // first. The text returned is the reason for the refusal; an empty one means
                     // success.
                     return copy.state.has_item(uid) ? copy.state.discard_spent_filter(uid)
                                                     : "物品已经不存在。";
                 });
             });
}

void recover(PlainShop& shop, const Asked& it) {
    // A living rat and a dead body take the same action, and only the question differs. The price
    // of 3 is written in this text and again in the caption of the Recover row, so both have to be
    // changed together.
    shop.ask({.name = "Recover",
              .title = "转交老鼠",
              .text = is_dead(it.thing) ? "确定清理这只鼠的遗体吗？"
                                        : "将这只鼠交给固定收购者，获得 3 现金。此操作无法撤回。"},
             "", [&shop, uid = it.uid()] {
                 shop.explore(About::things, {.done = "已处理。", .saved = "探索进度已保存"}, "recover_rat",
                              uid);
             });
}

void butcher(PlainShop& shop, const Asked& it) {
    // Both names are made before the question, since they are also needed after the answer, when
    // the animal may no longer be there to be named.
    const std::string place = shop.place_name(it.choice), animal = display_name(it.thing);
    shop.ask(
        {.name = "Butcher",
         .title = "处理" + animal,
         .text = format_text("处理后获得 %d 克肉，放入%s。\n\n动物会被移除，无法撤回；空间不足时不会处理。"
                             "确认继续吗？",
                             Livestock::meat_of(it.thing), place),
         .accept = "确认处理",
         .cancel = "保留" + animal},
        "", [=, &shop, uid = it.uid(), destination = it.choice.text()] {
            // The rule works on a copy of the shop, so when there is no room for the meat the
            // animal stays, as the question promises.
            shop.change(format_text("已处理，肉块放入%s。", place),
                        [&](DayCycle& copy) { return copy.cooking().butcher(uid, destination); });
        });
}

// Animals and troughs have stores of their own. So do stoves, but what cooks overnight takes all from the
// grid.
constexpr std::pair<const char*, const char*> DEVICES[] = {
    {"feeder", "喂给"}, {"water", "加水到"}, {"fertilizer", "施肥到"}};

// Describes the thing as if it were being carried from its grid, which is the form that
// device_plan and fill_device take. No amount is given, so how much goes in is left to them.
Dict carried(const Value& thing) {
    return {{"type", "shop_item"}, {"uid", thing["uid"]}, {"source", thing["inventory"]}};
}

// Tries the thing on every device of each facility on the shop's floor that has a grid of its own.
// One facility can appear more than once: if number 12 takes the thing both as water and as
// fertilizer, that makes two choices.
List devices(const PlainShop& shop, const Value& thing) {
    List found;
    for (const Value& facility : shop.state.contents("shop")) {
        if (facility["inner"].text().empty()) continue;
        for (const auto& [device, word] : DEVICES) {
            const Int uid = facility["uid"].whole();
            // An empty plan means no obstacle. Whatever has one is left out of the list, which is
            // why the Fill row needs no function for a reason.
            if (ToolActions::device_plan(shop.state, carried(thing), uid, device).empty())
                found.push(Dict{{"device", device}, {"facility", uid}});
        }
    }
    return found;
}

std::string device_caption(const PlainShop& shop, const Asked& it) {
    // The result is used without a test, because the choices come from devices(), which takes its
    // names from this same table. A choice made elsewhere with another name would point past its
    // end.
    const auto* device = std::ranges::find(DEVICES, it.choice["device"].text(),
                                           [](const auto& known) { return std::string_view(known.first); });
    // place_name wants a grid and the choice holds the facility's uid, so the uid is first turned
    // into the grid inside it.
    return device->second + shop.place_name(shop.state.inner_id(it.choice["facility"].whole()));
}

void fill(PlainShop& shop, const Asked& it) {
    shop.change("已经放进去了。", [&](DayCycle& copy) {
        return ToolActions::fill_device(copy.state, carried(it.thing), it.choice["facility"].whole(),
                                        it.choice["device"]);
    });
}

// A row without a caption for this thing has nothing to offer. Where a row lists choices but has
// no reason to refuse, nullptr keeps the place of the reason, so that the list stays in the fifth
// position.
constexpr PlainRow THING_ROWS[] = {
    {"SellFacility",
     [](const PlainShop&, const Asked& it) {
         return when(ItemCatalog::get_definition(it.thing["kind"]).category == "facility", "回收空设施");
     },
     [](PlainShop& shop, const Asked& it) { PlainTables::ask_development(shop, "sell", it.uid()); },
     unless_closed},
    {"Upgrade",
     [](const PlainShop&, const Asked& it) {
         // The level is asked only of kinds that can be upgraded at all, and at the top level the
         // caption is gone.
         const bool may_grow = FacilityUpgrade::has_upgrades(it.thing["kind"]) &&
                               FacilityUpgrade::level(it.thing) < FacilityUpgrade::TOP_LEVEL;
         return when(may_grow, "升级");
     },
     [](PlainShop& shop, const Asked& it) { PlainTables::ask_development(shop, "upgrade", it.uid()); },
     unless_closed},
    {"Discard", [](const PlainShop&, const Asked& it) { return when(is_spent(it.thing), "清理耗尽滤芯"); },
     discard, unless_kept},
    {"Bottle", [](const PlainShop& shop, const Asked& it) { return "取水到" + shop.place_name(it.choice); },
     [](PlainShop& shop, const Asked& it) {
         shop.change(format_text("净水已装瓶放入%s。", shop.place_name(it.choice)),
                     [&](DayCycle& copy) { return copy.purification().collect(it.uid(), it.choice); });
     },
     nullptr,
     [](const PlainShop& shop, const Value& thing) {
         // Only clean water can be bottled, and there must be some. Otherwise the list is empty
         // and no place is offered, so collect isn't reached from here with an empty or dirty
         // bucket.
         const bool has_water = thing["kind"] == "water_bucket" && thing["state"]["water"].whole() > 0 &&
                                !LivingResources::dirty(thing);
         return has_water ? with_shop(shop.places({"crate", "bag", "showcase"})) : List();
     }},
    {"Open",
     [](const PlainShop&, const Asked& it) { return when(!it.thing["inner"].text().empty(), "打开"); },
     [](PlainShop& shop, const Asked& it) { shop.look_into(it.thing["inner"]); }},
    {"Move", [](const PlainShop&, const Asked&) { return std::string("移动"); },
     [](PlainShop& shop, const Asked&) { shop.begin_move(); }},
    {"Split",
     [](const PlainShop&, const Asked& it) { return when(it.thing["quantity"].whole() > 1, "拆出 1 份"); },
     [](PlainShop& shop, const Asked& it) {
         // One is always taken off, so the row asks for at least two: a pile of 3 becomes 2 and 1.
         shop.change("已拆分 1 个，放入当前容器。",
                     [&](DayCycle& copy) { return copy.state.split_item(it.uid(), 1); });
     }},
    {"Keep",
     [](const PlainShop&, const Asked& it) {
         return when(it.thing["inner"].text().empty(), is_locked(it.thing) ? "取消留用" : "留用");
     },
     [](PlainShop& shop, const Asked& it) {
         // toggle_lock gives no answer, so the empty text is returned by hand to report success.
         // Nothing is told either, as the caption and the first line of the description show the
         // new mark.
         shop.change("", [&](DayCycle& copy) {
             copy.state.toggle_lock(it.uid());
             return "";
         });
     }},
    {"UseMedicine",
     [](const PlainShop&, const Asked& it) {
         return when(Medical::usable(it.thing["kind"]), "使用" + display_name(it.thing));
     },
     [](PlainShop& shop, const Asked& it) {
         shop.explore(About::things, {.done = "已使用医疗用品。", .saved = "治疗结果已保存"}, "medicine",
                      it.uid());
     },
     unless_saved},
    {"Unreserve",
     [](const PlainShop&, const Asked& it) { return when(is_personal(it.thing), "取消个人预留"); },
     [](PlainShop& shop, const Asked& it) {
         // The rule is a toggle, but the row has a caption only while the mark is set, so from
         // here it can only be taken off.
         shop.change("已取消个人预留。",
                     [&](DayCycle& copy) { return Survival::toggle_reserve(copy.state, it.uid()); });
     }},
    {"SellOne",
     [](const PlainShop&, const Asked& it) {
         const Int price = Survival::recovery_price(it.thing["kind"]);
         // A price of 0 means that the buyer doesn't take this kind, and then there is no caption.
         return when(price > 0, format_text("固定收购 · 1 份换 %d", price));
     },
     [](PlainShop& shop, const Asked& it) {
         shop.change("已向固定收购者交售 1 份。",
                     [&](DayCycle& copy) { return Survival::sell_one(copy.state, it.uid()); });
     },
     [](const PlainShop& shop, const Asked& it) {
         // The sale is tried on a copy that is then thrown away, so the reason shown is the one
         // the real sale would give. Sold on shop.state itself, a thing would be gone just from
         // showing the button.
         GameState copy = shop.state;
         return Survival::sell_one(copy, it.uid());
     }},
    {"Recover",
     [](const PlainShop&, const Asked& it) -> std::string {
         // Death is asked first: a dead rat is cleared away as a body and isn't offered for 3.
         if (is_animal(it.thing) && is_dead(it.thing)) return "清理遗体";
         return it.thing["kind"] == "rat" ? "交给收购者 · 3" : "";
     },
     recover, unless_kept},
    {"Butcher",
     [](const PlainShop& shop, const Asked& it) { return "制成食材 → " + shop.place_name(it.choice); },
     butcher, unless_kept,
     [](const PlainShop& shop, const Value& thing) {
         // Only a living animal gives meat here. The shop's own grid isn't among the places,
         // unlike for bottles and harvests, because with_shop is left out.
         const bool lives = is_animal(thing) && !is_dead(thing);
         return lives ? shop.places({"crate", "bag", "stove"}) : List();
     }},
    {"Fill", device_caption, fill, nullptr, devices},
};

// A plant is only reaped or pulled out.

void uproot(PlainShop& shop, const Asked& it) {
    // The warning about lost seeds and produce stands in the question because the rule runs at
    // once when he agrees. The uid alone is kept for that moment.
    shop.ask({.name = "Uproot",
              .title = "拔除作物",
              .text = "拔除后将腾出种植格，未收获的产物与种子不会返还。确定继续吗？"},
             "", [&shop, uid = it.uid()] {
                 shop.change("已拔除，可以重新播种。",
                             [uid](DayCycle& copy) { return copy.farming.uproot(uid); });
             });
}

constexpr PlainRow CROP_ROWS[] = {
    {"Harvest", [](const PlainShop& shop, const Asked& it) { return "收进" + shop.place_name(it.choice); },
     [](PlainShop& shop, const Asked& it) {
         // The action takes a single argument, so the plant and the place for its yield travel
         // together in one Dict.
         shop.explore(About::things, {.done = DialogueCopy::line("S317")}, "harvest_crop",
                      Dict{{"crop", it.uid()}, {"destination", it.choice}});
     },
     nullptr,
     [](const PlainShop& shop, const Value& thing) {
         // An unripe plant has an empty list and so no place to be harvested into; pulling it out
         // is offered at any time.
         return Farming::ripe(thing) ? with_shop(shop.places({"crate", "bag"})) : List();
     }},
    {"Uproot", [](const PlainShop&, const Asked&) { return std::string("拔除作物"); }, uproot},
};

// An empty place in a trough

// What can be sown now comes first.
List species(const PlainShop& shop, const Value&) {
    // Both lists keep the order of Crops::all(). With seeds only for the second of three crops,
    // the result is second, first, third. Those without seeds stay in the list, so that the player
    // sees the reason why he can't sow them.
    List there, missing;
    for (const Crop& crop : Crops::all())
        (shop.farming.available(crop.seed) > 0 ? there : missing).push(crop.species);
    for (const Value& crop : missing.list()) there.push(crop);
    return there;
}

void sow(PlainShop& shop, const Asked& it) {
    // The trough is the thing whose grid the player is looking into, so sowing makes sense only
    // while shop.inventory is the inside of one.
    const Int soil = shop.state.owner_of(shop.inventory)["uid"].whole();
    // Kept before the step, because the same cell is needed afterwards to find the new plant, and
    // the shop's own note of the empty place may have changed by then.
    const Cell bed = shop.bed;
    // Things laid out for a trade block sowing, and this is tested on the copy before anything is
    // planted. Only after success is the plant looked up by its cell and chosen, so that the
    // player goes on with its buttons.
    if (shop.change(DialogueCopy::line("S314"), [&](DayCycle& copy) -> std::string {
            if (!copy.trading.basket.empty()) return Trading::LAID_OUT;
            return copy.farming.plant(soil, bed, it.choice);
        }))
        shop.choose(shop.state.item_at(shop.inventory, bed));
}

// The crop that find returns is used without a test. That holds because the choices come from
// species(), which takes them from Crops::all().
constexpr PlainRow BED_ROWS[] = {
    {"Sow", [](const PlainShop&, const Asked& it) { return "种" + Crops::find(it.choice)->name; }, sow,
     [](const PlainShop& shop, const Asked& it) -> std::string {
         // The same test by which species() sorts: what stands behind the available crops is
         // exactly what is refused here.
         return shop.farming.available(Crops::find(it.choice)->seed) > 0 ? ""
                                                                         : "没有可用种子，或种子已留用。";
     },
     species},
};

constexpr PlainRow MOVE_ROWS[] = {
    {"Turn", [](const PlainShop&, const Asked&) { return std::string("旋转方向"); },
     [](PlainShop& shop, const Asked&) { shop.turn(); }},
    {"CancelMove", [](const PlainShop&, const Asked&) { return std::string("取消移动"); },
     [](PlainShop& shop, const Asked&) { shop.cancel_move(); }},
};

// Five panels for the five situations that PlainTables::thing tells apart. NOTHING has only its
// hint and no rows.
const PlainPanel THING{describe, THING_ROWS},
    CROP{[](const PlainShop&, const Value& thing) { return Farming::describe(thing); }, CROP_ROWS},
    BED{[](const PlainShop&, const Value&) { return std::string("空地 · 选择要播下的种子。"); }, BED_ROWS},
    MOVING{[](const PlainShop&, const Value& thing) {
               return format_text("正在移动：%s\n选一个空格放下，或选择同类材料合并。", display_name(thing));
           },
           MOVE_ROWS},
    NOTHING{[](const PlainShop&, const Value&) { return std::string("点选物品查看，再选择操作。"); }, {}};

}  // namespace

// The result refers to one of the constants above, so it stays valid however the shop changes. The
// caller has to ask again after each change, as the panel depends on the move, the chosen thing
// and the empty place.
const PlainPanel& PlainTables::thing(const PlainShop& shop, const Value& thing) {
    // A move goes before everything else; otherwise the thing being moved would still offer to be
    // sold or split.
    if (shop.moving > 0) return MOVING;
    // This must come before the kind is read, as there may be no thing at all. An empty place that
    // was tapped shows what can be sown, and without one only the hint is left.
    if (thing.is_nothing()) return shop.bed == GameState::NO_CELL ? NOTHING : BED;
    return thing["kind"] == "crop" ? CROP : THING;
}
