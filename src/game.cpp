#include "game.h"

#include "engine/control.h"
#include "engine/tooltips.h"

namespace {

// The shop before its first day: the room with the shutter down, and the street at the window's edges.
class ClosedShop : public Control {
public:
    ClosedShop() : Control("ClosedShop") { fill(); }

protected:
    void draw(Canvas& canvas) override {
        const Size CANVAS{480, 860};
        canvas.rectangle({{}, size()}, 0x1b211e);
        canvas.transform(Transform::moved((size() - CANVAS) / 2));
        auto picture = [&](const char* key, float x, float y) {
            Picture shown = Pictures::get(key);
            canvas.picture(shown, {{x, y}, shown.size()});
        };
        picture("shop/room", 0, 0);
        picture("shop/shutter", 115, 30);
        picture("shop/counter", 0, 274);
        picture("shop/phone", 10, 258);
        picture("shop/sign", 7, 64);
        picture("shop/desk_book", 42, 166);
        picture("shop/bell", 416, 251);
        canvas.text_line("小店还在收拾，过些日子开门。", {240, 420}, {20}, 0xdedbc3, Align::center);
    }
};

}  // namespace

void begin_game(Scene& scene) {
    scene.root().add<ClosedShop>();
    scene.root().add<Tooltips>();
}
