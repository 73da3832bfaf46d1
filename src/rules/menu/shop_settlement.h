// Closing a shop for good. What it has come to since it was opened turns into points, which every later shop
// may spend on its luggage. A ledger of its own remembers the shops that were closed; their files stay as
// they are.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "rules/day/save_store.h"

class GameState;

// Shops are named by their files, without the folder, which may move.
struct SettlementLedger {
    std::string error;  // why it can't be relied on: then no shop is open, and none may be opened
    Int bonus = 0;      // the points of all that were closed
    Dict closed;        // name to what it gave: earned, digest, net, time

    bool available(const std::string& prefix) const;  // may this shop still be played?
};

// What closing a shop would bring. Shown to the player, and compared whole when he agrees.
struct SettlementQuote {
    std::string error;  // for the player; then nothing else counts
    Int cash = 0, items = 0, capital = 0, debt = 0;
    Int net = 0;                                     // what it has gained, in money
    Int tier = 0, earned = 0, bonus = 0, after = 0;  // in points: worth, given, had, and had then
    std::string digest;                              // of the save that was valued
    bool legacy = false;  // it never wrote down its capital, which was worked out anew

    friend bool operator==(const SettlementQuote&, const SettlementQuote&) = default;
};

class ShopSettlement {
public:
    ShopSettlement();  // with the ledger of the data folder
    explicit ShopSettlement(std::unique_ptr<SaveStore> ledger);
    ~ShopSettlement();
    static std::string ledger_prefix();  // of its files there

    // Read anew each time. Either of its files is enough.
    SettlementLedger load_ledger();
    void write_into_both();  // at the start: one may be damaged, or older than the other
    Int bonus() { return load_ledger().bonus; }
    // For the player whose ledger can't be relied on: he goes on with the newest file that is sound by
    // itself. Without any he has no points, and his closed shops are open again. The others stay beside it.
    // Why they are still in the way, or "".
    std::string begin_anew();
    SettlementLedger what_is_left();

    // `snapshot` is the shop as it lies on the disk.
    SettlementQuote quote(const std::string& prefix, const SaveSnapshot& snapshot);
    // Only what the player was shown is settled. Whatever happens meanwhile, the shop is open and the points
    // are as they were, or it is closed and they have grown.
    SettlementQuote settle(const std::string& prefix, const SaveSnapshot& snapshot,
                           const SettlementQuote& shown);

    static Int tier(Int net);
    static Int item_total(const GameState& state);  // the worth of everything in it, wherever it lies
    static void record_start(GameState& state);     // its capital, once, when it is new

private:
    std::optional<SaveStore::Slot> _newest_sound();
    std::string _write(const Dict& record);

    std::unique_ptr<SaveStore> _store;
};
