// A small window for fights, without the game around them: the player types where he meets whom and with what
// he fights, and fights. Stories play it; docs/stories.md tells how.
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/text_field.h"
#include "ring.h"
#include "rules/combat/combat.h"
#include "rules/combat/enemies.h"
#include "screens/combat/enemy_intelligence_modal.h"
#include "story/page_on_stage.h"

namespace {

constexpr const char* EXAMPLE =
    "homes 3 8 machete pistol:6 ammo:12 grenade:2 molotov:2 bandage medkit padded_coat";

class Window : public Panel {
public:
    Window() : Panel("Window"), _column(add<Column>(12.f)) {
        fill();
        _encounter = &_column.add<TextField>("地点 威胁 种子 装备", "Encounter");
        _column.add<Button>("开战", "Fight", [this] { _fight(); });
        _said = &_column.add<Label>("", "Said");
        _add_enemies();
    }

private:
    // A card about each, as strong as on the worst days.
    void _add_enemies() {
        auto& all = _column.add<Flow>(Size{8, 8});
        for (const EnemyKind& kind : Enemies::all())
            all.add<Button>(kind.name, [this, &kind] {
                const Dict battle = Combat::new_battle_five("homes", 100, 5, 8);
                EnemyIntelligenceModal::show(*this, battle, Dict{{"id", 1}, {"kind", kind.kind}});
            });
    }

    void _fight() {
        auto& ring = add<Ring>(_encounter->text().empty() ? EXAMPLE : _encounter->text());
        _encounter->set_text("");
        _column.set_visible(false);
        on(ring.over, [this, &ring](const std::string& outcome) {
            _said->set_text(outcome);
            _column.set_visible(true);
            ring.free();
        });
    }

    Column& _column;
    TextField* _encounter;
    Label* _said;
};

}  // namespace

int main(int count, char** words) { return PageOnStage<Window>().run("练习场", count, words); }
