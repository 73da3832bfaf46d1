/*
 * Goods lie on a grid of cells or wait in a list, and are dragged between the two or tapped to be
 * sold. A drag carries only text, by which thing_in() looks up the Thing under the scene's root,
 * so the names of goods must differ. A target's can_drop() judges the payload first, and its
 * drop() relies on that judgment. Each Thing switches between two looks, wait_in_list() and
 * lie_at(), which must follow every change of place.
 */
#include "shelf.h"

#include "base/text.h"
#include "dialog.h"
#include "engine/label.h"
#include "engine/number_field.h"
#include "engine/painted.h"
#include "engine/picture_view.h"

static constexpr double LIFT_SECONDS = 0.15;
static constexpr float IN_LIST = 34, ROW = 52;  // greatest width of a picture there, and height of its row
static const Color GOLD = 0xdfc892;

static const Good DELIVERED[] = {
    {"items/egg", "鸡蛋", 32, "今早邻居送来的，还带着一点温度。"},
    {"items/crowbar", "撬棍", 1, "什么门都认识它。"},
    {"items/battery", "电池", 6, "收音机和手电都等着它。"},
    {"items/flour", "面粉", 4, "够烙一个月的饼。"},
    {"items/canned_meat", "罐头肉", 9, "过了日子，可谁还看日子。"},
    {"items/bandage", "绷带", 5, "干净的，用开水煮过。"},
    {"items/corn", "玉米", 12, "后院收的，粒粒都满。"},
    {"items/cloth", "布料", 3, "厚实，能补帐篷。"},
    {"items/fuel", "燃油", 2, "离灯远一点放。"},
    {"items/cookies", "饼干", 7, "孩子们进门先看它。"},
};
static const Good CRATE = {"items/crate", "木箱", 1, "空的，先占个地方。"};
static const Good CANDLE = {"items/candle", "蜡烛", 9, "夜里的客人最爱问它。"};

Thing::Thing(const Good& good) : Button("", good.name), good(good), amount(good.amount) {
    touch = Touch::pass;  // what is dropped on it is dropped on what it lies on
    wait_in_list();
}

// Rounded up to whole cells: a picture 1.2 cells wide takes 2.
Size Thing::cells() const {
    Size picture = Pictures::get(good.picture).size() / Shelf::CELL;
    return {std::ceil(picture.x), std::ceil(picture.y)};
}

// This and lie_at() each replace the whole style, so nothing of the other look is left behind.
// Here the caption carries the amount; on the shelf it is empty and draw_above() paints the
// number.
void Thing::wait_in_list() {
    _on_shelf = false;
    style = {.least = Size{0, ROW}};
    align = Align::begin;
    set_icon(Pictures::get(good.picture), IN_LIST);
    set_caption(format_text("%s ×%d", good.name, amount));
}

void Thing::lie_at(Cell cell) {
    _on_shelf = true;
    style = {.normal = Box::empty(),
             .hover = Box::empty(),
             .pressed = Box::flat(GOLD.faded(0.15f), GOLD, 2, 3),
             .least = Size()};
    align = Align::center;
    set_icon(Pictures::get(good.picture));
    set_caption("");
    place({Size{float(cell.x), float(cell.y)} * Shelf::CELL, cells() * Shelf::CELL});
}

std::unique_ptr<Control> Thing::drag_picture(const Value&) {
    // The original stays in its place, faded, until notice() hears that the drag has ended.
    set_opacity(0.3f);
    return std::make_unique<Painted>([picture = Pictures::get(good.picture)](Canvas& canvas, Size) {
        // Drawn around the origin, so the picture's middle is at the point of the drag;
        // aimed_cell() counts from the middle too.
        Size size = picture.size() * 1.2f;
        canvas.picture(picture, {size / -2 + Point{3, 5}, size}, Color::BLACK.faded(0.4f), {});
        canvas.picture(picture, {size / -2, size});
    });
}

void Thing::pointer(PointerEvent& event) {
    Button::pointer(event);
    // The wheel is left unhandled, so that the list behind can still scroll.
    event.handled = event.phase != PointerPhase::wheel;
    // A finger has to rest for LIFT_SECONDS before it lifts the thing. Moves shorter than TAP_SLOP
    // are forgiven; a longer one, or any other event such as letting go, stops the wait, so a
    // swipe or a quick tap doesn't become a drag.
    if (event.is_press() && event.kind == PointerKind::finger) {
        _began = event.window;
        _lifting = run(_lift());
    } else if (event.phase != PointerPhase::moved || distance(event.window, _began) >= TAP_SLOP) {
        _lifting.stop();
    }
}

Routine Thing::_lift() {
    co_await seconds(LIFT_SECONDS);
    start_drag(drag_payload({}));
}

void Thing::notice(Notice notice) {
    Button::notice(notice);
    if (notice == Notice::drag_ended) set_opacity(1);
}

void Thing::draw_above(Canvas& canvas) {
    if (!_on_shelf || amount < 2) return;
    TextLayout number(std::to_string(amount), Font{12, true});
    Point at = size() - number.size() - Size{3, 0};
    canvas.text_outline(number, at, 0x17241e, 2);
    canvas.text(number, at, Color::WHITE);
}

// Null if no Thing is found. Both can_drop() functions test for that, and both drop() functions
// dereference without asking.
static Thing* thing_in(const Value& payload) { return Scene::get().root().find_below<Thing>(payload.text()); }

Shelf::Shelf(Notebook& notes) : Control("Shelf"), _notes(notes) {
    set_least_size(Size{COLUMNS, ROWS} * CELL);
}

Thing& Shelf::put_down(const Good& good, Cell at) {
    Thing& thing = add<Thing>(good);
    thing.lie_at(at);
    return thing;
}

Rect Shelf::place_of(Cell cell, Size cells) const {
    return {Size{float(cell.x), float(cell.y)} * CELL, cells * CELL};
}

static Cell aimed_cell(Point at, Size cells) {
    auto along = [](float place, float length, int most) {
        // Turns the middle of a thing into its first cell, kept inside the grid. With the middle
        // at 3.4 cells and a length of 2, round(2.4) gives cell 2, so it covers cells 2 and 3. The
        // length must not exceed the grid, or clamp() would get its bounds in the wrong order.
        return std::clamp(std::round(place / Shelf::CELL - length / 2), 0.f, float(most) - length);
    };
    return {Int(along(at.x, cells.x, Shelf::COLUMNS)), Int(along(at.y, cells.y, Shelf::ROWS))};
}

bool Shelf::can_drop(Point at, const Value& payload) {
    Thing* thing = thing_in(payload);
    if (!thing) return false;
    // Kept along with _free, because draw_above() paints the aimed place green or red from them
    // while the drag is over the shelf.
    _aimed = place_of(aimed_cell(at, thing->cells()), thing->cells());
    _free = std::ranges::none_of(shown_children(), [&](const Control* other) {
        // The thing itself doesn't count, so it can move to a place that overlaps its old one. A
        // shared strip up to 1 wide is let pass, as neighbours touch at their edges.
        return other != thing && other->rect().shared_with(_aimed).size.x > 1;
    });
    return _free;
}

void Shelf::drop(Point at, const Value& payload) {
    Thing& thing = *thing_in(payload);
    // A move within the shelf changes only the cell and isn't noted.
    if (thing.parent() != this) {
        thing.move_to(*this);
        _notes.write(format_text("%s摆上了货架。", thing.name));
    }
    thing.lie_at(aimed_cell(at, thing.cells()));
}

void Shelf::draw(Canvas& canvas) {
    canvas.rectangle({{}, size()}, 0x1d2927, 0);
    for (int row = 0; row < ROWS; ++row) {
        for (int column = 0; column < COLUMNS; ++column) {
            Color color = (row + column) % 2 ? 0x2b3834 : 0x27332f;
            canvas.box(place_of({column, row}).shrunk(1), Box::flat(color, 0x4c5a52, 1, 2));
        }
    }
}

void Shelf::draw_above(Canvas& canvas) {
    if (Scene::get().drop_target() != this) return;
    Color color = _free ? 0x86b553 : 0xd0634a;
    canvas.box(_aimed, Box::flat(color.faded(0.25f), color, 2, 3));
}

namespace {

class Delivery : public Column {
public:
    explicit Delivery(Notebook& notes) : Column(6, "Delivery"), _notes(notes) { touch = Touch::pass; }
    bool can_drop(Point, const Value& payload) override {
        Thing* thing = thing_in(payload);
        // Things already in the list are refused, so dropping one there again neither moves it nor
        // writes a note.
        return thing && thing->parent() != this;
    }
    void drop(Point, const Value& payload) override {
        Thing& thing = *thing_in(payload);
        thing.move_to(*this, 0);
        thing.wait_in_list();
        _notes.write(format_text("%s收回筐里。", thing.name));
    }

private:
    Notebook& _notes;
};

void ask_about(Thing& thing, Notebook& notes) {
    auto& dialog = Scene::get().root().add<Dialog>(thing.name);
    auto& row = dialog.content().add<Row>(12.f);
    auto& frame = row.add<Panel>(Box::flat(0x26312d, 0x7c7150, 1, 3, 6));
    frame.add<PictureView>(Pictures::get(thing.good.picture), Size{80, 80});
    auto& beside = row.add<Column>(8.f);
    beside.across = Fit::expand();
    beside.add<Label>(thing.good.remark).wrap();
    // The range ends at the amount in stock, so the subtraction in the sale can't go below 0.
    auto& number = beside.add<NumberField>(1, thing.amount, "Sold");
    number.set_unit("件");

    // Added first because going back presses the first answer, and that must not sell anything.
    dialog.add_answer("放回去");
    dialog.add_answer("卖掉", [&, sold = &number] {
        Int pieces = sold->value();
        notes.write(format_text("卖出%s ×%d。", thing.name, pieces));
        thing.amount -= pieces;
        // Sold out: the thing is removed, and nothing after this may touch it.
        if (thing.amount == 0) return thing.free();
        // In the list the amount is part of the caption, which has to be built anew; on the shelf
        // it is painted, and redraw() is enough.
        if (thing.parent()->name == "Delivery") thing.wait_in_list();
        thing.redraw();
    });
}

}  // namespace

void build_shelf(Control& page, Notebook& notes) {
    auto& room = page.add<Center>();
    room.down = Fit::begin();
    auto& shelf = room.add<Shelf>(notes);
    auto& list = page.add<ScrollArea>("Delivered");
    list.across = list.down = Fit::expand();
    auto& delivery = list.add<Delivery>(notes);
    std::vector<Thing*> things{&shelf.put_down(CRATE, {7, 1}), &shelf.put_down(CANDLE, {1, 2})};
    for (const Good& good : DELIVERED) things.push_back(&delivery.add<Thing>(good));
    // The pointer is captured by value, since the loop variable changes with each round. The
    // handler belongs to the thing, so it goes on working when the thing moves between list and
    // shelf.
    for (Thing* thing : things) thing->on(thing->pressed, [thing, &notes] { ask_about(*thing, notes); });
}
