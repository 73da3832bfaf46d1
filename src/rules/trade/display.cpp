// What the goods on show do, once a day when the shop opens.
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/regulars.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

namespace {

constexpr Int SURVIVOR = 0, SCAVENGER = 1, GUARD = 2;  // of Trading::PROFILE_NAMES, and of Regulars

Int who_likes(const std::string& kind) {
    const std::string& category = ItemCatalog::get_definition(kind).category;
    if (is_one_of(category, {"food", "water"})) return SURVIVOR;
    return is_one_of(category, {"weapon", "ammo"}) || Armor::is_armor(kind) ? GUARD : SCAVENGER;
}

}  // namespace

std::string Trading::install_showcase() {
    if (state.first_of("showcase") != 0) return "已有陈列架，可从店铺打开。";
    const Cell cell = state.first_space("showcase", "shop");
    if (cell == GameState::NO_CELL) return "店里需要连续 2 格空地，整理后再摆放。";
    return state.add_item("showcase", "shop", cell) == 0 ? "陈列架暂时无法摆放。" : "";
}

DisplayAppeal Trading::display_preview() const {
    DisplayAppeal appeal;
    for (const auto& [uid, item] : state.items().dict()) {
        if (!SignAttraction::is_on_show(state, item)) continue;
        const Int worth = product(reference_value(item), item["quantity"].whole());
        appeal.scores.edit()[who_likes(item["kind"])] += worth;
    }
    const auto& scores = appeal.scores.list();
    const auto best = std::ranges::max_element(scores, {}, [](const Value& score) { return score.whole(); });
    if (best->whole() > 0) appeal.profile = best - scores.begin();
    return appeal;
}

void Trading::lock_display() {
    if (display_day >= state.day) return;
    _dismiss_neighbours();
    _gather_visitors(state.day);
    BuySign::attract(*this);
    const DisplayAppeal appeal = display_preview();
    display_day = state.day;
    display_profile = appeal.profile;
    display_scores = appeal.scores;
    if (display_profile >= 0) _add_display_buyer();
    limit_offers();
    StoryProgress::attach(*this);  // again: whoever had a piece to tell may have been a neighbour who left
    WorldEvents::adjust_customers(*this);  // him, too
    fund_new_customers();
    ShopVisitorEvents::attach(*this);
    FishingBond::attach(*this);
    changed();
}

// They were chosen before anybody knew what would be on show.
void Trading::_dismiss_neighbours() {
    List staying;
    for (const Value& client : customers.list()) {
        if (client.has("bulk_order") || would_book(client) || !CustomerPersonas::find(client["contact"]))
            staying.push(client);
    }
    customers = staying;
}

void Trading::_add_display_buyer() {
    const Profile& profile = PROFILE_NAMES[display_profile];
    const auto& all = customers.list();
    // Whoever comes for a booking wants nothing else, so he isn't the one whom the goods on show attract.
    const auto found = std::ranges::find_if(all, [&](const Value& client) {
        return client["contact"] == profile.contact && !client.has("bulk_order") && !would_book(client);
    });
    Dict buyer = found != all.end() ? Dict(*found) : Regulars::make(*this, display_profile, state.day);
    buyer.set("id", format_text("%d_display", state.day));
    buyer.set("name", std::string("陈列吸引 · ") + profile.name);
    buyer.set("bargain", new_bargain());
    buyer.set("trade_role", "buyer");
    buyer.erase("story_node");                    // one of the two tells it
    buyer.edit("social").erase("opening_guide");  // and one is a new shop's first customer
    if (CustomerVisits::came_as_agreed(buyer)) {  // that is the other one's appointment
        buyer.set("request", Dict());
        buyer.erase("social");
    }
    CustomerTradeRoles::prepare(buyer);
    CustomerSocial::ensure(buyer, state.day, customers.size());
    customers.push(buyer);
}

std::string Trading::display_description() const {
    if (display_day == state.day) return "今日招揽已确定，调整展示明天生效。";
    return "开张首日只接待两位。之后展示商品、求购招牌和好口碑会增加来客；"
           "预约熟客优先。等时间不会凭空增加客人。留用商品不参与招揽。";
}
