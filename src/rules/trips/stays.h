// The ways of being out: with an outing at a place, with freight on the road. Each is a row that its subject
// writes, and that STAYS lists; field_context.h tells everybody else.
#pragma once

#include <optional>
#include <span>

#include "rules/trips/field_context.h"

struct Stay {
    std::string_view prefix;                                // of its sites: "explore_"
    std::optional<Point> (*site)(const std::string& rest);  // where one lies, by what follows the prefix
    std::string (*name)(const std::string& rest);
    std::optional<FieldContext> (*now)(const Exploration& exploration);  // nothing: he isn't out that way

    std::vector<Sites::Pin> (*pins)(const Exploration& exploration) = nullptr;  // on his map, also at home
    void (*leave)(Exploration& exploration) = nullptr;                          // he sets out for elsewhere

    // Why he can't take a step of explore_action there, or "". Otherwise only the step itself may refuse.
    std::string (*refusal)(const Exploration& exploration, const std::string& step) = nullptr;
    // What the shop answers him meanwhile, where its usual words don't fit.
    struct Answer {
        std::string_view asked;  // "open_shop", "rest", "order", "industry" or an action of BusinessActions
        const char* refusal;
    };
    std::span<const Answer> answers = {};
};

// The first that holds hides the others: an outing waits while he is on the road.
extern const std::span<const Stay* const> STAYS;

extern const Stay FREIGHT_STAY, SUPPLY_STAY, MERCHANT_STAY, OUTING_STAY;
