/*
 * Puts up two plates, each with a label above it that is rewritten when the plate is held, let go
 * or interrupted.
 */
#include "plates.h"

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/kit/thumb_plate.h"

namespace {

class Plates : public Panel {
public:
    Plates() : Panel(Box::flat(0x1b211e), "Plates") {
        fill();
        auto& column = add<Column>(24.f);
        column.fill(24);
        for (auto [name, thumb] : {std::pair{"LeftPlate", "左拇指"}, {"RightPlate", "右拇指"}}) {
            auto& said = column.add<Label>(std::string(thumb) + "：没碰过。");
            auto& plate = column.add<ThumbPlate>(name);
            plate.across = Fit::center();
            plate.tooltip = "按住它，想按多久都行。";
            // The label outlives the loop and is kept by reference; the thumb's name is copied, so
            // each plate speaks for its own.
            auto say = [&said, whose = std::string(thumb)](const char* felt) { said.set_text(whose + felt); };
            on(plate.held_down, [say] { say("：按住。"); });
            on(plate.let_go, [say](bool lifted) { say(lifted ? "：松开。" : "：被打断。"); });
        }
        column.add<Button>("看完了", [this] { free(); });
    }
};

}  // namespace

void open_plates(Control& screen) { screen.add<Plates>(); }
