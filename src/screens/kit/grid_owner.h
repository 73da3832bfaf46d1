// The screen that a grid belongs to. It hears how each drag ended, and may carry out what takes more than the
// rules of the goods: taking water, reaping and butchering as a step of the day that is saved at once.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/signal.h"
#include "base/value.h"

struct DragPlan;

class GridOwner {
public:
    virtual ~GridOwner() = default;

    // After a drop on one of its grids, and after a drag out of one that nothing took. Empty: it worked.
    virtual void drag_finished(const std::string& /*error*/) {}

    // Why nothing can be moved into this grid now, or "".
    virtual std::string move_error(const std::string& /*inventory*/) const { return {}; }

    // The refusal, or "". Nothing: not offered, and the goods' own rules do it.
    using Answer = std::optional<std::string>;
    virtual Answer take_pit_drag(const Value& /*payload*/, Int /*pit*/) { return {}; }
    virtual Answer reap_drag(const Value& /*payload*/, Int /*crop*/) { return {}; }
    virtual Answer cut_drag(const Value& /*payload*/, const DragPlan& /*plan*/) { return {}; }

    // What else decides whether a thing may be dropped, beside the world of the grid: values that are
    // compared, and signals that tell of a change.
    virtual Value drag_preview_context() const { return {}; }
    virtual std::vector<Signal<>*> drag_preview_sources() { return {}; }
};
