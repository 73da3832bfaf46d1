// What the cash gained or lost: a coin and a number that rise over the counter and fade, as near to their
// place as nothing is written. Lies on the shop's canvas, above whatever else is on it.
#pragma once

#include <optional>

#include "engine/control.h"
#include "engine/sound.h"

class TransactionFeedback : public Control {
public:
    TransactionFeedback();
    void show_amount(Int amount);  // in place of the one before; 0 shows nothing

    struct MoneyFloat {
        Int amount;
        float age = 0;  // seconds
        Point aside;    // from its place
    };
    const std::optional<MoneyFloat>& shown() const { return _float; }
    const Voice& voice() const { return _voice; }

protected:
    void draw(Canvas& canvas) override;

private:
    Routine _rise();
    void _keep_off_words();

    std::optional<MoneyFloat> _float;
    Running _rising;
    Voice _voice;
};
