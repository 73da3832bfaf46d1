/*
 * Lays out a shop on a canvas of 480 by 860 and puts the game's styles on it with made-up
 * contents: a speech bubble and three windows, for a stove, a phone and a place. The windows are
 * made hidden and are found by name when the row of buttons at the foot is built, so that row has
 * to come last. Its other buttons open the doorway and the album, or free the page.
 */
#include "showroom.h"

#include "base/text.h"
#include "doorway.h"
#include "engine/drop_down.h"
#include "engine/painted.h"
#include "engine/picture_view.h"
#include "engine/scene.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/material_quantity.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/trait_badges.h"

namespace {

using FacilityButtonStyle::Role;

struct Place {
    const char* picture;
    Point at;
};

constexpr Size CANVAS{480, 860};

// How much of a window lies on the canvas.
class Ruler : public Label {
public:
    explicit Ruler(const FloatingFrame& window) : _window(window) { processing = true; }
    void process(double) override {
        // The window lies on the same canvas, so its rectangle can be cut with the canvas
        // directly: one 300 wide that starts at -100 shows 200. While it is hidden, the text is
        // empty.
        Size seen = _window.rect().shared_with({{}, CANVAS}).size;
        set_text(_window.visible() ? format_text("露出 %d × %d", seen.x, seen.y) : "");
    }

private:
    const FloatingFrame& _window;
};

class Showroom : public Control {
public:
    Showroom() : Control("Showroom") {
        fill();
        auto& middle = add<Center>();
        middle.fill();
        _canvas = &middle.add<Control>("Shop");
        _canvas->set_least_size(CANVAS);
        // Only the corner is given for each picture; the size is left empty.
        for (auto [picture, at] : {Place{"shop/room", {0, 0}}, Place{"shop/street_morning", {115, 30}},
                                   Place{"portraits/worker_xu", {153, 67}}, Place{"shop/counter", {0, 274}},
                                   Place{"shop/phone", {10, 258}}, Place{"shop/bell", {416, 251}}}) {
            _canvas->add<PictureView>(Pictures::get(picture)).place({at, {}});
        }
        _add_floor();
        _add_speech();
        _add_stove();
        _add_phone();
        _add_place();
        // Looks up the windows made by the three calls for stove, phone and place, and so must
        // follow them.
        _add_choices();
    }

private:
    void _add_floor() {
        auto& floor = _canvas->add<Panel>(Box::flat(0x1b211e));
        floor.place({0, 342, 480, 518});
    }

    void _add_speech() {
        auto& bubble = _canvas->add<Panel>(DialogueTheme::frame(), "Speech");
        bubble.place({16, 262, 448, 0});
        auto& line = bubble.add<Label>();
        line.wrap();
        DialogueTheme::text(line);
        auto& reveal = DialogueReveal::attach(line, true, &bubble);
        // The words are given to the reveal and not set on the label, so that they appear as a
        // visitor's speech does.
        reveal.present("掌柜的，雨这么大还开着灯。柜上那盏旧油灯，卖不卖？我出一百八，不用找了。");
    }

    // The name is what _add_choices later finds the window by. Both must agree, as the result of
    // that search is used without asking whether there is one.
    FloatingFrame& _add_window(const std::string& name) {
        auto& window = _canvas->add<FloatingFrame>(name);
        window.set_visible(false);
        return window;
    }

    // A title to move it by, and a button that closes it.
    static Row& _add_bar(FloatingFrame& window, Column& column, const std::string& title) {
        auto& bar = column.add<Row>();
        FacilityButtonStyle::apply_header(bar.add<Label>(title), bar);
        window.use_handle(bar);
        return bar;
    }
    static void _add_close(FloatingFrame& window, Row& bar) {
        // Closing only hides the window. It keeps its contents, and the button at the foot can
        // bring it back.
        FacilityButtonStyle::apply(bar.add<Button>("×", [&window] { window.set_visible(false); }),
                                   Role::close);
    }

    void _add_stove() {
        auto& window = _add_window("Stove");
        // The ruler hangs on the canvas and not in the window, so it stays in its place while the
        // window is dragged about.
        _canvas->add<Ruler>(window).place({12, 770, 0, 0});
        // Of the three windows this one alone is given leave to go past the edge, which is what
        // the ruler measures.
        window.allow_outside = true;
        auto& column = window.add<Column>(8.f);
        auto& bar = _add_bar(window, column, "炉灶 Lv.2");
        // Added before the close button, so that the cross comes last in the bar.
        FacilityButtonStyle::apply(bar.add<Button>("升级"), Role::upgrade);
        _add_close(window, bar);

        auto& pages = column.add<Row>(8.f);
        FacilityButtonStyle::apply(pages.add<Button>("‹"), Role::leaf);
        auto& dish = pages.add<DropDown>("Dish");
        dish.add_choice(0, "鱼汤");
        dish.add_choice(1, "烤玉米");
        dish.across = Fit::expand();
        FacilityButtonStyle::apply(pages.add<Button>("›"), Role::leaf);

        column.add<Label>("所需材料").style->color = ShopMenuStyle::GOLD;
        auto& slots = column.add<Row>(6.f);
        // One slot for each case: too few (3 of 5), more than enough (6 of 2), none at all (0 of
        // 1), nothing required (4 of 0), and long numbers with a unit (1200 of 2000 g).
        _add_slot(slots, "items/corn", 3, 5);
        _add_slot(slots, "items/egg", 6, 2);
        _add_slot(slots, "items/rice", 0, 1);
        _add_slot(slots, "items/candle", 4, 0);
        _add_slot(slots, "items/crowbar", 1200, 2000, "g");
        TraitBadges::attach(column, *_canvas, HEN);

        auto& actions = column.add<Row>(8.f);
        auto& feed = actions.add<Button>("投喂");
        FacilityButtonStyle::apply(feed, Role::primary);
        actions.add<Button>("快速添加");
        actions.add<Button>("取走").set_enabled(false);
        // Comes after the last button has been added, since it goes over what the column holds at
        // this moment.
        FacilityButtonStyle::apply_tree(column);
        // All three share the width of the row evenly, the disabled one too.
        for (const auto& action : actions.children()) action->as_control()->across = Fit::expand();
    }

    // Makes a square of 48 with the picture inside. The amounts are added last, onto the control
    // that already holds the picture.
    static void _add_slot(Row& slots, const char* picture, Int available, Int required,
                          const std::string& unit = "") {
        auto& slot = slots.add<Panel>(Box::flat(0x26312d, 0x59605c, 1, 2));
        slot.set_least_size({48, 48});
        auto& inner = slot.add<Control>();
        inner.add<PictureView>(Pictures::get(picture), Size{}, "MaterialIcon");
        MaterialQuantity::decorate(inner, available, required, unit);
    }

    void _add_phone() {
        auto& window = _add_window("Phone");
        // In the middle of the canvas this leaves 20 on either side: 20 + 440 + 20 = 480.
        window.set_least_size({440, 0});
        auto& column = window.add<Column>(10.f);
        _add_close(window, _add_bar(window, column, "电话"));
        auto& order = ShopMenuStyle::card(column);
        order.add<Label>("城北诊所 · 订单", Font{18, true}).style->color = ShopMenuStyle::GOLD;
        order.add<Label>("绷带 ×4，消毒水 ×2。两天内送到，按市价加一成结算。").wrap();
        order.add<Label>("信誉 +3 · 还差 2 件").style->color = ShopMenuStyle::MUTED;
        auto& answers = order.add<Row>(8.f);
        _add_action(answers, "接下订单", true);
        _add_action(answers, "再想想", false);
        auto& factory = ShopMenuStyle::card(column);
        factory.add<Label>("面粉厂", Font{18, true}).style->color = ShopMenuStyle::GOLD;
        factory.add<Label>("今晚产出 12 件，仓库还有 8 格。").wrap();
        // Disabled only after it was styled, to show how the style looks on a button that cannot
        // be pressed.
        _add_action(factory, "扩建仓库 · 现金不足", false).set_enabled(false);
    }
    // Hands the button back so that the caller can change it further, as the factory's card does.
    static Button& _add_action(Control& into, const std::string& caption, bool primary) {
        auto& button = into.add<Button>(caption);
        ShopMenuStyle::action(button, primary);
        button.across = Fit::expand();
        return button;
    }

    void _add_place() {
        auto& window = _add_window("Place");
        window.style->box = FieldUiStyle::panel(14);
        window.set_least_size({400, 0});
        auto& column = window.add<Column>(10.f);
        column.add<Label>("河对岸的仓库", Font{20, true});
        column.add<Label>("铁门虚掩着，里面有光。带上撬棍会快一些。").wrap();
        auto& row = column.add<Row>(8.f);
        for (const char* caption : {"进去看看", "绕到后面", "回店里"}) {
            auto& button = row.add<Button>(caption);
            // The row counts the button just added, so this is true for the first and false for
            // the second and third: only one is set apart.
            FieldUiStyle::button(button, row.children().size() == 1);
            button.across = Fit::expand();
        }
    }

    void _add_choices() {
        auto& row = _canvas->add<Row>(8.f);
        // Keeps 12 free at the sides and below: 12 + 456 + 12 = 480, and 804 + 44 + 12 = 860.
        row.place({12, 804, 456, 44});
        for (auto [caption, name] : {std::pair{"炉灶", "Stove"}, {"电话", "Phone"}, {"仓库", "Place"}}) {
            auto& window = *_canvas->find<FloatingFrame>(name);
            // The windows start out hidden, and this is the one place that brings them up, back in
            // the middle wherever they were dragged before.
            row.add<Button>(caption, [&window] { window.recall_to_center(); }).across = Fit::expand();
        }
        // Added to the root and not to this page, so doorway and album do not hang on the showroom
        // and close by themselves.
        row.add<Button>("门口", [] { open_doorway(Scene::get().root()); }).across = Fit::expand();
        row.add<Button>("客人", [] { open_album(Scene::get().root()); }).across = Fit::expand();
        row.add<Button>("离开", [this] { free(); }).across = Fit::expand();
    }

    // A made-up hen with three traits at once, so that the badges have to stand side by side.
    static inline const Value HEN =
        Dict{{"kind", "chicken"},
             {"state", Dict{{"sex", "female"}, {"traits", List{"prolific", "glutton", "frail"}}}}};
    Control* _canvas;
};

}  // namespace

void open_showroom(Control& screen) { screen.add<Showroom>(); }
