// How the player himself is: health, strength, a wound, and what he has eaten today.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

class Survival {
public:
    static constexpr Int DAILY_MEAL_LIMIT = 3, MOST_STAMINA = 100;
    static constexpr Int AFTER_A_DEFEAT = 30;  // what is left of his health

    bool injured = false;
    bool antiseptic = false;  // wounds are protected in the next fight
    Int health = 100;
    Int stamina = MOST_STAMINA;
    Int hungry_days = 0, thirsty_days = 0;  // kept for old saves; a night's rest ends both
    Int last_day = 0;                       // of rest
    Int forage_day = 0;                     // of the last search about the shop
    Int meals_eaten = 0;                    // since the last rest

    Dict snapshot() const;
    void restore(const Value& record);
    static std::string validation_error(const Value& record, Int schema, Int day);

    // What he hears who is too tired for a way; %d is what it takes. Food or rest helps against these.
    static constexpr char TIRED_AT_HOME[] = "体力已耗尽，只能选择家作为目的地。请回家休息。",
                          TIRED_FOR_PLACE[] = "体力不足，前往此处需要%d点体力，请补充口粮或回家休息。",
                          TIRED_FOR_MERCHANT[] = "体力不足。前往此处需要%d点，回家不再消耗体力。",
                          TIRED_FOR_FREIGHT[] = "前往此处需要%d点体力。",
                          TIRED_BETWEEN_CAMPS[] = "赶路需要%d点体力。";
    static bool is_tiredness(const std::string& refusal);

    // Sleeping. A wound that nobody has dressed leaves half of the health.
    Int health_after_rest() const { return injured ? 50 : 100; }
    Settlement settle_day(Int day);
    std::string rest_hint() const;  // what he reads before such a night, or ""
    // What he reads before he takes medicine that such a night would undo, or "".
    std::string wound_hint(const std::string& medicine) const;

    // A meal of one unit. Whoever is out names the inventories that he carries: there is no other food for
    // him.
    std::string meal_hint() const;  // how many there were today, for the player
    std::string eat_error(const GameState& state, Int food,
                          const std::vector<std::string>& carried = {}) const;
    std::string eat(GameState& state, Int food, const std::vector<std::string>& carried = {});
    static constexpr char NOT_TIRED[] = "体力是满的，这份先留着。";
    // Why no screen offers it to him now: he can't eat it, or strength, all that it gives, he has in full.
    std::string meal_obstacle(const GameState& state, Int food,
                              const std::vector<std::string>& carried = {}) const;
    static Int stamina_gain(const Value& food);        // of one unit
    static bool can_reserve(const std::string& kind);  // food and water for himself

    // A quarter of a litre, out of a vessel of clean water. It is no meal, and changes the living world at
    // once.
    static constexpr Int DRINK_ML = 250, DRINK_STAMINA = 8;
    static bool can_drink(const Value& vessel);
    std::string drink(GameState& state, Int vessel);

    std::string use_medicine(GameState& state, Int uid);  // at home, wherever it lies

    // An hour's search about the shop. What it will bring can be told before: it depends on the minute.
    static std::string forage_reward(const GameState& state);
    std::string forage(GameState& state, const std::string& destination = "shop");

    // At once, in the living world: food and water that he keeps for himself, or no longer; and ten plain
    // goods that can always be sold, one by one, for half of their price.
    static std::string toggle_reserve(GameState& state, Int uid);
    static Int recovery_price(const std::string& kind);  // 0: not among them
    static std::string sell_one(GameState& state, Int uid);
};
