// What the player sees of the channel's gate: a page over everything else, behind which the game stands
// still.
#pragma once

#include <optional>

#include "engine/scene.h"

class PelorinGate;
struct GateScreen;

class PelorinAccessGate : public Layer {
public:
    explicit PelorinAccessGate(PelorinGate& gate);

    void process(double seconds) override;
    bool back() override;
    bool may_close() override;

private:
    void _show();
    void _fill(const GateScreen& screen);
    void _close_review();

    PelorinGate& _gate;
    std::optional<PauseHold> _pause;
};
