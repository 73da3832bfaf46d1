// The player changes what a factory is to make, press after press. Each change is saved on a thread, and
// tonight is played through there, too, so that the page goes on answering.
#pragma once

#include <functional>
#include <string>

#include "rules/industry/factory_plans.h"

class Main;

// "target", "toggle" or "auto_delivery", with the arguments of that action (park_actions.h). Why it can't be
// done now, or "" when it was begun. `settled` then hears the refusal, or "" and what the factory will do
// tonight. By that time the page may be gone.
std::string save_factory_plan(
    Main& game, const std::string& action, const Value& args,
    std::function<void(const std::string& refusal, const ProductionPreview& tonight)> settled);
