/*
 * Counts the nights of each animal's life and ends it at a limit that depends on its kind. tick()
 * advances one animal by a night and writes its death into its state, and the other functions
 * derive old age, remaining nights and phase from that state. The count is "life_age", kept beside
 * the plain "age"; migrate() supplies it where it is absent.
 */
#include "rules/livestock/animal_lifecycle.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/livestock/livestock.h"

namespace AnimalLifecycle {

static constexpr Int LAST_CALL = 3;  // nights left when the player is reminded of the next generation

// Every kind other than "chicken" gets the shorter span.
LifeSpan life_span(const std::string& kind) {
    return kind == "chicken" ? LifeSpan{.old = 35, .limit = 45} : LifeSpan{.old = 21, .limit = 30};
}

bool is_dead(const Value& animal) { return animal["state"]["dead"].flag(); }

// Falls back to "age" for an animal without "life_age", and to 0 without either.
Int age(const Value& animal) {
    const Value& state = animal["state"];
    return state.get("life_age", state.get("age", 0));
}

bool elderly(const Value& animal, Int at) {
    return (at >= 0 ? at : age(animal)) >= life_span(animal["kind"]).old;
}

Int remaining(const Value& animal) { return std::max<Int>(0, life_span(animal["kind"]).limit - age(animal)); }

std::string phase(const Value& animal) {
    if (is_dead(animal)) return "已死亡";
    if (elderly(animal)) return "老年";
    return animal["state"]["growth"].whole() < ADULT_GROWTH ? "幼年" : "成年";
}

std::string tonight(const GameState& state) {
    Int dying = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        // One night left means death tonight, because tick() adds the night before it looks: a
        // chicken of 44 becomes 45, has 0 left and dies.
        if (Livestock::is_animal(item["kind"]) && !is_dead(item) && remaining(item) <= 1) ++dying;
    }
    return dying == 0 ? "" : format_text("有%d只动物今晚到寿命了。", dying);
}

void tick(Edit animal, std::vector<std::string>& logs) {
    Edit state = animal["state"];
    if (state["dead"].flag()) return;
    // Must be read before "age" goes up. Without a "life_age", age() falls back to "age", and the
    // night would count twice.
    const Int now = age(animal) + 1;
    state["age"] += 1;
    state["life_age"] = now;

    const char* name = animal["kind"] == "rat" ? "老鼠" : "鸡";
    // Death is tested first, so a dying animal gets no other message. The reminder compares for
    // equality and so comes on one night, at 27 for a rat and 42 for a chicken.
    if (remaining(animal) == 0) {
        state["dead"] = true;
        state["health"] = 0;
        state["pregnant"] = false;
        state["pregnancy"] = 0;
        state["death_reason"] = "old_age";
        logs.push_back(format_text("一只%s走到了寿命尽头，请清理一下。", name));
    } else if (now == life_span(animal["kind"]).old) {
        logs.push_back(format_text("一只%s步入老年，吃得多、长得慢了。", name));
    } else if (remaining(animal) == LAST_CALL) {
        logs.push_back(format_text("一只%s的寿命还剩3天，记得安排下一代。", name));
    }
}

void migrate(Edit items) {
    const Value all = items;  // a copy: items change on the way
    for (const auto& [uid, item] : all.dict()) {
        const Value& state = item["state"];
        if (!Livestock::is_animal(item["kind"]) || state.has("life_age")) continue;
        Int lived = state["age"].whole();
        // A living rat of age 50 starts at 21 and has 9 nights left. The dead keep their full age,
        // and "age" itself isn't touched.
        if (!state["dead"].flag()) lived = std::min(lived, life_span(item["kind"]).old);
        items[uid]["state"]["life_age"] = lived;
    }
}

}  // namespace AnimalLifecycle
