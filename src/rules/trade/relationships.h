// What the town thinks of the shop: how close each of its 38 regulars is to it, its reputation, its standing
// with four factions, what one of them has ordered and who has said that he'll be back.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

struct Contact {
    std::string id, name, faction;
    std::string regular;  // the kind he takes when he comes regularly
    Int units = 0;
    Int premium = 0;  // percent that he pays on top
};

class Relationships {
public:
    struct Faction {
        std::string_view id, name;
    };
    static constexpr Faction FACTIONS[] = {{"survivors", "幸存者营地"},
                                           {"scavengers", "拾荒者联盟"},
                                           {"guards", "营地护卫队"},
                                           {"merchants", "行商商会"}};
    static constexpr Int MOST_SCORE = 100, MOST_STANDING = 1000;
    static constexpr Int HIGH_AFFINITY = 20;  // from that score on the two know each other

    static const std::vector<Contact>& all_contacts();             // in the order of the shop's list
    static const Contact& get_contact(const KeyView& id);          // a blank one for a stranger
    static bool is_contact(const KeyView& id);                     // false for anything but a text, too
    static const std::string& faction_of(const KeyView& contact);  // survivors, for a stranger
    static const char* rank_name(Int standing);

    Dict contacts;        // to {score, supply_day, gift_day} and, once helped, {help_day, help_value}
    Int reputation = 50;  // from -1000 to 1000, like a standing
    Dict factions;        // to the shop's standing with them
    Dict order;           // the one that a regular has placed, or the last one
    Dict visits;          // contact to appointment: customer_visits.h
    // When goods on show last cost the shop its reputation, and how much.
    Int quality_day = 0, quality_loss = 0;
    Dict said;  // what each contact said last on an occasion, and "" who spoke last of all: hashes of the
                // words

    Relationships();
    Int score(const KeyView& contact) const { return contacts[contact]["score"].whole(); }
    Int standing(const KeyView& faction) const { return factions[faction].whole(); }

    // Each stops at the end of its range.
    void change_score(const KeyView& contact, Int amount);
    void change_reputation(Int amount);
    void change_standing(const KeyView& faction, Int amount);

    // What the counter tells after a deal. Only the first of a day with the same contact counts.
    void record_trade(const std::string& contact, Int day, bool sale, bool actual_concession);
    void record_assistance(const std::string& contact, Int day, Int value);  // what was given for nothing
    bool values_discount(const std::string& contact, Int day) const;         // or he has had one today
    bool values_assistance(const std::string& contact, Int day) const;  // or he has had enough of it today
    void record_bad_display(Int day);  // spoiled goods on show, once a day; today's goods don't spoil
    bool supply_bonus(const std::string& contact) const;  // brings one unit more than he would
    double price_factor(const KeyView& contact) const;  // of what he brings: a friendly faction's is cheaper
    static constexpr const char* FRIENDS_ASK_LESS = "友好后供货报价优惠3%，单价不到17的不变。";

    void begin_day(Int day);  // somebody may place an order
    bool awaits_order(Int day) const;
    void complete_order();
    std::string faction_description() const;

    Dict snapshot() const;
    void restore(const Value& record);
    static std::string validation_error(const Value& record, Int day);
};
