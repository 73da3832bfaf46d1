// The street of a fight, seen from the side: the player stands at the left, enemies come from the right on
// three rows. Shows the last record it was given, and what has happened since the one before: blows, deaths,
// blasts. It changes nothing itself, but tells whom the player taps, or where something he throws shall land.
//
//     view.set_player_equipment(state, battle);
//     view.update_battle(battle);   // after every change
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/control.h"
#include "engine/sound.h"
#include "screens/combat/enemy_figure.h"

class GameState;

class BattleView : public Control {
public:
    explicit BattleView(std::string name = "BattleView");

    // Starts to read the pictures of the place and of those who fight there. True as soon as they are all
    // there.
    static bool prepare(const std::string& place, const Value& battle);

    std::string site;  // the place whose street is seen; unknown ones lie out of town

    Signal<Int> target_selected;  // an enemy's id
    Signal<Int> aim_changed;      // in cm, while something is aimed

    void set_player_equipment(const GameState& state, const Value& battle);
    void update_battle(const Value& battle);
    double playback_rate = 1;  // 2: everything moves twice as fast

    // While a kind is set, its area is shown, and a tap says where it shall land.
    void aim(const std::string& kind, Int distance);
    void stop_aiming() { aim("", _aim_distance); }
    bool is_aiming() const { return !_aim_kind.empty(); }

    // Where an enemy is tapped; empty for whoever isn't to be seen.
    Rect tap_area(Int id) const;

    void show_defeat();  // the player falls

    void process(double seconds) override;
    void pointer(PointerEvent& event) override;

protected:
    void draw(Canvas& canvas) override;

private:
    struct Blast {
        Int distance;
        double born;
    };

    float _across(float distance) const;  // from the player, in cm, to the view's units
    float _row(Int row) const;            // the middle of whoever stands there; his feet are FEET below
    Point _center(const EnemyFigure& figure) const;  // above his feet
    Point _body(const EnemyFigure& figure) const;    // some lean far forward
    void _line_up(double seconds);
    void _bring(EnemyFigure& figure) const;
    const EnemyFigure* _figure(Int id) const;
    bool _is_present(const EnemyFigure& figure) const;
    std::vector<const EnemyFigure*> _back_to_front() const;
    float _fire_on(const Value& enemy) const;
    std::string _held_weapon() const;
    Int _player_frame() const;
    double _since_update() const;  // in ticks, until the next record is due

    void _draw_fight(Canvas& canvas) const;
    Point _hand() const;  // the player's, with which he throws
    Rect _area(Int from, Int to) const;
    void _draw_sweep(Canvas& canvas) const;
    void _draw_grenade(Canvas& canvas, const Value& grenade) const;
    void _draw_fire(Canvas& canvas, const Value& fire) const;
    void _draw_landing(Canvas& canvas) const;
    void _draw_player(Canvas& canvas) const;
    void _draw_enemy(Canvas& canvas, const EnemyFigure& figure) const;
    void _draw_body(Canvas& canvas, const EnemyFigure& figure, float fire) const;
    void _draw_state(Canvas& canvas, const EnemyFigure& figure) const;
    void _draw_target(Canvas& canvas) const;

    Value _battle;
    std::vector<EnemyFigure> _figures;  // by id - 1
    std::vector<Blast> _blasts;
    std::vector<std::string> _weapons;  // that may be seen in the player's hands
    double _time = 0;                   // seconds of the fight, which stand still while it is paused
    double _updated_at = 0, _hurt_at = -100, _fell_at = 0;  // 0: he stands
    double _step = 0;                                       // ticks from the record before to the last one
    std::string _aim_kind;
    Int _aim_distance = 900;
    Voice _explosion;
    const Sound _explosion_sound;
};
