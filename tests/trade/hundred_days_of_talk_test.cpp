// What everybody says at the counter in a hundred days. Read it after you have changed a line, and look for
// what isn't true at that hour, or stale after what he said before: build-test/tests/test_trade
// --gtest_filter=HundredDaysOfTalk.*
#include <deque>
#include <gtest/gtest.h>
#include <map>
#include <set>

#include "base/content.h"
#include "base/outside.h"
#include "base/text.h"
#include "rules/trade/trading.h"
#include "shopkeeper.h"

static void print(const GameState& state, const Trading& desk, const std::string& before) {
    const Contact& contact = Relationships::get_contact(desk.contact_id());
    const bool knows_us = desk.relationships.score(contact.id) >= Relationships::HIGH_AFFINITY;
    std::puts(format_text("\nday %d, %02d:%02d, %s%s. Last time: %s", state.day, state.minute / 60,
                          state.minute % 60, contact.name, knows_us ? ", a friend" : "", before)
                  .c_str());
}

// Somebody who comes every day has other words on each day of a working week.
TEST(HundredDaysOfTalk, bring_no_hello_back_too_soon) {
    constexpr std::size_t VISITS = 5;
    std::set<std::string> hellos;
    for (const char* file : {"greetings.tsv", "dialogue.tsv"})
        for (const Content::Row& row : Content::Table(file))
            if (Relationships::is_contact(row.text("who"))) hellos.insert(row.text("text"));

    Outside::drive(7);
    Shopkeeper player("merchant");
    std::string visit;
    std::map<std::string, std::deque<std::string>> said;  // by contact, the last ones
    player.listener = [&](const Value& customer, const std::string& text) {
        const std::string words = replaced(text, "又见面了。", "");
        if (visit != customer["id"].text()) {
            visit = customer["id"];
            std::deque<std::string>& before = said[customer["contact"]];
            print(player.cycle().state, player.cycle().trading, before.empty() ? "" : before.back());
            if (hellos.contains(words) && !customer.has("story_node"))
                EXPECT_EQ(std::ranges::count(before, words), 0) << words;
            before.push_back(words);
            if (before.size() == VISITS) before.pop_front();
        }
        std::puts(("    " + text).c_str());
    };
    while (player.can_go_on() && player.evenings.size() < 100) player.play_day();
    EXPECT_EQ(player.fault, "");
    Outside::stop_driving();
}
