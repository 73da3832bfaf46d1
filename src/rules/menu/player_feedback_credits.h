// The page that names those who made the game, and thanks the players who helped.
#pragma once

#include <string>
#include <vector>

#include "base/numbers.h"
#include "rules/menu/publisher.h"

struct CreditsLine {
    std::string what;  // "text", "picture" or "rule"
    Int size = 0;      // of the letters, or the picture's height
    std::string name;  // of the control, where others look for it
    std::string text;  // or what the picture shows
};

namespace PlayerFeedbackCredits {

std::vector<Contributor> sorted_contributors();
const std::vector<CreditsLine>& lines();  // from top to bottom

}  // namespace PlayerFeedbackCredits
