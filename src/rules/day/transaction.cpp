// How an action becomes real: tried on a copy, checked, written, and only then brought into the live shop.
#include "base/mistake.h"
#include "rules/day/day_cycle.h"
#include "rules/items/layout_recovery.h"
#include "rules/items/proficiency.h"

namespace {

std::vector<Int> levels(const GameState& state) {
    std::vector<Int> levels;
    for (const auto& branch : Proficiency::NAMES) levels.push_back(Proficiency::level(state, branch.key));
    return levels;
}

// "交易升到4级，学会了「识货」；种植升到2级", or "" when nobody learnt anything.
std::string what_was_learnt(const std::vector<Int>& before, const std::vector<Int>& now) {
    std::string message;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const std::string learnt = Proficiency::level_message(Proficiency::NAMES[i].key, before[i], now[i]);
        if (!message.empty() && !learnt.empty()) message += "；";
        message += learnt;
    }
    return message;
}

}  // namespace

Trial try_out(const SaveSnapshot& start, const DayCycle::Operation& operation) {
    Shop copy;
    if (std::string refusal = copy.cycle.restore(start); !refusal.empty()) return {refusal, {}};
    if (std::string refusal = operation(copy.cycle); !refusal.empty()) return {refusal, {}};
    SaveSnapshot completed = copy.cycle.snapshot();
    return {completed.error(), completed};
}

void Trial::save(SaveStore& store) {
    if (error.empty()) error = store.write(completed);
}

std::string DayCycle::act(SaveStore& store, const Operation& operation, Levels levels) {
    Trial trial = try_out(snapshot(), operation);
    trial.save(store);
    return commit(trial, levels);
}

static void expect_no_change([[maybe_unused]] const DayCycle& cycle,
                             [[maybe_unused]] const SaveSnapshot& checked) {
#ifdef KESTRAVIN_CHECKED
    const Value now = cycle.snapshot().world();
    for (const auto& [part, written] : checked.world().dict())
        if (now[part] != written) mistake("changed after it was checked: " + std::string(part.text()));
#endif
}

std::string DayCycle::commit(const Trial& trial, Levels announce) {
    if (!trial.error.empty()) return trial.error;
    const std::vector<Int> before = levels(state);
    if (std::string refusal = restore(trial.completed); !refusal.empty()) {
        changed();  // the disk is ahead of the world that the player sees: whoever saves writes that again
        return refusal;
    }
    expect_no_change(*this, trial.completed);
    if (announce == Levels::silent) return "";
    const std::string message = what_was_learnt(before, levels(state));
    if (!message.empty()) proficiency_leveled(message);
    return "";
}

LayoutCheck prepare_layout_snapshot(const SaveSnapshot& snapshot) {
    const std::string& error = snapshot.error();
    if (error.empty()) return {"", snapshot};
    if (!error.starts_with(SnapshotChecks::OVERLAP)) return {error, {}};
    LayoutRepair repair = InventoryLayoutRecovery::preview(snapshot.world());
    if (!repair.error.empty()) return {repair.error, {}};
    Value world = snapshot.world();
    world.set("items", repair.items);
    SaveSnapshot repaired(world);
    if (!repaired.error().empty()) return {repaired.error(), {}};
    return {"", repaired, repair.moved};
}
