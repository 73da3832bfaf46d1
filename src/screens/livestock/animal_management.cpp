/*
 * Shows one cage or coop: cards for its feeder and bins, what the herd needs tonight, and buttons
 * for the waiting young and for the upgrade. The constructor builds the controls with mostly empty
 * texts, and refresh fills them in from the game's state, which it only reads. What changes the
 * game starts from a button or from feed. The home is kept as an id and looked up at each refresh.
 */
#include "screens/livestock/animal_management.h"

#include "base/text.h"
#include "rules/facilities/tool_actions.h"
#include "rules/livestock/animal_products.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_upgrade_page.h"
#include "screens/guide/contextual_guide.h"
#include "screens/guide/new_player_guide.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

void AnimalManagement::open(ShopFront& front, Int home) {
    // The constructor gives the window this same name, so the two have to be changed together.
    front.windows.open(format_text("AnimalManagement_%d", home),
                       [&]() -> ShopWindow& { return front.canvas.add<AnimalManagement>(front, home); });
    front.lessons.begin("animal", home);
    front.guide.record("manage", home);
}

void AnimalManagement::feed(ShopFront& front, Int home) {
    if (!front.can_act()) return;
    // An empty text means that the animals were fed, and any other says why not. Only a success is
    // recorded for the guide, but feedback and toast are called either way.
    const std::string refusal = ToolActions::process_feed(front.game.state, home);
    if (refusal.empty()) front.guide.record("feed", home);
    front.guide.feedback(refusal);
    front.toast(refusal);
}

static void open_feeder(ShopFront& front, Int home) {
    // The feeder's container is asked for at the press, not when the window is built, and only if
    // the player can act.
    if (front.can_act())
        front.windows.open_container_window(ToolActions::ensure_feeder(front.game.state, home));
}

AnimalManagement::AnimalManagement(ShopFront& front, Int home)
    : ShopWindow(front, format_text("AnimalManagement_%d", home), home) {
    auto& column = add<Column>(8.f);
    add_close(add_title_bar(column));
    auto& cards = column.add<Row>(8.f);
    _feeder = &FacilityPanels::device(cards, "feeder", "");
    FacilityPanels::bind_device(front, *_feeder, home, "feeder");
    on(_feeder->pressed, [&front, home] { open_feeder(front, home); });
    _add_bins(cards);
    _tonight = &column.add<Label>("", Font{15}, "HungerTonight");
    _tonight->wrap();
    _add_actions(column);
    // Only now, since refresh writes to the feeder, the manure bin, the words for tonight and the
    // button for the young without asking whether they exist.
    refresh();
    stand_above_floor();
}

void AnimalManagement::_add_bins(Control& cards) {
    // Only a coop gets a box for eggs. In a cage _eggs stays null, and refresh checks for that.
    if (_front.game.state.item(owner)["kind"] == "coop")
        _eggs = &FacilityPanels::add_product_device(_front, cards, owner, "egg_bin", "");
    _manure = &FacilityPanels::add_product_device(_front, cards, owner, "manure_bin", "");
}

void AnimalManagement::_add_actions(Control& column) {
    // Made even when no young are waiting, since refresh needs it to show or hide. The nursery is
    // looked up at the press.
    _waiting = &column.add<TouchActionButton>(
        "", "PendingPups", [this] { _front.windows.open_container_window(Husbandry::nursery(owner)); });
    _waiting->tooltip = "打开待安置区：可拖入有空位的鼠笼，或点选交给收购者。";
    FacilityButtonStyle::apply(*_waiting, Role::primary);
    auto& upgrade = column.add<TouchActionButton>("升级", "ContainerUpgrade",
                                                  [this] { FacilityPanels::open_upgrade(_front, owner); });
    FacilityButtonStyle::apply(upgrade, Role::upgrade);
}

// Adds up the quantities and not the stacks: two stacks of 3 and 4 eggs show 7. The card's own
// facility and name lead to its inventory, so a card must carry the name of the bin it stands for.
static void show_bin(const GameState& state, DeviceCard& card, const char* name, const char* unit) {
    Int units = 0;
    for (const Value& item : state.contents(AnimalProducts::inventory_id(card.facility, card.name)))
        units += item["quantity"].whole();
    card.set_text(format_text("%s\n%d %s", name, units, unit));
    // An empty bin has no tooltip, and an old one is cleared here when the last unit is gone.
    card.tooltip = units > 0 ? DialogueCopy::line("S319") : "";
}

void AnimalManagement::refresh() {
    const GameState& state = _front.game.state;
    const Husbandry& husbandry = _front.game.husbandry;
    const Value& home = state.item(owner);
    set_heading(husbandry.home_name(owner) + " · 管理");
    _feeder->set_text(format_text("投食器\n%d kcal", home["state"]["feed_kcal"].whole()));
    if (_eggs) show_bin(state, *_eggs, "鸡蛋盒", "枚");
    show_bin(state, *_manure, "粪便盒", "份");
    const Int unfed = ToolActions::pending_kcal(state, owner);  // it feeds nobody before 「投喂」
    // The second line appears only while food lies in the feeder that hasn't been given out.
    _tonight->set_text(format_text("今晚需要 %d kcal", husbandry.feed_kcal_requirement(owner)) +
                       (unfed > 0 ? format_text("\n投食器里有 %d kcal 还没投喂。", unfed) : ""));

    const std::size_t waiting = husbandry.waiting(owner).size();
    _waiting->set_caption(format_text("待安置幼鼠 · %d只", waiting));
    // Hidden at 0, so the way to the nursery shows only while somebody waits there.
    _waiting->set_visible(waiting > 0);
    MobileReadability::touch_controls(*this);
}
