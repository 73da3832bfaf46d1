#include "rules/trade/trading.h"

#include "base/outside.h"
#include "rules/items/game_state.h"

void Trading::start_day(Int day) {
    if (day <= generated_day) return;
    generated_day = day;
    price_tier = "normal";
    display_day = 0;
    display_profile = -1;
    display_scores = List{0, 0, 0};
    customer_index = 0;
    basket = Dict();
    customers = List();
    changed();
}

void Trading::clear_basket() {
    price_tier = "normal";
    basket = Dict();
    changed();
}

void Trading::lock_display() {
    if (display_day == state.day) return;
    display_day = state.day;
    changed();
}

Dict Trading::new_bargain() {
    return {{"used", false}, {"accepted", false}, {"honored", false},
            {"mode", ""},    {"lines", List()},   {"roll", Outside::chance().whole(0, 99)},
            {"chance", 0}};
}
