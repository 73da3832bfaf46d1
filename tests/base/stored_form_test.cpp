#include "base/stored_form.h"

#include <cmath>
#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/files.h"
#include "base/temporary_folder.h"
#include "base/text.h"

static const Dict EVERYTHING{{"nothing", Value()},
                             {"flags", List{true, false}},
                             {"whole", List{0, -1, INT64_MAX, INT64_MIN}},
                             {"real", List{0.1, 5.0, -INFINITY, 5e-324}},
                             {"text", List{"", "米饭", std::string("a\0b", 3), "whole"}},
                             {"cell", Cell(-3, 48)},
                             {"point", Point{0.5f, -1}},
                             {"bytes", Value::from_bytes(std::string("\0\xff", 2))},
                             {"empty", List{Dict(), List()}},
                             {7, Dict{{-7, 1}, {"7", 2}, {7, 3}}}};

TEST(StoredForm, comes_back_from_disk_with_kinds_and_order) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "everything";
    ASSERT_EQ(Files::write(path, to_stored(EVERYTHING)), Files::Written::done);
    auto back = from_stored(Files::read(path).value());
    ASSERT_TRUE(back);
    EXPECT_EQ(*back, EVERYTHING);
    EXPECT_EQ(to_text(*back), to_text(EVERYTHING));  // the order too
}

TEST(StoredForm, refuses_every_damage) {
    const std::string sound = to_stored(EVERYTHING);
    for (std::size_t at = 0; at < sound.size(); ++at) {
        EXPECT_FALSE(from_stored(sound.substr(0, at))) << at;
        for (int change = 1; change < 256; ++change) {
            std::string damaged = sound;
            damaged[at] = static_cast<char>(damaged[at] ^ change);
            EXPECT_FALSE(from_stored(damaged)) << at;
        }
    }
    EXPECT_FALSE(from_stored(sound + "x"));
}

// Bytes with a right checksum that no game wrote must not crash, hang or ask for all the memory.
TEST(StoredForm, survives_forged_bytes) {
    const std::string sound = to_stored(EVERYTHING);
    const std::string body = sound.substr(0, sound.size() - 8);
    ASSERT_EQ(detail::sealed(body), sound);
    Random random(3);
    int read = 0;
    for (int attempt = 0; attempt < 100000; ++attempt) {
        std::string forged = body;
        for (Int changes = random.whole(1, 3); changes > 0; --changes) {
            forged[static_cast<std::size_t>(random.whole(4, static_cast<Int>(body.size()) - 1))] =
                static_cast<char>(random.bits());
        }
        auto value = from_stored(detail::sealed(forged));
        if (!value) continue;
        ++read;
        EXPECT_EQ(from_stored(to_stored(*value)), value);
    }
    EXPECT_GT(read, 0);
    EXPECT_FALSE(from_stored(detail::sealed("KSV1\xff\xff\xff\xff\xff\xff\xff\xff\x7f")));
}

TEST(StoredForm, writes_nothing_that_could_not_be_read) {
    EXPECT_EQ(to_stored(List{NAN}), "");
    Value deep;
    for (int depth = 0; depth < 100; ++depth) deep = List{deep};
    EXPECT_EQ(from_stored(to_stored(deep)), deep);
    EXPECT_EQ(to_stored(List{deep}), "");
}

TEST(StoredForm, hashes) {
    EXPECT_EQ(sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}
