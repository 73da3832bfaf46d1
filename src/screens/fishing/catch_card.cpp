/*
 * Builds the card of one caught fish from its species, weight and tags, and can add a kitchen
 * line, which gives either the calories or the reason why the fish can't be cut.
 */
#include "screens/fishing/catch_card.h"

#include "base/text.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "screens/kit/shop_menu_style.h"

using namespace ShopMenuStyle;

Column& CatchCard::add(Control& list, const Value& caught) {
    auto& facts = card(list);
    // Grams are shown as kilograms, so 1250 g reads 1.250 kg.
    add_line(facts,
             format_text("%s · %.3f kg", FishStats::name(caught["id"]), caught["weight_g"].number() / 1000));
    add_line(facts, joined(FishStats::tags(caught), " · "), MUTED);
    return facts;
}

bool CatchCard::add_food(Column& card, const Value& caught) {
    const std::string refusal = FishFood::processing_error(caught["id"], caught["weight_g"].whole());
    if (refusal.empty())
        add_line(card, format_text("可食部分 %d kcal", FishFood::caught_calories(caught)));
    else
        add_line(card, refusal, MUTED);
    return refusal.empty();
}
