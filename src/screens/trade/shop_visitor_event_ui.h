// Somebody who comes without money: to swap, to beg or to borrow.
#pragma once

#include "engine/containers.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/page_turner.h"

class ShopFront;

class ShopVisitorEventUi : public Column {
public:
    static void start(ShopFront& front, Int uid = 0);  // with a thing that is to be given to him

    ShopVisitorEventUi(ShopFront& front, Int uid);
    void commit(bool decline);

private:
    void _show();
    void _show_request();
    void _show_reward();
    void _show_choices();
    void _add_answers(Column& footer);

    ShopFront& _front;
    const std::string _customer;  // his id
    Int _chosen;                  // the thing that he would get
    PageTurner _choices{4};
    Weak<DialogueReveal> _words;
};
