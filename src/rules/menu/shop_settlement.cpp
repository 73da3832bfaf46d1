#include "rules/menu/shop_settlement.h"

#include <algorithm>

#include "base/files.h"
#include "base/outside.h"
#include "base/stored_form.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_supplies.h"
#include "rules/menu/release_features.h"
#include "rules/trade/trading.h"

namespace {

constexpr Int TIERS[] = {3000, 8000, 20000, 50000, 100000};  // a point for each that the gain reaches

// Older ledgers name shops with the folder that they lay in then.
std::string name_of(std::string_view prefix) { return std::string(prefix.substr(prefix.rfind('/') + 1)); }

bool is_receipt(const Value& receipt) {
    return receipt["earned"].is_whole(0, std::ssize(TIERS)) && receipt["digest"].is_text() &&
           receipt["digest"].text().size() == 64;
}

SettlementLedger read_ledger(const Value& record) {
    static constexpr const char* INVALID = "结算记录无效，原店铺已保留。";
    const Value& bonus = record["bonus"];
    if (record["version"] != 1 || !bonus.is_whole(0, OpeningSupplies::BONUS_CAP) ||
        !record["closed"].is_dict())
        return {INVALID};
    SettlementLedger ledger{.bonus = bonus.whole()};
    Int earned = 0;
    for (const auto& [key, receipt] : record["closed"].dict()) {
        const std::string name = name_of(key.text());
        if (!SaveStore::is_shop(Files::data_folder() + name) || !is_receipt(receipt)) return {INVALID};
        ledger.closed.set(name, receipt);
        earned += receipt["earned"].whole();
    }
    if (earned != ledger.bonus) return {"结算点数记录不一致，原店铺已保留。"};
    return ledger;
}

// An older ledger that the newer one has grown from.
bool has_grown(const SettlementLedger& older, const SettlementLedger& newer) {
    return older.bonus <= newer.bonus && std::ranges::all_of(older.closed.dict(), [&](const auto& shop) {
               return newer.closed[shop.key] == shop.value;
           });
}

// The shop as it was on its first morning.
std::optional<GameState> beginning(const Value& opening) {
    if (opening.is_nothing()) {
        GameState state;
        state.start_new_game();
        return state;
    }
    const std::string bag = opening.get("bag", "supplies");
    if (bag != "supplies") return NewShop::create(opening["id"], bag);
    return NewShop::create_selected(opening["id"], Dict(opening["supplies"]),
                                    opening["supply_bonus"].whole());
}

struct Capital {
    Int cash = 0, items = 0;
};
std::optional<Capital> capital_of(const std::string& shop, const Value& opening) {
    if (opening.has("settlement_cash"))
        return Capital{opening["settlement_cash"].whole(), opening["settlement_items"].whole()};
    const std::optional<GameState> start = beginning(opening);
    if (!start) return std::nullopt;
    const bool from_menu = shop.starts_with("opening_");
    return Capital{from_menu ? ReleaseFeatures::opening_cash(start->cash) : start->cash,
                   ShopSettlement::item_total(*start)};
}

SettlementQuote value(const SettlementLedger& ledger, const std::string& prefix,
                      const SaveSnapshot& snapshot) {
    if (!ledger.error.empty()) return {ledger.error};
    if (!SaveStore::is_shop(prefix)) return {"这份档案不属于店铺存档。"};
    if (!ledger.available(prefix)) return {"这家店铺已经结算过了。"};
    const LayoutCheck world = prepare_layout_snapshot(snapshot);
    Shop shop;
    if (!world.error.empty() || !shop.cycle.restore(world.snapshot).empty())
        return {"店铺档案无法估值，原文件已保留。"};
    const Value& record = shop.state.inventories["shop"];
    const std::optional<Capital> capital = capital_of(name_of(prefix), record["opening"]);
    if (!capital) return {"旧店铺的起步资产无法核对，原文件已保留。"};

    SettlementQuote quote;
    quote.cash = shop.state.cash;
    quote.items = ShopSettlement::item_total(shop.state);
    quote.capital = sum(capital->cash, capital->items);
    quote.debt = record["industry"]["maintenance_debt"].whole();
    quote.net =
        std::max<Int>(0, difference(difference(sum(quote.cash, quote.items), quote.capital), quote.debt));
    quote.tier = ShopSettlement::tier(quote.net);
    quote.bonus = ledger.bonus;
    quote.earned = std::min(quote.tier, OpeningSupplies::BONUS_CAP - quote.bonus);
    quote.after = quote.bonus + quote.earned;
    quote.digest = sha256(hex_digits(to_stored(snapshot.world())));
    quote.legacy = !record["opening"].has("settlement_cash");
    return quote;
}

struct File {
    std::string path;
    std::optional<std::string> bytes;  // none where there is no file
};

// A file that hasn't changed is left alone, for the disk may be full.
bool put_back(SaveStore& store, const File& file) {
    if (!file.bytes) return Files::is_missing(file.path) || store.remove_shop_file(file.path);
    return Files::read(file.path) == file.bytes || store.restore_shop_file(file.path, *file.bytes);
}

}  // namespace

bool SettlementLedger::available(const std::string& prefix) const {
    return error.empty() && !closed.has(name_of(prefix));
}

std::string ShopSettlement::ledger_prefix() { return Files::data_folder() + "shop_settlements"; }
ShopSettlement::ShopSettlement() : ShopSettlement(std::make_unique<SaveStore>(ledger_prefix())) {}
ShopSettlement::ShopSettlement(std::unique_ptr<SaveStore> ledger) : _store(std::move(ledger)) {
    _store->keeps_at_once = true;  // what it says is final, and at first there is no older file
}
ShopSettlement::~ShopSettlement() = default;

SettlementLedger ShopSettlement::load_ledger() {
    const std::vector<SaveStore::Slot> slots = _store->candidates();
    const auto files = std::ranges::count_if(
        std::array{0, 1}, [&](int slot) { return !Files::is_missing(_store->slot_path(slot)); });
    if (slots.empty()) return {files > 0 ? "结算记录无法读取，请恢复记录后重试。" : ""};

    std::vector<SettlementLedger> ledgers;
    for (const SaveStore::Slot& slot : slots) {
        ledgers.push_back(read_ledger(slot.snapshot->world()));
        if (!ledgers.back().error.empty()) return ledgers.back();
    }
    if (!has_grown(ledgers.back(), ledgers.front())) return {"结算记录不一致，请恢复记录后重试。"};
    return ledgers.front();
}

void ShopSettlement::write_into_both() {
    if (!load_ledger().error.empty()) return;
    const std::vector<SaveStore::Slot> slots = _store->candidates();
    const bool are_alike = slots.size() == 2 && *slots[0].snapshot == *slots[1].snapshot;
    if (!slots.empty() && !are_alike) _store->write(*slots[0].snapshot);
}

std::optional<SaveStore::Slot> ShopSettlement::_newest_sound() {
    for (const SaveStore::Slot& found : _store->candidates()) {
        if (read_ledger(found.snapshot->world()).error.empty()) return found;
    }
    return std::nullopt;
}

SettlementLedger ShopSettlement::what_is_left() {
    const auto sound = _newest_sound();
    return sound ? read_ledger(sound->snapshot->world()) : SettlementLedger();
}

std::string ShopSettlement::begin_anew() {
    if (load_ledger().error.empty()) return "";
    const auto sound = _newest_sound();
    for (int slot : {0, 1}) {
        const std::string path = _store->slot_path(slot);
        if ((sound && sound->slot == slot) || Files::is_missing(path)) continue;
        if (!Files::put_aside(path)) return "结算记录没能移开，请检查存储空间后重试；原文件已保留。";
    }
    return "";
}

SettlementQuote ShopSettlement::quote(const std::string& prefix, const SaveSnapshot& snapshot) {
    return value(load_ledger(), prefix, snapshot);
}

SettlementQuote ShopSettlement::settle(const std::string& prefix, const SaveSnapshot& snapshot,
                                       const SettlementQuote& shown) {
    const SettlementLedger ledger = load_ledger();
    const SettlementQuote quote = value(ledger, prefix, snapshot);
    if (!quote.error.empty()) return quote;
    if (quote != shown) return {"店铺或点数已有变化，请重新查看结算明细。"};

    Dict closed = ledger.closed;
    closed.set(name_of(prefix), Dict{{"earned", quote.earned},
                                     {"digest", quote.digest},
                                     {"net", quote.net},
                                     {"time", to_whole(Outside::unix_time())}});
    const std::string refusal = _write(Dict{{"version", 1}, {"bonus", quote.after}, {"closed", closed}});
    return refusal.empty() ? quote : SettlementQuote{refusal};
}

// The ledger's files stay as they were when the new record can't be written. Once one file has it, the shop
// is closed; the other one may have to wait for the next start.
std::string ShopSettlement::_write(const Dict& record) {
    std::vector<File> before;
    for (int slot : {0, 1}) {
        const std::string path = _store->slot_path(slot);
        before.push_back({path, Files::read(path)});
        if (!before.back().bytes && !Files::is_missing(path)) return "无法备份结算记录，本次未结算。";
    }
    const std::string refusal = _store->write(record);
    if (refusal.empty()) {
        _store->write(record);
        return "";
    }
    bool restored = true;
    for (const File& file : before) restored &= put_back(*_store, file);
    if (!restored) return "结算记录未能恢复，请检查存储空间；店铺原文件已保留。";
    return "结算未完成，店铺和点数均未改变。\n" + refusal;
}

Int ShopSettlement::tier(Int net) {
    return std::ranges::count_if(TIERS, [&](Int threshold) { return net >= threshold; });
}

Int ShopSettlement::item_total(const GameState& state) {
    double total = 0;
    for (const auto& [uid, item] : state.items().dict())
        total += std::max(0.0, Trading::condition_value(item)) * item["quantity"].number();
    return std::max<Int>(0, rounded(total));
}

void ShopSettlement::record_start(GameState& state) {
    const Int items = item_total(state);
    Edit opening = state.inventories.edit("shop")["opening"];
    opening["settlement_cash"] = state.cash;
    opening["settlement_items"] = items;
}
