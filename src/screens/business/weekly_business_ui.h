// The landlord: his visits, his accounts, and what is paid or put off.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/node.h"

class Column;
class ShopFront;
class TouchActionButton;

class WeeklyBusinessUi : public Node {
public:
    explicit WeeklyBusinessUi(ShopFront& front) : Node("WeeklyBusinessUi"), _front(front) {}

    void maybe_visit();  // he comes by when the rent is due and the shop is open and quiet
    void show_landlord(const std::string& dialogue = "");  // the lease; without words he finds his own

private:
    std::string _greeting() const;
    Column& _open_page(const std::string& dialogue);
    void _list_bills(Column& page);
    void _offer_payment();
    void _confirm_payment(Int amount, Int revision);
    void _confirm_deferral();
    bool _perform(const std::string& action, const Value& args);
    void _commit(const std::string& action, const Value& args);  // and shows what he says to it
    TouchActionButton& _answer(const std::string& caption, const std::string& name,
                               std::function<void()> action, bool primary = false);

    ShopFront& _front;
    Int _came_on = 0;  // the last day on which he tried to; a full disk doesn't bring him again and again
};
