// What the player is told about his data: one text for the build of a channel, whose SDK signs him in, and
// one for all others.
#pragma once

#include <vector>

#include "base/numbers.h"
#include "rules/menu/publisher.h"

struct PolicyParagraph {
    Int size;  // of its letters
    std::vector<TextPart> parts;
};

namespace PrivacyPolicy {

// Changes with the channel's text. Whoever has agreed to another one is asked again.
inline constexpr const char* VERSION = "2026-10-21-pelorin-2";

const std::vector<PolicyParagraph>& of_channel();
const std::vector<PolicyParagraph>& plain();

}  // namespace PrivacyPolicy
