// One shop's progress on disk: two files in turn, so that whatever happens the last good save is still there.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/value.h"

class SaveStore {
public:
    static constexpr Int VERSION = 1, MAX_BYTES = 8'388'608, MAX_PAYLOAD = MAX_BYTES - 4096;

    struct Slot {
        Int generation;
        int slot;
        Value snapshot;
    };

    SaveStore();  // the first shop's
    explicit SaveStore(std::string path_prefix);
    virtual ~SaveStore() = default;

    std::vector<Slot> candidates();  // the sound saves, newest first
    bool exists() const;             // sound or not
    std::string write(const Value& snapshot);
    std::string delete_shop();

    std::string prefix;
    int protected_slot = -1;  // the one that was loaded: `write` spares it while it is sound

    // For the ledger of shops, which keeps its own copies.
    virtual bool remove_shop_file(const std::string& path);
    virtual bool restore_shop_file(const std::string& path, const std::string& bytes);
    std::string slot_path(int slot) const;
};
