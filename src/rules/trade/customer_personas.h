// The neighbours who come to the counter beside the five who come every day: who they are, which of them come
// today, and what each of them wants.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class Trading;

struct Persona {
    std::string id;  // his contact's too
    Int number = 0;  // his row in the table; moods and greetings turn by it
    std::string role;
    std::string favorite;  // the one thing he comes for; "" for those who want this today and that tomorrow
    List pool;             // what he may want
    Int quantity = 0;
    Int premium = 0;            // percent that he adds while he asks for it
    Int permanent_premium = 0;  // and on every unit of his favourite
    Int budget = 0;
    std::string temper;  // of those with a favourite
    List offers;

    bool is_special() const { return !favorite.empty(); }
};

namespace CustomerPersonas {

const std::vector<Persona>& profiles();  // special and common, each in the order in which they take turns
const Persona* find(const KeyView& id);  // null for a contact who is none

// Adds today's to the customers, but for those who stand there already. The goods on show decide who comes.
void populate(Trading& trading, Int day);

// One of them, as he comes to the counter (persona_customer.cpp). He asks for `wanted` if he ever would.
Dict make(const Trading& trading, const std::string& id, Int day, const std::string& wanted = "");

Int preference_premium(const Value& customer, const std::string& kind);

}  // namespace CustomerPersonas
