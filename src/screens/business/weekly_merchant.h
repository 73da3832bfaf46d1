// 罗老板, who buys any goods the day before the rent, and while a bill is overdue. He comes when the day's
// customers are served, and stands at the counter until he is sent off. What the player lays out for him goes
// onto his list; all of it is sold at once, on his invoice. Whatever sends him away empties the list.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/node.h"

class ShopFront;

class WeeklyMerchant : public Node {
public:
    static constexpr const char* CONTACT = "weekly_merchant";  // his picture
    static constexpr std::size_t ON_THE_COUNTER = 6;           // lines of his list that find room there

    explicit WeeklyMerchant(ShopFront& front) : Node("WeeklyMerchant"), _front(front) {}

    bool is_expected() const;  // today, after the last customer
    void show_merchant();      // he comes to the counter, or the player reads why not
    bool counter_active() const { return _sale_day != 0; }
    void leave_counter();
    void sync_counter();  // he doesn't stay when the world has changed

    // What he says, until the player has heard it.
    void say(const std::string& line);
    const std::string& counter_line() const { return _counter_line; }
    void take_as_heard() { _counter_line.clear(); }

    // His list: units by uid. A sale, and whatever empties the list, begins the next session.
    const Dict& sale_basket() const { return _sale_basket; }
    Int sale_session() const { return _sale_session; }
    bool stage(Int uid);  // one unit more; false: he doesn't take it, and the player reads why
    void cancel_sale();
    void sell(const Value& quote);  // the one that the player has confirmed

    // Stacks that are the same and bring the same are one line, under the key of the first.
    struct Line {
        Int key;
        std::vector<Int> members;
        Int quantity = 0, maximum = 0;  // on the list, and in the shop
        Int price = 0;                  // of a unit
    };
    const std::vector<Line>& grouped_lines() const;
    Line line_of(Int key) const;  // also when nothing of it is on the list
    bool same_group(Int left, Int right) const;
    enum class Change { minus, plus, all, remove };
    void change_quantity(Int key, Change change);

private:
    bool _can_stay() const;
    bool _sale_active() const;
    void _follow_stock() const;
    const std::vector<Int>& _members(Int key) const;
    void _set_basket(Dict basket);

    ShopFront& _front;
    Int _sale_day = 0;  // 0: he isn't here
    Int _came_on = 0;   // on this day he doesn't come again unless he is called
    std::string _counter_line;
    Dict _sale_basket;
    Int _sale_session = 0;

    // Thousands of things are looked through to find what belongs together: once for the shop as it stands.
    struct Found {
        Value items, inventories, basket;
        std::map<Int, std::vector<Int>> groups;  // by key
        std::vector<Line> lines;
    };
    mutable Found _found;
};
