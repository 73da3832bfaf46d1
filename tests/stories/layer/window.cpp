// The layer's own small window: a shop after closing time, with every control, a list and a shelf between
// which things are carried, dialogs above them, and every shape that a canvas draws. Stories play it.
#include "counter.h"
#include "dialog.h"
#include "drawings.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/popup_menu.h"
#include "shelf.h"
#include "story/page_on_stage.h"

namespace {

// Side by side where there is room, else one below the other.
class Halves : public Grid {
public:
    // Below 900 units of scene width the halves stand in one column, from 900 on in two. notice()
    // repeats the choice whenever the window is resized.
    explicit Halves(std::string name) : Grid(1, {20, 10}, std::move(name)) {}
    void entered() override { set_columns(Scene::get().size().x < 900 ? 1 : 2); }
    void notice(Notice notice) override {
        if (notice == Notice::window_resized) entered();
    }
};

class Window : public Panel {
public:
    // The order matters: _add_page() puts its tabs into _tabs and the builders are given *_notes,
    // so both pointers are set before the first page is made.
    Window() : Panel("Window"), _column(add<Column>(8.f)) {
        fill();
        _add_head();
        _tabs = &_column.add<Row>(6.f);
        _notes = &_column.add<Notebook>();
        _notes->down = Fit::expand(0.2f);
        build_counter(_add_page<Halves>("柜台", "Counter"), *_notes);
        auto& goods = _add_page<Halves>("货架", "Goods");
        goods.down = Fit::expand();
        build_shelf(goods, *_notes);
        auto& drawings = _add_page<ScrollArea>("画板", "Drawings");
        drawings.set_axes(ScrollArea::Axis::no_bar, ScrollArea::Axis::fixed);
        drawings.down = Fit::expand();
        build_drawings(drawings);
        _notes->raise();
        _notes->write("雨下了一夜，灯还亮着。");
        // Pages start hidden, so the first tab, that of Counter, is pressed once to bring its page
        // into view.
        dynamic_cast<Button&>(*_tabs->children()[0]).press();
    }

    // Closes at once when Delivery, which must exist below this window, has no children. Otherwise
    // it refuses and asks; looking for an open Dialog first keeps repeated requests from piling up
    // dialogs.
    bool may_close() override {
        if (find_below("Delivery")->children().empty()) return true;
        if (!Scene::get().root().find("Dialog")) _ask_to_close();
        return false;
    }

private:
    void _add_head() {
        auto& head = _column.add<Row>(8.f);
        _lamp = &head.add<PictureView>(Pictures::get("items/candle"), "Lamp");
        _lamp->down = Fit::center();
        auto& title = head.add<Label>("打烊之后", Font{24, true});
        title.style->color = 0xdfc892;
        title.align_down = Align::center;
        title.across = Fit::expand();
        auto& more = head.add<Button>("今晚");
        auto& close = head.add<Button>("×", "Close");
        close.tooltip = "打烊";
        on(close.pressed, [this] { _ask_to_close(); });

        auto& menu = more.add<PopupMenu>("做点什么");
        menu.choices = {{0, "点灯", true}, {1, "熄灯"}, {2, "盘点 · 天亮以后", false, true}, {3, "打烊"}};
        on(more.pressed, [&] { menu.open_beside(more.window_rect()); });
        on(menu.chosen, [&](Int choice) {
            if (choice == 3) return _ask_to_close();
            // The first two entries work as a pair: choice 0 ticks entry 0 and unticks entry 1.
            // Their ids double as indices into choices, so they have to stay in front and in this
            // order.
            for (Int lit : {0, 1}) menu.choices[static_cast<std::size_t>(lit)].ticked = lit == choice;
            set_tint(choice == 0 ? Color::WHITE : Color(0.6f, 0.65f, 0.8f, 1));
            _lamp->set_visible(choice == 0);
            _notes->write(choice == 0 ? "点上灯，货架亮堂多了。" : "灯熄了，只听见雨声。");
        });
    }

    template <class Page>
    Page& _add_page(const std::string& caption, const std::string& name) {
        auto& page = _column.add<Page>(name);
        page.set_visible(false);
        auto& tab = _tabs->add<Button>(caption);
        tab.toggles = tab.exclusive = true;
        tab.across = Fit::expand();
        on(tab.pressed, [this, &page] {
            // Pages are looked up by name. A further page has to be listed here too, or it would
            // stay in view when another tab is pressed.
            for (const char* other : {"Counter", "Goods", "Drawings"}) {
                auto* control = _column.find<Control>(other);
                if (control) control->set_visible(control == &page);
            }
        });
        return page;
    }

    // The dialog hangs on the scene's root, where may_close() looks for it, and not on this
    // window. The first answer has no action of its own; the second closes the scene.
    void _ask_to_close() {
        auto& dialog = Scene::get().root().add<Dialog>("准备打烊？");
        dialog.content().add<Label>("筐里的货还没有全摆上货架，放到明天也行。").wrap();
        dialog.add_answer("再理一会儿");
        dialog.add_answer("打烊", [] { Scene::get().close(); });
    }

    Column& _column;
    Row* _tabs;
    Notebook* _notes;
    PictureView* _lamp;
};

struct Stand : PageOnStage<Window> {
    // Turns a part such as [3,1], column 3 and row 1, into its rectangle in the window. Another
    // kind of control, or text without two numbers, gives an empty Rect.
    Rect part(Control& control, const std::string& part) override {
        auto* shelf = dynamic_cast<Shelf*>(&control);
        int column = 0, row = 0;
        if (!shelf || std::sscanf(part.c_str(), "[%d,%d]", &column, &row) != 2) return {};
        Rect cell = shelf->place_of({column, row});
        Transform way = shelf->window_transform();
        // Width and height both take the x scale, which fits as long as the shelf is scaled
        // evenly.
        return {way * cell.position, cell.size * way.scale().x};
    }
};

}  // namespace

int main(int count, char** words) { return Stand().run("打烊之后", count, words); }
