#include "screens/art/item_audio.h"

#include "engine/player.h"
#include "rules/items/item_catalog.h"
#include "screens/art/item_audio_profiles.h"

namespace {

struct ItemAudioTest : Player {
    Control& grid = root.add<Control>("grid");

    bool hears(const Dict& item, const std::string& action) {
        return ItemAudio::feedback(grid, item, action);
    }
    bool hears(const std::string& kind, const std::string& action) {
        return hears(Dict{{"kind", kind}}, action);
    }
    const Voice& voice() { return root.find<ItemAudio>("ItemInteractionAudio")->latest(); }
};

TEST_F(ItemAudioTest, a_thing_sounds_like_what_it_is_made_of) {
    const struct {
        std::string action, kind, sound;
        float level = 0;
    } CASES[] = {
        {"take", "crate", "detail/wood_take_1", -26},
        {"take", "wood", "detail/wood_take_2", -26},
        {"take", "crate", "detail/wood_take_1", -26},
        {"take", "beer", "detail/glass_take_2", -26},
        {"take", "wine", "detail/glass_take_2", -26},
        {"take", "stove", "detail/device_take_1", -24},
        {"take", "rat", "rat_squeak", -24},
        {"take", "chicken", ""},  // one cry at a time
        {"take", "tomato", ""},
        {"take", "crop", ""},
        {"take", "unheard_of", ""},
        {"tap", "crop", "detail/leaves_take_1", -26},
        {"tap", "crop", "detail/leaves_take_2", -26},
        {"tap", "stove", "detail/device_take_1", -24},
        {"tap", "tomato", "ui_click_2", -30},
        {"tap", "unheard_of", "ui_click_2", -30},
        {"trade", "crop", "ui_click_2", -24},
        {"put", "crate", ""},
        {"throw", "crate", ""},
        {"tap", "", ""},
        {"take", "chicken", "detail/chicken_take_2", -26},
    };
    for (const auto& [action, kind, sound, level] : CASES) {
        SCOPED_TRACE(action + " " + kind);
        EXPECT_EQ(hears(kind, action), !sound.empty());
        if (!sound.empty()) {
            EXPECT_TRUE(voice().sound() == Sounds::get("item_interaction/" + sound));
            EXPECT_EQ(voice().level, level);
        }
        wait(0.11);
    }
    wait(1);
    EXPECT_FALSE(hears(Dict{{"kind", "chicken"}, {"state", Dict{{"dead", true}}}}, "take"));
}

TEST_F(ItemAudioTest, what_is_refused_delays_nothing_and_changes_no_turn) {
    EXPECT_TRUE(hears("rat", "take"));
    wait(0.05);
    EXPECT_FALSE(hears("crate", "take"));
    wait(0.06);
    EXPECT_FALSE(hears("rat", "take"));
    EXPECT_TRUE(hears("crate", "take"));
    EXPECT_TRUE(voice().sound() == Sounds::get("item_interaction/detail/wood_take_1"));
    wait(0.65);
    EXPECT_TRUE(hears("rat", "take"));
}

TEST_F(ItemAudioTest, is_silent_while_nobody_listens) {
    EXPECT_TRUE(hears("crate", "take"));
    scene.tell_everybody(Notice::focus_lost);
    EXPECT_FALSE(voice().playing());
    wait(1);
    EXPECT_FALSE(hears("crate", "take"));
    scene.tell_everybody(Notice::focus_gained);
    Sounds::master.level = -70;
    EXPECT_FALSE(hears("crate", "take"));
    Sounds::master.level = 0;
    EXPECT_TRUE(hears("crate", "take"));
    wait(1);
    Control elsewhere;
    EXPECT_FALSE(ItemAudio::feedback(elsewhere, Dict{{"kind", "crate"}}, "take"));
}

TEST_F(ItemAudioTest, every_kind_has_its_sounds) {
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const Dict thing{{"kind", item.kind}};
        const bool silent = ItemAudioProfiles::profile(thing).family == "silent" || item.kind == "crop";
        for (int turn : {1, 2}) {
            wait(1);
            EXPECT_EQ(hears(thing, "take"), !silent) << item.kind << ", sound " << turn;
        }
    }
}

}  // namespace
