#include "rules/day/save_store.h"

#include <algorithm>
#include <cstring>

#include "base/chance.h"
#include "base/mistake.h"
#include "base/stored_form.h"
#include "base/text.h"
#include "base/workers.h"

SaveStore::SaveStore() : SaveStore(Files::data_folder() + std::string(FIRST_SHOP)) {}

std::string SaveStore::slot_path(int slot) const { return format_text("%s.%d.sav", prefix, slot); }

bool SaveStore::exists() const { return Files::exists(slot_path(0)) || Files::exists(slot_path(1)); }

// A file is the envelope after its length in four bytes, the lowest first. What comes behind it doesn't
// count.
using Length = std::uint32_t;

static std::string to_file(const Value& envelope) {
    const std::string stored = to_stored(envelope);
    const auto length = static_cast<Length>(stored.size());
    return std::string(reinterpret_cast<const char*>(&length), sizeof length) + stored;
}

static std::string_view stored_part(std::string_view file) {
    Length length = 0;
    if (file.size() < sizeof length) return {};
    std::memcpy(&length, file.data(), sizeof length);
    file.remove_prefix(sizeof length);
    return length <= file.size() ? file.substr(0, length) : std::string_view();
}

// Nothing when the file is missing or damaged in whatever way.
static Value read_envelope(const std::string& path) {
    if (Files::size(path) > SaveStore::MAX_BYTES) return {};
    const std::string file = Files::read(path).value_or("");
    const Value envelope = from_stored(stored_part(file)).value_or(Value());
    constexpr Int MOST_SAVES = Int{1} << 53;  // so that there is always a next one
    bool sound = envelope["version"] == SaveStore::VERSION &&
                 envelope["generation"].is_whole(0, MOST_SAVES) && envelope["payload"].is_bytes() &&
                 envelope["hash"] == sha256(envelope["payload"].bytes());
    return sound ? envelope : Value();
}

std::optional<SaveStore::Slot> SaveStore::_read_slot(int slot) {
    const Value envelope = read_envelope(slot_path(slot));
    if (envelope.is_nothing()) return std::nullopt;
    Known& known = _known[static_cast<std::size_t>(slot)];
    if (envelope["hash"] != known.hash) {
        const Value snapshot = from_stored(envelope["payload"].bytes()).value_or(Value());
        if (!snapshot.is_dict()) return std::nullopt;
        known = {envelope["hash"].text(), std::make_shared<const SaveSnapshot>(snapshot)};
    }
#ifdef KESTRAVIN_CHECKED
    if (from_stored(envelope["payload"].bytes()) != known.snapshot->world())
        mistake("what was written isn't what is read");
#endif
    return Slot{envelope["generation"].whole(), slot, known.snapshot};
}

std::vector<SaveStore::Slot> SaveStore::candidates() {
    _in_use = true;
    _overtaken = false;
    std::vector<Slot> found = _read();
    for (const Known& known : _known) _own.insert(text_hash(known.hash));
    return found;
}

std::vector<SaveStore::Slot> SaveStore::_read() {
    std::vector<Slot> sound;
    for (int slot : {0, 1}) {
        if (auto found = _read_slot(slot)) sound.push_back(*found);
    }
    std::ranges::stable_sort(sound, std::greater(), &Slot::generation);
    return sound;
}

int SaveStore::_free_slot(const std::vector<Slot>& sound) const {
    for (const Slot& found : sound) {
        if (found.slot == protected_slot) return 1 - protected_slot;
    }
    return sound.empty() ? 0 : 1 - sound[0].slot;
}

// When this store hasn't seen the newest save, somebody else has written it. One that it knows is an old
// copy, which whoever looks after the player's files has put back.
std::vector<SaveStore::Slot> SaveStore::_read_before_write() {
    const auto seen = _known;
    std::vector<Slot> sound = _read();
    const bool in_use = std::exchange(_in_use, true);
    if (in_use && !sound.empty()) {
        const auto newest = static_cast<std::size_t>(sound[0].slot);
        const std::string& hash = _known[newest].hash;
        _overtaken |= hash != seen[newest].hash && !_own.contains(text_hash(hash));
    }
    return sound;
}

bool SaveStore::is_refusal(const std::string& text) {
    return is_one_of(text, {NOT_OPENED, NO_ROOM, NOT_VERIFIED, TOO_LARGE});
}

static std::string refusal_of(Files::Written written) {
    switch (written) {
        case Files::Written::done:
            return "";
        case Files::Written::not_opened:
            return SaveStore::NOT_OPENED;
        case Files::Written::no_room:
            return SaveStore::NO_ROOM;
        case Files::Written::not_verified:
            return SaveStore::NOT_VERIFIED;
    }
}

struct SaveStore::Flushing {
    Files::Written written = Files::Written::done;
    Job job;  // the last, so that it is waited for before the rest goes
};

void SaveStore::_protect(int slot, std::function<Files::Written()> flush) {
    protected_slot = slot;
    _flushing = std::make_shared<Flushing>();
    const auto work = [flush = std::move(flush), &written = _flushing->written] { written = flush(); };
    _flushing->job = Job(work);
    if (!_flushing->job.started()) work();
}

void SaveStore::protect_loaded(int slot) {
    if (_flushing && slot == protected_slot) return;
    _protect(slot, [path = slot_path(slot)] {
        const auto bytes = Files::read(path);
        return bytes ? Files::write(path, *bytes) : Files::Written::not_opened;
    });
}

bool SaveStore::is_flushed() const {
    return !_flushing || !_flushing->job.started() || _flushing->job.done();
}

std::string SaveStore::flush() {
    const auto flushing = std::exchange(_flushing, nullptr);
    if (!flushing) return _refusal;
    flushing->job.wait();
    _refusal = refusal_of(flushing->written);
    if (!_refusal.empty()) protected_slot = 1 - protected_slot;
    return _refusal;
}

std::string SaveStore::write(const SaveSnapshot& snapshot) {
    std::string payload = snapshot.world().is_dict() ? to_stored(snapshot.world()) : "";
    if (payload.empty()) return NOT_VERIFIED;  // it could never be read back
    if (static_cast<Int>(payload.size()) > MAX_PAYLOAD) return TOO_LARGE;

    const std::vector<Slot> sound = _read_before_write();
    if (_overtaken) return "这家店在别处有了新的进度，为免覆盖，这里不再保存。";
    bool waits = !flush().empty() || keeps_at_once;
    const Int generation = sound.empty() ? 1 : sum(sound[0].generation, 1);
    int slot = _free_slot(sound);
    const std::string hash = sha256(payload);
    const Dict envelope{{"version", VERSION},
                        {"generation", generation},
                        {"payload", Value::from_bytes(std::move(payload))},
                        {"hash", hash}};
    const std::string file = to_file(envelope);
    _own.insert(text_hash(hash));  // what the device refuses at the very end may lie there all the same
    Files::Written written = (waits ? Files::write : Files::write_ahead)(slot_path(slot), file);
    if (written == Files::Written::not_opened) {  // a folder may lie there; the other slot then serves alone
        slot = 1 - slot;
        waits = true;
        written = Files::write(slot_path(slot), file);
    }
    if (written != Files::Written::done) return refusal_of(written);
    _known[static_cast<std::size_t>(slot)] = {hash, std::make_shared<const SaveSnapshot>(snapshot)};
    _refusal.clear();
    if (waits)
        protected_slot = slot;
    else
        _protect(slot, [path = slot_path(slot)] { return Files::flush(path); });
    return "";
}

bool SaveStore::is_shop(const std::string& prefix) {
    const std::string& folder = Files::data_folder();
    if (!prefix.starts_with(folder)) return false;
    const std::string name = prefix.substr(folder.size());
    return (name == FIRST_SHOP || name.starts_with("opening_")) &&
           name.find_first_of("/\\:") == std::string::npos;
}

std::string SaveStore::delete_shop() {
    if (!is_shop(prefix)) return "这份档案不属于店铺存档，未删除。";
    flush();
    std::vector<std::pair<std::string, std::string>> files;  // path and bytes
    for (int slot : {0, 1}) {
        const std::string path = slot_path(slot);
        if (!Files::exists(path)) continue;
        const auto bytes = Files::read(path);
        if (!bytes) return "无法读取店铺档案，未删除，请稍后重试。";
        files.emplace_back(path, *bytes);
    }
    for (std::size_t at = 0; at < files.size(); ++at) {
        if (remove_shop_file(files[at].first)) continue;
        bool restored = true;
        while (at-- > 0) restored &= restore_shop_file(files[at].first, files[at].second);
        return restored ? "无法删除店铺，原档案已保留，请稍后重试。"
                        : "删除未完成，部分档案未能恢复，请检查存储空间。";
    }
    protected_slot = -1;
    _refusal.clear();
    _known = {};
    return "";
}

bool SaveStore::remove_shop_file(const std::string& path) { return Files::remove(path); }

bool SaveStore::restore_shop_file(const std::string& path, const std::string& bytes) {
    return Files::write(path, bytes) == Files::Written::done;
}
