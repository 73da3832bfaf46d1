// The kit's own small window: grids of things, a long list of buttons, and whatever floats above them, on a
// small world. Stories play it; docs/stories.md tells how.
#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "goods.h"
#include "plates.h"
#include "questions.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"
#include "showroom.h"
#include "story/page_on_stage.h"

namespace {

constexpr int PARCELS = 30;

class Window : public Panel {
public:
    Window() : Panel("Window"), _column(add<Column>(8.f)) {
        fill();
        auto& head = _column.add<Row>(8.f);
        _said = &head.add<Label>("货到了，慢慢看。", "Said");
        _said->wrap(2);
        _said->across = Fit::expand();
        head.add<Button>("答问题", [this] {
            open_questions(Scene::get().root(), [this](const std::string& words) { _say(words); });
        });
        head.add<Button>("按圆盘", [] { open_plates(Scene::get().root()); });
        head.add<Button>("看店铺", [] { open_showroom(Scene::get().root()); });
        auto& goods = _column.add<Goods>();
        on(goods.said, [this](const std::string& words) { _say(words); });
        _add_parcels();
    }

private:
    void _say(const std::string& text) { _said->set_text(text); }

    // Each says how often it was pressed.
    void _add_parcels() {
        auto& list = _column.add<SmoothScroll>("Parcels");
        list.down = Fit::expand();
        auto& parcels = list.add<Column>(6.f);
        for (int number = 1; number <= PARCELS; ++number) {
            auto& parcel = parcels.add<TouchActionButton>(format_text("包裹 %d 号", number));
            on(parcel.pressed,
               [this, number] { _say(format_text("%d 号：第 %d 次。", number, ++_presses[number])); });
        }
    }

    Column& _column;
    Label* _said;
    std::map<int, int> _presses;  // of each parcel
};

}  // namespace

int main(int count, char** words) { return PageOnStage<Window>().run("试货间", count, words); }
