// How the player is: a card with so many points of 100, and a bar.
#pragma once

#include <string>

#include "engine/containers.h"

class Label;

constexpr Color HEALTH_COLOR = 0xb5655a, STAMINA_COLOR = 0xc8ad70;

void make_status_meter(Control& parent, const std::string& caption, Int amount, Color color);

// A heart and his health, in a line where he decides what to risk or what to take.
class HealthMark : public Row {
public:
    explicit HealthMark(std::string name);
    void show(Int health);

private:
    Label* _number;
};
