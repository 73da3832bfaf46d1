/*
 * Draws a card about one enemy: his picture, health, ordinary damage and trait. Putting it up
 * first dismisses the card found on that page, then adds a new one and opens it. Finding works by
 * the one name that the constructor gives, so the name must stay the same in both places. A closed
 * card frees itself.
 */
#include "screens/combat/enemy_intelligence_modal.h"

#include "base/text.h"
#include "engine/label.h"
#include "rules/combat/combat.h"
#include "rules/combat/enemies.h"
#include "screens/art/approved_art.h"

static constexpr const char* NAME = "EnemyIntelligence";
static constexpr float PORTRAIT = 128;

EnemyIntelligenceModal::EnemyIntelligenceModal(const Value& battle, const Value& enemy)
    : FieldModal({.name = NAME,
                  .title = Enemies::get(enemy["kind"]).name,
                  .close_name = "EnemyInfoClose",
                  .layer = 120,
                  .greatest = {360, 760}}) {
    const std::string& kind = enemy["kind"];
    PictureView& portrait =
        ApprovedArt::picture(content(), ApprovedArt::enemy_preview(ApprovedArt::run_key(enemy)), PORTRAIT);
    portrait.name = "EnemyInfoPortrait";
    portrait.set_turn({.mirrored = true});  // he looks at the player, as in the fight
    auto& strength = content().add<Row>(8.f);
    const auto add = [&](const std::string& text, const char* name) {
        auto& label = strength.add<Label>(text, Font{18}, name);
        label.align = Align::center;
        label.across = Fit::expand();
    };
    // Both numbers are asked for by battle and kind; the enemy's own record is not passed on.
    add(format_text("生命 %d", Combat::max_health(battle, kind)), "EnemyInfoHealth");
    add(format_text("普通伤害 %d", Combat::ordinary_damage(battle, kind)), "EnemyInfoDamage");
    auto& trait = content().add<Label>(Enemies::get(kind).trait, Font{16}, "EnemyInfoTrait");
    trait.wrap();
    trait.even_lines = true;
    on(closed, [this] { free_later(); });
}

void EnemyIntelligenceModal::show(Node& page, const Value& battle, const Value& enemy) {
    dismiss(page);
    page.add<EnemyIntelligenceModal>(battle, enemy).open();
}

void EnemyIntelligenceModal::dismiss(Node& page) {
    // With no such card on the page nothing happens, so this may be called at any time.
    if (auto* card = page.find<EnemyIntelligenceModal>(NAME)) card->free_later();
}
