// Choosing the rod to fish with: at home one that goes into the bag, outside one of those that he carries,
// and while he packs one for the way.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"
#include "screens/kit/field_modal.h"

class DepartureLoadout;
class GameState;
class Main;
class SmoothScroll;

class RodManager : public FieldModal {
public:
    // At home among all that he can reach, or among those in a bag and a vehicle that stand ready. On the way
    // the outing's count.
    static void open(Main& game, std::function<void()> closed, Int bag = 0, const std::string& vehicle = "");
    // Nothing is saved before he has packed.
    static void open(Control& page, DepartureLoadout& draft, std::function<void()> closed);

    struct Choice {
        std::function<const GameState&()> state;
        std::function<bool(Int rod)> is_offered, is_ready;  // ready: it would come along as it lies
        std::function<std::string(Int rod)> choose;         // 0: none. Its refusal, or ""
        std::string hint, done;                             // what to know before it, and after
        std::string told;                                   // why a rod of an old shop is missing, or ""
    };
    explicit RodManager(Choice choice);

private:
    static void _show(Control& page, Choice choice, std::function<void()> closed);
    void _refresh();
    void _add_rod(Control& list, const Value& rod, bool is_chosen);
    void _choose(Int rod);

    Choice _choice;
    Label* _chosen;
    Button* _take_off = nullptr;
    SmoothScroll* _list;
};
