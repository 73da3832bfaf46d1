#include "screens/guide/guide_record.h"

#include "rules/guide/tutorial_progress.h"
#include "screens/day/main.h"

static constexpr double RETRY_SECONDS = 3;

Value GuideRecord::now() const { return TutorialProgress::record_of(_game.state); }

// The living shop has it only while it is looked at as a whole, and again once it is written or about to be.
std::string GuideRecord::_write(const Value& next) {
    Dict& grids = _game.state.inventories;
    const Dict before = grids;
    grids.edit("shop")["tutorial"] = next;
    const Dict after = grids;
    const SaveSnapshot snapshot = _game.cycle.snapshot();
    grids = before;
    if (!snapshot.error().empty()) return snapshot.error();
    if (!_game.save_store.is_flushed()) {
        grids = after;
        later([this] { _game.queue_save(); });
        return "";
    }
    const std::string refusal = _game.save_store.write(snapshot);
    if (refusal.empty()) grids = after;
    return refusal;
}

bool GuideRecord::change(const Value& next) {
    if (!_game.can_act()) return false;
    _retry.stop();
    _problem = _game.perform([&] { return _write(next); });
    if (_problem.empty()) return true;
    _waiting = next;
    _made_from = now();
    _retry = later(RETRY_SECONDS, [this] { later([this] { try_again(); }); });
    refused();
    return false;
}

void GuideRecord::try_again() {
    if (_problem.empty()) return;
    if (_game.occupied()) {  // a way across the town ends when the world changes
        _retry = later(RETRY_SECONDS, [this] { later([this] { try_again(); }); });
    } else if (now() == _made_from) {
        change(_waiting);
    } else {
        _problem.clear();  // something else has been written since
    }
}
