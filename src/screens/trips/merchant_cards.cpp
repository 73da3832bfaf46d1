/*
 * Builds the map's cards for the way to a merchant, the way home and the list of merchants, and
 * carries out the journeys that start from them. A way card previews a quote, shows it and gives
 * the same quote to travel() when its button is pressed. travel() previews once more, stops if
 * anything differs, plays the journey on the map and dispatches "merchant_visit" in the journey's
 * callback. The answer to that decides what opens next: the way card again with the refusal, the
 * merchant, or the shop with a message about what was unpacked.
 */
#include "screens/trips/merchant_cards.h"

#include <algorithm>

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/trips/field_context.h"
#include "rules/trips/fuel.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"
#include "rules/trips/way.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/storage_question.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/map/exploration_map.h"
#include "screens/trips/merchant_store.h"
#include "screens/trips/trip_gear.h"

// It keeps its line: "出发" doesn't move when he chooses a vehicle that can go.
static void warn(Column& rows, const std::string& text) {
    auto& line = LocationCard::text(rows, text, 15, "MerchantTravelWarning");
    line.style->color = ExpeditionTheme::WARNING;
    line.set_least_size({0, 21});
}

// Going there, and home

static void open_way(ExplorationPanel& panel, const std::string& merchant, const std::string& failure = "");
static void open_way_home(ExplorationPanel& panel, const std::string& failure);

// An outing that waited for him ends at home, as if he came straight from there, and unloads his vehicle.
// Otherwise that keeps what he has bought.
static std::string unpack(ExplorationPanel& panel, const std::string& vehicle, bool ended_outing,
                          bool stores) {
    // A reference, so the message read from side_values further down is the one that stands there
    // after act() has run.
    const GameState& state = panel.game.state;
    const Int bag = panel.bag_uid;
    std::string told = "已返回店铺。";
    // With an empty bag there is nothing to store or to keep, so the plain sentence stays,
    // whatever he answered.
    if (!state.contents(state.inner_id(bag)).empty()) {
        // act() answers with an empty string when it succeeds. The words for a success are then
        // taken from side_values, so they can only be read after the call; a refusal is shown in
        // their place.
        const std::string refusal = stores ? panel.game.act("merchant_unpack", bag) : "";
        told = !stores           ? "已返回店铺，物资保留在背包中。"
               : refusal.empty() ? state.side_values["quick_action_message"].text()
                                 : refusal;
    }

    const std::string& unloaded = panel.outing.record["result"]["cargo_message"];
    // The cargo message takes the place of what left_in() says about the vehicle; the two are
    // never shown together. Without an ended outing a message in the record is ignored, since it
    // doesn't belong to this way home.
    if (ended_outing && !unloaded.empty()) return told + "\n" + unloaded;
    return told + TripGear::left_in(panel.game, vehicle);
}

// Takes the quote exactly as the card showed it, for both directions. The answer in stores matters
// only on the way home, where unpack() reads it.
static void travel(ExplorationPanel& panel, const Value& quote, bool stores = false) {
    const std::string &destination = quote["destination"], &vehicle = quote["vehicle"];
    if (panel.is_playing()) return;
    // Time, fuel or gear may have changed since the card was opened, so the visit is previewed
    // again from the present state. The refusal is looked at first because it names a reason;
    // after that any entry that differs from the card's quote stops him, so he never pays a price
    // he wasn't shown.
    const Dict now =
        MapMerchants::preview_visit(panel.game.cycle, destination, quote["bag"].whole(), vehicle);
    if (const std::string& refusal = now["error"]; !refusal.empty()) return panel.show_travel_error(refusal);
    if (now != quote) return panel.show_travel_error("行程已变化，请重新确认。");

    // Worked out before the visit is dispatched, because unpack() has to know whether an outing
    // was active when he left, not what is left of it on arrival.
    const bool goes_home = destination == "shop", ends_outing = goes_home && panel.outing.active();
    // Capturing with [=] copies the strings and the quote behind the references above, so the
    // callbacks don't depend on the card or button that started the journey. Only the panel is
    // held by reference and has to outlive them.
    const auto arrive = [=, &panel](const std::string& refusal) {
        if (!refusal.empty())
            goes_home ? open_way_home(panel, refusal) : open_way(panel, destination, refusal);
        else if (!goes_home)
            MerchantCards::open(panel, destination);
        else
            panel.enter_shop(unpack(panel, vehicle, ends_outing, stores));
    };
    const Way way = way_of(quote);
    // Merchants have a site id of their own on the map, while "shop" is used as it is. Minutes and
    // stamina come from the quote that was just confirmed, so the map plays the same figures as
    // the card.
    panel.play_map_journey({.from = quote["origin"],
                            .to = goes_home ? destination : MapMerchants::site_id(destination),
                            .vehicle = vehicle,
                            .minutes = way.minutes,
                            .stamina = way.stamina},
                           [=, &panel] { panel.dispatch("merchant_visit", quote, arrive); });
}

// The way to a merchant

// Before he sets out he may have enough fuel that he only has to get at.
static std::string complaint(const ExplorationPanel& panel, const Value& quote) {
    const std::string& refusal = quote["error"];
    // Only a lack of fuel while he is still at home gets a longer answer. Out on the way, or with
    // another refusal, the text of the quote stands.
    if (refusal != MapMerchants::OUT_OF_FUEL || panel.game.cycle.is_away()) return refusal;
    const GameState& state = panel.game.state;
    // Counts what the bag and the vehicle already hold, and asks only about the rest: if the way
    // takes 9 units and 4 are packed, fuel_at_hand() is asked about 5. An empty answer leaves the
    // plain refusal.
    const Int stock = Fuel::units(state, Fuel::all(state, quote["bag"].whole(), quote["vehicle"]));
    const std::string at_hand = TripGear::fuel_at_hand(panel.game, way_of(quote).fuel - stock);
    return at_hand.empty() ? refusal : at_hand;
}

// The failure is what went wrong on the last attempt. It is shown only while the new quote has no
// refusal of its own, which would be the more recent reason.
static void open_way(ExplorationPanel& panel, const std::string& id, const std::string& failure) {
    // The result of find() is dereferenced at once, so the id has to be a known merchant.
    // MerchantCards::open() checks that before it comes here.
    const MapMerchants::Merchant& merchant = *MapMerchants::find(id);
    auto& card = panel.open_card({.title = "前往 · " + merchant.name, .name = "MerchantWay"});
    Column& rows = card.column();
    TripGear::add_cash(rows, panel.game.state);
    LocationCard::text(rows, merchant.tagline, 17);
    LocationCard::text(rows, "到达后选购。买好后可返回大地图，继续前往其他商店或探索地点。", 15);
    // The callback opens the whole card anew, so that the quote below is worked out again for the
    // bag and vehicle that are chosen by then. It passes no failure on, so an old message goes
    // with the old card.
    TripGear::add(panel, rows, [&panel, id] { open_way(panel, id); });

    const Dict quote =
        MapMerchants::preview_visit(panel.game.cycle, id, panel.bag_uid, panel.departure_vehicle);
    const Way way = way_of(quote);
    const std::string& refusal = quote["error"];
    LocationCard::text(
        rows,
        format_text("前往%d分钟 · 体力%d · 燃料%d\n回家%d分钟%s", way.minutes, way.stamina, way.fuel,
                    way.return_minutes, way.fuel_credit > 0 && refusal.empty() ? "，返程燃料已预留。" : "。"),
        16, "MerchantTravelQuote");
    warn(rows, refusal.empty() ? failure : complaint(panel, quote));
    const bool is_tired = Survival::is_tiredness(refusal);  // a press tells him what helps
    // When he is only too tired the button works in spite of the refusal: travel() previews again,
    // meets the same refusal and hands it to show_travel_error() before any journey is played.
    // Every other refusal disables the button and is given as its reason.
    LocationCard::action(
        rows, "出发 →", "DepartMerchant", [&panel, quote] { travel(panel, quote); }, true)
        .set_enabled(panel.game.can_act() && (refusal.empty() || is_tired), refusal);
    LocationCard::action(rows, "返回地图", "BackToMap", [&panel] { panel.close_card(); });
}

// The way home

static void open_way_home(ExplorationPanel& panel, const std::string& failure) {
    const FieldContext here = field_context(panel.outing);
    if (panel.is_playing() || here.is_home()) return;
    auto& card = panel.open_card({.title = "回家", .name = "MerchantWayHome"});
    Column& rows = card.column();
    TripGear::add_cash(rows, panel.game.state);
    // Bag and vehicle are those he is out with, from the field context, and not the panel's choice
    // for the next departure that open_way() uses.
    const Dict quote = MapMerchants::preview_visit(panel.game.cycle, "shop", here.bag, here.vehicle);
    LocationCard::text(
        rows, format_text("从%s回家 · %d分钟\n不再消耗体力%s", Sites::name(here.site), way_of(quote).minutes,
                          here.fuel_credit > 0 ? "，返程燃料已经预留。" : "。"));
    const std::string& refusal = quote["error"];
    warn(rows, refusal.empty() ? failure : refusal);
    if (const std::string fish = FishingInventory::left_behind(panel.game.cycle); !fish.empty())
        LocationCard::text(rows, fish, 15).style->color = ExpeditionTheme::WARNING;
    // The question about storing gets told whether a vehicle will be unloaded too. That takes an
    // active outing and a vehicle; after a mere visit to a merchant, or on foot, it is false.
    const bool unloads_vehicle = panel.outing.active() && here.vehicle != "walk";
    // The card is captured by reference because the question is asked on it and the button belongs
    // to it. The quote is copied, since the local one is gone by the time he presses.
    const auto set_out = [&panel, &card, quote, unloads_vehicle] {
        StorageQuestion::ask(card, panel, unloads_vehicle,
                             [&panel, quote](bool stores) { travel(panel, quote, stores); });
    };
    LocationCard::action(rows, "回家 →", "GoHomeFromMerchant", set_out, true)
        .set_enabled(refusal.empty(), refusal);
    LocationCard::action(rows, "留在地图", "StayOnMap", [&panel] { panel.close_card(); });
}

// The leading :: picks the static function above, which also takes a failure; there is none when
// the map opens the card.
void MerchantCards::open_way_home(ExplorationPanel& panel) { ::open_way_home(panel, ""); }

void MerchantCards::open(ExplorationPanel& panel, const std::string& merchant) {
    // An unknown merchant is passed over silently, and so is a press while a journey plays.
    if (panel.is_playing() || !MapMerchants::find(merchant)) return;
    const bool is_there = field_context(panel.outing).site == MapMerchants::site_id(merchant);
    // Where he stands decides: at the merchant's own site the store opens, from anywhere else the
    // way there. travel() relies on this too, for it comes back here after a visit that went
    // through.
    is_there ? void(panel.open_above<MerchantStore>(panel)) : open_way(panel, merchant);
}

// All of them

void MerchantCards::open_list(ExplorationPanel& panel, ExplorationMap& map) {
    const GameState& state = panel.game.state;
    auto& card = panel.open_card({.title = "固定采购点", .name = "MerchantList"});
    TripGear::add_cash(card.column(), state);
    LocationCard::text(card.column(), format_text("每3天补货 · 军火商弹药加量供应\n第%d天再次补货",
                                                  MapMerchants::next_refresh(state)));
    auto& list = card.column().add<SmoothScroll>();
    list.set_growing(true);
    auto& rows = list.add<Column>(6.f);
    for (const MapMerchants::Merchant& merchant : MapMerchants::all()) {
        const std::string pin = MapMerchants::site_id(merchant.id);
        // The caption is empty because a row with the pin and two lines of text is laid into the
        // button below. The id and pin are copied into the callback, as the loop's variables don't
        // last until the press.
        auto& button = LocationCard::action(rows, "", "MerchantListed_" + merchant.id,
                                            [&panel, &map, id = merchant.id, pin] {
                                                map.focus_place(pin);
                                                open(panel, id);
                                            });
        button.set_least_size({0, 68});
        auto& face = button.add<Row>(10.f);
        face.fill({10, 6, 10, 6});
        face.add<MapLocatorIcon>(pin).down = Fit::center();
        LocationCard::text(
            face, format_text("%s\n库存%d / %d件", merchant.name, MapMerchants::remaining(state, merchant.id),
                              MapMerchants::capacity(merchant.id)))
            .fill_row();
    }
    LocationCard::action(card.column(), "返回地图", "BackToMap", [&panel] { panel.close_card(); });
}
