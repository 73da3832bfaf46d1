// Every model that the build makes, to leaf through, to turn and to watch moving. Stories play it; what they
// take pictures of are the sheets with all of them.
#include "base/text.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "glade.h"
#include "screens/kit/turning_row.h"
#include "sheet.h"
#include "story/page_on_stage.h"
#include "turntable.h"

// How long one clip plays before process() changes to the other.
static constexpr double GAIT_SECONDS = 4;

namespace {

class Window : public Panel {
public:
    Window() : Panel(Box::flat(0x1d2c33, Color::CLEAR, 0, 0, 8), "Window"), _column(add<Column>(8.f)) {
        fill();
        _name = &_column.add<Label>("", "Name");
        _name->align = Align::center;
        _table = &_column.add<Turntable>();
        _table->down = Fit::expand();
        auto& choices = _column.add<Row>(8.f);
        _moving = &choices.add<Button>("动起来", "Move");
        _moving->toggles = true;
        choices.add<Button>("侧面", [this] { _table->turn_to(0, 0); });
        choices.add<Button>("正面", [this] { _table->turn_to(-90, 0); });
        choices.add<Button>("上面", [this] { _table->turn_to(0, 90); });
        choices.add<Button>("林间", [this] { open_glade(*this); });
        choices.add<Button>("总览", [this] { open_sheet(*this, _families[_family]); });
        _pages = &_column.add<Column>();
        // A family is compared only with the one before it, so this counts on keys of the same
        // family coming one after another.
        for (const std::string& key : Models::keys()) {
            const std::string family = key.substr(0, key.find('/'));
            if (_families.empty() || _families.back() != family) _families.push_back(family);
        }
        // Comes last in building, because it fills _table, _name and _pages and reads _families.
        _show_family(0);
        processing = true;
    }

    // At 5 seconds 5 / 4 is cut to 1 and clip 1 plays; at 9 seconds it is 2, which makes clip 0
    // again. The time stands still while the button is off, so the motion goes on from where it
    // stopped.
    void process(double seconds) override {
        if (!_moving->is_on()) return;
        _time += seconds;
        _table->move_to(_time, static_cast<std::size_t>(_time / GAIT_SECONDS) % 2);  // it walks, then it runs
    }

private:
    // Gathers the keys anew and starts at the first model. The slash in the prefix keeps out
    // families whose names merely begin alike.
    void _show_family(std::size_t family) {
        _family = family;
        _keys.clear();
        for (const std::string& key : Models::keys())
            if (key.starts_with(_families[family] + "/")) _keys.push_back(key);
        _show(0);
    }

    // The place counts within _keys, not within all models. The paging row is built again each
    // time, as it carries the place it was made for.
    void _show(Int place) {
        _table->show(_keys[static_cast<std::size_t>(place)]);
        _name->set_text(_table->shown_key());
        _pages->free_children();
        TurningRow{.back = {"上一个", "Back"},
                   .on = {"下一个", "On"},
                   .place = place,
                   .count = std::ssize(_keys),
                   .show = [this](Int other) { _show(other); }}
            .add_to(*_pages);
        // With a single family there is nothing to choose between, so the row of families is left
        // out.
        if (_families.size() < 2) return;
        auto& families = _pages->add<Row>(8.f);
        for (std::size_t family = 0; family < _families.size(); ++family)
            families.add<Button>(_families[family], [this, family] { _show_family(family); });
    }

    Column& _column;
    Label* _name;
    Turntable* _table;
    Button* _moving;
    Column* _pages;
    std::vector<std::string> _families, _keys;
    std::size_t _family = 0;
    double _time = 0;
};

struct Room : PageOnStage<Window> {
    Rect part(Control& control, const std::string& part) override {  // Glade[heart]
        // Cuts off the brackets: "[heart]" has 7 characters, and 5 of them from the second on are
        // "heart". Shorter text than a pair of brackets is turned away first, because its size
        // less 2 would wrap around to a huge number.
        return part.size() < 2 ? Rect() : part_of_glade(control, part.substr(1, part.size() - 2));
    }
};

}  // namespace

int main(int count, char** words) { return Room().run("模型间", count, words); }
