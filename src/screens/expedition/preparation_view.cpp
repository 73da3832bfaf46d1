#include "screens/expedition/preparation_view.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/switch.h"
#include "rules/combat/combat_equipment.h"
#include "rules/expedition/exploration.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/combat/battle_view.h"
#include "screens/combat/combat_backpack.h"
#include "screens/combat/enemy_intelligence_modal.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/skins.h"
#include "screens/kit/status_meter.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/touch_action_button.h"

static constexpr Int KINDS_AT_ONCE = 4;
static constexpr float WIDTH = 456;

using FieldUiStyle::add_action;

static Row& add_row(Control& parent, float margin = 8) {
    return parent.add<Panel>(FieldUiStyle::panel(margin)).add<Row>(10.f);
}

PreparationView::PreparationView(ExplorationPanel& owner)
    : OutingPage(owner, 0, "PreparationView"),
      _fight(panel.game.state, panel.outing.bag_grid(), panel.outing.record["battle"]) {
    looks_first = true;
    BattleView::prepare(panel.outing.current_place(), _fight.battle);
    _backdrop = ExplorationScenery::scene(panel.outing.area_info());
    if (_backdrop.empty()) _backdrop = ExplorationScenery::scene(Dict{{"scene", "food"}});
    auto& frame = add<Margins>(Sides(12));
    frame.down = Fit::expand();
    _rows = &frame.add<Column>(10.f);
    _rows->set_least_size({WIDTH, 0});
    _rows->across = Fit::center();
    _rows->align = Align::center;

    auto& plaque = _rows->add<Panel>(FieldUiStyle::panel(14)).add<Row>(10.f);
    auto& title = plaque.add<Label>("战前准备", Font{21});
    title.fill_row();
    auto& time = plaque.add<Label>("时间暂停", Font{15});
    time.down = Fit::center();
    for (Label* label : {&title, &time}) label->style->color = ExpeditionTheme::INK;

    _add_enemies();
    auto& hands = _rows->add<Row>(10.f);
    for (Int hand : {0, 1}) _add_hand(hands, hand);
    _add_armor();
    _add_choices();
}

// Who is coming

void PreparationView::_add_enemies() {
    const List& enemies = _fight.battle["enemies"];
    std::vector<std::pair<Value, Int>> kinds;  // the first of each, and how many there are
    for (const Value& enemy : enemies.list()) {
        const auto same = std::ranges::find_if(
            kinds, [&](const auto& kind) { return kind.first["kind"] == enemy["kind"]; });
        if (same == kinds.end())
            kinds.emplace_back(enemy, 1);
        else
            ++same->second;
    }
    auto& row = _rows->add<Row>(4.f);
    auto add_arrow = [&](const char* caption, const char* name, Int step) {
        auto& arrow = row.add<Button>(caption, name, [this, step] { _turn_to(_page + step); });
        Skins::undress(arrow);
        arrow.style->font = Font{30};
        arrow.style->color = ExpeditionTheme::INK;
        arrow.style->color_disabled = 0x5c6358;
        arrow.style->least = Size{30, 48};
        arrow.down = Fit::center();
        arrow.set_visible(std::ssize(kinds) > KINDS_AT_ONCE);
        return &arrow;
    };
    _before = add_arrow("‹", "EnemiesBefore", -1);
    auto& roster = row.add<Row>(4.f, "EnemyRoster");
    roster.across = Fit::expand();
    _roster = &roster;
    std::vector<Control*> columns;  // each has its place on every page
    for (Int column = 0; column < std::min(KINDS_AT_ONCE, std::ssize(kinds)); ++column) {
        columns.push_back(&roster.add<Column>(0.f));
        columns.back()->across = Fit::expand();
    }
    for (const auto& [enemy, count] : kinds)
        _add_enemy(*columns[_enemies.size() % columns.size()], enemy, count);
    _after = add_arrow("›", "EnemiesAfter", 1);
    _turn_to(0);
}

void PreparationView::_add_enemy(Control& column, const Value& enemy, Int count) {
    constexpr float HEIGHT = 104;
    auto& button = column.add<TouchActionButton>("", "Enemy_" + enemy["kind"].text(), [this, enemy] {
        EnemyIntelligenceModal::show(*this, _fight.battle, enemy);
    });
    Skins::undress(button);
    button.set_least_size({48, 136});
    auto& face = button.add<Column>(2.f);
    face.fill();
    ApprovedArt::picture(face, ApprovedArt::enemy_preview(ApprovedArt::run_key(enemy)), HEIGHT)
        .set_turn({.mirrored = true});
    auto& number = face.add<Label>(format_text("×%d", count), Font{18});
    number.across = Fit::center();
    number.style->color = ExpeditionTheme::INK;
    number.style->box = ExpeditionTheme::over_scene();
    _enemies.push_back(&button);
}

void PreparationView::_turn_to(Int page) {
    const Int last = (std::ssize(_enemies) - 1) / KINDS_AT_ONCE;
    _page = std::clamp<Int>(page, 0, last);
    for (Int index = 0; index < std::ssize(_enemies); ++index)
        _enemies[static_cast<std::size_t>(index)]->set_visible(index / KINDS_AT_ONCE == _page);
    _before->set_enabled(_page > 0);
    _after->set_enabled(_page < last);
}

void PreparationView::first_look(PointerEvent& event) {
    constexpr float TRAVEL = 36, FLATNESS = 1.25f;
    if (event.index != 0 || !on_screen()) return;
    if (event.is_press() && _roster->window_rect().contains(event.window)) _pressed = event.window;
    if (!event.is_release() || !_pressed) return;
    const Point way = event.window - *std::exchange(_pressed, std::nullopt);
    if (std::abs(way.x) >= TRAVEL && std::abs(way.x) > FLATNESS * std::abs(way.y))
        _turn_to(_page + (way.x < 0 ? 1 : -1));
}

// What he has

std::string PreparationView::_load_of(const Value& item) const {
    const WeaponProfile weapon = _fight.rules.weapon_profile(item["uid"].whole());
    if (weapon.draw) return format_text("箭矢 %d", _fight.rules.ammo_count(weapon.ammo));
    if (weapon.has_magazine())
        return format_text("弹药 %d / %d", item["state"]["loaded"].whole(), weapon.magazine);
    return format_text("耐久 %d%%", weapon.durability);
}

void PreparationView::_add_hand(Control& row, Int hand) {
    constexpr Int WORN = 30;
    constexpr float HEIGHT = 84;
    const Value& item = _fight.state.item(_fight.battle["slots"][hand]["uid"].whole());
    const bool is_empty = item.is_nothing();
    auto& panel = row.add<Panel>(FieldUiStyle::panel(10), format_text("PreparedHand_%d", hand));
    panel.across = Fit::expand();
    auto& card = panel.add<Column>(4.f);
    auto add_line = [](Column& column, const std::string& text) {
        auto& label = LocationCard::text(column, text, 16);
        label.wrap(1);
        label.align = Align::center;
    };
    add_line(card, hand == 0 ? "左手" : "右手");
    if (is_empty) {
        auto& nothing = LocationCard::text(card, "—", 18);
        nothing.align = nothing.align_down = Align::center;
        nothing.set_least_size({0, HEIGHT});
    } else {
        ApprovedArt::picture(card, ShopArt::item_texture(item), HEIGHT);
    }
    auto& weapon = card.add<Column>(4.f, format_text("PreparedWeapon_%d", hand));
    add_line(weapon, is_empty ? "空手" : ItemCatalog::name_of(item["kind"]));
    add_line(weapon, is_empty ? "背包里可换装" : _load_of(item));
    if (is_empty) return;
    const Int durability = item["state"].get("durability", 100);
    auto& bar = weapon.add<ProgressBar>(100);
    bar.style->thickness = 5.f;
    bar.style->filled = Box::flat(durability > WORN ? 0x7d9a6a : 0xd08a3e);
    bar.set_value(static_cast<double>(durability));
}

void PreparationView::_add_armor() {
    const Value& armor = _fight.state.item(Armor::worn(_fight.state));
    auto& row = add_row(*_rows);
    row.add<PictureView>(armor.is_nothing() ? ShopArt::texture("padded_coat") : ShopArt::item_texture(armor),
                         Size{28, 26});
    const std::string text = armor.is_nothing()
                                 ? "护甲 · 未穿戴"
                                 : format_text("护甲 · %s · 耐久 %d%%", ItemCatalog::name_of(armor["kind"]),
                                               armor["state"].get("durability", 100));
    LocationCard::text(row, text, 15, "PreparedArmor").fill_row();
}

// What he may still do

// A weapon is seen in his hand at once; after anything else he is back on the page.
static void open_pack(ExplorationPanel& panel) {
    auto& pack = panel.open_above<FieldModal>(FieldModal::Shape{.name = "RoutePack", .title = "随身背包"});
    panel.on(pack.closed, [&panel] { panel.close_card(); });
    auto& things = pack.content().add<CombatBackpack>(CombatBackpack::Moment::planning);
    things.on(things.weapon_selected, [&panel](Int uid) {
        panel.dispatch("weapon", uid, [&panel](const std::string&) { open_pack(panel); });
    });
    things.on(things.medicine_selected, [&panel](Int uid) { panel.dispatch("medicine", uid); });
    things.on(things.armor_selected, [&panel](Int uid) { panel.dispatch("armor", uid); });
    pack.set_status(panel.said().empty() ? "已暂停 · 点击物品更换装备" : panel.said());
    things.refresh(std::make_shared<ShownFight>(panel.game.state, panel.outing.bag_grid(),
                                                panel.outing.record["battle"]));
    pack.open();
}

void PreparationView::_add_choices() {
    auto& tools = _rows->add<Row>(10.f);
    ThingTile::set_icon(add_action(tools, "背包换装", "PreparationPack", [this] { open_pack(panel); }),
                        ShopArt::texture("bag"), {24, 28});
    ThingTile::set_icon(
        add_action(tools, "预装弹药", "PreparationLoad", [this] { panel.dispatch("reload"); }),
        ShopArt::texture("ammo"), {24, 28});

    const bool shoots = _fight.battle.get("remote_enabled", true);
    auto& remote = add_row(*_rows);
    const bool is_idle = CombatEquipment::holds_fire(_fight.rules);
    auto& told = LocationCard::text(remote, is_idle ? "远程攻击 · 关着就没法还手" : "远程攻击", 16);
    if (is_idle) told.style->color = ExpeditionTheme::WARNING;
    told.fill_row();
    auto& choice = add_action<Switch>(remote, shoots ? "开启" : "关闭", "PreparationRemote",
                                      [this, shoots] { panel.dispatch("remote", !shoots); });
    choice.set_on(shoots);
    choice.across = Fit();
    choice.set_least_size({88, 44});

    _add_stakes();
    auto& start = add_action(*_rows, "开始战斗 →", "StartFight", [this] { panel.dispatch("pause", false); },
                             {.primary = true});
    start.set_least_size({0, 64});
    start.style->font = Font{22};
    const bool is_safe = _fight.rules.is_scavenger();
    const auto add_line = [this](const std::string& text, const char* name) {
        auto& line = LocationCard::text(*_rows, text, 15, name);
        line.wrap(1);
        line.align = Align::center;
        if (!text.empty()) line.style->box = ExpeditionTheme::over_scene();
        line.set_least_size({0, Font{15}.line_height()});  // nothing moves when there is something to say
        return &line;
    };
    add_line(is_safe ? "撤离就回家，这次外出到此结束。" : "撤离成败各半：成功就回家，失败立刻开战。",
             "SlipAwayRisk");
    add_action(*_rows, is_safe ? "撤离 · 必定成功" : "撤离 · 有风险", "SlipAway",
               [this] { panel.dispatch("retreat"); });
    _notice = add_line(_idle_notice(), "PreparationNotice");
}

// Too tired to stand, he starts by running away.
std::string PreparationView::_idle_notice() const {
    return _fight.battle["retreat"].whole() > 0 ? "体力耗尽：开战后会自动尝试撤退回家。" : "";
}

// At its foot, behind what he was refused: there is no room above the page. What he does next is saved
// together with that, so nobody has to try again.
bool PreparationView::tells_of_save(const std::string& problem) {
    std::string told = panel.said() == problem ? problem : panel.said() + problem;
    if (told.empty()) told = _idle_notice();
    _notice->set_text(told);
    _notice->style->box = told.empty() ? Box() : ExpeditionTheme::over_scene();
    return true;
}

// What he puts at risk
void PreparationView::_add_stakes() {
    auto& line = _rows->add<Panel>(ExpeditionTheme::over_scene(), "Stakes").add<Row>(12.f);
    line.align = Align::center;
    line.add<HealthMark>("PreparedHealth").show(_fight.battle["health"].whole());
    const bool is_insured = !panel.outing.record["insurance"].empty();
    const char* cost = is_insured ? "战败会丢包内物资和没投保的装备。" : "战败会丢装备和包内物资。";
    ExpeditionTheme::add_text(line, cost, 15).down = Fit::center();
}

void PreparationView::draw(Canvas& canvas) {
    const Size shown = _backdrop.size();
    if (shown.x <= 0) return;
    const float scale = std::max(size().x / shown.x, size().y / shown.y);
    canvas.picture(_backdrop, {(size() - shown * scale) / 2, shown * scale});
    canvas.rectangle({{}, size()}, Color(0x0c1410).faded(0.42f));
}
