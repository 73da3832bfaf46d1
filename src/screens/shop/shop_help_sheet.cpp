#include "screens/shop/shop_help_sheet.h"

#include "engine/containers.h"
#include "engine/label.h"
#include "rules/items/item_catalog.h"
#include "screens/day/shop_main.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_room.h"

static constexpr Color GOLD = 0xf6dfa4, LINE{0.9f, 0.76f, 0.44f, 0.6f};

static Point nearest(Rect area, Point to) {
    return {std::clamp(to.x, area.left(), area.right()), std::clamp(to.y, area.top(), area.bottom())};
}

// Its parent in the shade, but for some places, and a line from each to its caption.
class Highlights : public Control {
public:
    explicit Highlights(std::string name) : Control(std::move(name)) { touch = Touch::ignore; }

    struct Mark {
        Rect place, caption;
    };
    std::vector<Mark> marks;

protected:
    void draw(Canvas& canvas) override {
        static const Picture NOTHING(Pixels(1, 1));
        constexpr float GLOW = 14;  // beyond the place
        const Rect all{Point{} - position(), parent_control()->size()};
        std::vector<float> ovals;
        for (const Mark& mark : marks) {
            const Point center = mark.place.center() - all.position;
            const Size reach = mark.place.size / 2 + Size{GLOW, GLOW};
            ovals.insert(ovals.end(), {center.x / all.size.x, center.y / all.size.y, reach.x / all.size.x,
                                       reach.y / all.size.y});
        }
        canvas.effect("spotlights", NOTHING, all, ovals, {});
        for (const Mark& mark : marks) {
            const Point end = nearest(mark.place, mark.caption.center()), start = nearest(mark.caption, end);
            if (distance(start, end) > 3) canvas.line(start, end, LINE);
        }
    }
};

ShopHelpSheet::ShopHelpSheet(ShopFront& front) : Layer(30, "ShopHelpSheet"), _front(front) {
    touch = Touch::stop;
    runs_while_paused = true;
    _board = &add<Highlights>("ShopHighlights");
    ShopFront::place_as_canvas(*_board);
    set_visible(false);
}

void ShopHelpSheet::open() {
    if (_front.game.busy() || _front.scene_busy() || Scene::get().dragging()) return;
    _front.close_popup(false);
    _front.toast("");  // it would lie under the captions, and stay
    _show_windows(false);
    _front.room.show_clutter(false);
    _board->free_children();
    _board->marks.clear();
    _show_equipment();
    _explain_controls();
    _pause.emplace();
    set_visible(true);
    take_focus();
}

void ShopHelpSheet::close() {
    set_visible(false);
    _pause.reset();
    _show_windows(true);
    _front.room.show_clutter(true);
    _front.game.refresh();
}

void ShopHelpSheet::_show_windows(bool shown) {
    for (FloatingFrame* window : _front.open_windows()) window->set_opacity(shown ? 1 : 0);
}

void ShopHelpSheet::pointer(PointerEvent& event) {
    event.handled = true;
    if (event.is_release()) close();
}

bool ShopHelpSheet::key(const KeyEvent& event) {
    const bool agrees = event.key == KeyEvent::Key::enter || event.letter == " ";
    if (agrees && event.pressed && !event.repeated) close();
    return true;
}

bool ShopHelpSheet::back() {
    close();
    return true;
}

void ShopHelpSheet::_write(const std::string& caption, Rect place, float font_size, const std::string& name) {
    auto& label = _board->add<Label>(caption, Font{font_size, true}, name);
    label.place(place);
    label.wrap();
    label.align = label.align_down = Align::center;
    label.style->color = GOLD;
    label.style->outline = 0x181610;
    label.style->outline_width = 2;
}

void ShopHelpSheet::_explain_controls() {
    static const struct {
        const char *control, *caption;
        Rect place;
    } CONTROLS[] = {{"ShopSign", "展示商品 · 招揽顾客", {4, 126, 150, 24}},
                    {"DeskBook", "指南 / 图鉴 / 专长", {4, 202, 140, 24}},
                    {"Telephone", "订货 / 保存", {90, 282, 84, 24}},
                    {"ShutterLever", "长按开店 / 打烊", {352, 80, 124, 24}},
                    {"ShopSettings", "设置", {406, 50, 40, 24}},
                    {"CustomerBell", "下一位顾客", {318, 282, 86, 24}},
                    {"OrganizeShop", "整理库存", {388, 344, 84, 24}},
                    {"ShutterRest", "结算当天 · 恢复体力", {306, 152, 92, 46}},
                    {"ShutterExplore", "选择地点，外出探索", {308, 212, 80, 46}}};
    const Point corner = _front.canvas.window_rect().position;
    for (const auto& [name, caption, place] : CONTROLS) {
        const auto* control = _front.canvas.find_below<Control>(name);
        if (!control || !control->on_screen()) continue;
        const Rect shown = control->window_rect();
        _board->marks.push_back({{shown.position - corner, shown.size}, place});
        _write(caption, place, 15);
    }
    const Rect trade{196, 282, 100, 24};
    _board->marks.push_back({{105, 276, 288, 31}, trade});
    _write("拖入商品交易", trade, 15);
    if (_front.game.cycle.phase == "open") _write("打烊后休息，清晨可外出", {151, 84, 178, 26}, 15);
    _write("点击任意位置关闭", {153, 834, 174, 25}, 15);
}

void ShopHelpSheet::_show_equipment() {
    static const struct {
        std::string kind, use;
    } EQUIPMENT[] = {{"soil", "种植作物"},  {"coop", "养鸡产蛋"},    {"cage", "饲养繁殖"},
                     {"stove", "烹饪食物"}, {"brewery", "酿造酒水"}, {"workbench", "制造设备"}};
    static const Rect FLOOR{6, 348, 468, 492};
    static const Cell CELLS{10, 10};
    auto& panel = _board->add<Panel>(Box::flat(0x1d2927), "EquipmentExamples");
    panel.place(FLOOR);
    panel.touch = Touch::ignore;
    auto& grid = panel.add<IllustratedGrid>("ShopEquipmentGrid");
    grid.place({{}, {FLOOR.size.x, FLOOR.size.x}});
    grid.touch = Touch::ignore;
    auto& lights = panel.add<Highlights>("DeviceHighlights");
    lights.fill();

    std::vector<Value> examples;
    for (const auto& [kind, use] : EQUIPMENT) {
        const Int number = std::ssize(examples);
        const Cell cell{1 + number % 2 * 5, number / 2 * 3};
        examples.emplace_back(Dict{{"uid", -number - 1},
                                   {"kind", kind},
                                   {"inventory", "shop"},
                                   {"x", cell.x},
                                   {"y", cell.y},
                                   {"quantity", 1},
                                   {"rotated", false},
                                   {"state", Dict()}});
        const float edge = FLOOR.size.x / static_cast<float>(CELLS.x);
        const Rect place = Rect{cell * edge, ItemCatalog::footprint(kind) * edge}.shrunk(3);
        const Rect caption{place.center().x - 71, place.bottom() + 8, 142, 25};
        lights.marks.push_back({place, caption});
        _write(ItemCatalog::name_of(kind) + "：" + use, {caption.position + FLOOR.position, caption.size}, 15,
               "Purpose_" + kind);
    }
    grid.show_inventory(CELLS, examples, 0, _front.game.state.day);
}
