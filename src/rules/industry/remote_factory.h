// The older factory, which only saves from before the industrial park have: one line that turns meat into
// cans, five or ten at a time. Its employee comes to the shop, takes meat along and brings the cans.
//
// A batch waits for the player's meat, travels, queues, is made, is shipped and has arrived; its record tells
// all of that. What the factory holds of meat are parts of one piece each: {kind, props, mass, unit_mass,
// quantity}.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace RemoteFactory {

// What it can be developed by, once and for all.
struct Build {
    std::string_view id, name, hint;
    Int price, days;  // until it is in use
};
inline constexpr Build BUILDS[] = {
    {"pig", "养猪场", "建设和首批育肥共4天，每日最多提供600g肉；使用时计养殖费用。", 2000, 4},
    {"feed", "饲料种植与加工", "接入猪场后，降低本批养殖成本。", 2500, 3},
    {"packaging", "金属包装生产线", "每罐包装成本从15降到4，按实际生产数量计费。", 2200, 3},
    {"worker", "生产线与第二名工人", "日生产上限从10罐增加到20罐，不需要手动排班。", 1500, 2},
};

bool own(const GameState& state);
const Value& data(const GameState& state);                         // the record; nothing without a factory
bool available(const GameState& state, const std::string& build);  // bought, and in use by now
Int capacity(const GameState& state);                              // cans a day
Int stock_mass(const GameState& state);                            // its spare meat, in grams
std::vector<Int> home_sources(const GameState& state);             // meat that the employee may take along

// {count, home, parts, stock, industry, home_g, buy_g, meat_cost, pack_cost, labor, delivery, total, start,
// due, error, …}. "order" wants it back as it was.
Dict preview(const GameState& state, Int count, bool use_home = false, const std::string& phase = "morning");

// "purchase", "order" with the quote, "handover", "cancel", "collect_raw" and "build" with an {id}, "collect"
// with {id, inventory}, "send_raw" with {uid}.
std::string apply(DayCycle& copy, const std::string& action, const Value& args);

// The employee.
bool staff_needed(const GameState& state);
void staff_today(GameState& state);  // he comes when the shop opens

bool can_cancel(const Value& batch);  // it isn't being made yet, and all that was paid comes back

Lines morning(GameState& state);
void keep_promises(GameState& state);  // meat that was put aside for it has been parted into smaller stacks
std::string validation_error(const Value& record, Int day, const Value& items);

// For its own parts.
inline constexpr Int GRAMS_A_CAN = 100, PIG_GRAMS_A_DAY = 600, DAYS_TO_SHOP = 2;
inline constexpr Int MOST_PARTS = 256;   // of meat in stock
inline constexpr Int MOST_HISTORY = 50;  // batches that were received
Edit edit_data(GameState& state);
Int mass_of(const Value& parts);
void start_ready(GameState& state);
Int grams_of(const Value& meat);

}  // namespace RemoteFactory
