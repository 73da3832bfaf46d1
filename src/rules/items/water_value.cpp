#include "rules/items/water_value.h"

#include <algorithm>

#include "base/text.h"

namespace WaterValue {

namespace {

struct Vessel {
    std::string_view kind;
    Int capacity;  // millilitres
    Int worth;     // empty
};
constexpr Vessel VESSELS[] = {
    {"water_500ml", 500, 1}, {"water", 1000, 1},    {"raw_water", 1000, 1},
    {"water_2l", 2000, 2},   {"water_5l", 5000, 3}, {"water_bucket", 6000, 4},
};
constexpr double CLEAN_LITRE = 25, DIRTY_LITRE = 6;

// A blank row for what is no vessel.
Vessel vessel(const std::string& kind) {
    auto found = std::ranges::find(VESSELS, kind, &Vessel::kind);
    return found == std::end(VESSELS) ? Vessel{} : *found;
}

}  // namespace

bool supports(const std::string& kind) { return capacity(kind) > 0; }
Int capacity(const std::string& kind) { return vessel(kind).capacity; }

Int stored(const std::string& kind, const Value& state) {
    if (kind == "water_bucket")
        return sum(product(state["water"].whole(), 1000), state["water_remainder"].whole());
    return supports(kind) ? state.get("liquid_ml", capacity(kind)) : 0;
}

Int volume(const std::string& kind, const Value& state) {
    return std::clamp<Int>(stored(kind, state), 0, capacity(kind));
}

bool dirty(const std::string& kind, const Value& state) {
    return stored(kind, state) > 0 && (kind == "raw_water" || state["dirty"].flag());
}

std::string priced_kind(const std::string& kind, const Value& state) {
    if (!supports(kind)) return kind;
    return dirty(kind, state) ? "raw_water" : "water";
}

double contents(const std::string& kind, const Value& state, double factor) {
    double litres = static_cast<double>(volume(kind, state)) / 1000;
    return litres * (dirty(kind, state) ? DIRTY_LITRE : CLEAN_LITRE) * factor;
}

double value(const std::string& kind, const Value& state, double factor) {
    return static_cast<double>(vessel(kind).worth) + contents(kind, state, factor);
}

std::string description(const std::string& kind, const Value& state) {
    return format_text("容器 %d · %s %.2f · 合计 %d", vessel(kind).worth,
                       dirty(kind, state) ? "污水" : "净水", contents(kind, state),
                       rounded(value(kind, state)));
}

}  // namespace WaterValue
