// Somebody who plays without a thought: wherever he is, he asks for any of what there is to ask for, through
// the same doors as the game's pages, and with the quotes that they would show him.
#pragma once

#include <span>

#include "base/chance.h"
#include "base/text.h"
#include "rules/business/business_actions.h"
#include "rules/business/business_goal.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/facilities/production.h"
#include "rules/facilities/repair.h"
#include "rules/facilities/station_actions.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/fight.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/hunting/hunting.h"
#include "rules/industry/career_transactions.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/factory_plans.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/park_actions.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/field_care.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/incubation.h"
#include "rules/shop/shop_development.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"
#include "rules/trips/vehicles.h"

// Holds references to what the caller owns, so it must not outlive them. The steps below get it by
// reference and return the refusal, empty when the thing was done.
struct RandomPlayer {
    DayCycle& cycle;
    SaveStore& store;
    Random& chance;
    // These two are short ways into the cycle. Members are set in the order in which they stand
    // here, so they have to come after it.
    GameState& state = cycle.state;
    Trading& desk = cycle.trading;

    using Step = std::string (*)(RandomPlayer& player);

    // Goes by the same function as the pages, so a step meets the checks that a player would meet.
    std::string act(const std::string& action, const Value& argument = {}) {
        return explore_action(cycle, store, action, argument);
    }

    // Any of them.
    bool often() { return chance.index(4) > 0; }
    // There must be something to choose from. The result refers into the choices: with a list that
    // was made for the call, copy it in the same statement.
    const auto& any(const auto& choices) {
        return choices[static_cast<std::size_t>(chance.index(std::ssize(choices)))];
    }
    // For lists that may be empty: the draw is then from one place, and the lookup goes to place
    // 0. The steps carry on with whatever that gives, so that the rules are also asked for what
    // isn't there.
    const Value& any_of(const Value& list) { return list[chance.index(std::max<Int>(1, list.size()))]; }
    // The key as text, or "" when the table has no entries.
    std::string any_key(const Value& table) {
        if (table.empty()) return "";
        auto entry = table.dict().begin();
        std::advance(entry, chance.index(table.size()));
        return to_text(entry->key);
    }
    Int thing() { return any(state.uids()); }
    // 0 when nothing lies in the grid. The steps pass it on like a uid, so the rules have to cope
    // with it.
    Int thing_in(const std::string& grid) {
        const std::vector<Value> things = state.contents(grid);
        return things.empty() ? 0 : any(things)["uid"].whole();
    }
    // On an outing it is the bag that he has with him, otherwise the first one in the shop.
    Int bag() const {
        const Int carried = field_context(cycle.exploration()).bag;
        return carried > 0 ? carried : state.first_of("bag");
    }
    std::string vehicle() { return any(Vehicles::options(state)); }
    std::string carrier() {  // a grid that goes along
        const std::string on = vehicle();
        // On foot it is the inside of the bag. With a vehicle it is the hold three times in four,
        // and else the bag again.
        return on == "walk" || !often() ? state.inner_id(bag()) : Vehicles::cargo_id(on);
    }
    // Draws the grid anew at each call. Two calls in one step may look into different grids, or
    // give the same thing twice.
    Int carried() { return thing_in(carrier()); }
    // Columns and rows from 0 to 4, whatever the size of the grid, so some cells can be outside or
    // taken.
    Cell cell() { return {chance.index(5), chance.index(5)}; }
};

namespace RandomSteps {

using Player = RandomPlayer&;
using Step = RandomPlayer::Step;

// Functions without captures, so that each fits the pointer type Step and the tables can be
// constants. What a page would offer only for fitting things is asked for here with any thing.
inline constexpr Step AT_HOME[] = {
    [](Player he) { return he.act("eat", he.thing()); },
    [](Player he) { return he.act("armor", he.thing()); },
    [](Player he) { return he.act("home_weapon", Dict{{"uid", he.thing()}, {"slot", he.chance.index(2)}}); },
    [](Player he) { return he.act("unload_bag", Dict{{"bag", he.bag()}, {"all", he.often()}}); },
    [](Player he) { return he.act("preload", he.bag()); },
    [](Player he) {
        // Two separate draws, which can hit the same thing; mostly neither will hold water.
        const Dict plan{{"source", he.thing()}, {"target", he.thing()}, {"amount", 300}};
        return he.act("pour_water", plan);
    },
    [](Player he) { return he.state.move_item(he.thing(), "shop", he.cell(), false); },
};

// He goes home from wherever he is. Who stands in his way has it out with him first.
inline void go_home(Player he) {
    // Each round does one thing for the state he is in and then looks again, since a drive can
    // turn into a fight. The limit keeps a journey that never ends from hanging the test: he is
    // then still away, and finish_day in rest() has to answer for it.
    for (int patience = 0; patience < 40 && he.cycle.is_away(); ++patience) {
        // Driving and battle are asked for before the trip as such, which leaves the plain return
        // to its other states.
        if (FreightTrade::is_at(he.state, "driving")) {
            // An earlier step may have paused the drive, and the ticks should count. With 10 a
            // round, 40 rounds give 400 at most.
            he.act("freight_drive_pause", Dict{{"paused", false}});
            he.act("freight_drive_tick", Dict{{"ticks", 10}});
        } else if (FreightTrade::is_at(he.state, "battle")) {
            // Here too the pause is lifted first. He does nothing but let the time run, 100 ticks
            // a round, until one side has won.
            he.act("freight_battle", Dict{{"action", "pause"}, {"argument", false}});
            he.act("freight_battle", Dict{{"action", "tick"}, {"argument", 100}});
        } else if (FreightTrade::active(he.state)) {
            he.act("freight_return");
        } else if (MapMerchants::active(he.state)) {
            const std::string vehicle = field_context(he.cycle.exploration()).vehicle;
            // From a merchant the way home is a visit to "shop", quoted for the vehicle that he
            // came with and not for one drawn at random.
            he.act("merchant_visit", MapMerchants::preview_visit(he.cycle, "shop", he.bag(), vehicle));
        } else if (he.cycle.exploration().record["status"] == "combat") {
            he.act("pause", false);
            he.act("tick", 100);
        } else {
            // Finds that still lie there are given up before he asks to return. Both answers are
            // dropped, as the next round sees whether he is away.
            he.act("abandon_loot");
            he.act("return");
        }
    }
}

// Ends the day from any situation. The order matters: he has to be home, with an empty basket and
// a closed shop, before the night can come.
inline std::string rest(Player he) {
    go_home(he);
    he.desk.clear_basket();
    he.cycle.close_shop();
    WeeklyBusiness& lease = he.cycle.weekly();
    // Rent that can be put off is put off before the night. The revision is read at this moment,
    // so that it belongs to the lease as it is.
    if (lease.can_defer())
        BusinessActions::weekly_action(he.cycle, he.store, "defer",
                                       Dict{{"revision", lease.record["revision"]}});
    // Only this answer is returned. The steps before it may be refused when there was nothing to
    // do, such as closing a shop that is closed.
    return he.cycle.finish_day(he.store);
}

// With a door the command is wrapped into that one action, as for the freight battle. Without one
// the command is itself the action, as in fights on an outing.
inline std::string fight(Player he, const std::string& door) {
    // Five of the twelve are ticks, so that the fight gets on between the other commands.
    static constexpr const char* COMMANDS[] = {"tick",   "tick",   "tick",   "tick",    "tick",  "pause",
                                               "weapon", "target", "reload", "retreat", "throw", "medicine"};
    const std::string command = he.any(COMMANDS);
    // Ticks take 1 to 100, and "pause" gets false so that the fight never stands still by this. A
    // target is 0 to 4, whether or not so many are there. The others get something carried, even
    // where no thing is needed.
    const Value argument = command == "tick"     ? Value(he.chance.whole(1, 100))
                           : command == "pause"  ? Value(false)
                           : command == "target" ? Value(he.chance.whole(0, 4))
                                                 : Value(he.carried());
    if (door.empty()) return he.act(command, argument);
    return he.act(door, Dict{{"action", command}, {"argument", argument}});
}

// The pattern here is quote and deed: a preview is made from the state of the moment and handed
// over at once as the argument. A quote that is kept for later could be out of date.
inline constexpr Step FREIGHT[] = {
    [](Player he) { return he.act("freight_radio"); },
    [](Player he) {
        const std::string with = he.vehicle();
        // The grid and the vehicle are drawn apart, so the load can name the hold of one and
        // travel with another. The rules have to answer for that as well.
        const FreightTrade::Load load{.inventory = he.carrier(), .bag = he.bag(), .vehicle = with};
        const Int call = he.any_of(FreightTrade::data(he.state)["demands"])["id"].whole();
        return he.act("freight_pack_at",
                      FreightTrade::pack_preview(he.state, call, he.thing(), he.cell(), load));
    },
    [](Player he) {
        const Dict plan = FreightTrade::unpack_preview(he.state, he.carried(), he.bag(), he.vehicle());
        return he.act("freight_unpack_one", plan);
    },
    [](Player he) { return he.act("freight_pack", Dict{{"uid", he.thing()}}); },
    [](Player he) { return he.act("freight_unload"); },
    [](Player he) { return he.act("freight_repair"); },
    [](Player he) {
        const Int call = he.any_of(FreightTrade::data(he.state)["demands"])["id"].whole();
        // Three times in four no vehicle is named to the preview.
        return he.act("freight_depart",
                      FreightTrade::depart_preview(he.cycle, call, he.bag(), he.often() ? "" : he.vehicle()));
    },
    [](Player he) {
        // Any supplier of the table, reachable from where he is or not.
        const std::string supplier(he.any(FreightSuppliers::DEFINITIONS).id);
        return he.act("supply_depart", FreightSuppliers::depart_preview(he.cycle, supplier, he.bag()));
    },
    [](Player he) {
        const Int call = he.any_of(FreightTrade::data(he.state)["demands"])["id"].whole();
        return he.act("freight_continue", FreightTrade::continue_preview(he.cycle, call));
    },
    [](Player he) { return he.act("freight_return"); },
};

// The ticks of the drive and the fight stand here twice, so four steps in six let time pass in one
// or the other.
inline constexpr Step ON_THE_ROAD[] = {
    [](Player he) { return he.act("freight_drive_pause", Dict{{"paused", !he.often()}}); },
    [](Player he) { return he.act("freight_lane", Dict{{"step", he.often() ? 1 : -1}}); },
    [](Player he) { return he.act("freight_drive_tick", Dict{{"ticks", 10}}); },
    [](Player he) { return he.act("freight_drive_tick", Dict{{"ticks", 10}}); },
    [](Player he) { return fight(he, "freight_battle"); },
    [](Player he) { return fight(he, "freight_battle"); },
};

inline constexpr Step AT_A_CAMP[] = {
    [](Player he) {
        // One time in four the sale is asked for with a thing that he carries, otherwise with 0.
        return he.act("freight_sell", FreightTrade::sale_preview(he.state, he.often() ? 0 : he.carried()));
    },
    [](Player he) {
        // Two draws, so the selection may hold the same thing twice, or 0 for an empty grid.
        const List chosen{he.carried(), he.carried()};
        return he.act("freight_sell_selected", FreightTrade::selection_preview(he.state, chosen));
    },
    [](Player he) {
        // Taken from the trip as it is, also when that trip doesn't lead to a supplier.
        const std::string here = FreightTrade::trip(he.state)["supplier"];
        return he.act("supply_buy", FreightSuppliers::buy_preview(he.cycle, here, he.chance.whole(1, 9)));
    },
};

inline constexpr Step MERCHANTS[] = {
    [](Player he) {
        // One visit in four leads to the shop, which is how go_home() leaves a merchant, too.
        const std::string next = he.often() ? std::string(he.any(MapMerchants::all()).id) : "shop";
        return he.act("merchant_visit", MapMerchants::preview_visit(he.cycle, next, he.bag(), he.vehicle()));
    },
    [](Player he) {
        const std::string here = MapMerchants::visit(he.state)["merchant"];
        // The vehicle is the one he came with, while the grid for the goods is drawn and may
        // belong to another.
        MerchantPlan plan(he.state, he.bag(), field_context(he.cycle.exploration()).vehicle, he.carrier());
        // Between 1 and 3 of some goods in stock. When the stock is empty the key is "".
        plan.lay_somewhere(he.any_key(MapMerchants::stock(he.state, here)), he.chance.whole(1, 3));
        return he.act("merchant_buy", MapMerchants::preview(he.cycle, here, plan));
    },
    [](Player he) {
        const std::string here = MapMerchants::visit(he.state)["merchant"];
        return he.act("merchant_arrange", MapMerchants::arrange_preview(he.cycle, here, he.carried(),
                                                                        he.carrier(), he.cell(), false));
    },
    [](Player he) {
        return he.act("merchant_gift",
                      MapMerchants::preview_gift(he.cycle, he.carried(), he.bag(), he.vehicle()));
    },
    [](Player he) {
        const std::string here = MapMerchants::visit(he.state)["merchant"];
        return he.act("merchant_reset", MapMerchants::preview_reset(he.cycle, here));
    },
    [](Player he) {
        // Hands back the token that stands in the record of the reset, whether or not he has asked
        // for one before.
        return he.act("merchant_finish",
                      Dict{{"token", he.state.inventories["shop"]["merchant_reset"]["token"]}});
    },
    [](Player he) { return he.act("merchant_unpack", he.bag()); },
};

// The fish on the line fights, too, as on the page.
inline std::string cast(Player he) {
    // The cast is written into the state, and Cast::last reads it back from there. After a refusal
    // the last cast would be an older one, so he stops here.
    const std::string refusal = he.act("fishing_cast");
    if (!refusal.empty()) return refusal;
    const Cast cast = Cast::last(he.state);
    // The fight is made from that same cast: its fish, tackle and window, and the place where he
    // stands.
    Fight fish(
        FightRules::for_cast(he.state, cast.caught, cast.tackle, he.cycle.exploration().current_place()),
        cast.window);
    // At most 600 frames of 0.1, which is 60 in all, in case it stays undecided. He pulls while
    // the fish is above the window and lets go otherwise.
    for (int frame = 0; frame < 600 && fish.outcome() == Fight::Outcome::undecided; ++frame)
        fish.advance(0.1, fish.fish() > fish.window());
    // How the fight ended doesn't matter here: three times in four he asks for the fish, and
    // otherwise he leaves it as it is, which a player can do as well.
    return he.often() ? he.act("fishing_land", cast.caught) : "";
}

inline constexpr Step AT_THE_LAKE[] = {
    cast,
    cast,
    [](Player he) { return he.act("fishing_queue"); },
    [](Player he) { return he.act("fishing_collect", he.carrier()); },
    [](Player he) { return he.act("fishing_chum"); },
    [](Player he) {
        // Rod and bait are any things that he carries, so mostly they don't fit and the rules have
        // to say so.
        return he.act("fishing_load_bait", Dict{{"rod", he.carried()}, {"bait", he.carried()}});
    },
    [](Player he) { return he.act("fishing_unload_bait", he.carried()); },
    [](Player he) { return he.act("fishing_open_rod", he.carried()); },
    [](Player he) {
        const std::string piece(he.any(TackleStats::all()).id);
        // Any piece of tackle there is, whether he owns it or not, in place 0 or 1.
        return he.act("fishing_fit_tackle", Dict{{"id", piece}, {"slot", he.chance.index(2)}});
    },
    [](Player he) { return he.act("fishing_remove_tackle", he.chance.index(2)); },
    [](Player he) { return he.act("fishing_process", he.thing()); },
    [](Player he) { return he.act("fishing_gift", FishingStation::gift_quote(he.cycle, he.carried())); },
    [](Player he) {
        // The tank is the first aquarium, but the fish can be any thing at all. It is put in three
        // times in four and else taken out.
        const Dict choice{{"tank", he.state.first_of("aquarium")}, {"fish", he.thing()}};
        return he.act(he.often() ? "aquarium_put" : "aquarium_take", choice);
    },
    [](Player he) { return he.act("fishing_choose_rod", Dict{{"rod", he.thing()}, {"bag", he.bag()}}); },
};

inline std::string walk(Player he) {
    // The same half step as in a real walk of the tests. One time in four each he stands still,
    // isn't seen, or finds the way blocked.
    const Dict step{{"dt", 0.5},
                    {"walk", he.often()},
                    {"strength", he.chance.real()},
                    {"visible", he.often()},
                    {"blocked", !he.often()},
                    {"direction", Point{0, 1}}};
    return he.act("hunting_step", step);
}
inline std::string shoot(Player he) {
    // Read just before the shot, so that it is for the hunt as it is now and not refused as an old
    // one.
    const Value seq = Hunting::data(he.cycle)["seq"];
    return he.act("hunting_shoot", Dict{{"hit", he.often()}, {"head", !he.often()}, {"seq", seq}});
}

// Three of the sixteen walk and two shoot, so that he gets to an animal now and then, and the rest
// have something to work on.
inline constexpr Step IN_THE_WOOD[] = {
    walk,
    walk,
    walk,
    shoot,
    shoot,
    [](Player he) { return he.act("hunting_select", he.carried()); },
    [](Player he) { return he.act("hunting_pause", !he.often()); },
    [](Player he) { return he.act("hunting_next", he.often()); },
    [](Player he) { return he.act("hunting_reload"); },
    [](Player he) { return he.act("hunting_search"); },
    [](Player he) { return he.act("hunting_retreat"); },
    [](Player he) { return he.act("hunting_dead_eye"); },
    [](Player he) { return he.act("hunting_volley"); },
    [](Player he) { return he.act("hunting_mark_shoot"); },
    [](Player he) { return he.act("hunting_cancel_marks"); },
    [](Player he) {
        const Value seq = Hunting::data(he.cycle)["seq"];
        return he.act("hunting_mark", Dict{{"zone", "heart"}, {"offset", Point{0, 1}}, {"seq", seq}});
    },
};

// Numbers of finds go from 0 to 4 without a look at how many there are, so that places past the
// end are asked for, too.
inline constexpr Step ON_AN_OUTING[] = {
    [](Player he) { return he.act("advance", he.any_of(he.cycle.exploration().choices())["id"]); },
    [](Player he) { return he.act("search_point", he.any_of(he.cycle.exploration().search_points())["id"]); },
    [](Player he) { return he.act("search"); },
    [](Player he) { return he.act("collect_all"); },
    [](Player he) { return he.act("collect", he.chance.index(5)); },
    [](Player he) { return he.act("rotate_find", he.chance.index(5)); },
    [](Player he) { return he.act("rotate_carried", he.carried()); },
    [](Player he) { return he.act("discard_loot", he.carried()); },
    [](Player he) { return he.act("organize_bag"); },
    [](Player he) { return he.act("vehicle_transfer"); },
    [](Player he) { return he.act("medicine", he.carried()); },
    [](Player he) { return he.act("field_weapon", he.carried()); },
    [](Player he) { return he.act("revisit_area", he.chance.index(4)); },
    [](Player he) {
        // From the bag a thing is named by its uid, but from the finds, in the next step, by its
        // place in the list.
        const Dict drag{{"source", "bag"}, {"target", "finds"}, {"uid", he.carried()}, {"cell", he.cell()}};
        return he.act("search_transfer", drag);
    },
    [](Player he) {
        const Dict drag{
            {"source", "finds"}, {"target", "bag"}, {"index", he.chance.index(5)}, {"cell", he.cell()}};
        return he.act("search_transfer", drag);
    },
    [](Player he) {
        // Sets out anew, which makes sense once an earlier step has brought him home. One trip in
        // four is insured.
        const Dict trip{{"bag", he.bag()},
                        {"place", he.any(he.cycle.exploration().known_places())},
                        {"insured", !he.often()},
                        {"vehicle", he.vehicle()}};
        return he.act("depart", trip);
    },
    [](Player he) { return he.act("return_to_shop", he.often()); },
    [](Player he) { return fight(he, ""); },
    [](Player he) { return fight(he, ""); },
    [](Player he) { return fight(he, ""); },
};

// What lies in his basket, or in the customer's.
inline std::string lay_out(Player he) {
    // The basket depends on the mode: in "sell" it takes a uid of his own things, otherwise the id
    // of one of the customer's offers.
    if (he.desk.mode == "sell") return he.desk.add_to_basket(he.thing());
    return he.desk.add_to_basket(he.any_of(he.desk.customer()["offers"])["id"].text());
}

// The basket is filled by two entries, since most of the others do little while it is empty. The
// shop can be closed meanwhile, or nobody be there.
inline constexpr Step AT_THE_COUNTER[] = {
    lay_out,
    lay_out,
    [](Player he) { return he.cycle.open_shop(); },
    [](Player he) {
        he.desk.set_mode(he.desk.mode == "sell" ? "buy" : "sell");
        // Changing the mode gives no refusal, so the step counts as done. It has to be a
        // std::string to fit the type Step.
        return std::string();
    },
    [](Player he) {
        he.desk.next_customer();
        return std::string();
    },
    [](Player he) { return CounterActions::complete_trade(he.cycle, he.store); },
    [](Player he) {
        // The price is the total of the desk's own quote, as it stands on the page.
        return CounterActions::negotiate_price(he.cycle, he.store, he.desk.quote().total, he.often());
    },
    [](Player he) {
        // The page shows the preview before he can bargain, so it is made here as well, and its
        // result isn't used.
        he.desk.bargain_preview();
        return CounterActions::try_bargain(he.cycle, he.store);
    },
    [](Player he) {
        const std::string customer = he.desk.customer_id();
        return CounterActions::visitor_event(he.cycle, he.store, customer, he.thing(), !he.often());
    },
    [](Player he) {
        const Value& offer = he.any_of(he.desk.customer()["offers"]);
        // One for one: his side is keyed by uid, the customer's by the id of the offer.
        const Dict give{{he.thing(), 1}}, take{{offer["id"].text(), 1}};
        return CounterActions::exchange_trade(he.cycle, he.store, he.desk.customer_id(), give, take,
                                              he.often());
    },
    [](Player he) {
        static constexpr const char* WHEN[] = {"later", "regular", "substitute", "cancel"};
        return CounterActions::arrange_customer_visit(he.cycle, he.store, he.desk.customer_id(),
                                                      he.any(WHEN));
    },
    [](Player he) { return CounterActions::deliver_order(he.cycle, he.store, he.desk.relationships.order); },
    [](Player he) {
        return CounterActions::bulk_drop(he.cycle, he.store, he.desk.customer_id(), he.thing());
    },
    [](Player he) {
        // The offer is made from the desk now and handed back with the answer, accepted three
        // times in four.
        const Dict offer = SmallOrders::offer_for(he.desk);
        return BusinessActions::small_order_action(he.cycle, he.store, he.often() ? "accept" : "decline",
                                                   offer);
    },
};

// The way into the park for the steps below. They name the action, and the career is always
// "industry".
inline std::string run_park(Player he, const std::string& action, const Value& args) {
    return CareerTransactions::run(he.cycle, he.store, "industry", action, args);
}

inline constexpr Step IN_THE_PARK[] = {
    [](Player he) {
        const std::string id = he.any(IndustrialPark::kinds()).id;
        // Both previews are what the page would show, and are made only to see that they get
        // through a damaged world.
        IndustrialPark::production_preview(he.state, id);
        IndustrialPark::economy_preview(he.state, id);
        // A target from 0 to 4, so that a factory is also told to make nothing.
        return run_park(he, "target", Dict{{"id", id}, {"count", he.chance.index(5)}});
    },
    [](Player he) { return run_park(he, "build", Dict{{"id", he.any(IndustrialPark::kinds()).id}}); },
    [](Player he) {
        return run_park(he, "equipment",
                        IndustrialPark::equipment_preview(he.state, he.any(IndustrialPark::kinds()).id));
    },
    [](Player he) {
        const std::string id = he.any(IndustrialPark::kinds()).id;
        return run_park(he, "auto_delivery", IndustrialPark::auto_delivery_preview(he.state, id, he.often()));
    },
    [](Player he) { return run_park(he, "upgrade", IndustrialPark::upgrade_preview(he.state)); },
    [](Player he) {
        // A basket with 1 to 5 of one kind, sent to the warehouse three times in four and else
        // home.
        const Dict counts{{he.any(IndustrialPark::catalog()), he.chance.whole(1, 5)}};
        return run_park(he, "order_basket",
                        IndustrialPark::basket_preview(he.state, counts, he.often() ? "warehouse" : "home"));
    },
    [](Player he) {
        // Without parcels the lookup finds none, and the step goes on with what that gives as the
        // id.
        const Int parcel = he.any_of(FactoryParcels::all(he.state))["id"].whole();
        return run_park(he, "cancel_parcel", IndustrialPark::cancel_preview(he.state, parcel));
    },
    [](Player he) {
        const Int parcel = he.any_of(FactoryParcels::all(he.state))["id"].whole();
        return run_park(he, "retry", Dict{{"id", parcel}});
    },
    [](Player he) {
        // Mostly something from the warehouse, and one time in four any thing wherever it lies.
        // Where it shall go is drawn apart from that, so it can be sent to where it already is.
        const Int goods = he.often() ? he.thing_in(IndustrialPark::WAREHOUSE) : he.thing();
        const List moves{Dict{{"uid", goods}, {"to", he.often() ? "home" : "warehouse"}}};
        return run_park(he, "dispatch", IndustrialPark::dispatch_preview(he.state, moves));
    },
    [](Player he) { return run_park(he, "compact", Dict()); },
    rest,
    rest,
};

// Three entries are rest, since animals, plants and eggs need nights to get on. Without them the
// steps for harvest and hatching would mostly find nothing ready.
inline constexpr Step AMONG_ANIMALS[] = {
    [](Player he) { return he.act("quick_butcher", he.thing()); },
    [](Player he) { return he.act("quick_harvest", he.thing()); },
    [](Player he) { return he.act("harvest_mature", he.thing()); },
    [](Player he) { return he.act("recover_rat", he.thing()); },
    [](Player he) {
        // The soils are looked up for each quote, because a harvest or a night can change which of
        // them are growing.
        const List soils = ShopBulkActions::growing_soils(he.state);
        return he.act("bulk_water", ShopBulkActions::water_preview(he.state, soils));
    },
    [](Player he) {
        const List soils = ShopBulkActions::growing_soils(he.state);
        return he.act("bulk_fertilize", ShopBulkActions::fertilizer_preview(he.state, soils));
    },
    [](Player he) {
        const Int device = he.state.first_of("incubator");
        return he.act("incubation_start", Incubation::start_preview(he.state, device));
    },
    [](Player he) {
        // Both are the first of their kind in the shop, which needn't have one.
        const Int device = he.state.first_of("incubator"), coop = he.state.first_of("coop");
        return he.act("incubation_collect", Incubation::collect_preview(he.state, device, coop));
    },
    [](Player he) {
        const Int home = he.often() ? he.state.first_of("cage") : he.state.first_of("coop");
        // Made as for the page, to see that it gets through. Nothing is done with the result.
        he.cycle.husbandry.report(home);
        // Any thing may be moved into the cage or coop, also one that doesn't belong there.
        return he.state.move_item(he.thing(), he.state.inner_id(home), he.cell(), false);
    },
    [](Player he) {
        return StationActions::configure_night_supply(he.cycle, he.store, he.thing(), he.often(),
                                                      he.chance.index(99));
    },
    rest,
    rest,
    rest,
};

inline constexpr Step AT_WORK[] = {
    [](Player he) {
        const Int station = he.thing();
        // Most things are no station and have no recipes. This has to be asked before the draw
        // below, which needs at least one.
        const auto offered = Production::offered(he.state, he.state.item(station)["kind"]);
        if (offered.empty()) return std::string("not a station");
        const std::string recipe = he.any(offered)->id;
        // Materials are added before the quote, so that the preview can count them. Whether that
        // worked isn't asked: with 1 here and up to 9 below there can be too few, and then it is
        // for produce to refuse.
        StationActions::quick_add(he.cycle, he.store, station, recipe, 1);
        return StationActions::produce(he.cycle, he.store,
                                       Production::preview(he.state, station, recipe, he.chance.whole(1, 9)));
    },
    [](Player he) {
        const Int worn_out = he.thing();
        // The same order as above: first the materials, then a quote that knows of them, then the
        // repair.
        StationActions::quick_add_repair_materials(he.cycle, he.store, worn_out);
        return StationActions::repair_weapon(he.cycle, he.store, worn_out,
                                             he.cycle.repair().preview(worn_out));
    },
    [](Player he) {
        static constexpr const char* ACTIONS[] = {"expand", "sell", "upgrade"};
        // The thing is given for all three actions, also where the quote may have no use for it.
        const Dict quote = he.cycle.development().preview(he.any(ACTIONS), he.thing());
        return BusinessActions::develop_shop(he.cycle, he.store, quote);
    },
    [](Player he) { return StorageActions::organize_shop(he.cycle, he.store); },
    [](Player he) {
        // For a thing without an inside this asks for a storage that isn't there. Of the result
        // only the refusal is needed.
        return StorageActions::collect_storage(he.cycle, he.store, he.state.inner_id(he.thing())).error;
    },
    rest,
};

}  // namespace RandomSteps
