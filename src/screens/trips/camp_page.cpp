#include "screens/trips/camp_page.h"

#include "rules/trips/freight_trade.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/trips/freight_cards.h"

CampPage::CampPage(ExplorationPanel& owner) : DoorPage(owner) {
    const bool buys = FreightTrade::is_purchase(FreightTrade::trip(panel.game.state));
    LocationCard::action(
        bar(), buys ? "继续采购" : "继续卖货", "OpenMarket", [this] { FreightCards::open_market(panel); },
        true);
}

void CampPage::go_home() { FreightCards::go_home(panel); }

bool CampPage::go_back() {
    panel.ask("结束这次行程，现在回家？", [&panel = panel] { FreightCards::go_home(panel); });
    return true;
}
