#include "random_damage.h"
#include "rich_shop.h"

namespace {

// Whatever is wrong with a save, there is a message for it, or it loads and is sound from then on.
TEST(DamagedSaves, give_a_message_or_load) {
    const SoundWorld at_home = RichShop().cycle.snapshot().found_sound(),
                     away = SaveSnapshot(insured_outing(at_home.world)).found_sound();
    int loaded = 0, refused = 0;
    for (Int seed = 0; seed < 1000; ++seed) {
        const SoundWorld& sound = seed % 3 == 0 ? away : at_home;
        Random random(seed);
        Value world = sound.world;
        const std::string what = damage(world, sound.world, random);
        SCOPED_TRACE(format_text("%d: %s", seed, what));
        Shop fresh;
        const SaveSnapshot snapshot(world);
        const std::string refusal = fresh.cycle.restore(snapshot);
        EXPECT_EQ(refusal, snapshot.error());
        EXPECT_EQ(refusal, SaveSnapshot(world, sound).error());
        ++(refusal.empty() ? loaded : refused);
        if (refusal.empty()) EXPECT_EQ(fresh.cycle.snapshot().error(), "");
    }
    EXPECT_GT(loaded, 100);
    EXPECT_GT(refused, 100);
}

// Makes an item more like another one, or takes it away, or doubles it.
void confuse(Value& world, Random& random) {
    const Value items = world["items"];
    auto any = [&] {
        auto entry = items.dict().begin();
        std::advance(entry, random.index(items.size()));
        return entry->value;
    };
    const Value item = any(), other = any();
    const Edit table = world.edit("items");
    static constexpr KeyView TRAITS[] = {"inventory", "x",    "y",     "quantity",
                                         "rotated",   "kind", "state", "inner"};
    const Int what = random.whole(-2, std::ssize(TRAITS) - 1);
    if (what == -2) {
        table.erase(item["uid"]);
    } else if (what == -1) {
        const Value uid = world["next_uid"];
        world.edit("next_uid").add(1);
        table[uid] = item;
        table[uid]["uid"] = uid;
    } else if (table.has(item["uid"])) {
        table[item["uid"]][TRAITS[what]] = other[TRAITS[what]];
    }
}

// What is the same as in a sound world is not looked at again. That must never make a difference.
TEST(DamagedSaves, are_judged_alike_with_and_without_a_sound_world_before) {
    const SoundWorld sound = RichShop().cycle.snapshot().found_sound();
    std::map<std::string, int> messages;
    for (Int seed = 0; seed < 1000; ++seed) {
        Random random(seed);
        Value world = sound.world;
        for (Int changes = random.whole(1, 3); changes > 0; --changes) confuse(world, random);
        const std::string error = SnapshotChecks::validation_error(world);
        ASSERT_EQ(SaveSnapshot(world, sound).error(), error) << seed;
        ++messages[error.substr(0, error.find("。"))];
    }
    EXPECT_GT(messages[""], 50);
    EXPECT_GT(messages["存档物品占格存在冲突"], 100);
    EXPECT_GT(messages.size(), 10);
}

}  // namespace
