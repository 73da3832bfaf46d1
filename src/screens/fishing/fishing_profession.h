// The water where the player stands with his rod, at the lake or at one of the bays. Each cast is paid for
// and each fish stored as an action of its own, on a thread, so that the float never stops in the air.
// Whatever lies above the water lets him rest: no fish gets away meanwhile.
#pragma once

#include "engine/button.h"
#include "screens/expedition/outing_page.h"
#include "screens/fishing/play.h"

class PlayView;

class FishingProfession : public OutingPage {
public:
    static constexpr const char* SESSIONS = "fishing_sessions";  // the group of those that are open

    explicit FishingProfession(ExplorationPanel& panel);
    ~FishingProfession() override;

    // For stories: {species, weight_g} of what bites next, and how the fight goes.
    static inline Dict bites_next;
    const Play& play() const { return _play; }

    Frame frame() const override { return {.color = 0x16303a}; }
    bool tells_of_save(const std::string& problem) override;
    bool refresh() override;
    void entered() override;
    void ended() override;

protected:
    bool go_back() override { return true; }  // whoever wants to leave says so

private:
    void _take_rod();

    Routine _play_on();
    void _wake();  // something moves
    bool _is_calm() const;
    void _advance(double seconds);
    void _show();
    void _show_world();  // as far as it isn't play

    void _press();
    void _cast();
    void _hook();
    void _store();
    std::string _words_for_loss() const;
    void _lose();
    void _keep_trying();
    bool _land_unsaved();
    void _save_late(double seconds);
    void _hear_of_landing(const std::string& refusal);
    void _throw_chum();

    Play _play;
    PlayView& _view;
    Button& _chum;

    Running _playing;
    double _seen_at = 0;
    std::string _rod;              // as it is shown
    Dict _caught;                  // the hooked fish
    std::string _worn_out;         // what the cast has used up, to be said after it
    std::string _told;             // what came of its landing, to be said when it hangs there
    bool _waits_for_room = false;  // when it hangs there and isn't stored yet
    Value _tried_with;             // the things that left it none
    bool _is_unsaved = false;      // it is his, but the disk is full
    double _since_try = 0;         // to save it
};
