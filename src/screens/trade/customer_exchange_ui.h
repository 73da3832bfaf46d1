// Goods for goods, with the difference in cash. The player lays out what he gives and what he takes; nothing
// changes hands until he confirms it.
#pragma once

#include <string>
#include <vector>

#include "engine/containers.h"
#include "screens/kit/page_turner.h"

class ShopFront;
struct ExchangeQuote;

class CustomerExchangeUi : public Column {
public:
    static bool has_something_to_swap(const Value& customer);
    static void start(ShopFront& front);  // with what lies on the counter

    explicit CustomerExchangeUi(ShopFront& front);
    void commit(bool waive);  // lets him off what he can't pay

    // Of the side on show. The key is that of a line: a stack that stands for all of its like, or an offer.
    std::string add_error(const Value& key);  // why not one more
    void change(const Value& key, Int amount);

private:
    struct Side {
        Dict chosen;  // uid of a stack, or id of an offer, to units
        Dict places;  // key to its place in the list, where it stays
        PageTurner turner{24};
    };
    struct Line {
        Value key, item;
        Int units = 0, maximum = 0;  // chosen, and there
    };
    // Stacks of the shop that are the same to him.
    struct Goods {
        std::vector<Int> stacks;  // the first stands for them all
        Int units = 0;
        bool is_wanted = false;
    };
    Side& _side() { return _gives ? _own : _his; }
    ExchangeQuote _quote(bool waive) const;
    const std::vector<Goods>& _goods();
    Value _stack(const Value& key, Int amount);
    void _show();
    void _forget_what_is_gone();
    std::vector<Line> _own_lines();
    std::vector<Line> _his_lines() const;
    std::vector<Line> _lines();  // of the side on show

    void _add_line(const Line& line);
    void _show_from_top();
    void _add_tabs(Column& header);
    void _add_sum(Column& footer, const ExchangeQuote& quote);
    void _add_decisions(Column& footer, const ExchangeQuote& quote);

    ShopFront& _front;
    const std::string _customer;  // his id
    Side _own, _his;
    bool _gives = true;  // the own side is on show

    std::vector<Goods> _judged;  // as long as these are the same:
    Value _judged_items, _judged_customer;
};
