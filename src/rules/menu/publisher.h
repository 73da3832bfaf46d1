// What only the publisher knows: addresses, numbers and the players whom he thanks.
#pragma once

#include <string>
#include <vector>

// A part of a text that the player reads. An address is a link to itself.
struct TextPart {
    std::string text;
    bool is_link = false;
};

struct Contributor {
    std::string name;                    // shown as he wrote it
    std::string sort_key, user, source;  // for reference
};

namespace Publisher {

const std::string& value(const std::string& what);    // "group", "operator_email" …
std::vector<TextPart> fill(const std::string& text);  // with the values that its braces name
const std::vector<Contributor>& contributors();

}  // namespace Publisher
