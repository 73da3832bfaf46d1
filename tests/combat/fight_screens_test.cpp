// What is seen and heard of a fight.
#include "engine/player.h"
#include "items/empty_shop.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_audio_events.h"
#include "screens/combat/battle_view.h"
#include "screens/combat/combat_action_audio.h"
#include "screens/combat/enemy_figure.h"

namespace {

// An enemy who has already come, is alive and does nothing, 900 away. The changes replace these
// values or add keys such as attack_seq.
Dict enemy(const std::string& kind, const Dict& changes = {}) {
    Dict record{{"id", 1},    {"kind", kind}, {"health", 30}, {"distance", 900}, {"spawn_in", 0},
                {"owner", 0}, {"uses", 0},    {"windup", 0},  {"hidden", 0}};
    for (const auto& [key, value] : changes.dict()) record.set(key, value);
    return record;
}

}  // namespace

// An enemy as he was, what became of him, and how he looks some time later.
TEST(EnemyFigure, shows_what_has_changed_since_the_last_record) {
    // A figure learns what happened by comparing two records: a higher attack_seq starts a strike,
    // a higher uses a special attack, and health falling to 0 an end. An enemy who was dead in the
    // first record already is unseen at once, while the bomber who bursts now is still at frame 7
    // after 0.35 seconds and gone at 0.7.
    const struct {
        const char* what;
        std::string kind;
        Dict before, after;
        double later;
        std::string strip;
        Int frame;
        float opacity = 1;
    } CASES[] = {
        {"stands", "walker", {}, {{"distance", 80}}, 1, "blue_run", 3},
        {"strikes", "walker", {}, {{"attack_seq", 1}, {"melee_windup", 3}}, 0.35, "blue_melee", 3},
        {"prepares", "spitter", {}, {{"windup", 6}}, 0, "spitter_attack", 2},
        {"spits",
         "spitter",
         {{"windup", 1}},
         {{"uses", 1}, {"attack_recovery", 6}},
         0.25,
         "spitter_attack",
         6},
        {"strikes without bursting",
         "bomber",
         {},
         {{"attack_seq", 1}, {"melee_windup", 3}},
         0.5,
         "bomber_attack",
         3},
        {"bursts", "bomber", {{"windup", 1}}, {{"uses", 1}, {"health", 0}}, 0.35, "bomber_attack", 7},
        {"has burst", "bomber", {{"windup", 1}}, {{"uses", 1}, {"health", 0}}, 0.7, "bomber_run", 0, 0},
        {"hides",
         "stalker",
         {{"windup", 1}},
         {{"uses", 1}, {"hidden", 20}, {"distance", 80}},
         1,
         "stalker_run",
         9,
         0.25f},
        {"is gone", "walker", {}, {{"health", 0}}, 0.9, "blue_run", 2, 0},
        {"was dead before", "walker", {{"health", 0}}, {{"health", 0}}, 0, "blue_run", 0, 0},
    };
    for (const auto& seen : CASES) {
        SCOPED_TRACE(seen.kind + " " + seen.what);
        EnemyFigure figure;
        figure.update(enemy(seen.kind, seen.before), 0);
        figure.update(enemy(seen.kind, seen.after), 10);
        const EnemyFigure::Pose pose = figure.pose(10 + seen.later);
        EXPECT_EQ(pose.opacity, seen.opacity);
        // Strip and frame can't be seen at opacity 0, so what the table says there isn't checked.
        if (seen.opacity == 0) continue;
        EXPECT_EQ(pose.strip, seen.strip);
        EXPECT_EQ(pose.frame, seen.frame);
    }
}

TEST(EnemyFigure, is_thrown_away_from_a_grenade) {
    // The enemy stands at 900. A grenade at 800 throws him farther off, one at 950 towards the
    // player, and one right where he stands leaves it to his id: 1 goes one way, 2 the other.
    for (const auto& [id, origin, side] : {std::tuple(1, 800, 1), {1, 950, -1}, {1, 900, 1}, {2, 900, -1}}) {
        EnemyFigure figure;
        figure.update(enemy("runner", {{"id", id}}), 0);
        figure.update(enemy("runner", {{"id", id}, {"health", 0}, {"blast_origin", origin}}), 1);
        const EnemyFigure::Pose pose = figure.pose(1.3);
        EXPECT_TRUE(pose.is_thrown);
        EXPECT_GT(pose.thrown.x * static_cast<float>(side), 20) << id << " from " << origin;
    }
}

struct ABattleView : Player {
    BattleView& view = root.add<BattleView>();
    Dict battle = Combat::new_battle_five("homes", 100, 5, 8);
    // Ids start at 1, so 0 can stand for nobody. As a distance 0 is real, so aimed needs -1 for no
    // aim yet.
    Int target = 0, aimed = -1;

    ABattleView() {
        view.place({0, 0, 480, 400});
        view.on(view.target_selected, [this](Int id) { target = id; });
        view.on(view.aim_changed, [this](Int distance) { aimed = distance; });
    }
    // After so many ticks enemies are there.
    void show(Int ticks, const std::vector<std::pair<Int, Int>>& distances) {
        battle.set("ticks", ticks);
        for (const auto& [id, distance] : distances) {
            // Ids count from 1, places in the list from 0. Enemies who aren't named keep their
            // spawn_in and may still be on the way.
            battle.edit("enemies")[id - 1]["spawn_in"] = 0;
            battle.edit("enemies")[id - 1]["distance"] = distance;
        }
        view.update_battle(battle);
    }
};

TEST_F(ABattleView, tells_whom_the_player_taps) {
    show(0, {{1, 80}, {4, 80}, {7, 80}});
    const Point first = view.tap_area(1).center(), second = view.tap_area(4).center();
    EXPECT_GT(second.x, first.x + 10) << "they stand behind each other";
    EXPECT_GT(view.tap_area(7).center().x, second.x + 10);
    tap(second);
    EXPECT_EQ(target, 4);
    tap(first);
    EXPECT_EQ(target, 1);
    target = 0;
    tap({470, 10});
    EXPECT_EQ(target, 0);
    EXPECT_EQ(view.tap_area(12), Rect()) << "he hasn't come yet";

    view.aim("grenade", 900);
    tap({470, 10});
    // While a grenade is aimed, a tap gives a distance and no target. The view is 480 wide, and
    // taps close to its edges give the ends of the range, 1800 and 0.
    EXPECT_EQ(aimed, 1800);
    tap({0, 10});
    EXPECT_EQ(aimed, 0);
    EXPECT_EQ(target, 0);
}

TEST_F(ABattleView, lets_them_glide_from_record_to_record) {
    show(0, {{1, 1200}});
    const float before = view.tap_area(1).center().x;
    show(1, {{1, 1100}});
    // A new record doesn't move him at once. He sets out from where he was drawn, and is nearer
    // after 0.05 seconds and nearer still after 0.15.
    EXPECT_EQ(view.tap_area(1).center().x, before);
    wait(0.05);
    const float halfway = view.tap_area(1).center().x;
    wait(0.1);
    const float there = view.tap_area(1).center().x;
    EXPECT_LT(there, halfway);
    EXPECT_LT(halfway, before);

    battle.set("paused", true);
    // The record says 1000 and a whole second passes, but the pause holds the figure at its last
    // place.
    show(2, {{1, 1000}});
    wait(1);
    EXPECT_EQ(view.tap_area(1).center().x, there) << "time stands still";
}

struct FightSounds : Player {
    GameState state;
    CombatActionAudio& audio = root.add<CombatActionAudio>();

    std::string heard(const std::string& action, const std::string& kind, bool is_paused = false) {
        // A copy, to compare with what is latest after consume. The same sound twice in a row
        // would therefore be taken for silence.
        const Sound before = audio.latest().sound();
        CombatAudioEvents::emit(state, action, kind);
        audio.consume(state, is_paused);
        const Sound& sound = audio.latest().sound();
        if (sound.empty() || sound == before) return "";
        const std::string family = CombatActionAudio::family(action, kind);
        for (const char* variant : {"_1", "_2"})
            if (sound == Sounds::get("combat_actions/" + family + variant)) return family + variant;
        return "something else";
    }
};

TEST_F(FightSounds, tell_what_the_player_does) {
    // Sent before bind, which has to skip what was noted earlier; otherwise opening the page would
    // play old sounds.
    CombatAudioEvents::emit(state, "attack", "pistol");
    audio.bind(state);
    audio.consume(state, false);
    EXPECT_FALSE(audio.latest().playing()) << "it was before the page was there";

    // The order matters: what is played takes _1 and _2 in turn, whatever its family. Silent rows
    // take no turn, so after shotgun_2 and the mute shield the rifle has _1. In a pause the attack
    // is silent and isn't made up for later, while medicine is still heard. A new row that sounds
    // shifts the numbers after it.
    const struct {
        std::string action, kind, sound;
        bool is_paused = false;
    } CASES[] = {
        {"attack", "", "unarmed_1"},
        {"attack", "machete", "slash_2"},
        {"attack", "halberd", "heavy_swing_1"},
        {"attack", "crowbar", "blunt_2"},
        {"attack", "magnum_pistol", "pistol_1"},
        {"attack", "shotgun", "shotgun_2"},
        {"attack", "riot_shield", ""},
        {"attack", "rifle", "rifle_1"},
        {"attack", "simple_crossbow", "crossbow_2"},
        {"attack", "wood_bow", "bow_1"},
        {"reload", "pistol", "reload_2"},
        {"throw", "grenade", "throw_1"},
        {"throw", "molotov", "molotov_throw_2"},
        {"molotov_land", "molotov", "molotov_land_1"},
        {"medicine", "bandage", "bandage_2"},
        {"attack", "machete", "", true},
        {"medicine", "medkit", "medical_1", true},
        {"attack", "machete", "slash_2"},
    };
    for (const auto& [action, kind, sound, is_paused] : CASES)
        EXPECT_EQ(heard(action, kind, is_paused), sound) << action << " " << kind;
}
