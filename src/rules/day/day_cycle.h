// One running shop: its world, everybody who works in it, and the day that carries them from morning to
// night.
//
// What the player decides is tried on a copy of the shop first. Only when all went well, and the disk has it,
// does it come into the live objects, which stay the same for ever: screens may keep them. What these hold is
// new after every action.
//
//     std::string refusal = cycle.act(store, [&](DayCycle& copy) { return copy.state.split_item(uid, 3); });
#pragma once

#include <functional>
#include <string>

#include "base/signal.h"
#include "rules/business/to_come.h"
#include "rules/business/weekly_business.h"
#include "rules/day/save_snapshot.h"
#include "rules/expedition/survival.h"
#include "rules/expedition/to_come.h"
#include "rules/facilities/to_come.h"
#include "rules/items/game_state.h"
#include "rules/items/save_store.h"
#include "rules/livestock/to_come.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/trading.h"

class DayCycle {
public:
    static constexpr const char* LEASE_ENDED = WeeklyBusiness::LEASE_OVER;
    static constexpr const char* AWAY = "人还在外面呢，回到店里再处理吧。";
    static constexpr const char* HOME_FIRST = "回到店里，就能处理这件事了。";
    static constexpr Int LAST_OPENING = 1320;  // 22:00
    static constexpr const char* TOO_LATE = "天色不早了，歇一晚，明天再开张吧。";

    DayCycle(GameState& state, Trading& trading, Husbandry& husbandry, Farming& farming);
    DayCycle(const DayCycle&) = delete;

    GameState& state;
    Trading& trading;
    Husbandry& husbandry;
    Farming& farming;
    PhoneOrders phone_orders;
    WeeklyBusiness weekly;
    ShopDevelopment development;
    LongTermGoal long_term;
    Survival survival;
    Exploration exploration;
    Purification purification;
    Cooking cooking;
    Repair repair;

    std::string phase = "morning";  // then "open", then "evening"
    List morning_report;            // lines about the last night

    Signal<> changed;                                // after state's and trading's own
    Signal<const std::string&> proficiency_leveled;  // what the player has learnt, in a sentence

    bool is_away() const;  // out in the town, or with a merchant on the map

    // The saved form. Restoring changes everything or, with a refusal, nothing.
    SaveSnapshot snapshot() const;
    std::string restore(const SaveSnapshot& snapshot);

    // The newest save that can be read. An older or mended one is written again into the other slot.
    std::string load_from(SaveStore& store);

    // An action: tried on a copy, checked, written, and then made real. Its refusal, or "".
    using Operation = std::function<std::string(DayCycle& copy)>;
    enum class Levels { announced, silent };
    std::string act(SaveStore& store, const Operation& operation, Levels levels = Levels::announced);
    // The last step alone, for what was tried and written elsewhere.
    std::string commit(const SaveSnapshot& completed, Levels levels = Levels::announced);

    // The day. Opening and closing happen at once; whoever saves hears `changed`.
    std::string open_shop();
    std::string close_shop();
    std::string night_gate() const;  // why the player can't rest now
    Settlement night_preview() const;
    std::string finish_day(SaveStore& store);

private:
    Value _sound_world;  // the last that was restored: most of the next one is still the same
};

// All that makes a shop, in one piece: the live one, or a copy to try something on.
struct Shop {
    GameState state;
    Trading trading{state};
    Husbandry husbandry{state};
    Farming farming{state};
    DayCycle cycle{state, trading, husbandry, farming};
};

// Trying an action on a copy of a saved world, on any thread: what it came to, or why it was refused.
struct Trial {
    std::string error;
    SaveSnapshot completed;
};
Trial try_out(const SaveSnapshot& start, const DayCycle::Operation& operation);

// A world whose only fault is that things overlap, with those things moved apart.
struct LayoutCheck {
    std::string error;
    SaveSnapshot snapshot;
    Int moved = 0;
};
LayoutCheck prepare_layout_snapshot(const SaveSnapshot& snapshot);
