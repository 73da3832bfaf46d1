// The shop as it is played from behind its counter, from one morning to the next.
#pragma once

#include "screens/day/main.h"

class ExplorationPanel;
class RentEnding;
class RestConfirmation;
class ShopFront;

class ShopMain : public Main {
public:
    explicit ShopMain(SaveStore store);
    ShopMain(SaveStore store, const SaveSnapshot& first_morning);

    ShopFront& front() { return *_front; }
    ExplorationPanel& outside() { return *_outside; }  // the town, in front of the shop

    // The end of the day: the question, then the night and the morning after, or the end of the lease.
    void preview_day();
    // What the night brought, as long as the day hasn't begun: many put the phone away as the light goes out.
    // Also what a defeat has cost him, until he has recovered: the game may have ended before he read it.
    std::string news_on_return() const;

    bool occupied() const override;
    bool back() override;

protected:
    bool is_seen() const override;
    void show_world() override;
    void show_save_warning() override;

private:
    void _build();
    void _add_outside();
    void _finish_day();
    Routine _pass_night();
    void _show_rent_ending(bool animate = false);

    ShopFront* _front = nullptr;
    ExplorationPanel* _outside = nullptr;
    RestConfirmation* _rest_confirmation = nullptr;
    RentEnding* _rent_ending = nullptr;
    Holds::Hold _over;  // since the end of the lease
    Running _night;
    bool _night_seen = false;  // the first one since the start can't be skipped
};
