#include "screens/expedition/homecoming_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/hunting/hunting.h"
#include "rules/trips/vehicles.h"
#include "screens/art/approved_art.h"
#include "screens/combat/outfit.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/exploration_result_view.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/storage_question.h"
#include "screens/kit/field_ui_style.h"

static constexpr float WIDTH = 448;

HomecomingPage::HomecomingPage(ExplorationPanel& owner)
    : OutingPage(owner, 9), _shown(panel.game.cycle.snapshot()) {
    const Exploration& outing = panel.outing;
    panel.bag_uid = outing.record["bag"].whole();
    panel.show_behind(_view_behind());
    _tell(outing.active() ? _way_home() : _outcome());
    using Moment = ExplorationResultView::Moment;
    auto& view = add<ExplorationResultView>(panel.game.state, panel.bag_uid, outing.vehicle(),
                                            outing.active() ? Moment::before : Moment::after);
    view.down = Fit::expand();
    view.across = Fit::center();
    view.set_least_size({WIDTH, 0});
    on(view.home, [this] { _set_out(); });
    on(view.back, [this] { panel.step_back(); });
    on(view.transfer, [this] { panel.dispatch("vehicle_transfer"); });
}

// The room that he leaves, or the land where there is none; else the street before the shop.
Picture HomecomingPage::_view_behind() const {
    const Exploration& outing = panel.outing;
    const Picture room = outing.active() ? ExplorationScenery::scene(outing.area_info()) : Picture();
    if (!room.empty()) return room;
    const Picture land = ApprovedArt::resource("scenes/" + outing.current_place());
    return land.empty() ? ApprovedArt::resource("scenes/street") : land;
}

// Whoever is back already is asked about his finds on every way into the shop.
bool HomecomingPage::go_back() {
    panel.outing.active() ? panel.step_back() : _ask_about_storage();
    return true;
}

bool HomecomingPage::refresh() { return panel.game.cycle.snapshot() == _shown; }

void HomecomingPage::_tell(const std::string& text) {
    if (text.empty()) return;
    auto& plaque = add<Panel>(FieldUiStyle::panel(12), "HomecomingPlaque");
    plaque.across = Fit::center();
    plaque.set_least_size({WIDTH, 0});
    LocationCard::text(plaque, text);
}

std::string HomecomingPage::_way_home() const {
    const Exploration& outing = panel.outing;
    const Int minutes = outing.return_minutes();
    const GameState& state = panel.game.state;
    const std::string way = format_text("%s → 家 · %s\n路程%d分钟 · 不另扣体力 · 预计返店 %s",
                                        ExplorationLocations::place(outing.current_place()).name,
                                        Vehicles::name_of(state, outing.vehicle()), minutes,
                                        state.time_text(state.minute + minutes));
    const std::string fish = FishingInventory::left_behind(panel.game.cycle),
                      prey = Hunting::left_behind(panel.game.cycle);
    return way + (fish.empty() ? "" : "\n" + fish) + (prey.empty() ? "" : "\n" + prey);
}

// When it has ended by itself.
std::string HomecomingPage::_outcome() const {
    const Exploration& outing = panel.outing;
    const std::string& place = outing.current_place();
    const std::string& name = ExplorationLocations::place(place).name;
    if (ExplorationStages::current(outing) && ExplorationStages::finished(outing, place))
        return name + " · 探索完成\n物资已处理完毕，该地点已从大地图移除。";
    const Value& result = outing.record["result"];
    if (result["outcome"] == "returned" && !outing.record["hunting"].is_nothing())
        return name + " · 收猎\n装进背包的都带回来了。";
    if (result["outcome"] == "withdrawn") {
        const bool is_tired = panel.game.cycle.survival().stamina == 0;  // he flees from whomever he meets
        return name + (is_tired ? " · 体力耗尽，已撤离" : " · 已撤离") + "\n随身物资都已带回。" +
               Outfit::broken(panel.game.state);
    }
    return outing.cost_of_defeat();
}

void HomecomingPage::_set_out() {
    if (!panel.outing.active() || panel.outing.units_on_ground() == 0) return _ask_about_storage();
    panel.ask(ExplorationStages::current(panel.outing)
                  ? "未收物资会保留在当前地图，下次可继续领取；本次不会结束该地点。确认回家？"
                  : "当前还有未收物资。继续将留下它们，不能回来领取。确认离开？",
              [page = Weak<HomecomingPage>(this)] {
                  if (page) page->_ask_about_storage();
              });
}

void HomecomingPage::_ask_about_storage() {
    StorageQuestion::ask(*this, panel, panel.outing.vehicle() != "walk",
                         [this](bool stores_finds) { _go_home(stores_finds); });
}

void HomecomingPage::_go_home(bool stores_finds) {
    if (panel.game.cycle.snapshot() == _shown) return panel.dispatch("return_to_shop", stores_finds);
    panel.say("物品或探索状态已变化，请重新确认。");
    panel.game.refresh();
}
