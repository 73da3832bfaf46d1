// The handbook's second part: all kinds of things, the plans that the shop has come by, and who attacks
// people in the town. The things have a codex of their own.

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/combat/enemies.h"
#include "rules/facilities/blueprints.h"
#include "rules/items/item_catalog.h"
#include "screens/art/approved_art.h"
#include "screens/art/approved_art_manifest.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/guide/book_menu.h"
#include "screens/guide/book_visual_style.h"
#include "screens/guide/item_codex.h"
#include "screens/shop/shop_front.h"

using BookMenu::Tab;

static const std::string ALL = "全部";

// Plans

static std::string class_of(const StationRecipe& plan) {
    const std::string& category = ItemCatalog::get_definition(plan.output).category;
    if (category == "facility") return "设施";
    return is_one_of(category, {"weapon", "equipment", "tool", "armor"}) ? "装备" : "耗材";
}

// Those that it knows, and then those that lie about unread: plan to whether it is known.
static Dict acquired_plans(const GameState& state) {
    Dict plans;
    const List known = Blueprints::learned(state);
    for (const Value& plan : known.list())
        if (Blueprints::is_recipe(plan)) plans.set(plan, true);
    for (const auto& [uid, item] : state.items().dict()) {
        const std::string& plan = ItemCatalog::get_definition(item["kind"]).blueprint;
        if (Blueprints::find(plan) && !plans.has(plan)) plans.set(plan, false);
    }
    return plans;
}

static void show_plans(ShopFront& front, const std::string& shown);

// What is cooked or brewed by a plan stands in the list of its own station.
static const StationRecipe& as_made(const StationRecipe& plan) {
    for (const StationRecipe& recipe : StationRecipes::of(plan.made_at))
        if (recipe.plan == plan.id || recipe.id == plan.id) return recipe;
    return plan;
}

static void show_plan(ShopFront& front, const StationRecipe& plan, const std::string& list) {
    constexpr float PICTURE = 80;
    const StationRecipe& made = as_made(plan);
    Column& page = BookMenu::detail(front, Tab::codices, plan.name,
                                    {"已获图纸", [&front, list] { show_plans(front, list); }});
    ApprovedArt::picture(page, ShopArt::texture(plan.output), PICTURE);
    front.label(page,
                format_text("%s · %s Lv.%d", class_of(plan), Blueprints::station_name(plan), plan.level));
    if (made.days > 0)
        front.label(page, format_text("酿%d天 · 收获%d份 · 净水%d ml", made.days, made.quantity,
                                      made.inputs["water"]));
    front.label(page, "需要材料", 18);
    for (const auto& [kind, units] : made.inputs.dict()) {
        if (made.days > 0 && kind.text() == "water") continue;  // told above
        const bool by_weight = StationRecipes::measure(kind.text()) == StationRecipes::Measure::grams;
        front.label(page, by_weight ? format_text("肉类 %d 克", units)
                                    : format_text("%s × %d", ItemCatalog::name_of(kind), units));
    }
}

static void show_plans(ShopFront& front, const std::string& shown) {
    constexpr float HEIGHT = 52;
    Column& page = BookMenu::section(front, Tab::codices, "已获图纸");
    BookMenu::picker(front, {ALL, "设施", "装备", "耗材"}, shown,
                     [&front](const std::string& chosen) { show_plans(front, chosen); });
    const Dict plans = acquired_plans(front.game.state);
    for (const auto& [id, known] : plans.dict()) {
        const StationRecipe& plan = *Blueprints::find(std::string(id.text()));
        if (shown != ALL && shown != class_of(plan)) continue;
        BookMenu::entry(front, page, ShopArt::texture(plan.output), HEIGHT,
                        plan.name + (known.flag() ? " · 已学会" : " · 未学习"), "Blueprint_" + plan.id,
                        [&front, &plan, shown] { show_plan(front, plan, shown); });
    }
    if (page.children().empty()) front.label(page, "还没收集到这一类图纸。");
}

// Enemies

static std::string strip_of(const EnemyKind& enemy) {
    return ApprovedArt::run_key(Dict{{"kind", enemy.kind}, {"id", 0}});
}

static void show_enemies(ShopFront& front, const std::string& shown);

static void show_enemy(ShopFront& front, const EnemyKind& enemy, const std::string& list) {
    constexpr float PICTURE = 112;
    Column& page = BookMenu::detail(front, Tab::codices, enemy.name,
                                    {"敌人图鉴", [&front, list] { show_enemies(front, list); }});
    ApprovedArt::picture(page, ApprovedArt::enemy_preview(strip_of(enemy)), PICTURE);
    front.label(page, enemy.trait, 18);
    front.label(page, format_text("基础生命 %d · 基础攻击 %d", enemy.health, enemy.damage));
    front.label(page, "威胁越高，它们的生命和攻击也会增强。", 15);
}

static void show_enemies(ShopFront& front, const std::string& shown) {
    static const std::string ORDINARY = "普通感染者", SPECIAL = "特殊感染者";
    constexpr float HEIGHT = 62;
    Column& page = BookMenu::section(front, Tab::codices, "敌人图鉴");
    BookMenu::picker(front, {ALL, ORDINARY, SPECIAL}, shown,
                     [&front](const std::string& chosen) { show_enemies(front, chosen); });
    for (const EnemyKind& enemy : Enemies::all()) {
        if (shown == (enemy.is_special() ? ORDINARY : SPECIAL)) continue;
        BookMenu::entry(front, page, ApprovedArt::enemy_preview(strip_of(enemy)), HEIGHT, enemy.name,
                        "Enemy_" + enemy.kind, [&front, &enemy, shown] { show_enemy(front, enemy, shown); });
    }
}

// The first page

static void add_module(ShopFront& front, Control& modules, const char* picture, const char* caption,
                       const char* hint, const char* name, std::function<void()> open) {
    constexpr Size LEAST{138, 178}, PICTURE{0, 106};
    auto& module = front.button(modules, "", name, std::move(open));
    module.set_least_size(LEAST);
    module.across = Fit::expand();
    auto& column = module.add<Column>(4.f);
    column.fill({8, 9});
    column.add<PictureView>(Pictures::get(picture), PICTURE).down = Fit::expand();
    front.label(column, caption, 19).align = Align::center;
    Label& told = front.label(column, hint, 15);
    told.align = Align::center;
    told.style->color = BookVisualStyle::MUTED;
}

void BookMenu::collections(ShopFront& front) {
    // They lie apart, and have arrived by the time that somebody looks at them.
    for (const EnemyKind& enemy : Enemies::all())
        if (const auto* strip = ApprovedArtManifest::animation(strip_of(enemy)))
            ApprovedArt::prepare(strip->path);
    auto& modules = first_page(front, Tab::codices).add<Grid>(2, Size{10, 14}, "BookModules");
    add_module(front, modules, "book/items", "物品图鉴", "按类别查找", "BookCatalog",
               [&front] { front.codex.open(); });
    add_module(front, modules, "book/blueprints", "已获图纸", "配方与材料", "BookBlueprints",
               [&front] { show_plans(front, ALL); });
    add_module(front, modules, "book/enemies", "敌人图鉴", "特点与应对", "BookEnemies",
               [&front] { show_enemies(front, ALL); });
}
