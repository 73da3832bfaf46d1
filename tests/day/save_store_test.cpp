/*
 * Tests the store that keeps a shop's progress in two files, written in turn so that one sound
 * save outlives a failed or damaged write. The fixture gives each test a folder of its own with a
 * store in it; the tests write worlds, spoil or block the files, and read back as text what can
 * still be loaded. Later tests pretend a slow or refusing device, where write() may return before
 * the save is safe and flush() gives the verdict. That device is shared by the whole program, so
 * whoever changes it has to set it back.
 */
#include "rules/day/save_store.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include "base/files.h"
#include "base/outside.h"
#include "base/stored_form.h"
#include "base/temporary_folder.h"
#include "base/workers.h"

namespace {

struct SaveStoreTest : testing::Test {
    TemporaryFolder folder;
    // Made without a path, it settles in the folder above, so that member has to stay declared
    // first. Every other SaveStore made without a path in a test reads the same two files.
    SaveStore store;

    static Dict shop(Int day) { return Dict{{"day", day}, {"items", Dict{{7, Dict{{"size", Cell(2, 1)}}}}}}; }

    // What can be loaded, newest first: "generation:slot:day …"
    std::string sound() {
        std::string found;
        for (const auto& [generation, slot, snapshot] : store.candidates()) {
            found += std::to_string(generation) + ":" + std::to_string(slot) + ":" +
                     std::to_string(snapshot->world()["day"].whole()) + " ";
        }
        return found;
    }
    // What a slot holds: the length of the envelope in four bytes, the lowest first, and the envelope.
    static std::string file(const Value& envelope) {
        const std::string stored = to_stored(envelope);
        std::string bytes;
        // The shift binds before the &, so each turn takes one byte: a length of 300 becomes 44,
        // 1, 0, 0.
        for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(stored.size() >> shift & 255);
        return bytes + stored;
    }
    // Flips one bit in the middle and leaves the length as it was. The file has to exist, and a
    // second call on the same bytes would mend them.
    void damage(int slot) {
        std::string bytes = *Files::read(store.slot_path(slot));
        bytes[bytes.size() / 2] ^= 1;
        Files::write(store.slot_path(slot), bytes);
    }
};

// Its second file can't be removed.
struct StuckStore : SaveStore {
    using SaveStore::SaveStore;
    bool remove_shop_file(const std::string& path) override {
        return path == slot_path(0) && SaveStore::remove_shop_file(path);
    }
};

}  // namespace

TEST_F(SaveStoreTest, writes_in_turn_and_survives_damage) {
    EXPECT_EQ(store.prefix, folder.path + "kestravin_save");
    EXPECT_FALSE(store.exists());
    EXPECT_EQ(store.write(shop(1)), "");
    EXPECT_EQ(store.write(shop(2)), "");
    EXPECT_EQ(sound(), "2:1:2 1:0:1 ");
    EXPECT_EQ(store.candidates()[0].snapshot->world(), shop(2));

    // With generation 2 spoiled, the newest sound one is 1 in slot 0. The next save counts on from
    // there and takes slot 1, so it is 2 again and the sound file stays untouched.
    damage(1);
    EXPECT_EQ(sound(), "1:0:1 ");
    EXPECT_EQ(store.write(shop(3)), "");
    EXPECT_EQ(sound(), "2:1:3 1:0:1 ");

    damage(0);
    damage(1);
    EXPECT_EQ(sound(), "");
    // Spoiled files still count as a shop that exists. With nothing sound to count from, the next
    // write starts again at generation 1 in slot 0.
    EXPECT_TRUE(store.exists());
    EXPECT_EQ(store.write(shop(4)), "");
    EXPECT_EQ(sound(), "1:0:4 ");
}

TEST_F(SaveStoreTest, spares_what_was_loaded) {
    for (Int day : {1, 2, 3}) store.write(shop(day));
    SaveStore loaded;
    // Days 1 and 3 went to slot 0, day 2 to slot 1, so by turn the next save would go over day 2.
    // The protection sends it to slot 0, but it still gets 4, one above the newest on the disk.
    loaded.protected_slot = 1;  // the newest didn't make sense as a world, so day 2 was loaded
    EXPECT_EQ(loaded.write(shop(20)), "");
    EXPECT_EQ(sound(), "4:0:20 2:1:2 ");

    loaded.protected_slot = 1;
    // A protected file that is no longer sound isn't spared. Day 20 is then the only save left, so
    // slot 1 is written.
    damage(1);
    EXPECT_EQ(loaded.write(shop(21)), "");
    EXPECT_EQ(sound(), "5:1:21 4:0:20 ");
}

// Slot 0 stays empty until the last writes, so sound() tells whether the one file in slot 1
// counted. The two cases with another payload get a hash that fits it, so that the payload itself
// has to be the reason for the refusal.
TEST_F(SaveStoreTest, counts_only_sound_envelopes) {
    const std::string payload = to_stored(shop(5));
    auto envelope = [](const std::string& held, const std::string& hash) {
        return Dict{{"version", 1}, {"generation", 7}, {"payload", Value::from_bytes(held)}, {"hash", hash}};
    };
    const Dict good = envelope(payload, sha256(payload));
    auto with = [&](const KeyView& key, const Value& value) {
        Dict changed = good;
        changed.set(key, value);
        return changed;
    };
    std::string capitals = sha256(payload);
    std::ranges::transform(capitals, capitals.begin(), ::toupper);
    struct {
        const char* what;
        Dict envelope;
        const char* sound;
    } const CASES[] = {
        {"good", good, "7:1:5 "},
        {"version", with("version", 2), ""},
        {"generation", with("generation", 7.0), ""},
        {"payload", with("payload", "text"), ""},
        {"hash", with("hash", sha256("")), ""},
        {"capitals", with("hash", capitals), ""},
        {"no record", envelope(to_stored(5), sha256(to_stored(5))), ""},
        {"no stored form", envelope("?", sha256("?")), ""},
        {"too long", with("more", Value::from_bytes(std::string(SaveStore::MAX_BYTES, ' '))), ""},
    };
    for (const auto& [what, written, expected] : CASES) {
        Files::write(store.slot_path(1), file(written));
        EXPECT_EQ(sound(), expected) << what;
    }

    const std::string whole = file(good);
    // Fewer bytes than the length needs or promises spoil the file; bytes after the promised end
    // are ignored.
    const std::pair<std::string, const char*> FILES[] = {
        {"", ""}, {"abc", ""}, {whole.substr(0, whole.size() - 1), ""}, {whole + "and more", "7:1:5 "}};
    for (const auto& [bytes, expected] : FILES) {
        Files::write(store.slot_path(1), bytes);
        EXPECT_EQ(sound(), expected) << bytes.size();
    }

    EXPECT_EQ(store.write(shop(6)), "");
    EXPECT_EQ(sound(), "8:0:6 7:1:5 ");
    Files::write(store.slot_path(1), *Files::read(store.slot_path(0)));
    EXPECT_EQ(sound(), "8:0:6 8:1:6 ");
}

TEST_F(SaveStoreTest, refuses_what_could_not_be_read_back) {
    auto filled = [](Int bytes) {
        return Dict{{"filler", Value::from_bytes(std::string(static_cast<std::size_t>(bytes), ' '))}};
    };
    // What the stored form adds to the filler. If that were 20 bytes, a filler of MAX_PAYLOAD - 20
    // would fill the payload exactly, and one byte more would be refused.
    const Int around =
        static_cast<Int>(to_stored(filled(SaveStore::MAX_PAYLOAD)).size()) - SaveStore::MAX_PAYLOAD;
    EXPECT_EQ(store.write(filled(SaveStore::MAX_PAYLOAD - around + 1)), "存档过大，未覆盖原存档。");
    EXPECT_EQ(store.write(Dict{{"price", std::nan("")}}), "存档校验失败，上一份有效存档仍保留。");
    EXPECT_EQ(store.write(Value(5)), "存档校验失败，上一份有效存档仍保留。");
    EXPECT_FALSE(store.exists());
    EXPECT_EQ(store.write(filled(SaveStore::MAX_PAYLOAD - around)), "");
    EXPECT_EQ(store.candidates().size(), 1u);

    // A folder under the .new name blocks the writing of either slot. The failure mustn't move the
    // protection away from the good save in slot 0.
    for (int slot : {0, 1}) std::filesystem::create_directory(store.slot_path(slot) + ".new");
    EXPECT_EQ(store.write(shop(2)), "无法写入存档，进度尚未保存。");
    EXPECT_EQ(store.protected_slot, 0);
}

TEST_F(SaveStoreTest, writes_past_what_lies_in_the_way) {
    store.write(shop(1));
    std::filesystem::create_directory(store.slot_path(1));
    // Slot 1 can't be written, so both saves go over slot 0 in spite of the turn, and what lies in
    // the way isn't removed.
    for (Int day : {2, 3}) EXPECT_EQ(store.write(shop(day)), "");
    EXPECT_EQ(sound(), "3:0:3 ");
    EXPECT_TRUE(std::filesystem::is_directory(store.slot_path(1)));
    Files::pretend_device(0, true);
    EXPECT_NE(store.write(shop(9)), "");
    Files::pretend_device(0);
    EXPECT_EQ(sound(), "3:0:3 ") << "the only one";

    std::filesystem::remove(store.slot_path(1));
    // Opening a named pipe for reading normally blocks until somebody opens it for writing, so a
    // store that simply opened it would hang here.
    ASSERT_EQ(mkfifo(store.slot_path(1).c_str(), 0600), 0);  // nobody ever writes into it
    EXPECT_EQ(store.write(shop(4)), "");
    EXPECT_EQ(sound(), "4:0:4 ");

    std::filesystem::remove_all(folder.path);
    EXPECT_EQ(store.write(shop(5)), "");
    EXPECT_EQ(sound(), "1:0:5 ");
}

TEST_F(SaveStoreTest, gives_way_to_whoever_wrote_meanwhile) {
    for (Int day : {1, 2}) store.write(shop(day));
    SaveStore forgotten, played;
    // Looking at the candidates is how each store learns that generation 2 is the newest. A 3 that
    // it didn't write itself then tells it that somebody else went on.
    forgotten.candidates();
    played.candidates();
    EXPECT_EQ(played.write(shop(3)), "");
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(forgotten.write(shop(2)), "这家店在别处有了新的进度，为免覆盖，这里不再保存。");
    EXPECT_TRUE(forgotten.overtaken());
    EXPECT_EQ(played.write(shop(4)), "");
    EXPECT_EQ(sound(), "4:1:4 3:0:3 ");
}

// A phone takes a while to bring what was written onto its device, and may refuse it in the end.
struct SlowDevice : SaveStoreTest {
    SlowDevice() {
        Outside::drive(1);
        Job::always_wait(true);
        // A save is safe after twice this time, 0.1 seconds, which is what the tests below count
        // with.
        Files::pretend_device(0.05);
    }
    // Runs before the store and the folder in the base are destroyed, and keeps later tests from
    // inheriting the slow device.
    ~SlowDevice() override {
        Files::pretend_device(0);
        Job::always_wait(false);
        Outside::stop_driving();
    }
};

TEST_F(SlowDevice, holds_up_only_a_save_that_comes_too_soon) {
    EXPECT_EQ(store.write(shop(1)), "");
    EXPECT_EQ(sound(), "1:0:1 ");
    EXPECT_EQ(Outside::seconds(), 0);
    EXPECT_FALSE(store.is_flushed());
    Outside::pass_time(0.04);
    // The first save needs until 0.1 and the clock stands at 0.04, so this write waits the
    // remaining 0.06 seconds.
    EXPECT_EQ(store.write(shop(2)), "");
    EXPECT_NEAR(Outside::seconds(), 0.1, 1e-6) << "the other file is safe by then";
    Outside::pass_time(0.11);
    EXPECT_TRUE(store.is_flushed());
    EXPECT_EQ(store.write(shop(3)), "");
    EXPECT_NEAR(Outside::seconds(), 0.21, 1e-6);
    EXPECT_EQ(store.delete_shop(), "");
    EXPECT_NEAR(Outside::seconds(), 0.31, 1e-6);

    store.write(shop(4));
    store.flush();
    SaveStore again;
    again.candidates();
    again.protect_loaded(0);  // the game may have been killed before the device had it
    EXPECT_FALSE(again.is_flushed());
}

// Of a file that it has refused it may say later that it has it.
TEST_F(SlowDevice, gets_anew_what_was_loaded) {
    for (Int day : {1, 2}) store.write(shop(day));
    EXPECT_EQ(store.flush(), "");
    Files::pretend_device(0.05, true);
    store.write(shop(3));
    EXPECT_NE(store.flush(), "");
    const std::string refused = folder.path + "refused";
    // The second name holds on to the refused file, so that equivalent() can tell whether the slot
    // still leads to that very file or to a new one with the same content.
    std::filesystem::create_hard_link(store.slot_path(0), refused);

    SaveStore again;
    again.candidates();
    again.protect_loaded(0);
    EXPECT_NE(again.flush(), "");
    EXPECT_TRUE(std::filesystem::equivalent(again.slot_path(0), refused));
    Files::pretend_device(0.05);
    again.protect_loaded(0);
    EXPECT_EQ(again.flush(), "");
    EXPECT_FALSE(std::filesystem::equivalent(again.slot_path(0), refused));
    EXPECT_EQ(sound(), "3:0:3 2:1:2 ");
}

TEST_F(SlowDevice, is_told_of_and_costs_no_older_save) {
    for (Int day : {1, 2}) store.write(shop(day));
    EXPECT_EQ(store.flush(), "");
    Files::pretend_device(0.05, true);
    // The refusal comes only later, so this write still reports success.
    EXPECT_EQ(store.write(shop(3)), "");
    const char* const REFUSAL = "存档校验失败，上一份有效存档仍保留。";
    for (Int day : {4, 5}) {
        EXPECT_EQ(store.flush(), REFUSAL);
        EXPECT_EQ(store.write(shop(day)), REFUSAL);
        EXPECT_EQ(SaveStore().candidates().back().snapshot->world(), shop(2));
    }
    Files::pretend_device(0.05);
    EXPECT_EQ(store.flush(), REFUSAL) << "until one is kept";
    EXPECT_EQ(store.write(shop(6)), "");
    EXPECT_EQ(store.flush(), "");
    // Day 3 had taken generation 3 in slot 0, so day 6 becomes 4 there, and day 2 in slot 1 was
    // spared throughout.
    EXPECT_EQ(sound(), "4:0:6 2:1:2 ");
}

// The new name may never reach it, so the save doesn't count. Nor does it pass for somebody else's.
TEST_F(SaveStoreTest, is_refused_by_a_device_that_keeps_no_names) {
    store.keeps_at_once = true;
    for (Int day : {1, 2}) store.write(shop(day));
    Files::pretend_device(0, true, true);
    for (Int day : {3, 4}) EXPECT_EQ(store.write(shop(day)), SaveStore::NOT_VERIFIED);
    EXPECT_EQ(SaveStore().candidates().back().snapshot->world(), shop(2));
    Files::pretend_device(0);
    EXPECT_EQ(store.write(shop(5)), "");
    EXPECT_EQ(sound(), "5:0:5 2:1:2 ");
}

// What looks after the player's files may put old ones back.
TEST_F(SaveStoreTest, goes_on_over_old_copies_of_its_own) {
    for (Int day : {1, 2}) store.write(shop(day));
    SaveStore played;
    played.candidates();
    const std::string copies[] = {*Files::read(store.slot_path(0)), *Files::read(store.slot_path(1))};
    // Both copies come back, then one at a time. They carry generations 1 and 2, less than this
    // store has reached, so they mustn't pass for progress made elsewhere, and the next save must
    // still come out as the newest.
    for (const std::vector<int>& restored : {std::vector{0, 1}, {0}, {1}}) {
        for (Int day : {3, 4}) EXPECT_EQ(played.write(shop(day)), "");
        for (const int slot : restored) Files::write(store.slot_path(slot), copies[slot]);
        EXPECT_EQ(played.write(shop(5)), "");
        EXPECT_EQ(SaveStore().candidates()[0].snapshot->world(), shop(5));
    }
}

TEST_F(SaveStoreTest, deletes_shops_whole_or_not_at_all) {
    for (const std::string name : {"shop_settlements", "opening_/a", "opening_a:b", "../opening_1"}) {
        EXPECT_EQ(SaveStore(folder.path + name).delete_shop(), "这份档案不属于店铺存档，未删除。") << name;
    }
    EXPECT_EQ(SaveStore("/opening_1").delete_shop(), "这份档案不属于店铺存档，未删除。");

    StuckStore stuck(folder.path + "opening_1_2");
    stuck.write(shop(1));
    stuck.write(shop(2));
    // The first file can be removed and the second can't, so the first has to be put back.
    EXPECT_EQ(stuck.delete_shop(), "无法删除店铺，原档案已保留，请稍后重试。");
    EXPECT_EQ(stuck.candidates().size(), 2u);
    // Now the first file can't be put back either, and the message has to admit that the shop is
    // no longer whole.
    std::filesystem::create_directory(stuck.slot_path(0) + ".new");
    EXPECT_EQ(stuck.delete_shop(), "删除未完成，部分档案未能恢复，请检查存储空间。");

    store.write(shop(1));
    store.write(shop(2));
    EXPECT_EQ(store.delete_shop(), "");
    EXPECT_FALSE(store.exists());
    EXPECT_EQ(store.delete_shop(), "");
    EXPECT_EQ(store.write(shop(3)), "");
    EXPECT_EQ(sound(), "1:0:3 ");
}
