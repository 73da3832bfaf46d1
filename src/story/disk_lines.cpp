#include "story/disk_lines.h"

#include <csignal>
#include <sys/resource.h>

#include "base/files.h"
#include "base/text.h"
#include "rules/day/save_store.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_settlement.h"

namespace DiskLines {

static constexpr double FLUSH_SECONDS = 0.05;  // as a phone may take

static std::string last_state = "free";
const std::string& state() { return last_state; }

// No file takes anything any more, whoever writes.
static void set_full(bool full) {
    std::signal(SIGXFSZ, SIG_IGN);  // or the first write would end the program
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
}

static void damage(const SaveStore& store, std::initializer_list<int> copies = {0, 1}) {
    for (const int copy : copies) Files::write(store.slot_path(copy), "?");
}

static std::string damage_newest_shop() {
    const auto shops = SavedShops::saves();
    if (!shops || shops->empty()) return "there is no shop to damage";
    damage(SaveStore(shops->back()));
    return "";
}

std::string play(const std::string& what) {
    const SaveStore ledger(ShopSettlement::ledger_prefix());
    if (what == "damaged") return damage_newest_shop();
    if (what == "damaged ledger") {
        damage(ledger);
    } else if (what == "damaged ledger 0" || what == "damaged ledger 1") {
        damage(ledger, {what.back() - '0'});
    } else if (is_one_of(what, {"full", "slow", "failing", "free"})) {
        Files::pretend_device(what == "slow" ? FLUSH_SECONDS : 0, what == "failing");
        set_full(what == "full");
        last_state = what;
    } else {
        return "a disk is full, slow, failing, free or damaged";
    }
    return "";
}

}  // namespace DiskLines
