// What the player meets in the town, each page by itself on a small world: the map, a way across it, a room
// to search, what he finds there. A row of buttons at the foot opens them.
#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/trips/vehicles.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_feedback.h"
#include "screens/expedition/exploration_item_info.h"
#include "screens/expedition/exploration_result_view.h"
#include "screens/expedition/exploration_route_view.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/expedition/exploration_walk.h"
#include "screens/expedition/forage_reward_popup.h"
#include "screens/expedition/search_loot_modal.h"
#include "screens/map/exploration_map.h"
#include "screens/map/map_journey.h"
#include "screens/map/radar_button.h"
#include "story/page_on_stage.h"

namespace {

class Window : public Panel {
public:
    Window() : Panel(Box::flat(0x191610, Color::CLEAR, 0, 0, 12), "Window") {
        fill();
        _shop.state.start_new_game();
        auto& choices = add<Flow>(Size{8, 8});
        _stage = &add<Control>("Stage");
        _stage->touch = Touch::ignore;
        auto& above = add<Layer>(300);
        _said = &above.add<Label>("去哪儿看看？", Font{15}, "Said");
        _said->stretch({0, 1, 1, 1}, {0, -19, 0, 0});
        _said->style->box = Box::flat(0x101010);
        auto offer = [&](const char* caption, void (Window::*open)()) {
            ExpeditionTheme::action(choices.add<Button>(caption, [this, open] { (this->*open)(); }));
        };
        offer("地图", &Window::_open_map);
        offer("出门", &Window::_set_out);
        offer("搜索", &Window::_search);
        offer("遇敌", &Window::_meet);
        offer("物品", &Window::_show_item);
        offer("搜集", &Window::_forage);
        offer("房间", &Window::_enter_room);
        offer("收获", &Window::_show_finds);
        offer("回程", &Window::_go_home);
        offer("地点", &Window::_show_place);
    }

    // Away from the page that is open.
    bool back() override {
        const bool is_open = !_stage->children().empty();
        _stage->free_children();
        return is_open;
    }

private:
    void _say(const std::string& text) { _said->set_text(text); }

    ExplorationMap& _add_map() {
        auto& map = _stage->add<ExplorationMap>();
        map.fill();
        map.setup(_shop.cycle);
        return map;
    }

    void _open_map() {
        auto& map = _add_map();
        on(map.chosen, [this](const std::string& place) { _say("选中 " + place); });
        auto& radar = map.add<RadarButton>();
        radar.stretch({1, 1, 1, 1}, {-156, -60, -12, -12});
        auto& find = map.add<Button>("酒窖", "FocusCellar", [&map] { map.focus_place("wine_cellar"); });
        find.stretch({0, 0, 0, 0}, {8, 8, 104, 56});
        auto& back = map.add<Button>("我", "LocatePlayer", [&map] { map.locate_player(); });
        back.stretch({0, 0, 0, 0}, {110, 8, 170, 56});
    }

    void _watch(Interlude& interlude) {
        on(interlude.completed, [this, &interlude](bool whole) {
            _say(whole ? "到了。" : "中断了。");
            interlude.free_later();
        });
    }

    void _set_out() {
        _watch(_stage->add<MapJourney>(_shop.cycle,
                                       MapJourney::Trip{.to = "apartments", .minutes = 50, .stamina = 17}));
    }
    void _search() { _watch(_stage->add<ExplorationFeedback>("搜到了东西，取走或装进背包。", nullptr)); }
    void _meet() { _watch(_stage->add<ExplorationFeedback>()); }

    void _show_item() {
        const Dict knife{{"kind", "hunting_crossbow"}, {"quantity", 1}, {"state", Dict{{"durability", 72}}}};
        _stage->add<ExplorationItemInfo>(
            _shop.state, knife,
            std::vector<ExplorationItemInfo::Action>{{"收取", [this] { _say("收下了。"); }, ""},
                                                     {"旋转物品", [this] { _say("转了。"); }, ""},
                                                     {"用于狩猎", nullptr, "没有携带弩箭。"}});
    }

    void _forage() {
        auto& card = _stage->add<ForageRewardPopup>("military_rifle", 1);
        on(card.dismissed, [this] { _say("收起来了。"); });
    }

    // What a card about a place is made of.
    void _show_place() {
        auto& middle = _stage->add<Center>();
        middle.fill();
        auto& card = middle.add<Panel>(ExpeditionTheme::frame());
        card.set_least_size({420, 0});
        auto& rows = card.add<Column>(8.f);
        auto& heading = rows.add<Panel>(ExpeditionTheme::header()).add<Row>(8.f);
        heading.add<Label>("旧公寓", Font{24}).fill_row();
        ExpeditionTheme::action(heading.add<Button>("×", [this] { back(); }));
        ExplorationScenery::add_to(rows, ExplorationScenery::texture("apartments"), 140);
        auto& tiles = rows.add<Grid>(4, Size{6, 6});
        for (const char* place : {"player", "shop", "homes", "jewelry_store"}) {
            auto& tile = tiles.add<Button>();
            ExpeditionTheme::tile(tile, std::string(place) == "shop");
            tile.set_least_size({0, 84});
            tile.across = Fit::expand();
            tile.add<MapLocatorIcon>(place).fill({0, 8, 0, 0});
        }
        auto& found = rows.add<Panel>(ExpeditionTheme::resource(5));
        found.add<Label>("食物饮水", Font{15}).style->color = ExpeditionTheme::INK;
        auto& insurance = rows.add<Row>(8.f);
        ExpeditionTheme::choice(insurance, "投保 · 19 现金", "LocationInsurance").set_on(true);
        ExpeditionTheme::action(insurance.add<Button>("?"));
        ExpeditionTheme::choice(rows, "沿用原装备保险", "KeptInsurance").set_enabled(false);
        ExpeditionTheme::action(rows.add<Button>("出发 →"), true);
        ExpeditionTheme::action(rows.add<Button>("隐藏地点"));
    }

    // A room with a point that was searched, one that is too much for him, and others to come back to.
    void _enter_room() {
        const Dict area = ExplorationRegions::room("apartments", 1);
        List points = area["points"];
        points.edit()[0]["searched"] = true;
        points.edit()[1]["cost_stamina"] = 4;
        auto refusal = [](const Value& point) {
            return point["cost_stamina"] == 4 ? "体力不足，可食用随身口粮，或回家休息。" : "";
        };
        auto& page = _stage->add<ExplorationRouteView>(
            ExplorationRouteView::Room{.place = "旧公寓",
                                       .area = area,
                                       .points = points,
                                       .clock = "08:35",
                                       .hint = "其他区域仍有未搜或未取物资，可点「区域」选择编号返回。",
                                       .health = 86,
                                       .stamina = 61,
                                       .progress = 24,
                                       .returns_at = 565,
                                       .refusal = refusal});
        on(page.search, [this, &page](const Value& point) {
            if (point["searched"].flag()) return _say("看看：" + point["name"].text());
            _watch(_stage->add<ExplorationFeedback>("搜到了东西，取走或装进背包。", page.chosen_mark()));
            page.lock();
        });
        ExpeditionTheme::action(page.header_tools().add<Button>("状态"));
        page.add_action("回家", "RouteReturn", [this] { _say("回家。"); });
        page.add_action("地图", "RouteWorldMap", [this] { _say("地图。"); });
        page.add_advance("深入 →", "60分钟 · 20体力", "",
                         [this, &page] { _watch(_stage->add<ExplorationWalk>(page)); });
        page.add_action("背包", "RouteBackpack", [this] { _say("背包。"); })
            .set_icon(ShopArt::texture("bag"), 22);
        for (Int number : {1, 3, 4, 7, 8, 9, 10, 11, 12})
            page.add_area(number, "20分钟\n未搜1 待取2",
                          [this, number] { _say(format_text("去第%d段。", number)); });
        page.add_note("背包放不下，先腾出些空位。");
        page.add_decision("放弃余物并完成探索", "FinishExploration", [this] { _say("完成。"); });
    }

    Int _bag(const char* kind) {
        if (_bag_uid == 0) {
            GameState& state = _shop.state;
            _bag_uid = state.add_item(kind, "shop", state.first_space(kind, "shop"));
            state.add_item("water", state.inner_id(_bag_uid), {0, 0});
            state.add_item("scrap", state.inner_id(_bag_uid), {1, 0}, 2, Dict{{"loot_day", 1}});
        }
        return _bag_uid;
    }

    void _show_finds() {
        auto find = [](const char* kind, Int quantity) {
            return Dict{{"kind", kind}, {"quantity", quantity}, {"state", Dict()}};
        };
        _outing = Dict{{"bag", _bag("bag")},
                       {"pending", List{find("scrap", 2), find("military_rifle", 1), find("medkit", 1),
                                        find("gold_ring", 1), find("grain", 2), find("water", 0)}}};
        auto& finds = _stage->add<SearchLootModal>();
        auto show = [this, &finds] { finds.show(_shop.state, _outing); };
        on(finds.transfer, [this, &finds, show](const Value& request) {
            finds.set_status(to_text(request));
            if (request["source"] == "finds")
                _outing.edit("pending")[request["index"].whole()]["quantity"] = 0;
            show();
        });
        on(finds.take_all, [&finds] { finds.set_status("已转移可放下的物资，剩余物资仍在上方。"); });
        on(finds.find_tapped, [this](Int index) { _say(format_text("第%d件", index)); });
        on(finds.item_tapped, [this](Int uid) { _say("包里的" + _shop.state.item(uid)["kind"].text()); });
        show();
        finds.open();
    }

    void _go_home() {
        _shop.state.inventories.edit("shop")["vehicles"] = Dict{{"owned", Dict{{"truck", 1}}}};
        Vehicles::ensure(_shop.state);
        auto& frame = _stage->add<Column>();
        frame.fill();
        auto& page = frame.add<ExplorationResultView>(_shop.state, _bag("bag"), _vehicle);
        on(page.home, [this] { _say("回家。"); });
        on(page.back, [this] { _vehicle = "truck"; });
        on(page.transfer, [this] { _say("转移。"); });
    }

    Shop _shop;
    Int _bag_uid = 0;
    Dict _outing;
    std::string _vehicle = "walk";
    Control* _stage;
    Label* _said;
};

}  // namespace

int main(int count, char** words) { return PageOnStage<Window>().run("镇上", count, words); }
