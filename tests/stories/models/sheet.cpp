/*
 * Lays out the models of one family in rows, one model to a row, with a Turntable for each of the
 * family's looks. FAMILIES says how high a row is and what each look shows; Sheet gathers the
 * matching keys once and _show() builds one page of them. Turning to another page frees the rows
 * and the paging row and builds both again, so nothing may hold on to a view across pages.
 */
#include "sheet.h"

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/scene.h"
#include "screens/kit/turning_row.h"
#include "turntable.h"

namespace {

struct Look {
    float yaw, pitch;
    float width;         // of the row, against the others
    double moving = -1;  // seconds; below 0 it is at rest
    std::size_t clip = 0;
    bool organs = false;
    float closer = 1;  // only so much of its height
};
struct Family {
    std::string_view name;
    float row_height;
    std::vector<Look> looks;
};
// Values left out keep their defaults in Look: {11, 8, 1, 0.15, 1} is clip 1 at 0.15 seconds,
// while a look without a time stays at rest.
const std::vector<Family> FAMILIES = {
    {"animals", 150, {{-37, 8, 1}, {7, 8, 1, 0.3}, {11, 8, 1, 0.15, 1}, {0, 0, 1, -1, 0, true}}},
    {"fish", 72, {{0, 0, 2}, {-90, 0, 1}, {0, 90, 2}, {-30, 14, 2, 0.4}}},
    {"plants", 130, {{20, 12, 1}, {110, 12, 1}, {0, 60, 1}}},
    {"rods",
     400,
     {{90, 0, 2}, {90, 0, 4, 1}, {70, 8, 5, -1, 0, false, 0.3f}, {0, 0, 4, -1, 0, false, 0.3f}}}};

// An unknown family borrows the looks of the last entry, so whatever is put last in FAMILIES
// becomes the fallback. Sheet keeps the returned reference, which the constant table allows.
const Family& family_of(const std::string& name) {
    const auto found = std::ranges::find(FAMILIES, name, &Family::name);
    return found == FAMILIES.end() ? FAMILIES.back() : *found;
}

class Sheet : public Panel {
public:
    explicit Sheet(const std::string& family)
        : Panel(Box::flat(0x31505e), "Sheet"), _family(family_of(family)) {
        fill();
        for (const std::string& key : Models::keys())
            if (key.starts_with(family + "/")) _keys.push_back(key);
        auto& column = add<Column>(4.f);
        _rows = &column.add<Column>(0.f);
        _rows->down = Fit::expand();
        _turning = &column.add<Row>();
        _show(0);
    }

private:
    void _show(Int page) {
        // The 60 units kept free are for what stands below the rows. A height of 960 with rows of
        // 150 gives 6 rows; 20 keys then need (20 + 5) / 6 = 4 pages.
        const Int rows = static_cast<Int>((Scene::get().size().y - 60) / _family.row_height);
        _rows->free_children();
        _turning->free_children();
        for (Int at = page * rows; at < std::min((page + 1) * rows, std::ssize(_keys)); ++at) {
            auto& row = _rows->add<Row>(0.f);
            row.set_least_size({0, _family.row_height});
            for (const Look& look : _family.looks) {
                auto& view = row.add<Turntable>("");
                view.across = Fit::expand(look.width);
                // show() has to come first: it drops the organs and the bounds of the model
                // before, and the calls below work on the figure that it sets up.
                view.show(_keys[static_cast<std::size_t>(at)]);
                view.turn_to(look.yaw, look.pitch);
                if (look.moving >= 0) view.move_to(look.moving, look.clip);
                if (look.organs) view.show_organs();
                if (look.closer < 1) view.look_closer(look.closer);
            }
        }
        TurningRow{.back = {"上一页", "SheetBack"},
                   .on = {"下一页", "SheetOn"},
                   .place = page,
                   .count = (std::ssize(_keys) + rows - 1) / rows,
                   .show = [this](Int other) { _show(other); }}
            .add_to(*_turning);
        _turning->add<Button>("合上", "Close", [this] { free(); });
    }

    const Family& _family;
    std::vector<std::string> _keys;
    Column* _rows;
    Row* _turning;
};

}  // namespace

void open_sheet(Control& window, const std::string& family) { window.add<Sheet>(family); }
