#include "rules/trade/trading.h"

#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"

static std::string contact_by_name(const std::string& name) {
    if (name.find("护卫") != std::string::npos) return "linlan";
    return name.find("拾荒") != std::string::npos ? "laozhou" : "ahe";
}

Trading::Trading(GameState& shop) : state(shop) { OpeningProfiles::setup_trade(*this); }

std::string Trading::contact_id() const {
    const Value& client = customer();
    return client.has("contact") ? client["contact"].text() : contact_by_name(client["name"]);
}

const Value& Trading::offer(const std::string& id) const {
    static const Value NONE;
    const auto& offers = customer()["offers"].list();
    const auto found = std::ranges::find_if(offers, [&](const Value& each) { return each["id"] == id; });
    return found == offers.end() ? NONE : *found;
}
