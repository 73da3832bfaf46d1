#include "base/signal.h"

#include <gtest/gtest.h>

TEST(Signal, listeners_may_come_and_go_while_they_are_told) {
    auto changed = std::make_unique<Signal<int>>();
    std::vector<std::string> heard;
    Listening second, late;
    Listening first = changed->listen([&](int n) {
        heard.push_back("first " + std::to_string(n));
        second.stop();
        late = changed->listen([&](int m) {
            heard.push_back("late " + std::to_string(m));
            changed = nullptr;
        });
    });
    second = changed->listen([&](int) { heard.push_back("second"); });
    (*changed)(1);
    first.stop();
    (*changed)(2);
    EXPECT_EQ(heard, (std::vector<std::string>{"first 1", "late 2"}));
    EXPECT_EQ(changed, nullptr);
}
