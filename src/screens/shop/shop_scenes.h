// What plays in the doorway: the shutter goes up and down, customers come and go. While a scene plays,
// nothing else can be done.
#pragma once

#include <string>

#include "base/holds.h"
#include "engine/node.h"

class ShopFront;
class ShopStage;

class ShopScenes : public Node {
public:
    static inline double hold_seconds = 0.85;  // of the lever; the player's choice

    explicit ShopScenes(ShopFront& front);

    void hold_lever();
    void drop_lever();
    void let_lever_go();       // by the player
    void toggle_shop();        // the lever, held long enough
    void ring_counter_bell();  // the next one, please
    void sleep_now();
    void protect_rest_after_close();  // the tap that closed a window over the shutter isn't for the bed
    bool rest_blocked() const { return _rest_protection.active(); }
    void finish_departure(const std::string& customer);  // he has walked out, and has said why
    void receive_merchant();                             // the weekly buyer walks in

    void refresh();  // the doorway shows what is so

private:
    void _explain_lever();
    void _next_customer();
    std::string _refusal_to_toggle() const;
    std::string _missed_by_closing() const;
    bool _warns(const std::string& missed, const char* how_to_go_on);
    std::string _refusal_of_next() const;
    Holds::Hold _begin();
    Routine _open();
    Routine _close();
    Routine _change_customers();
    Routine _arrive();
    Routine _see_merchant_off(std::string last_words);
    Routine _leave();
    struct Visitor {
        std::string contact, identity;
    };
    Visitor _visitor() const;  // at the counter, or on his way to it
    Running _pull(float handle);
    Running _move_shutter(float opening);
    std::string _shutter_reaction() const;

    ShopFront& _front;
    Running _holding, _rest_protection, _reading, _asked;
    std::string _warning;  // the last one that he got
};
