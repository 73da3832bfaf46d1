// One running shop: its world, everybody who works in it, and the day that carries them from morning to
// night.
//
// What the player decides is tried on a copy of the shop first. Only when all went well, and the disk has it,
// does it come into the live objects, which stay the same for ever: screens may keep them. What these hold is
// new after every action.
//
//     std::string refusal = cycle.act(store, [&](DayCycle& copy) { return copy.state.split_item(uid, 3); });
//
// Whoever takes these steps one by one, as on a thread, calls `try_out`, `save` and `commit`.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/signal.h"
#include "rules/day/save_snapshot.h"
#include "rules/day/save_store.h"
#include "rules/day/settlement.h"
#include "rules/items/game_state.h"

class Cooking;
class Exploration;
class Farming;
class Husbandry;
class LongTermGoal;
class PhoneOrders;
class Purification;
class Repair;
class ShopDevelopment;
class Survival;
class Trading;
class WeeklyBusiness;

// An action as it went on a copy of the shop: the world that came of it, or why it was refused.
struct Trial {
    std::string error;
    SaveSnapshot completed;

    void save(SaveStore& store);  // unless it was refused
};

class DayCycle {
public:
    static const char* const LEASE_ENDED;  // what everything answers then
    static constexpr const char* AWAY = "人还在外面呢，回到店里再处理吧。";
    static constexpr const char* HOME_FIRST = "回到店里，就能处理这件事了。";
    static constexpr Int LAST_OPENING = 1320;  // 22:00
    static constexpr const char* TOO_LATE = "天色不早了，歇一晚，明天再开张吧。";

    DayCycle(GameState& state, Trading& trading, Husbandry& husbandry, Farming& farming);
    DayCycle(const DayCycle&) = delete;
    ~DayCycle();

    GameState& state;
    Trading& trading;
    Husbandry& husbandry;
    Farming& farming;

    // The others who work here. Whoever asks one of them for something includes the header of its subject.
    PhoneOrders& phone_orders() const;
    WeeklyBusiness& weekly() const;
    ShopDevelopment& development() const;
    LongTermGoal& long_term() const;
    Survival& survival() const;
    Exploration& exploration() const;
    Purification& purification() const;
    Cooking& cooking() const;
    Repair& repair() const;

    std::string phase = "morning";  // then "open", then "evening"
    List morning_report;            // lines about the last night

    Signal<> changed;                                // after state's and trading's own
    Signal<const std::string&> proficiency_leveled;  // what the player has learnt, in a sentence

    bool is_away() const;  // out in the town, whatever for
    // Why what he asks of the shop must wait until he is back (rules/trips/stays.h), or "".
    std::string away_refusal(const std::string& asked, const std::string& usual = AWAY) const;

    // The saved form. Restoring changes everything or, with a refusal, nothing.
    SaveSnapshot snapshot() const;
    std::string restore(const SaveSnapshot& snapshot);

    // The newest save that can be read. The device gets it anew; a mended one goes into the other slot.
    std::string load_from(SaveStore& store);

    // An action: tried on a copy, checked, written, and then made real. Its refusal, or "".
    using Operation = std::function<std::string(DayCycle& copy)>;
    enum class Levels { announced, silent };
    std::string act(SaveStore& store, const Operation& operation, Levels levels = Levels::announced);
    // The last step: it becomes real, unless it was refused.
    std::string commit(const Trial& trial, Levels levels = Levels::announced);

    // The day. Opening and closing happen at once; whoever saves hears `changed`.
    std::string open_shop();
    std::string close_shop();
    std::string night_gate() const;  // why the player can't rest now
    Settlement night_preview() const;
    std::string finish_day(SaveStore& store);

private:
    void _bring_in(const Value& world);

    struct Subjects;
    std::unique_ptr<Subjects> _subjects;
    SoundWorld _sound;  // the last that was restored, as it was saved: most of the next one is still the same
};

// All that makes a shop, in one piece: the live one, or a copy to try something on.
class Shop {
    struct Parts;
    std::unique_ptr<Parts> _parts;

public:
    Shop();
    ~Shop();

    GameState& state;
    Trading& trading;
    Husbandry& husbandry;
    Farming& farming;
    DayCycle& cycle;
};

// On any thread.
Trial try_out(const SaveSnapshot& start, const DayCycle::Operation& operation);

// A world whose only fault is that things overlap, with those things moved apart.
struct LayoutCheck {
    std::string error;
    SaveSnapshot snapshot;
    Int moved = 0;
};
LayoutCheck prepare_layout_snapshot(const SaveSnapshot& snapshot);
