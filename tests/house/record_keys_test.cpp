// Reads of a record never fail, so a misspelt key is only an entry that is never there, and nobody notices.
// Here it is noticed, as nothing else has that name.
#include <array>
#include <gtest/gtest.h>
#include <map>
#include <set>

#include "base/text.h"
#include "sources.h"

namespace {

// Written, and only looked at together with the rest of their record.
const std::set<std::string> NEVER_READ{
    "area_id",        "baseline_value",     "cargo_report",   "contents",      "context",
    "destinations",   "guarantees_applied", "message",        "minimum_value", "no_space",
    "persona",        "point_floor_added",  "protected",      "quality_added", "record",
    "sampled_grades", "source_inventory",   "special_extras", "stage",         "tutorial_generated",
    "value_added"};

std::string_view without_space(std::string_view text) {
    return text.substr(0, text.find_last_not_of(" \n") + 1);
}

// Whether a record is being written around this last brace: Dict{{"key", 5}}, const Dict world{{"key", 5}},
// return {{"key", 5}}.
bool is_in_record(std::string_view before) {
    for (int deep = 1; deep > 0 && !before.empty();) {
        before.remove_suffix(1);
        if (before.ends_with('}')) ++deep;
        if (before.ends_with('{')) --deep;
    }
    before = without_space(before.substr(0, before.size() - !before.empty()));
    const std::array OPENING{"Dict", "return", "(", ","};
    if (std::ranges::any_of(OPENING, [&](const char* word) { return before.ends_with(word); })) return true;
    while (!before.empty() && is_letter(before.back())) before.remove_suffix(1);
    return before.ends_with("Dict ");
}

// Whether it names an entry of a record.
bool is_key(const Quote& quote, const std::string& code, const std::string& file) {
    if (!std::ranges::all_of(quote.text, is_letter)) return false;
    if (file.ends_with("_checks.cpp")) return true;  // tables of them
    const std::string_view before = without_space(std::string_view(code).substr(0, quote.begin - 1));
    const std::array ASKING{"[", ".get(", ".has(", ".find(", ".erase(", ".set(", "edit(", "KeyView("};
    return std::ranges::any_of(ASKING, [&](const char* call) { return before.ends_with(call); }) ||
           (before.ends_with('{') && is_in_record(before));
}

// The names in content/, and those in the tests' own code.
std::set<std::string> known_elsewhere() {
    std::set<std::string> known;
    read_folder("content", [&](const std::string&, const std::string& text) { known.merge(words_of(text)); });
    read_folder("tests", [&](const std::string& file, const std::string& code) {
        const bool is_code = file.ends_with(".cpp") || file.ends_with(".h");
        if (!is_code || file.starts_with("house/")) return;
        for (const Quote& quote : quotes_in(code)) {
            const bool is_sentence = quote.text.find(' ') != std::string::npos;
            if (!is_sentence) known.merge(words_of(quote.text));
        }
    });
    return known;
}

TEST(House, no_key_stands_alone) {
    std::map<std::string, int> times;
    std::map<std::string, std::string> alone;  // and where
    read_folder("src", [&](const std::string& file, const std::string& code) {
        for (const Quote& quote : quotes_in(code)) {
            ++times[quote.text];
            const auto line =
                std::count(code.begin(), code.begin() + static_cast<Int>(quote.begin), '\n') + 1;
            if (is_key(quote, code, file)) alone.emplace(quote.text, format_text("src/%s:%d", file, line));
        }
    });
    EXPECT_GT(alone.size(), 500u);
    const std::set<std::string> known = known_elsewhere();
    std::erase_if(alone, [&](const auto& entry) {
        const std::string& key = entry.first;
        return times[key] > 1 || known.contains(key) || NEVER_READ.contains(key);
    });

    for (const auto& [key, place] : alone)
        ADD_FAILURE() << place << ": the key \"" << key << "\" stands nowhere else. Is it misspelt?\n"
                      << "If only old saves have it, let a test load one.";
}

}  // namespace
