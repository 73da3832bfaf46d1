// How much of a thing on a merchant's shelf the player wants. Every number is laid out below at once, so it
// says whether that fits and can be paid.
#pragma once

#include <string>

#include "rules/trips/merchant_plan.h"
#include "screens/kit/exploration_confirmation.h"

class DayCycle;
class NumberField;

class MerchantChooser : public ExplorationConfirmation {
public:
    MerchantChooser(const DayCycle& cycle, const std::string& merchant, const MerchantPlan& plan,
                    const std::string& kind);

    const MerchantPlan& plan() const { return _plan; }  // once confirmed, with all that he has chosen

private:
    void _show();
    std::string _lay(Int count);
    std::string _text() const;

    const DayCycle& _cycle;
    const std::string _merchant, _kind;
    const Int _before, _available;  // packs that are planned already, and that are left
    MerchantPlan _plan;

    NumberField* _count;
    Label* _refusal;
};
