#include "story/arrangements.h"

#include "base/text.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/combat/combat.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/guide/first_use_lessons.h"
#include "rules/industry/industrial_park.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/regulars.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"

namespace {

// A morning as after a night, but nothing has grown and nobody has eaten.
std::string wake_on(DayCycle& cycle, Int day) {
    if (day <= cycle.state.day) return format_text("it is day %d, and time goes forward", cycle.state.day);
    cycle.state.day = day;
    cycle.state.minute = GameState::MORNING;
    cycle.phase = "morning";
    cycle.husbandry.last_settled_day = cycle.farming.last_settled_day = day - 1;
    cycle.cooking().last_day = cycle.purification().last_day = cycle.survival().last_day = day - 1;
    if (IndustrialPark::own(cycle.state)) IndustrialPark::edit_data(cycle.state)["last_settled"] = day - 1;
    WorldEvents::advance(cycle.state, cycle.trading.relationships);
    cycle.weekly().advance();
    cycle.trading.start_day(day);
    cycle.long_term().add_caravan(cycle.trading);
    WorldEvents::adjust_customers(cycle.trading);
    FreightTrade::morning(cycle.state);
    return "";
}

// Another call on the radio, as dangerous as it shall be.
std::string call_by_radio(DayCycle& cycle, Int level) {
    if (!FreightTrade::available(cycle.state)) return "he has no radio";
    FreightTrade::ensure(cycle.state);
    FreightTrade::discover(cycle.state, level);
    return "";
}

std::string come_to(DayCycle& cycle, const std::string& phase) {
    if (cycle.phase == phase) return "";
    if (!is_one_of(phase, {"open", "evening"}))
        return "a day goes from \"morning\" to \"open\" to \"evening\"";
    const bool opens = phase == "open" || cycle.phase == "morning";
    const std::string refusal = opens ? cycle.open_shop() : "";
    return refusal.empty() && phase == "evening" ? cycle.close_shop() : refusal;
}

// A neighbour or a regular, with what he brings and wants on such a day; nothing for who is neither.
Value customer_of(DayCycle& cycle, const std::string& contact) {
    Trading& trading = cycle.trading;
    const Int day = cycle.state.day;
    if (CustomerPersonas::find(contact)) return CustomerPersonas::make(trading, contact, day);
    for (Int index = 0; index < Regulars::COUNT; ++index) {
        Dict regular = Regulars::make(trading, index, day);
        if (regular["contact"] != contact) continue;
        CustomerTradeRoles::prepare(regular);
        return regular;
    }
    return {};
}

std::string call(DayCycle& cycle, Int place, const std::string& contact) {
    List& queue = cycle.trading.customers;
    const Value before = queue[place];
    for (Int other = 0; other < queue.size(); ++other) {
        if (queue[other]["contact"] != contact) continue;
        queue.set(place, queue[other]);
        queue.set(other, before);
        return "";
    }
    const Value comer = customer_of(cycle, contact);
    if (comer.is_nothing()) return contact + " is nobody who comes to the counter";
    // His goods are priced alone: the others' may have been set by the story.
    List others = std::exchange(queue, List{comer});
    cycle.trading.limit_offers();
    cycle.trading.fund_new_customers();
    others.set(place, queue[0]);
    queue = others;
    return "";
}

// He is there already, with what lies in his bag, and on foot.
std::string go_out(DayCycle& cycle, const std::string& place) {
    Exploration& outing = cycle.exploration();
    if (outing.active() && outing.current_place() == place) return "";
    outing.unlock_place(place);  // unless he knows it
    const Int bag = DepartureLoadout::select_bag(cycle.state);
    return outing.depart(bag, cycle.phase, place);
}

// The way there has cost him what it costs: from home on foot, from elsewhere with what he has with him.
std::string go_shopping(DayCycle& cycle, const std::string& merchant) {
    const FieldContext here = field_context(cycle.exploration());
    const Int bag = here.is_home() ? DepartureLoadout::select_bag(cycle.state) : here.bag;
    return MapMerchants::travel(cycle, MapMerchants::preview_visit(cycle, merchant, bag, here.vehicle));
}

// [place, threat from 1 to 5, seed]
std::string meet(DayCycle& cycle, const Value& encounter) {
    if (std::string refusal = go_out(cycle, encounter[0]); !refusal.empty()) return refusal;
    Exploration& outing = cycle.exploration();
    outing.meet(Combat::new_battle_five(outing.current_node(), outing.player_health(), encounter[1].whole(),
                                        encounter[2].whole()));
    return "";
}

}  // namespace

DayCycle::Operation arrangement_for(const std::vector<std::string>& path, const Value& wanted) {
    const std::string entry = joined(path, ".");
    if (entry == "day") return [=](DayCycle& cycle) { return wake_on(cycle, wanted.whole()); };
    if (entry == "phase") return [=](DayCycle& cycle) { return come_to(cycle, wanted); };
    if (entry == "exploration.location") return [=](DayCycle& cycle) { return go_out(cycle, wanted); };
    if (entry == "inventories.shop.freight.call")
        return [=](DayCycle& cycle) { return call_by_radio(cycle, wanted.whole()); };
    if (entry == "exploration.battle" && wanted.is_list())
        return [=](DayCycle& cycle) { return meet(cycle, wanted); };
    if (entry == "inventories.shop.merchant_visit.merchant")
        return [=](DayCycle& cycle) { return go_shopping(cycle, wanted); };
    if (!entry.starts_with("customers.") || path.size() < 3) return nullptr;

    const Int place = std::atoll(path[1].c_str());
    if (entry.ends_with(".contact") && path.size() == 3)
        return [=](DayCycle& cycle) { return call(cycle, place, wanted); };
    if (entry.ends_with(".visit_event.type") && path.size() == 4) {
        return [=](DayCycle& cycle) {
            ShopVisitorEvents::prepare(cycle.trading.edit_customer(place), wanted, cycle.state.day);
            return "";
        };
    }
    return nullptr;
}

void need_no_guidance(DayCycle& cycle) {
    Edit record = cycle.state.inventories.edit("shop")["tutorial"];
    record["active"] = false;
    record["han_fishing_seen"] = true;
    record["context_guides"] = Dict();
    for (const Lesson& lesson : FirstUseLessons::all())
        record["context_guides"][lesson.id] =
            Dict{{"status", "done"}, {"step", lesson.steps.back().id}, {"owner", 0}, {"departed", true}};
    record["context_guides"]["explore"]["combat_seen"] = true;
    cycle.trading.generated_day = 0;
    cycle.trading.start_day(cycle.state.day);
    cycle.changed();
}
