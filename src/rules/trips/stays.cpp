#include "rules/trips/stays.h"

static constexpr const Stay* ALL[] = {&FREIGHT_STAY, &SUPPLY_STAY, &MERCHANT_STAY, &OUTING_STAY};
constinit const std::span<const Stay* const> STAYS = ALL;
