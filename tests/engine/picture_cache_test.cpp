/*
 * Checks that the cache drops the longest unused picture when it is over its limit, spares one
 * that is still held, and reads a file again after a failure. The files are 1 to 4 pixels wide, so
 * a size tells which one was read.
 */
#include "engine/picture_cache.h"

#include <gtest/gtest.h>
#include <thread>

#include "base/files.h"
#include "base/temporary_folder.h"

namespace {

struct PictureCacheTest : testing::Test {
    PictureCacheTest() {
        for (int width = 1; width <= 4; ++width) Files::write(file(width), Pixels(width, 1).to_png());
    }
    std::string file(int width) const { return folder.path + std::to_string(width) + ".png"; }
    // Whether it is still known, told by its file being gone.
    bool keeps(PictureCache& cache, int width) const {
        // Works once for each file, since it is gone afterwards.
        Files::remove(file(width));
        return !cache.get(file(width)).empty();
    }

    TemporaryFolder folder;
};

TEST_F(PictureCacheTest, forgets_the_longest_unused_that_nobody_holds) {
    PictureCache cache(3);
    // Only a region is kept, and that must count as holding the whole picture.
    Picture held = cache.get(file(1)).region({0, 0, 1, 1});
    cache.get(file(2));
    cache.get(file(3));
    cache.get(file(2));
    // From the longest unused the order is 1, 3, 2. The fourth goes beyond the limit of 3, and as
    // 1 is held, 3 has to go.
    cache.get(file(4));
    EXPECT_EQ(cache.get(file(4)).size(), (Size{4, 1}));
    EXPECT_TRUE(keeps(cache, 1));
    EXPECT_TRUE(keeps(cache, 2));
    EXPECT_FALSE(keeps(cache, 3));
}

TEST_F(PictureCacheTest, decodes_ahead_and_tries_again_after_a_failure) {
    PictureCache cache;
    while (!cache.prepare(file(2))) std::this_thread::yield();
    EXPECT_TRUE(keeps(cache, 2));

    EXPECT_TRUE(cache.get(folder.path + "later.png").empty());
    Files::write(folder.path + "later.png", Pixels(5, 1).to_png());
    EXPECT_EQ(cache.get(folder.path + "later.png").size(), (Size{5, 1}));
}

}  // namespace
