// A page of the panel. It shows the world as it was when it was built, unless it can take in what has
// happened since. Its manners are its own: where back and home lead, and what happens to what runs on it when
// the player is called away.
#pragma once

#include <memory>

#include "engine/containers.h"

class ExplorationPanel;

class OutingPage : public Column {
public:
    explicit OutingPage(ExplorationPanel& owner, float gap = 0, std::string name = "")
        : Column(gap, std::move(name)), panel(owner) {}

    virtual bool refresh() { return false; }  // true: it shows the world as it is now

    struct Frame {
        Color color = 0x191610;
        float margin = 0;
        bool has_line = false;  // above it, for what came of the last step; or the page says that itself
        bool waits_for_card = false;  // it isn't built anew beneath a card that lies on it
    };
    virtual Frame frame() const { return {}; }
    // That the last save has failed stands above the page, unless it says so itself. "": it hasn't.
    virtual bool tells_of_save(const std::string&) { return false; }

    virtual void go_home() {}  // one step homewards, as far as one can go from here

    // What runs stands still: he is called away, asked whether he wants to leave, or back after a restart.
    // False: there was nothing to stop.
    virtual bool pause() { return false; }
    virtual bool lets_go() { return true; }  // to another page; false: it plays something first
    virtual void ended() {}                  // another page follows

    bool back() final;  // while something is to be seen, nothing happens
    bool may_close() final;
    void notice(Notice notice) override;

protected:
    virtual bool go_back() { return pause(); }  // false: on to the question whether he wants to leave

    ExplorationPanel& panel;
};

// The pages, as a table (outing_pages.cpp): the first whose time has come is to be seen.
struct OutingPageRow {
    bool (*is_due)(const ExplorationPanel& panel);
    std::unique_ptr<OutingPage> (*make)(ExplorationPanel& panel);
};
const OutingPageRow& due_page(const ExplorationPanel& panel);
