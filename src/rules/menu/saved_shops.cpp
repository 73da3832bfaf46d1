#include "rules/menu/saved_shops.h"

#include <set>

#include "base/files.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/shop_settlement.h"

std::optional<std::vector<std::string>> SavedShops::saves() {
    const auto files = Files::list(Files::data_folder());
    const SettlementLedger ledger = ShopSettlement().load_ledger();
    if (!files || !ledger.error.empty()) return std::nullopt;
    std::set<std::string> shops;
    for (const std::string& file : *files) {
        for (const std::string_view slot : {".0.sav", ".1.sav"}) {
            if (!file.ends_with(slot)) continue;
            const std::string prefix = Files::data_folder() + file.substr(0, file.size() - slot.size());
            if (SaveStore::is_shop(prefix) && ledger.available(prefix)) shops.insert(prefix);
        }
    }
    return std::vector(shops.begin(), shops.end());
}

SaveStore& SavedShops::store(const std::string& prefix) {
    if (!_last || _last->prefix != prefix) _last.emplace(prefix);
    return *_last;
}

SaveSnapshot SavedShops::valid_save(const std::string& prefix) {
    if (!SaveStore::is_shop(prefix) || !ShopSettlement().load_ledger().available(prefix)) return {};
    const std::vector<SaveStore::Slot> slots = store(prefix).candidates();
    if (slots.empty() || SnapshotChecks::is_of_later_version(slots[0].snapshot->world())) return {};
    for (const SaveStore::Slot& slot : slots) {
        if (slot.snapshot->error().empty()) return *slot.snapshot;
    }
    for (const SaveStore::Slot& slot : slots) {  // loading moves things apart that overlap
        if (prepare_layout_snapshot(*slot.snapshot).error.empty()) return *slot.snapshot;
    }
    return {};
}

std::string SavedShops::problem(const std::string& prefix) {
    if (!valid_save(prefix).world().is_nothing()) return "";
    const std::vector<SaveStore::Slot> slots = store(prefix).candidates();
    const bool is_later = !slots.empty() && SnapshotChecks::is_of_later_version(slots[0].snapshot->world());
    return is_later ? SnapshotChecks::LATER_VERSION : "存档暂时无法读取，原文件已保留。";
}

std::string SavedShops::standing(const Value& save) {
    const std::string day = format_text("第 %d 天", save["day"]);
    return save["weekly"]["ended_day"].whole() > 0 ? day + " · 租约已终止" : day;
}

std::string SavedShops::last_played(const GamePreferences& preferences) {
    const std::string name = preferences.get(GamePreferences::ACTIVE);
    return Files::data_folder() + name.substr(name.rfind('/') + 1);  // older settings hold the whole path
}

std::string SavedShops::trouble(const GamePreferences& preferences) {
    const SettlementLedger ledger = ShopSettlement().load_ledger();
    if (!ledger.error.empty()) return ledger.error;
    if (!saves()) return "店铺文件夹暂时无法读取，原文件已保留。";
    const std::string last = last_played(preferences);
    return store(last).exists() && ledger.available(last) ? problem(last) : "";
}

SavedShops::Candidate SavedShops::to_continue(const GamePreferences& preferences) {
    const std::string last = last_played(preferences);
    if (const Value save = valid_save(last).world(); !save.is_nothing()) return {last, save};
    for (const std::string& prefix : saves().value_or(std::vector<std::string>())) {
        if (const Value save = valid_save(prefix).world(); !save.is_nothing()) return {prefix, save};
    }
    return {last};
}

void SavedShops::remember(GamePreferences& preferences, const std::string& prefix) {
    const std::string name = prefix.substr(Files::data_folder().size());
    if (preferences.get(GamePreferences::ACTIVE) == name) return;
    preferences.set(GamePreferences::ACTIVE, name);
    preferences.save();
}
