// Who might come today. Opening the shop chooses among them (arrivals.cpp).
#include "base/chance.h"
#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/business/world_events.h"
#include "rules/facilities/repair.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/livestock/seed_traits.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/regulars.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

void Trading::start_day(Int day) {
    // A day is drawn once. A second call for it, or one for an earlier day, changes nothing;
    // otherwise customers already served would be replaced.
    if (day <= generated_day) return;
    relationships.begin_day(day);
    price_tier = "normal";
    generated_day = day;
    display_day = 0;
    display_profile = -1;
    display_scores = List{0, 0, 0};
    customer_index = 0;
    basket = Dict();
    customers = List();
    for (Int index = 0; index < Regulars::COUNT; ++index) customers.push(Regulars::make(*this, index, day));
    _gather_visitors(day);
    TutorialProgress::prepare_customer(*this);
    limit_offers();
    fund_new_customers();
    SmallOrders::prepare_day(*this);
    StoryProgress::attach(*this);
    FishingBond::attach(*this);
    WorldEvents::adjust_customers(*this);
    changed();
}

// The order matters. Customers must be there before `attach` can give them their appointments, and
// `attach` reorders the list, so the seed traits, which depend on the place, are drawn after it.
// The roles come later still: `prepare` must see which requests come from an appointment.
void Trading::_gather_visitors(Int day) {
    CustomerPersonas::populate(*this, day);
    CustomerVisits::attach(*this, day);
    RepairAttraction::attach(*this, day);
    OpeningProfiles::visitors(*this);
    _draw_seed_traits();
    OpeningSupplies::add_visitors(*this);
    const bool cooks = OpeningProfiles::identity(state) == "cook";
    for (Int place = 0; place < customers.size(); ++place) {
        CustomerTradeRoles::prepare(edit_customer(place));
        if (cooks) CustomerRequests::pay_cook(edit_customer(place));
    }
    // Offers present before the loop are taken from pure buyers by `prepare`, so what is added
    // here has to come after it.
    add_intelligence_offers();
}

void Trading::invite(Dict guest) {
    const auto is_he = [&](const Value& customer) { return customer["id"] == guest["id"]; };
    // A guest whose id is already in the list is dropped without a word, so inviting twice does no
    // harm.
    if (std::ranges::any_of(customers.list(), is_he)) return;
    // Loading would complete whoever lacks one of these, and he would be another than before.
    const Int place = customers.size();
    // His place is the one that he is about to get at the end of the list. The role goes last,
    // because `prepare` may empty the request that was completed just before.
    guest.set("bargain", new_bargain());
    CustomerSocial::ensure(guest, state.day, place);
    CustomerRequests::ensure(guest, place, state.day);
    CustomerTradeRoles::prepare(guest);
    customers.push(guest);
}

void Trading::_draw_seed_traits() {
    for (Int place = 0; place < customers.size(); ++place) {
        const Edit offers = edit_customer(place)["offers"];
        const std::string who = format_text("%s:%d", customers[place]["contact"], place);
        for (Int at = 0; at < offers.size(); ++at) {
            const Edit offer = offers[at];
            // The seed is built from names, not drawn: on day 5, offer "a" of laozhou in place 0
            // hashes "customer_seed:5:laozhou:0:a". The same day with the same order of customers
            // thus gives the same seeds, while a changed place gives others.
            const Int seed =
                text_hash(format_text("customer_seed:%d:%s:%s", state.day, who, offer["id"].text()));
            offer["state"] = SeedTraits::new_seed_state(offer["kind"], offer["state"], seed);
        }
    }
}

// Either bag will do; `first_of` answers 0 for a kind that the shop doesn't have.
bool Trading::has_backpack() const { return state.first_of("bag") != 0 || state.first_of("large_bag") != 0; }
