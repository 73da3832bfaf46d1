#include "rules/hunting/hunting_pelts.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/hunting/game_animals.h"
#include "rules/items/game_state.h"

namespace HuntingPelts {

namespace {

constexpr Int DAMAGED = 1, GOOD = 2, PERFECT = 3;
struct Quality {
    std::string_view label;
    double value, legacy_value;
    std::string_view note;
};
constexpr Quality QUALITIES[] = {
    {"受损", 0.2, 0.7, "皮毛受损，补射与霰弹更容易破坏皮毛，出售价值降低。"},
    {"完好", 0.6, 1.0, "皮毛保存较好，出售价值适中。"},
    {"完美", 1.4, 1.2, "皮毛完整，精准命中红色要害更容易获得，出售价值更高。"},
};

const GameAnimal* wearer(const std::string& pelt) {
    const auto found = std::ranges::find(Hunting::animals(), pelt, &GameAnimal::pelt);
    return found == Hunting::animals().end() ? nullptr : &*found;
}

const Quality& row(Int quality) {
    return QUALITIES[(quality >= DAMAGED && quality <= PERFECT ? quality : GOOD) - 1];
}

}  // namespace

bool supports(const std::string& kind) { return wearer(kind) != nullptr; }

Int trail_price(const std::string& kind) {
    const GameAnimal* animal = wearer(kind);
    return animal ? animal->pelt_price : 0;
}

std::string label(Int quality) { return std::string(row(quality).label); }

double factor(const std::string& kind, const Value& properties) {
    Int quality = properties.get("pelt_quality", GOOD);
    if (!supports(kind) || quality < DAMAGED || quality > PERFECT) return 1.0;
    bool current = properties["pelt_price_version"] == CURRENT_PRICE_VERSION;
    return current ? row(quality).value : row(quality).legacy_value;
}

std::string description(const Value& properties) {
    if (!properties.has("pelt_quality")) return "";
    const Quality& quality = row(properties["pelt_quality"].whole());
    return format_text("皮毛品质：%s\n%s", quality.label, quality.note);
}

std::string item_error(const Value& item) {
    const Value& state = item["state"];
    auto is_wrong = [&](const KeyView& key, Int least, Int most) {
        return state.has(key) && !(supports(item["kind"]) && state[key].is_whole(least, most));
    };
    if (is_wrong("pelt_grid_version", 1, 2)) return "皮毛占格版本无效。";
    if (is_wrong("pelt_price_version", 2, CURRENT_PRICE_VERSION)) return "皮毛价格版本无效。";
    return is_wrong("pelt_quality", DAMAGED, PERFECT) ? "皮毛品质无效。" : "";
}

Int quality(const Value& hunt) {
    if (hunt.has("pelt_quality")) return hunt["pelt_quality"].whole();
    if (!hunt.has("wounds")) return GOOD;
    const Value& wounds = hunt["wounds"];
    Int hits = wounds["hits"].whole();
    if (wounds["rough"].flag() || hits >= 3) return DAMAGED;
    if (hunt["pelt_rules"] != 1) {  // shot before there was a roll
        if (wounds["body"].whole() > 0) return DAMAGED;
        return hits == 1 ? PERFECT : GOOD;
    }
    Int roll = hunt["pelt_roll"].whole();
    if (hits == 2) return roll < 80 ? DAMAGED : GOOD;
    if (hits != 1) return GOOD;
    if (wounds["precise"].flag()) return roll < 95 ? PERFECT : GOOD;
    return roll < 85 ? GOOD : PERFECT;
}

void ensure_roll(const GameState& state, Edit hunt) {
    if (hunt["pelt_rules"] == 1) return;
    const Value& shop = state.inventories["shop"];
    Int met = shop.has("hunting_day") ? shop["hunting_day"]["used"].whole() : hunt["seq"].whole();
    Random chance(text_hash(
        format_text("pelt:%d:%d:%d:%s", shop.get("hunting_seed", 1), state.day, met, hunt["animal"].text())));
    hunt["pelt_roll"] = chance.whole(0, 99);
    hunt["pelt_rules"] = 1;
}

void record_hit(Edit hunt, bool weak, bool rough, Int max_health, bool precise) {
    if (!hunt.has("wounds")) {
        // A wound from before wounds were counted is one hit.
        Int earlier = hunt["health"].whole() < max_health ? 1 : 0;
        hunt["wounds"] = Dict{{"hits", earlier}, {"body", 0}, {"rough", false}};
    }
    Edit wounds = hunt["wounds"];
    wounds["hits"] += 1;
    if (!weak) wounds["body"] += 1;
    if (rough) wounds["rough"] = true;
    if (precise) wounds["precise"] = true;
}

std::string hunt_error(const Value& hunt) {
    bool drawn = hunt.has("pelt_rules") || hunt.has("pelt_roll");
    if (drawn && (hunt["pelt_rules"] != 1 || !hunt["pelt_roll"].is_whole(0, 99)))
        return "猎物品质抽签记录无效。";
    if (!hunt.has("pelt_quality")) return "";
    bool fixed =
        hunt["pelt_quality"].is_whole(DAMAGED, PERFECT) && is_one_of(hunt["phase"], {"dead", "searched"});
    return fixed ? "" : "猎物品质结果无效。";
}

}  // namespace HuntingPelts
