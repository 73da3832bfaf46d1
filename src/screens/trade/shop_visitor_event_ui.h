// Somebody who comes without money: to swap, to beg or to borrow.
#pragma once

#include "engine/containers.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/page_turner.h"

class ShopFront;

class ShopVisitorEventUi : public Node {
public:
    explicit ShopVisitorEventUi(ShopFront& front) : Node("ShopVisitorEventUi"), _front(front) {}

    void start(Int uid = 0);  // with a thing that is to be given to him
    void show();
    void commit(bool decline);

private:
    void _show_request(Column& page);
    void _show_reward(Column& page);
    void _show_choices(Column& page);
    void _add_answers(Column& footer);

    ShopFront& _front;
    std::string _customer;  // his id
    Int _chosen = 0;        // the thing that he would get
    PageTurner _choices{4};
    Weak<DialogueReveal> _words;
};
