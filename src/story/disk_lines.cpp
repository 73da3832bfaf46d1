#include "story/disk_lines.h"

#include <csignal>
#include <sys/resource.h>

#include "base/files.h"
#include "rules/items/save_store.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_settlement.h"

namespace DiskLines {

bool set_full(bool full) {
    std::signal(SIGXFSZ, SIG_IGN);  // or the first write would end the program
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const bool was_full = limit.rlim_cur == 0;
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
    return was_full;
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
    if (what == "damaged ledger")
        damage(ledger);
    else if (what == "damaged ledger 0" || what == "damaged ledger 1")
        damage(ledger, {what.back() - '0'});
    else if (what == "full" || what == "free")
        set_full(what == "full");
    else
        return "a disk is full, free or damaged";
    return "";
}

}  // namespace DiskLines
