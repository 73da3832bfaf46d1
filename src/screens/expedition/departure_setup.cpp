#include "screens/expedition/departure_setup.h"

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/location_loadout.h"
#include "screens/fishing/rod_manager.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/map/destinations.h"
#include "screens/map/exploration_map.h"
#include "screens/trips/trip_gear.h"

constexpr Int EVENING = 1080;  // 18:00: from now on a single outing may cost him the day

// Whoever stays out too long can't open any more.
static Lines reasons_to_open_today(const Main& game) {
    const GameState& state = game.state;
    Lines reasons;
    if (game.cycle.phase != "morning" || state.minute >= DayCycle::LAST_OPENING) return reasons;
    if (const std::string waiting = BulkOrders::waiting(game.trading); !waiting.empty()) {
        const Int latest = game.trading.latest_opening();
        reasons.push_back(waiting + "今天来取约好的货，" +
                          (state.minute < latest ? state.time_text(latest) + "前要回来开店。"
                                                 : "已经来不及都接待，先开店吧。"));
    }
    if (const Int missing = game.cycle.weekly().missing_tonight(); missing > 0)
        reasons.push_back(format_text("今天须结清租金，还差%d，%s前回来开店。", missing,
                                      state.time_text(DayCycle::LAST_OPENING)));
    if (reasons.empty() && state.minute >= EVENING)
        reasons.push_back(
            format_text("今天还没开店，要开就%s前回来。", state.time_text(DayCycle::LAST_OPENING)));
    return reasons;
}

std::string DepartureSetup::lost_day(const DayCycle& cycle, const Trial& trial) {
    const Int then = trial.completed.world()["minute"].whole();
    if (cycle.phase != "morning" || cycle.is_away() || cycle.state.minute >= DayCycle::LAST_OPENING)
        return "";
    const std::string late = then >= DayCycle::LAST_OPENING ? "之后天色已晚，今天不能再开店。" : "";
    return late + BulkOrders::missed_from(cycle.trading, then);
}

void DepartureSetup::go_to_door() {
    ExplorationMap::prepare();
    if (_panel.game.cycle.is_away()) return _panel.open_preparation();
    Lines text = reasons_to_open_today(_panel.game);
    text.push_back("外出前是否先配装准备？");
    auto& question = ExplorationConfirmation::ask(_panel.game,
                                                  {.name = "OutingEquipmentChoice",
                                                   .title = "外出准备",
                                                   .text = joined(text, "\n"),
                                                   .accept = "装配",
                                                   .cancel = "不装配",
                                                   .advises = true},
                                                  [this] {
                                                      _panel.open_preparation();
                                                      open();
                                                  });
    question.accept_button().name = "PrepareOuting";
    question.can_be_put_away = true;
    on(question.canceled, [this] {
        _panel.open_preparation();
        // Without fuel for the nearest place he gets nowhere.
        const Dict quote =
            _panel.outing.departure_trip(_panel.bag_uid, Vehicles::NEAREST, _panel.departure_vehicle);
        if (_lacks_fuel(quote)) _offer_walk("", quote);
    });
}

void DepartureSetup::go_to_map() {
    _panel.open_preparation();
    if (_panel.departure_notice().empty()) _panel.say(joined(reasons_to_open_today(_panel.game), "\n"));
}

// Getting ready

void DepartureSetup::open() {
    if (_panel.is_playing() || !field_refusal(_panel.outing, "prepare_loadout").empty()) return;
    auto& page = _panel.open_above<LocationLoadout>(_panel.game.state, _panel.bag_uid,
                                                    _panel.departure_vehicle, field_context(_panel.outing));
    _panel.on(page.closed, [this] { _panel.close_card(); });
    _panel.on(page.accepted, [this, &page] { _accept(page); });
}

void DepartureSetup::_accept(LocationLoadout& page) {
    const GameState& state = _panel.game.state;
    const Dict insured = EquipmentInsurance::insurance_items(state, _panel.bag_uid);
    Dict plan = page.draft().packet();
    plan.set("vehicle", page.vehicle());
    const std::string refusal = _panel.game.act("prepare_loadout", plan);
    if (!refusal.empty()) return page.say(refusal);

    _panel.choose_gear(page.draft().bag_uid, page.vehicle());
    if (EquipmentInsurance::insurance_items(state, _panel.bag_uid) != insured)
        _panel.destinations.insurance_choices.clear();
    _panel.close_card();
}

// Going

void DepartureSetup::attempt(const std::string& place, bool insured, bool goes_without_rod) {
    const Exploration& outing = _panel.outing;
    if (_panel.is_playing() || outing.record["status"] == "combat") return;
    const Dict quote = outing.departure_trip(_panel.bag_uid, place, _panel.departure_vehicle);
    const Int stamina = quote["stamina"].whole();
    if (_panel.game.cycle.survival().stamina < stamina)
        return _panel.show_travel_error(format_text(Survival::TIRED_FOR_PLACE, stamina));
    if (_lacks_fuel(quote) && !_panel.game.cycle.is_away()) return _offer_walk(place, quote);
    const std::string refusal = outing.departure_error(_panel.bag_uid, _panel.game.cycle.phase, place,
                                                       insured, _panel.departure_vehicle);
    if (!refusal.empty()) return _panel.show_travel_error(refusal);
    const bool goes_fishing = ExplorationLocations::place(place).service == "fishing";
    if (goes_fishing && !goes_without_rod &&
        !FishingLoadout::ready_for_trip(_panel.game.state, _panel.bag_uid, _panel.departure_vehicle))
        return _ask_about_rod(place);
    _panel.dispatch("depart", Dict{{"bag", _panel.bag_uid},
                                   {"place", place},
                                   {"insured", insured},
                                   {"vehicle", _panel.departure_vehicle}});
}

void DepartureSetup::_ask_about_rod(const std::string& place) {
    const bool has_one =
        FishingLoadout::has_rod_along(_panel.game.state, _panel.bag_uid, _panel.departure_vehicle);
    auto& question = ExplorationConfirmation::ask(
        _panel,
        {.name = "MissingFishingRodConfirm",
         .title = "出发前提醒",
         .text = has_one ? "还没有装备随身鱼竿，是否继续前往？" : "您没有携带鱼竿，是否继续前往？",
         .accept = "继续前往",
         .cancel = has_one ? "选择鱼竿" : "返回准备"},
        [this, place] { attempt(place, false, true); });
    if (!has_one) return;
    question.can_be_put_away = true;
    _panel.on(question.canceled,
              [this] { RodManager::open(_panel.game, [] {}, _panel.bag_uid, _panel.departure_vehicle); });
}

bool DepartureSetup::_lacks_fuel(const Value& quote) const {
    return quote["available"].whole() < quote["fuel"].whole();
}

// Without a place he is only on his way to the map.
void DepartureSetup::_offer_walk(const std::string& place, const Value& quote) {
    const Int needed = quote["fuel"].whole(), available = quote["available"].whole();
    const std::string at_hand = TripGear::fuel_at_hand(_panel.game, needed - available);
    const std::string text = format_text("%s没有足够的往返燃料。\n%s%d份，当前可用%d份。\n%s",
                                         Vehicles::name_of(_panel.game.state, _panel.departure_vehicle),
                                         place.empty() ? "至少需要" : "需要", needed, available,
                                         at_hand.empty() ? "请补充燃料，或改为步行。" : at_hand);
    ExplorationConfirmation::ask(_panel,
                                 {.name = "VehicleFuelPrompt",
                                  .title = "燃料不足",
                                  .text = text,
                                  .accept = "改为步行",
                                  .cancel = "返回准备"},
                                 [this, place] {
                                     _panel.departure_vehicle = "walk";
                                     if (!place.empty()) _panel.destinations.select(place);
                                 });
}
