#include "story/disk_lines.h"

#include <csignal>
#include <sys/resource.h>

#include "base/files.h"
#include "base/text.h"
#include "rules/items/save_store.h"
#include "rules/menu/saved_shops.h"

namespace DiskLines {

static constexpr double FLUSH_SECONDS = 0.05;  // as a phone may take

bool set_full(bool full) {
    std::signal(SIGXFSZ, SIG_IGN);  // or the first write would end the program
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const bool was_full = limit.rlim_cur == 0;
    limit.rlim_cur = full ? 0 : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
    return was_full;
}

static std::string damage_newest_shop() {
    const auto shops = SavedShops::saves();
    if (!shops || shops->empty()) return "there is no shop to damage";
    for (const int slot : {0, 1}) Files::write(SaveStore(shops->back()).slot_path(slot), "?");
    return "";
}

std::string play(const std::string& what) {
    if (what == "damaged") return damage_newest_shop();
    if (!is_one_of(what, {"full", "slow", "failing", "free"}))
        return "a disk is full, slow, failing, free or damaged";
    Files::pretend_device(what == "slow" ? FLUSH_SECONDS : 0, what == "failing");
    set_full(what == "full");
    return "";
}

}  // namespace DiskLines
