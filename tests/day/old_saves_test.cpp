// Shops as players have them: whatever is added to the game, each of them opens.
#include "base/content.h"
#include "base/files.h"
#include "base/stored_form.h"
#include "rich_shop.h"

namespace {

// In tests/day/saves/. Each version that goes out to players adds one: name it here, and the test writes it.
constexpr const char* SAVES[] = {"first"};

TEST(OldSaves, open) {
    for (const std::string name : SAVES) {
        const std::string file = "tests/day/saves/" + name + ".save", path = Content::folder() + file;
        if (Files::is_missing(path)) {
            const std::string today = to_stored(RichShop().cycle.snapshot().world());
            ASSERT_EQ(Files::write(path, today), Files::Written::done) << path;
            ADD_FAILURE() << "A shop of today has been written to " << file << ". Commit it.";
        }
        Shop shop;
        const Value saved = from_stored(Files::read(path).value()).value();
        ASSERT_EQ(shop.cycle.restore(SaveSnapshot(saved)), "")
            << "Players with a save like " << file << " would read this and lose their shop.\n"
            << "It has nothing of what is new: let the checks pass a save without it. If no player has this "
            << "version yet, you may delete the file instead, and the test writes it anew.";
        EXPECT_EQ(shop.cycle.snapshot().error(), "") << file;
    }
}

}  // namespace
