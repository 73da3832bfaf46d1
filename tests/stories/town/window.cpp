#include "window.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/tooltips.h"
#include "rules/day/day_cycle.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_feedback.h"
#include "screens/expedition/exploration_item_info.h"
#include "screens/expedition/exploration_map.h"
#include "screens/expedition/forage_reward_popup.h"
#include "screens/expedition/map_journey.h"
#include "screens/expedition/radar_button.h"

namespace {

class Window : public Panel {
public:
    Window() : Panel(Box::flat(0x191610, Color::CLEAR, 0, 0, 8), "Window"), _column(add<Column>(8.f)) {
        fill();
        _shop.state.start_new_game();
        _said = &_column.add<Label>("去哪儿看看？", "Said");
        _said->wrap(1);
        auto& stage = _column.add<Control>("Stage");
        stage.touch = Touch::ignore;
        stage.down = Fit::expand();
        auto& foot = _column.add<Flow>(Size{6, 6});
        auto offer = [&](const char* caption, void (Window::*open)()) {
            ExpeditionTheme::action(foot.add<Button>(caption, [this, open] {
                _stage().free_children();
                (this->*open)();
            }));
        };
        offer("地图", &Window::_open_map);
        offer("出门", &Window::_set_out);
        offer("搜索", &Window::_search);
        offer("遇敌", &Window::_meet);
        offer("物品", &Window::_show_item);
        offer("搜集", &Window::_forage);
    }

private:
    Control& _stage() { return *_column.find<Control>("Stage"); }
    void _say(const std::string& text) { _said->set_text(text); }

    ExplorationMap& _add_map() {
        auto& map = _stage().add<ExplorationMap>();
        map.fill();
        map.setup(_shop.cycle);
        return map;
    }

    void _open_map() {
        auto& map = _add_map();
        on(map.chosen, [this](const std::string& place) { _say("选中 " + place); });
        auto& radar = map.add<RadarButton>();
        radar.stretch({1, 1, 1, 1}, {-76, -80, -12, -12});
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
        _watch(_stage().add<MapJourney>(_shop.cycle,
                                        MapJourney::Trip{.to = "apartments", .minutes = 50, .stamina = 17}));
    }
    void _search() { _watch(_stage().add<ExplorationFeedback>("搜到了东西，取走或装进背包。", nullptr)); }
    void _meet() { _watch(_stage().add<ExplorationFeedback>()); }

    void _show_item() {
        const Dict knife{{"kind", "hunting_crossbow"}, {"quantity", 1}, {"state", Dict{{"durability", 72}}}};
        _stage().add<ExplorationItemInfo>(
            _shop.state, knife,
            std::vector<ExplorationItemInfo::Action>{{"收取", [this] { _say("收下了。"); }, ""},
                                                     {"旋转物品", [this] { _say("转了。"); }, ""},
                                                     {"用于狩猎", nullptr, "没有携带弩箭。"}});
    }

    void _forage() {
        auto& card = _stage().add<ForageRewardPopup>("military_rifle", 1);
        on(card.dismissed, [this] { _say("收起来了。"); });
    }

    Shop _shop;
    Column& _column;
    Label* _said;
};

}  // namespace

void open_window(Scene& scene) {
    scene.root().add<Window>();
    scene.root().add<Tooltips>();
}
