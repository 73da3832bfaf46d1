// A running shop: the living world, its save, and the screen on which it is played.
//
// What the player decides goes through `perform`, which is the one lock over the world and the disk:
//
//     if (!game.can_act()) return;
//     std::string refusal = game.perform([&] { return game.cycle.finish_day(game.save_store); });
//
// Baskets, hand moves and what was said change the living world at once. Whoever does that asks `can_act`
// first, for a step that runs elsewhere would undo it; the change is written when the event is over.
#pragma once

#include <functional>
#include <string>

#include "base/holds.h"
#include "engine/control.h"
#include "rules/day/day_cycle.h"
#include "rules/items/save_store.h"

class RentEnding;
class RestConfirmation;
class ShopFront;

class ShopMain : public Control {
public:
    static constexpr const char* BUSY = "操作正在完成，请稍后重试。";
    static constexpr const char* UNREADABLE = "原存档无法读取，已停止自动覆盖。";

    explicit ShopMain(SaveStore store);  // goes on where it was left
    ShopMain(SaveStore store, const SaveSnapshot& first_morning);

private:
    Shop _shop;

public:
    GameState& state = _shop.state;
    Trading& trading = _shop.trading;
    Husbandry& husbandry = _shop.husbandry;
    Farming& farming = _shop.farming;
    DayCycle& cycle = _shop.cycle;
    SaveStore save_store;

    ShopFront& front() { return *_front; }

    // Somebody works on the world: a step of the day, a night, or a thread.
    Holds actions;
    bool busy() const { return actions.any(); }
    std::string obstacle() const;  // why nothing can be changed now, or ""
    bool can_act() const { return !busy() && !save_blocked(); }

    // A step that saves itself. Returns its refusal, or "".
    std::string perform(const std::function<std::string()>& step);

    // The save of what changed at once. It is written when the event is over, however much there was.
    void queue_save();
    std::string save_now();
    // It couldn't be read, or goes on in another window: nothing is written over it.
    bool save_blocked() const { return _save_blocked || save_store.overtaken(); }
    const std::string& last_save_error() const { return _last_save_error; }

    // Asks for the screen to be drawn anew: once when the event is over, not while somebody acts or something
    // is carried, and not while nobody sees it.
    void refresh();

    // The end of the day: the question, then the night and the morning after, or the end of the lease.
    void preview_day();

    // He leaves this shop for another one, which the host puts in its place. Why he can't, or "".
    std::string leave();
    void ask_to_leave();  // a shop whose save can't be read; the save stays as it is
    Signal<> new_shop_wanted;

    bool back() override;
    bool may_close() override;
    void notice(Notice notice) override;

private:
    void _load();
    void _begin();
    std::string _write();
    void _refresh_now();
    void _finish_day();
    Routine _pass_night();
    void _show_rent_ending(bool animate = false);

    ShopFront* _front = nullptr;
    RestConfirmation* _rest_confirmation = nullptr;
    RentEnding* _rent_ending = nullptr;
    Running _night;
    bool _night_seen = false;  // the first one since the start can't be skipped
    bool _save_queued = false, _save_blocked = false;
    std::string _last_save_error;
    bool _refresh_wanted = false;
};
