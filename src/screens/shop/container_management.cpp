/*
 * Builds the popup pages from which the player handles a container or station as a whole, and the
 * page that puts a number on a box. open_inventory and open_facility both start from open_page,
 * which gives them an empty grid, and then add buttons by the kind and state of the owner. The
 * buttons hold an inventory id or a uid, and the pages they open look the thing up again. Captions
 * are worked out once, while a page is built, so a changed setting shows because its page is
 * opened anew after the step succeeded.
 */
#include "screens/shop/container_management.h"

#include "base/text.h"
#include "engine/text_field.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/storage_actions.h"
#include "screens/day/main.h"
#include "screens/facilities/brewing_panel.h"
#include "screens/facilities/facility_management.h"
#include "screens/facilities/facility_upgrade_page.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_bulk_ui.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"
#include "screens/trade/counter_trade.h"

using ShopQuickActionsView::button;
using ShopQuickActionsView::run;

// A kind in this list gets two things: the button for moving many items at once and, through
// is_managed, the way to the page that button stands on.
static bool can_be_emptied(const std::string& kind) {
    return is_one_of(kind, {"crate", "equipment_storage", "bag", "vehicle"});
}

// What is done at a station, as the button to its own page says.
static const char* work_at(const std::string& kind) {
    if (kind == "repair_bench") return "维修";
    if (kind == "brewery") return "酿造";
    // Null means that there is no work at this kind. Callers test the pointer itself: is_managed
    // as a truth value, add_work to leave without a button.
    return is_one_of(kind, {"workbench", "processing_bench", "boiler", "stove"}) ? "生产" : nullptr;
}

// ContainerWindow asks this before it offers its management button. A crate passes by the first
// list, a stove by the second because its word isn't null, and soil by neither.
bool ContainerManagement::is_managed(const std::string& inventory_kind) {
    return can_be_emptied(inventory_kind) || work_at(inventory_kind);
}

// Steps that save themselves

static void organize_storage(ShopFront& front, const std::string& inventory) {
    Main& game = front.game;
    // Asked before perform, so that the step isn't even started while the counter is in the way.
    if (front.counter.in_the_way()) return;
    if (front.perform([&] { return StorageActions::organize_shop(game.cycle, game.save_store, inventory); }))
        front.toast("箱内已整理，外部物品保持原位。");
}

static void collect_storage(ShopFront& front, const std::string& inventory) {
    Main& game = front.game;
    if (front.counter.in_the_way()) return;
    // perform gets just the error from the step, so the report is kept out here, where its message
    // can still be read after success.
    StorageReport report;
    const bool done = front.perform([&] {
        report = StorageActions::collect_storage(game.cycle, game.save_store, inventory);
        return report.error;
    });
    if (done) front.toast(report.message);
}

// Pages

// Unlike those that change the shop, it can be pressed at any time.
static TouchActionButton& add_button(ShopFront& front, Control& parent, const std::string& caption,
                                     const std::string& name, std::function<void()> action) {
    auto& button = ShopQuickActionsView::button(front, parent, caption, name, std::move(action));
    // Comes after the creation, since it overrides the state that the shared helper gave the
    // button.
    button.set_enabled(true);
    return button;
}

// Declared ahead because the two pages lead to each other: the box's page opens this one, and this
// one returns through open_inventory.
static void edit_number(ShopFront& front, const std::string& inventory);

static void add_box_actions(ShopFront& front, Control& page, const std::string& inventory) {
    const GameState& state = front.game.state;
    const Value& box = state.owner_of(inventory);
    const std::string number = StorageRules::box_number(box);
    add_button(front, page, "数字标签 · " + (number.empty() ? "未设置" : number), "ContainerNumber",
               [&front, inventory] { edit_number(front, inventory); });

    // A box whose state has no such entry counts as taking part.
    const bool takes_part = box["state"].get("auto_storage", true);
    // The order is fixed while the page is built, as the opposite of what the caption shows: a box
    // that is on carries enabled = false. Without opening the page again after success, a second
    // press would send the same value once more.
    const Dict other_way{{"uid", box["uid"]}, {"enabled", !takes_part}};
    button(front, page, takes_part ? "自动收纳：开" : "自动收纳：关", "ContainerAutoStorage",
           [&front, inventory, other_way] {
               if (run(front, "set_auto_storage", other_way))
                   ContainerManagement::open_inventory(front, inventory);
           });
    button(front, page, "箱内整理", "OrganizeStorage",
           [&front, inventory] { organize_storage(front, inventory); });
    // Collecting from the floor is for crates alone, so whatever is added below this line is left
    // out for the other numbered kinds.
    if (state.inventory_kind(inventory) != "crate") return;
    button(front, page, "收纳店内物资", "CollectStorage", [&front, inventory] {
        collect_storage(front, inventory);
    }).tooltip = "店内地面 → 当前箱子；不动其他容器和留用物品。";
}

// The uid is copied into the action, because owner is a reference into the game state and need not
// be valid any more when the button is pressed.
static void add_upgrade(ShopFront& front, Control& actions, const Value& owner) {
    if (!FacilityUpgrade::has_upgrades(owner["kind"])) return;
    FacilityButtonStyle::apply(
        add_button(front, actions, "升级", "ContainerUpgrade",
                   [&front, uid = owner["uid"].whole()] { FacilityPanels::open_upgrade(front, uid); }),
        FacilityButtonStyle::Role::upgrade);
}

// The owner must exist, which both callers check first. They also rely on the popup being open
// afterwards, as they put their way back into its fixed footer.
static Grid& open_page(ShopFront& front, const std::string& inventory) {
    Column& page =
        front.open_popup(ShopQuickActionsView::CARE, front.game.state.inventory_name(inventory) + " · 管理");
    front.windows.make_way(front.game.state.owner_of(inventory)["uid"].whole());
    return page.add<Grid>(2, Size{8, 8});
}

static void add_quick_add(ShopFront& front, Control& actions, bool possible, std::function<void()> work) {
    auto& added = button(front, actions, "快速添加", "WorkshopQuickAdd", [&front, work] {
        // The page is closed before the work starts; the other way round, a popup opened by the
        // work would be closed with it.
        front.close_popup(false);
        work();
    });
    // The button is only ever turned off here. Passing on possible as it is would also turn on a
    // button that the helper had left disabled.
    if (!possible) added.set_enabled(false);
}

static void add_work(ShopFront& front, Control& actions, const std::string& inventory) {
    const Value& owner = front.game.state.owner_of(inventory);
    const Int uid = owner["uid"].whole();
    const char* work = work_at(owner["kind"]);
    if (!work) return;
    // Filling is offered only while the brewery has no batch. If it can't be filled, the button is
    // still shown, but disabled. The check and the work both name FIRST and must stay in step, or
    // the button would promise something else than it does.
    if (owner["kind"] == "brewery" && !owner["state"].has("brew_batch"))
        add_quick_add(front, actions, BrewingPanel::can_fill(front, uid, BrewingPanel::FIRST),
                      [&front, uid] { BrewingPanel::fill(front, uid, BrewingPanel::FIRST); });
    add_button(front, actions, work, "ManagedProduction",
               [&front, inventory] { FacilityPanels::open_management(front, inventory); });
}

void ContainerManagement::open_inventory(ShopFront& front, const std::string& inventory) {
    const GameState& state = front.game.state;
    // Buttons pressed later and steps that changed the shop lead here too, so an unknown id ends
    // quietly before anything is opened.
    if (!state.inventories.has(inventory)) return;
    const Value& owner = state.owner_of(inventory);
    Grid& actions = open_page(front, inventory);
    if (StorageRules::is_numbered(owner["kind"])) add_box_actions(front, actions, inventory);
    // This asks for the kind of the inventory, the lines around it for the kind of the owner. The
    // two can differ, because an item may own an inventory that isn't its inner one.
    if (can_be_emptied(state.inventory_kind(inventory)))
        add_button(front, actions, "多选转移", "ContainerBulkTransfer",
                   [&front, inventory] { ShopBulkUi::open(front, inventory); });
    add_work(front, actions, inventory);
    add_upgrade(front, actions, owner);
    // Has to follow all the steps that add buttons, since it counts them: a lone button would
    // leave the second column empty.
    if (actions.children().size() == 1) actions.set_columns(1);
    add_button(front, front.popup.fixed_footer(), "返回物品", "ContainerManagementBack",
               [&front, inventory] { front.windows.open_container_window(inventory); });
}

void ContainerManagement::open_facility(ShopFront& front, Int uid, const Workplace& from) {
    const Value& facility = front.game.state.item(uid);
    if (facility.is_nothing()) return;
    const std::string inventory = facility["inner"];
    Grid& actions = open_page(front, inventory);
    // Without a function there is no button at all; with a function and can_quick_add false there
    // is one that can't be pressed. The functions in from are copied into the actions, so the
    // caller's Workplace may end after this call.
    if (from.quick_add) add_quick_add(front, actions, from.can_quick_add, from.quick_add);
    add_button(front, actions, "物品", "WorkshopContents", [&front, inventory, leave = from.leave] {
        if (leave) leave();
        front.windows.open_container_window(inventory);
    });
    add_upgrade(front, actions, facility);
    // Set before the footer button is made, because that button takes a copy: this way both ways
    // back do the same. The page closes first, and then the caller's own page, if it gave one, can
    // open.
    front.popup.back = [&front, back = from.back] {
        front.close_popup(false);
        if (back) back();
    };
    add_button(front, front.popup.fixed_footer(), "返回", "ContainerManagementBack",
               [back = front.popup.back] { back(); });
}

// The number on the lid

// It has keys of its own: the system's keyboard would cover half of the shop.
class LabelField : public TextField {
public:
    LabelField() : TextField("例如：01", "BoxNumberInput") {
        // The same limit that the text on the page names: one to four digits.
        most_characters = 4;
        wants_keyboard = false;
        style->font = Font{22};
        set_least_size({0, 48});
    }
    Signal<> focused, entered;

    void focus_changed(bool has) override {
        TextField::focus_changed(has);
        // Tells of focus gained but not of focus lost, so the keypad stays up even if pressing one
        // of its keys takes the focus from the field.
        if (has) focused();
    }
    bool key(const KeyEvent& event) override {
        // Put off until the event is dealt with: saving opens another page on success, which could
        // remove this field while its own key() is still running.
        if (event.pressed && event.key == KeyEvent::Key::enter) later([this] { entered(); });
        return TextField::key(event);
    }
};

// Backspace is sent as a key event, which LabelField hands on to TextField, since it treats only
// enter in a way of its own. Any other key is written as it stands, so callers must keep to the
// keys named in the header.
void ContainerManagement::number_key(TextField& field, const std::string& key) {
    if (key == "clear")
        field.set_text("");
    else if (key == "backspace")
        field.key({.key = KeyEvent::Key::backspace});
    else
        field.write(key);
}

static void add_keypad(ShopFront& front, Control& page, LabelField& field) {
    // Keys with a word on them; the rest show themselves.
    static const std::pair<const char*, const char*> WORDS[] = {{"clear", "清空"}, {"backspace", "退格"}};
    auto& keypad = page.add<Grid>(3, Size{8, 6}, "BoxNumberKeypad");
    keypad.set_visible(false);
    field.on(field.focused, [&keypad] { keypad.set_visible(true); });
    // The order fills three columns row by row, which puts 0 in the middle of the last row,
    // between clear and backspace.
    for (const std::string key : {"1", "2", "3", "4", "5", "6", "7", "8", "9", "clear", "0", "backspace"}) {
        const auto* word = std::ranges::find(WORDS, key, &std::pair<const char*, const char*>::first);
        const bool is_digit = word == std::end(WORDS);
        auto& key_button = add_button(front, keypad, is_digit ? key : word->second, "BoxNumberKey_" + key,
                                      [&field, key] { ContainerManagement::number_key(field, key); });
        key_button.style->font = Font{is_digit ? 22.f : 16.f};
    }
}

static void edit_number(ShopFront& front, const std::string& inventory) {
    const Value& box = front.game.state.owner_of(inventory);
    if (box.is_nothing()) return;
    Column& page = front.open_popup(ShopQuickActionsView::CARE, "箱子 · 数字标签");
    front.label(page, "填写1～4位数字，例如01、02。编号直接显示在箱子外面，移动后仍保留。");
    auto& field = page.add<LabelField>();
    field.set_text(StorageRules::box_number(box));
    add_keypad(front, page, field);

    // Enter, the save button and the clear button all end here, clearing with an empty number. If
    // the step fails, the page stays open with what was typed.
    auto save = [&front, inventory, uid = box["uid"]](const std::string& number) {
        if (run(front, "set_box_number", Dict{{"uid", uid}, {"number", number}}))
            ContainerManagement::open_inventory(front, inventory);
    };
    field.on(field.entered, [save, &field] { save(field.text()); });
    auto& row = page.add<Row>(8.f);
    button(front, row, "清除标签", "ClearBoxNumber", [save] { save(""); });
    button(
        front, row, "保存标签", "SaveBoxNumber", [save, &field] { save(field.text()); },
        FacilityButtonStyle::Role::primary);
    add_button(front, front.popup.fixed_footer(), "返回管理", "CancelBoxNumber",
               [&front, inventory] { ContainerManagement::open_inventory(front, inventory); });
}
