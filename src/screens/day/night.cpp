// The end of a day in the shop. The world has its new day as soon as the player agrees; what he sees after
// that is the night, during which nothing else happens.
#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/purification.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/industry/factory_plans.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "screens/day/rent_ending.h"
#include "screens/day/rest_confirmation.h"
#include "screens/day/rest_transition.h"
#include "screens/day/shop_main.h"
#include "screens/livestock/animal_management.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shop_scenes.h"
#include "screens/shop/shop_stage.h"

static constexpr const char* SEE_SAVE = "存档需要处理，请打开电话查看。";

// The factories are paid by night, before tomorrow's bill: what they cost may be what it lacks.
static std::string missed_by_factories(const DayCycle& cycle) {
    const WeeklyBusiness& weekly = cycle.weekly();
    const Int cash = cycle.state.cash, owed = weekly.owed_by_tomorrow();
    if (!weekly.bill_comes() || cash < owed) return "";
    const Int cost = IndustrialPark::cost_of_tonight(cycle.state, cash), missing = owed + cost - cash;
    return missing > 0 ? format_text("工厂今晚要花%d，明天要交的%d就差%d了。", cost, owed, missing) : "";
}

void ShopMain::preview_day() {
    if (busy() || _front->scene_busy() || _front->scenes.rest_blocked()) return;
    if (save_blocked()) return _front->toast(SEE_SAVE);
    const std::string reason = cycle.night_gate();
    if (!reason.empty()) {
        if (reason == husbandry.crowding()) AnimalManagement::open(*_front, husbandry.crowded_home());
        return _front->toast("未能休息：" + reason);
    }
    if (!_rest_confirmation) {
        _rest_confirmation = &add<RestConfirmation>(*this);
        on(_rest_confirmation->confirmed, [this] { _finish_day(); });
        on(_rest_confirmation->wound_dressed, [this] { preview_day(); });
    }
    Lines warnings;
    if (const std::string wound = cycle.survival().rest_hint(); !wound.empty()) warnings.push_back(wound);
    if (const std::string waiting = BulkOrders::waiting(trading);
        cycle.phase == "morning" && !waiting.empty())
        warnings.push_back("今天还没开门，" + waiting + "来取约好的货会白跑一趟。");
    if (const std::string missing = missed_by_factories(cycle); !missing.empty()) warnings.push_back(missing);
    if (const std::string fish = FishingInventory::lost_tonight(state); !fish.empty())
        warnings.push_back(fish);
    if (const std::string dying = AnimalLifecycle::tonight(state); !dying.empty()) warnings.push_back(dying);
    for (const Lines& lines :
         {husbandry.hungry_homes(), farming.poor_fields(), cycle.purification().idle_machines()})
        warnings.insert(warnings.end(), lines.begin(), lines.end());
    _rest_confirmation->open(warnings);
}

void ShopMain::_finish_day() {
    if (busy() || _front->scene_busy()) return;
    if (save_blocked()) return _front->toast(SEE_SAVE);
    const std::string refusal = perform([this] { return cycle.finish_day(save_store); });
    if (!refusal.empty()) {
        _front->toast("未能休息：" + refusal);
        return _rest_confirmation->refuse("未能休息：" + refusal);
    }
    _rest_confirmation->set_visible(false);
    _front->close_popup(false);
    if (cycle.weekly().ended()) return _show_rent_ending(true);
    _night = run(_pass_night());
}

// The first lines; the notebook has them all.
static std::string morning_news(const List& report) {
    constexpr Int ROOM = 3;
    if (report.empty()) return "新的一天开始了。";
    const Int told = report.size() <= ROOM ? report.size() : ROOM - 1;
    std::string news = report[0];
    for (Int line = 1; line < told; ++line) news += "\n" + report[line].text();
    if (report.size() > told) news += format_text("\n还有%d条，翻开记事本看。", report.size() - told);
    return news;
}

std::string ShopMain::news_on_return() const {
    const bool has_just_woken = cycle.phase == "morning" && state.minute == GameState::MORNING;
    if (has_just_woken && !cycle.morning_report.empty()) return morning_news(cycle.morning_report);
    return defeat_of_today();
}

Routine ShopMain::_pass_night() {
    Holds::Hold night = actions.hold(), scene = _front->playing.hold();
    auto& transition = add<RestTransition>(*_front, state.day, _night_seen);
    on(transition.dawning, [this] { _front->refresh(); });
    co_await heard(transition.finished);
    _night_seen = true;
    scene.reset();
    night.reset();
    if (!save_store.flush().empty()) queue_save();  // the device has refused it
    _front->toast(morning_news(cycle.morning_report));
}

// What lies behind is drawn for the last time, and nothing is played there any more.
void ShopMain::_show_rent_ending(bool animate) {
    if (!cycle.weekly().ended() || _rent_ending) return;
    _over = _front->playing.hold();
    _front->close_popup(false);
    _front->toast("");
    _front->scenes.drop_lever();
    ShopStage& stage = _front->room.stage;
    stage.actor_visible = false;
    _front->refresh();
    _rent_ending = &add<RentEnding>(*this, animate, [&stage](float opening) { stage.opening = opening; });
}
