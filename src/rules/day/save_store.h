// One shop's progress on disk: two files in turn, so that whatever happens the last good save is still there.
// For one thread at a time.
//
// What is written outlives the game at once. A cut of power it outlives when the device has it, which a phone
// takes 0.1 s for: that goes on beside the player's hands. The next save waits for it, so one of the two
// files is always safe, and a cut of power costs one save at most. Once the device has refused a save,
// nothing counts as written before it is kept, until one is.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "base/files.h"
#include "rules/day/save_snapshot.h"

class SaveStore {
public:
    static constexpr Int VERSION = 1, MAX_BYTES = 8'388'608, MAX_PAYLOAD = MAX_BYTES - 4096;
    static constexpr std::string_view FIRST_SHOP = "kestravin_save";  // the name of its files

    // Why nothing was written. The game goes on where it was, and he may try again.
    static constexpr const char *NOT_OPENED = "无法写入存档，进度尚未保存。",
                                *NO_ROOM = "存储空间不足，进度尚未保存。请清理空间后重试。",
                                *NOT_VERIFIED = "存档校验失败，上一份有效存档仍保留。",
                                *TOO_LARGE = "存档过大，未覆盖原存档。";
    static bool is_refusal(const std::string& text);

    // What was read, written or found in it once isn't read again as long as the file is the same.
    struct Slot {
        Int generation;
        int slot;
        std::shared_ptr<const SaveSnapshot> snapshot;
    };

    SaveStore();  // the first shop's
    explicit SaveStore(std::string path_prefix) : prefix(std::move(path_prefix)) {}
    virtual ~SaveStore() = default;

    std::vector<Slot> candidates();  // the sound saves, newest first
    bool exists() const;             // sound or not
    virtual std::string write(const SaveSnapshot& snapshot);
    bool is_flushed() const;  // the next save needn't wait
    // Waits for the device, as everybody does who ends the game, leaves the shop or deletes files. Why it has
    // refused the last save, or "": he is told until a later one is kept, which takes that one's place.
    std::string flush();
    bool keeps_at_once = false;  // always waits for the device before a file is replaced

    // Somebody else has written since this store last read or wrote: from then on it writes nothing.
    bool overtaken() const { return _overtaken; }

    // Only a shop can be deleted, not the ledger of shops. Both files go, or none.
    static bool is_shop(const std::string& prefix);
    std::string delete_shop();

    std::string prefix;
    int protected_slot = -1;  // `write` spares it while it is sound
    // The one that was loaded. The game may have been killed before the device had it, and a device that has
    // refused a file once may say of the same file later that it has it: so it is written anew.
    void protect_loaded(int slot);

    // For the ledger of shops, which keeps its own copies.
    std::string slot_path(int slot) const;
    virtual bool remove_shop_file(const std::string& path);
    bool restore_shop_file(const std::string& path, const std::string& bytes);

private:
    std::vector<Slot> _read();
    std::vector<Slot> _read_before_write();
    std::optional<Slot> _read_slot(int slot);
    int _free_slot(const std::vector<Slot>& sound) const;
    void _protect(int slot, std::function<Files::Written()> flush);

    struct Flushing;
    std::shared_ptr<Flushing> _flushing;  // of the protected slot, also for copies of this store
    std::string _refusal;                 // of the device, until it has kept a save

    struct Known {
        std::string hash;
        std::shared_ptr<const SaveSnapshot> snapshot;
    };
    std::array<Known, 2> _known;   // of each slot, as it was last
    std::unordered_set<Int> _own;  // marks of all saves that were read or written here
    bool _in_use = false, _overtaken = false;
};
