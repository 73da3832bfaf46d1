/*
 * Builds two pages for looking at the shop's pictures in motion. The doorway lays out room,
 * counter, stage and plates on a canvas of 480 by 860, and its buttons drive them directly: they
 * pull the shutter, change the light, ring for the next visitor or show an amount of money. The
 * album paints all the portraits at once with their lids drawn as far as chosen. Both take their
 * people from the same list, and both free themselves when closed.
 */
#include "doorway.h"

#include "base/content.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/painted.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/shop_counter.h"
#include "screens/shop/shop_settings_button.h"
#include "screens/shop/shop_stage.h"
#include "screens/shop/shop_status_plate.h"
#include "screens/shop/shutter_action.h"
#include "screens/shop/transaction_feedback.h"

namespace {

// The two weekly visitors are added by hand to those from the contacts table. Thanks to them the
// list is never empty, which _call needs for its remainder.
std::vector<std::string> everybody() {
    std::vector<std::string> names;
    for (const Content::Row& row : Content::Table("contacts.tsv")) names.push_back(row.text("contact"));
    names.insert(names.end(), {"weekly_merchant", "weekly_landlord"});
    return names;
}

class Doorway : public Panel {
public:
    Doorway() : Panel(Box::flat(0x181618), "Doorway") {
        fill();
        auto& middle = add<Center>();
        middle.fill();
        // The places below are all measured on this canvas, which is kept in the middle whatever
        // the size of the screen.
        _canvas = &middle.add<Control>("Shop");
        _canvas->set_least_size({480, 860});
        _add_room();
        _add_plates();
        _add_choices();
    }

private:
    void _add_room() {
        _room = &_canvas->add<ShopScenery>("shop/room");
        _room->place({0, 0, 480, 342});
        _counter = &_canvas->add<ShopCounter>();
        _counter->place({0, 274, 480, 66});
        _canvas->add<PictureView>(Pictures::get("shop/phone")).place({10, 258, 78, 56});
        _canvas->add<PictureView>(Pictures::get("shop/sign")).place({7, 64, 87, 59});
        _canvas->add<PictureView>(Pictures::get("shop/desk_book")).place({42, 166, 54, 78});
        _bell = &_canvas->add<CounterBell>();
        _bell->place(CounterBell::PLACE);
        _stage = &_canvas->add<ShopStage>();
        _stage->place(ShopStage::PLACE);
        _canvas->add<PictureView>(Pictures::get("items/lucky_cat")).place({88, 261, 42, 52});
        auto& floor = _canvas->add<Panel>(Box::flat(0x1b211e));
        // Takes up the canvas below the room, from 342 down to 342 + 518 = 860.
        floor.place({0, 342, 480, 518});
        _rest = &_canvas->add<ShutterAction>(ShutterAction::Face::rest, "ShutterRest");
        _rest->place({174, 151, 132, 48});
        _door = &_canvas->add<ShutterAction>(ShutterAction::Face::door, "ShutterExplore");
        _door->place({174, 211, 132, 48});
        _feedback = &_canvas->add<TransactionFeedback>();
    }

    void _add_plates() {
        auto& date = _canvas->add<ShopStatusPlate>("ShopDatePlate");
        date.place({110, 6, 162, 40});
        date.add<Label>("第 3 天").place({46, 9, 102, 21});
        auto& cash = _canvas->add<ShopStatusPlate>("ShopCashPlate", true);
        cash.place({280, 6, 116, 40});
        auto& wallet = cash.add<Label>("1280", Font{20});
        wallet.place({34, 6, 72, 26});
        wallet.align = Align::end;
        _canvas->add<ShopSettingsButton>().place({404, 4, 44, 44});
    }

    void _add_choices() {
        auto& choices = _canvas->add<Flow>(Size{8, 8});
        // Leaves 24 free on both sides: 24 + 432 + 24 = 480.
        choices.place({24, 370, 432, 0});
        choices.add<Button>("拉门", [this] { run(_pull()); });
        // Sets the shutter at once, without the animation. A pull from here opens it the rest of
        // the way, as 0.5 is still less than 1.
        choices.add<Button>("半开", [this] {
            _stage->opening = 0.5f;
            _show_actions(false);
        });
        choices.add<Button>("长按", [this] { _stage->hold_progress = 0.4f; });
        // Goes to full dusk from anywhere below it, so from 0.5 too, and back to day only from 1.
        choices.add<Button>("傍晚", [this] { _turn_to(_stage->dusk < 1 ? 1 : 0); });
        choices.add<Button>("黄昏", [this] { _turn_to(0.5f); });
        choices.add<Button>("按铃", [this] { run(_call()); });
        // A gain, a loss, and sums of four and ten digits, so that both the sign and the width can
        // be judged.
        for (Int amount : {120, -20, 1500, 1234567890}) {
            choices.add<Button>("钱" + std::to_string(amount),
                                [this, amount] { _feedback->show_amount(amount); });
        }
        choices.add<Button>("离开", [this] { free(); });
    }

    // Room, counter and stage each keep a dusk of their own; unless all three are set together,
    // the light in the picture falls apart.
    void _turn_to(float dusk) {
        _room->dusk = _counter->dusk = _stage->dusk = dusk;
        _stage->gold = 1;
    }

    void _show_actions(bool shown) {
        _rest->set_visible(shown);
        _door->set_visible(shown);
    }

    Routine _pull() {
        // Decided before the first wait, because the animation below changes the very value it is
        // read from.
        const bool opens = _stage->opening < 1;
        // The two actions belong to the lowered shutter: they vanish as it starts to open and are
        // back as soon as it starts to close.
        _show_actions(!opens);
        // The three steps run one after another: the handle is moved, then the shutter, and only
        // then is the handle let go.
        co_await _stage->animate(_stage->handle_amount, 1, 0.28);
        co_await _stage->animate(_stage->opening, opens ? 1 : 0, 0.8);
        co_await _stage->animate(_stage->handle_amount, 0, 0.18);
    }

    Routine _call() {
        _bell->ring();
        // Whoever stands there walks off first. Without the wait he would turn into the next one
        // before the player's eyes.
        if (_stage->actor_visible) co_await _stage->walk(ShopStage::AT_COUNTER, ShopStage::GONE, 1.15);
        // Runs through the list and starts over at its end: with 10 people, the eleventh call
        // brings the first again.
        _stage->set_contact(_people[_next++ % _people.size()]);
        co_await _stage->walk(ShopStage::OUTSIDE, ShopStage::AT_COUNTER, 1.45);
    }

    const std::vector<std::string> _people = everybody();
    std::size_t _next = 0;
    Control* _canvas;
    ShopScenery *_room, *_counter;
    CounterBell* _bell;
    ShopStage* _stage;
    ShutterAction *_rest, *_door;
    TransactionFeedback* _feedback;
};

// Everybody at once, with eyes as far shut as the player wants.
class Album : public Panel {
public:
    Album() : Panel(Box::flat(0x4f5a4c), "Album") {
        fill();
        auto& column = add<Column>(8.f);
        auto& choices = column.add<Row>(8.f);
        // Only the first entry names its type; the others in braces take theirs from it.
        for (auto [caption, shut] : {std::pair{"睁眼", 0.f}, {"眯眼", 0.5f}, {"闭眼", 1.f}}) {
            choices.add<Button>(caption, [this, shut] {
                _shut = shut;
                // The painter reads _shut only while painting, so without this the old lids would
                // stay.
                redraw();
            });
        }
        choices.add<Button>("合上", [this] { free(); });
        auto& page = column.add<Painted>([this](Canvas& canvas, Size room) { _paint(canvas, room); });
        page.down = Fit::expand();
    }

private:
    void _paint(Canvas& canvas, Size room) const {
        // Room for 40 portraits, filled row by row: number 7 goes to column 7 % 5 = 2 and row 7 /
        // 5 = 1, both counted from 0.
        constexpr int COLUMNS = 5, ROWS = 8;
        const Size cell{room.x / COLUMNS, room.y / ROWS};
        for (std::size_t at = 0; at < _people.size(); ++at) {
            const std::string key = "portraits/" + _people[at];
            const Picture portrait = Pictures::get(key);
            const Size shown = fitted(portrait.size(), cell);
            const Cell place{static_cast<Int>(at) % COLUMNS, static_cast<Int>(at) / COLUMNS};
            const Rect into{{static_cast<float>(place.x) * cell.x, static_cast<float>(place.y) * cell.y},
                            shown};
            canvas.picture(portrait, into);
            // The lids get the same rectangle as the portrait, so that they land on its eyes at
            // any size. Whoever has no eyes on record is shown as painted.
            if (auto eyes = CustomerFaceRig::eyes(key))
                CustomerFaceRig::draw_lids(canvas, portrait, *eyes, into, _shut);
        }
    }

    const std::vector<std::string> _people = everybody();
    float _shut = 0;
};

}  // namespace

void open_doorway(Control& screen) { screen.add<Doorway>(); }
void open_album(Control& screen) { screen.add<Album>(); }
