// A running shop: the living world, its save, and the one lock over both. What the player sees of it stands
// on this: the room with its counter (ShopMain), or the shop of buttons and lists (PlainShop).
//
// What the player decides goes through `perform`:
//
//     if (!game.can_act()) return;
//     std::string refusal = game.act("set_box_number", label);
//     refusal = game.perform([&] { return game.cycle.finish_day(game.save_store); });
//
// Baskets, hand moves and what was said change the living world at once. Whoever does that asks `can_act`
// first, for a step that runs elsewhere would undo it; the change is written when the event is over.
#pragma once

#include <functional>
#include <string>

#include "base/holds.h"
#include "engine/control.h"
#include "rules/day/day_cycle.h"
#include "rules/day/save_store.h"
#include "screens/day/background_save.h"

class GuideRecord;

class Main : public Control {
public:
    static constexpr const char* BUSY = "操作正在完成，请稍后重试。";
    static constexpr const char* UNREADABLE = "原存档无法读取，已停止自动覆盖。";

private:
    Shop _shop;

public:
    GameState& state = _shop.state;
    Trading& trading = _shop.trading;
    Husbandry& husbandry = _shop.husbandry;
    Farming& farming = _shop.farming;
    DayCycle& cycle = _shop.cycle;
    SaveStore save_store;

    // Somebody works on the world: a step of the day, a night, or a thread.
    Holds actions;
    bool busy() const { return actions.any(); }
    std::string obstacle() const;  // why nothing can be changed now, or ""
    bool can_act() const { return !busy() && !save_blocked(); }
    virtual bool occupied() const { return busy(); }  // or a scene plays, and he watches

    // A step that saves itself. Returns its refusal, or "".
    std::string perform(const std::function<std::string()>& step);
    std::string act(const std::string& action, const Value& argument = {});  // by its name (explore_action.h)
    BackgroundSave background{*this};                                        // the same on a thread
    GuideRecord& guidance;                                                   // what the player has been told

    // The save of what changed at once. It is written when the event is over, however much there was, and
    // when the device has taken in the last one.
    void queue_save();
    std::string save_now();  // and waits for the device
    // It couldn't be read, or went on in another window: nothing is written over it.
    bool save_blocked() const { return _save_blocked || save_store.overtaken(); }
    const std::string& last_save_error() const { return _last_save_error; }

    // Fishing gear that the first shops only noted down becomes things. They take room, so that may have to
    // wait: what to tell the player, or "".
    std::string bring_gear_up_to_date();

    // What today's defeat has cost him, until he has recovered, or "": the game may have ended before he read
    // it.
    std::string defeat_of_today() const;

    // Asks for the screen to be drawn anew: once when the event is over, not while somebody acts or something
    // is carried, and not while nobody sees it.
    void refresh();
    // What runs in steps waits for it before the next one: on a slow disk that is due as soon as the last is
    // saved, and somebody would act all the time.
    bool is_shown() const { return !_refresh_wanted; }

    // He leaves this shop, which is saved first. The host takes it away and shows him where he goes. Why he
    // can't, or "".
    enum class To { home, new_shop };
    std::string leave(To where = To::home);
    void ask_to_leave();  // a shop whose save can't be read; the save stays as it is
    Signal<To> left;
    std::string save_before_leaving();

    Signal<> settings_wanted;

    void notice(Notice notice) override;

protected:
    Main(std::string name, SaveStore store);  // goes on where it was left
    Main(std::string name, SaveStore store, const SaveSnapshot& first_morning);

    // What a shop lacks that was saved by an earlier game, or by the plain one.
    void bring_up_to_date();
    // Whoever stands on this calls it when all is there that shows the world.
    void begin();
    // Another shop in its place, also in that of one that can't be read. Why not, or "".
    std::string start_over(const SaveSnapshot& first_morning);
    virtual bool is_seen() const = 0;
    virtual void show_world() = 0;         // as it is now
    virtual void show_save_warning() = 0;  // or that all is well again
    std::string write_world();             // as it stands. Why not, or ""

private:
    void _load();
    void _save();
    void _save_if_due();
    void _follow_device();
    void _hear_device();
    void _refresh_now();

    bool _save_queued = false, _save_blocked = false;
    std::string _last_save_error;
    Node& _device;     // runs while he reads the help, too
    Running _flushes;  // what was saved last
    bool _refresh_wanted = false;
};
