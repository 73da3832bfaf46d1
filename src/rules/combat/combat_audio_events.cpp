#include "rules/combat/combat_audio_events.h"

#include "rules/items/game_state.h"

static constexpr Int MOST_EVENTS = 64;

void CombatAudioEvents::emit(GameState& state, const std::string& action, const std::string& kind) {
    const Int number = state.side_values["combat_audio_seq"].whole() + 1;
    List events = state.side_values["combat_audio_events"];
    events.push(Dict{{"seq", number}, {"action", action}, {"kind", kind}});
    while (events.size() > MOST_EVENTS) events.erase(0);
    state.side_values.set("combat_audio_events", events);
    state.side_values.set("combat_audio_seq", number);
}
