#include "rules/trips/field_context.h"

#include <algorithm>
#include <ranges>

#include "rules/expedition/exploration_geography.h"
#include "rules/trips/stays.h"

struct Current {
    const Stay* stay = nullptr;  // none at home
    FieldContext context;
};
static Current current(const Exploration& exploration) {
    for (const Stay* stay : STAYS)
        if (const std::optional<FieldContext> now = stay->now(exploration)) return {stay, *now};
    return {};
}

FieldContext field_context(const Exploration& exploration) { return current(exploration).context; }

std::string field_refusal(const Exploration& exploration, const std::string& step) {
    const Stay* stay = current(exploration).stay;
    return stay && stay->refusal ? stay->refusal(exploration, step) : "";
}

std::string away_refusal(const Exploration& exploration, const std::string& asked, const std::string& usual) {
    const Stay* stay = current(exploration).stay;
    if (!stay) return "";
    const auto answer = std::ranges::find(stay->answers, asked, &Stay::Answer::asked);
    return answer == stay->answers.end() ? usual : answer->refusal;
}

void leave_field(Exploration& exploration) {
    for (const Stay* stay : STAYS)
        if (stay->leave) stay->leave(exploration);
}

static const Stay* stay_at(const std::string& site) {
    const auto found =
        std::ranges::find_if(STAYS, [&](const Stay* stay) { return site.starts_with(stay->prefix); });
    return found == STAYS.end() ? nullptr : *found;
}

std::optional<Point> Sites::find(const std::string& id) {
    if (id == "shop") return *ExplorationGeography::site(id);
    const Stay* stay = stay_at(id);
    return stay ? stay->site(id.substr(stay->prefix.size())) : std::nullopt;
}

std::string Sites::name(const std::string& id) {
    if (id == "shop") return "家";
    const Stay* stay = stay_at(id);
    return stay ? stay->name(id.substr(stay->prefix.size())) : "";
}

std::string Sites::of_pin(const std::string& pin) {
    return pin == "shop" || stay_at(pin) ? pin : "explore_" + pin;
}

std::vector<Sites::Pin> Sites::pins(const Exploration& exploration) {
    std::vector<Pin> all;
    for (const Stay* stay : STAYS | std::views::reverse)  // where he has been comes before what is on offer
        if (stay->pins) std::ranges::move(stay->pins(exploration), std::back_inserter(all));
    return all;
}
