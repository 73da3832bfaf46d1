// The shop as it is seen from behind the counter, and what holds its parts together: 480 x 860 units in the
// middle of the window. The street's wall goes on around it.
//
// Everything that floats over the shop is a child of `canvas`. Each part does its own work and knows the
// others through this one.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/holds.h"
#include "engine/control.h"
#include "engine/label.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/object_popup.h"

class ContainerWindows;
class CounterParcels;
class CounterSaleTray;
class CounterTrade;
class CustomerSpeech;
class ContextualGuide;
class CustomerTradeUi;
class FishingBondUi;
class GuideRecord;
class IndustrialParkUi;
class ItemCodex;
class ShopFloor;
class ShopHelpSheet;
class Main;
class NewPlayerGuide;
class ShopNotices;
class ShopRoom;
class ShopScenes;
class TransactionFeedback;
class WeeklyMerchant;
class WeeklyVisits;

class ShopFront : public Control {
public:
    explicit ShopFront(Main& game);

    Main& game;
    Signal<> rest_wanted, door_wanted;
    Signal<> map_wanted;  // the door, without the question whether he gets ready first
    static constexpr Size CANVAS{480, 860};
    static void place_as_canvas(Control& control);
    Control& canvas;

    // Its parts, from the room at the back to what people say.
    ShopRoom& room;              // walls, counter, plates, and all that can be pressed there
    ShopScenes& scenes;          // the shutter, the bell, and who walks in and out
    ShopFloor& floor;            // what the shop owns and has standing about
    CounterTrade& counter;       // goods that change sides, and the confirmed deal
    CounterSaleTray& sale_tray;  // goods laid out for the customer
    CounterParcels& parcels;     // what was ordered by telephone and waits to be carried in
    ShopNotices& notices;        // the toast, and what else is written over the shop
    ContainerWindows& windows;   // of boxes, bags, cages
    TouchActionButton& veil;     // over all that lies behind the popup, where a page wants to be alone
    ObjectPopup& popup;
    CustomerSpeech& speech;
    TransactionFeedback& transaction_feedback;

    CustomerTradeUi& customer_ui;  // the pages on which is dealt with who stands at the counter
    WeeklyMerchant& merchant;      // who buys anything before the rent
    WeeklyVisits& visits;          // his and the landlord's
    FishingBondUi& fisherman;      // what he leaves on the counter
    IndustrialParkUi& park;        // the factories, by telephone
    ShopHelpSheet& help_sheet;     // over all of it
    ItemCodex& codex;              // all kinds of things, in the handbook

    // What the player is taught: a course on his first day, and a lesson whenever he comes to something new.
    GuideRecord& guidance;
    NewPlayerGuide& guide;
    ContextualGuide& lessons;  // over the town, too

    // While a scene plays, the player watches: whoever plays one holds it.
    Holds playing;
    bool scene_busy() const { return playing.any(); }
    // Nothing else happens, and what the player does can be saved.
    bool can_act() const;
    // Main's `perform` for the parts and pages: what refuses the step is written over the shop, and a coin
    // tells what it cost or brought. False: nothing happened.
    bool perform(const std::function<std::string()>& step);
    bool act(const std::string& action, const Value& argument = {});

    Int selected_uid = 0;  // the thing whose page is open

    void refresh();  // for `Main`, which knows when
    void toast(const std::string& text);
    void update_save_warning();
    bool handle_back();
    std::vector<FloatingFrame*> open_windows();  // the topmost first
    bool hides_title(Rect place);  // of one of them, or its ×. What is written over the shop never does.

    // The popup. Closed by the player, what it was about is given up with it; after a finished deal it isn't.
    Column& open_popup(const PopupShape& shape, const std::string& caption);
    void close_popup(bool cancel = true);
    void veil_shop();  // behind the page that was just opened: a tap beside it closes it

    // What its pages are made of. The name is for stories.
    Label& label(Control& parent, const std::string& text, float font_size = 16,
                 const std::string& name = "");
    TouchActionButton& button(Control& parent, const std::string& caption, const std::string& name,
                              std::function<void()> action);
    TouchActionButton& button(Control& parent, const std::string& caption, std::function<void()> action);
    // Below a green page, always in sight. What the page is for is `primary`.
    TouchActionButton& answer(const std::string& caption, const std::string& name,
                              std::function<void()> action, bool primary = false);

    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;
};
