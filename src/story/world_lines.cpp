#include "story/world_lines.h"

#include <charconv>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <span>
#include <sstream>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/items/item_catalog.h"
#include "story/arrangements.h"
#include "story/record_print.h"

namespace WorldLines {

namespace {

using Json = nlohmann::json;
using RecordPrint::in_print;
using RecordPrint::written;
using Path = std::span<const std::string>;

// Uids and places are numbers, all other keys are texts.
Value key_in(const Value& record, const std::string& name) {
    Int number = 0;
    const char* end = name.data() + name.size();
    const bool is_number = !name.empty() && std::from_chars(name.data(), end, number).ptr == end;
    return is_number && !record.has(name) ? Value(number) : Value(name);
}

// What a story means by this in the place of `before`.
Value meant(const Json& json, const Value& before) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<Int>();
    if (json.is_number()) return json.get<double>();
    if (json.is_string()) return json.get<std::string>();
    if (json.is_array()) {
        List list;
        for (const Json& element : json) list.push(meant(element, before[list.size()]));
        const bool is_cell = before.is_cell() && list.size() == 2 && list[0].is_whole() && list[1].is_whole();
        return is_cell ? Value(Cell(list[0].whole(), list[1].whole())) : Value(list);
    }
    Dict dict;
    for (const auto& [name, entry] : json.items()) {
        const Value key = key_in(before, name);
        dict.set(key, meant(entry, before[key]));
    }
    return json.is_object() ? Value(dict) : Value();
}

std::vector<std::pair<std::string, Value>> entries(const Value& record) {
    std::vector<std::pair<std::string, Value>> entries;
    for (const Value& element : record.list()) entries.emplace_back(std::to_string(entries.size()), element);
    for (const auto& [key, entry] : record.dict()) entries.emplace_back(to_text(key), entry);
    return entries;
}

// "there is no 3; there is: 0 (林婶), 1 (老周)"
std::string no_such(const Value& record, const std::string& name) {
    std::vector<std::string> there;
    for (const auto& [key, entry] : entries(record)) {
        const std::string called = entry.get("kind", entry["name"].text());
        there.push_back(called.empty() ? key : format_text("%s (%s)", key, called));
    }
    const bool has_entries = record.is_dict() || record.is_list();
    return format_text("there is no %s; there is: %s", name,
                       has_entries ? joined(there, ", ") : in_print(written(record)));
}

std::vector<std::string> steps_of(const std::string& path) {
    std::vector<std::string> steps;
    std::istringstream rest(path);
    for (std::string step; std::getline(rest, step, '.');) steps.push_back(step);
    return steps;
}

// What is there as far as the path leads. `path` keeps the steps that lead nowhere.
const Value& follow(const Value& world, Path& path) {
    const Value* at = &world;
    while (!path.empty()) {
        const Value* next = at->find(key_in(*at, path.front()));
        if (!next) break;
        at = next;
        path = path.subspan(1);
    }
    return *at;
}

std::string state(const Value& world, const std::vector<std::string>& steps, const std::string& sign,
                  const Json& wanted) {
    Path beyond = steps;
    const Value& there = follow(world, beyond);
    const bool may_be_gone = beyond.size() == 1 && there.is_dict() && wanted.is_null();
    if (!beyond.empty() && !may_be_gone) return no_such(there, beyond.front());

    const Json found = beyond.empty() ? written(there) : Json();
    bool holds = (found == wanted) == (sign == "==");
    if (sign == "<" || sign == ">") {
        if (!found.is_number() || !wanted.is_number())
            return "only numbers are less or more: " + in_print(found);
        holds = sign == "<" ? found < wanted : found > wanted;
    }
    return holds ? "" : format_text("expected %s %s; it is %s", sign, in_print(wanted), in_print(found));
}

std::string show(const Value& world, const std::string& path) {
    const std::vector<std::string> steps = steps_of(path);
    Path beyond = steps;
    const Value& there = follow(world, beyond);
    if (steps.empty() || !beyond.empty()) return no_such(there, beyond.empty() ? "path" : beyond.front());
    if (there.empty()) std::printf("%s %s\n", path.c_str(), in_print(written(there)).c_str());
    for (const auto& [key, entry] : entries(there))
        std::printf("%s.%s %s\n", path.c_str(), key.c_str(), in_print(written(entry)).c_str());
    return "";
}

// Null takes an entry away.
void put(Value& record, const std::string& name, const Json& wanted) {
    const Value key = key_in(record, name);
    if (wanted.is_null()) {
        record.erase(key);
    } else {
        record.set(key, meant(wanted, record[key]));
    }
}

// `record` with what is wanted at the end of the path. Of a record that is already there, only the entries
// that it names are changed.
Value changed(Value record, Path path, const Json& wanted) {
    if (record.is_nothing()) record = Dict();
    const Value key = key_in(record, path.front());
    Value there = record[key];
    if (path.size() > 1) {
        record.set(key, changed(there, path.subspan(1), wanted));
    } else if (there.is_dict() && wanted.is_object()) {
        for (const auto& [name, entry] : wanted.items()) put(there, name, entry);
        record.set(key, there);
    } else {
        put(record, path.front(), wanted);
    }
    return record;
}

std::string change(DayCycle& shop, const DayCycle::Operation& operation) {
    const Trial trial = try_out(shop.snapshot(), operation);
    return trial.error.empty() ? shop.commit(trial.completed, DayCycle::Levels::silent) : trial.error;
}

std::string set(DayCycle& shop, const std::vector<std::string>& steps, const Json& wanted) {
    const Value world = shop.snapshot().world();
    Path beyond = steps;
    const Value& there = follow(world, beyond);
    // The world's own entries are fixed, its records may get new ones.
    const bool has_room = there.is_dict() && beyond.size() < steps.size();
    if (!beyond.empty() && !has_room) return no_such(there, beyond.front());
    if (const auto arrangement = arrangement_for(steps, meant(wanted, {}))) return change(shop, arrangement);
    return shop.restore(SaveSnapshot(changed(world, steps, wanted)));
}

std::string add_thing(GameState& state, const std::string& kind, Int quantity, const std::string& into) {
    if (!ItemCatalog::get_definition(kind).exists()) return "there is no such kind: " + kind;
    const bool is_grid = state.inventories.has(into);
    const std::string inventory = is_grid ? into : state.inner_id(state.first_of(into));
    if (inventory.empty()) return no_such(state.inventories, into);
    const Int stack = state.stack_limit(kind);
    for (Int left = quantity; left > 0; left -= stack) {
        const Cell cell = state.first_space(kind, inventory);
        if (state.add_item(kind, inventory, cell, std::min(left, stack)) == 0)
            return format_text("%d units of %s find no place in %s", left, kind, inventory);
    }
    return "";
}

std::string add(DayCycle& shop, const std::string& rest) {
    std::string kind, inventory = "shop";
    Int quantity = 1;
    std::istringstream(rest) >> kind >> quantity >> inventory;
    if (quantity < 1) return "add KIND [QUANTITY] [INVENTORY]";
    return change(shop, [&](DayCycle& cycle) { return add_thing(cycle.state, kind, quantity, inventory); });
}

}  // namespace

bool is_one(const std::string& command) { return is_one_of(command, {"state", "show", "set", "add"}); }

std::string play(DayCycle& shop, const std::string& command, const std::string& rest) {
    if (command == "add") return add(shop, rest);
    if (command == "show") return show(shop.snapshot().world(), rest);

    std::istringstream words(rest);
    std::string path, sign, value;
    words >> path;
    if (command == "state") words >> sign;
    std::getline(words >> std::ws, value);
    const Json wanted = Json::parse(value, nullptr, false);
    if (wanted.is_discarded()) return "VALUE is no JSON (a text stands between two \"): " + value;
    if (command == "set") return set(shop, steps_of(path), wanted);
    if (!is_one_of(sign, {"==", "!=", "<", ">"})) return "state PATH == VALUE, or != or < or >";
    return state(shop.snapshot().world(), steps_of(path), sign, wanted);
}

}  // namespace WorldLines
