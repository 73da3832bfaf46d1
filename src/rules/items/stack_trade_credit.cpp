/*
 * Keeps the count of unpaid units in a stack's state: no entry when all are unpaid, the flag alone
 * when none are, both entries when they are mixed. The count is read against the quantity of the
 * moment, so whatever changes a quantity has to read it before and write it again after.
 */
#include "rules/items/stack_trade_credit.h"

#include <algorithm>

namespace StackTradeCredit {

static Int quantity_of(const Value& item) { return std::max<Int>(0, item.get("quantity", 0)); }

Int unpaid(const Value& item) {
    const Value& state = item["state"];
    Int all = quantity_of(item);
    if (state.has(FIELD)) return std::clamp<Int>(state[FIELD].whole(), 0, all);
    return state["trade_xp_paid"].flag() ? 0 : all;
}

// Written in one way only, so that equal stacks have equal states.
static void write_unpaid(Edit state, Int count, Int quantity) {
    state.erase(FIELD);
    if (count == quantity) {
        state.erase("trade_xp_paid");
        return;
    }
    state["trade_xp_paid"] = count == 0;
    if (count > 0) state[FIELD] = count;
}

void set_unpaid(Edit item, Int count) {
    Int quantity = quantity_of(item);
    write_unpaid(item["state"], std::clamp<Int>(count, 0, quantity), quantity);
}

Dict properties_for(const Value& item, Int count, Int offset, bool unpaid_first) {
    Int all = quantity_of(item), unpaid_units = unpaid(item), paid = all - unpaid_units;
    Int end = sum(offset, count);
    // Of 10 units with 4 unpaid, the first 6 are paid. Taking 5 from offset 4 gives min(9, 10) -
    // max(4, 6) = 3 unpaid.
    Int taken =
        unpaid_first ? std::min(end, unpaid_units) - offset : std::min(end, all) - std::max(offset, paid);
    Dict properties = item["state"];
    write_unpaid(properties, std::max<Int>(0, taken), count);
    return properties;
}

void consume(Edit item, Int count, bool unpaid_first) {
    Int before = unpaid(item), left = std::max<Int>(0, difference(quantity_of(item), count));
    item["quantity"] = left;
    // With paid units leaving first, 8 taken from 10 with 4 unpaid leave 2, both unpaid. The other
    // way round 4 - 8 falls below zero and set_unpaid makes it 0.
    set_unpaid(item, unpaid_first ? difference(before, count) : std::min(before, left));
}

void add(Edit item, Int count, const Value& properties) {
    // Read before the quantity grows: in a stack with neither entry the newcomers would otherwise
    // count twice.
    Int before = unpaid(item), joining = unpaid(Dict{{"quantity", count}, {"state", properties}});
    item["quantity"] += count;
    set_unpaid(item, sum(before, joining));
}

void transfer(Edit source, Edit target, Int count) {
    add(target, count, properties_for(source, count));
    consume(source, count);
}

Int sale_value(const Value& item, Int count, Int value) {
    if (count <= 0) return 0;
    // Selling 8 of 10 units with 4 unpaid for 100 uses up the 6 paid ones first, so 2 of the 8 are
    // eligible and the result is 25.
    Int paid = quantity_of(item) - unpaid(item), eligible = std::max<Int>(0, count - paid);
    return rounded(static_cast<double>(value) * static_cast<double>(eligible) / static_cast<double>(count));
}

void mark_paid(Edit properties) {
    properties.erase(FIELD);
    properties["trade_xp_paid"] = true;
}

std::string validation_error(const Value& item) {
    const Value& state = item["state"];
    if (!state.has(FIELD)) return "";
    if (!state[FIELD].is_whole(0, quantity_of(item))) return "物品交易经验份数无效。";
    if (state["trade_xp_paid"].flag() && state[FIELD] != 0) return "物品交易经验记账冲突。";
    return "";
}

}  // namespace StackTradeCredit
