// The counter as a list: who stands there, what lies between the two of you, what it comes to, and everything
// that could join it, a tap for each unit.
#pragma once

#include <functional>

#include "screens/plain/plain_panel.h"

class GoodsList;

class PlainCounter : public Column {
public:
    explicit PlainCounter(PlainShop& shop);

    std::string destination = "shop";  // of what is bought
    void refresh();                    // once it is seen

    Label& message() const { return *_message; }
    // Goods on the counter change the living shop at once.
    void change(const std::string& done, const std::function<std::string()>& step);

private:
    void _show_goods();

    PlainShop& _shop;
    PlainPanelView *_customer, *_wishes, *_price, *_terms, *_answers;
    Column* _trade;  // all of it but the customer
    Label *_laid_heading, *_message, *_goods_heading;
    GoodsList *_laid, *_goods;
};
