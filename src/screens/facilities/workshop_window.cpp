#include "screens/facilities/workshop_window.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/facilities/supplies.h"
#include "rules/guide/item_sources.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/storage_rules.h"
#include "screens/art/palette.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/item_drag.h"
#include "screens/kit/material_quantity.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/container_management.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

static constexpr Size STATUS{0, 46};  // two lines, so that the buttons below stay where they are

WorkshopWindow::WorkshopWindow(ShopFront& front, std::string name, Int station)
    : ShopWindow(front, std::move(name), station) {
    auto& column = add<Column>(4.f);
    _bar = &add_title_bar(column);
    add_close(*_bar);
    auto& halves = column.add<Row>(12.f);
    left = &halves.add<Column>(4.f);
    right = &halves.add<Column>(4.f);
    left->across = right->across = Fit::expand();
    _status = &column.add<Label>("", Font{15}, "WorkshopStatus");
    _status->wrap();
    _status->set_least_size(STATUS);
    _status->align_down = Align::center;
    buttons = &column.add<Row>(6.f);
}

void WorkshopWindow::refresh() {
    left->free_children();
    right->free_children();
    buttons->free_children();
    set_heading(format_text("%s · Lv.%d", place_name(), FacilityUpgrade::level(station())));
    show();
    for (Row* row : {_bar, buttons})
        MobileReadability::touch_controls(*row);  // the slots have no room to grow
    if (!place) place = {(bounds.x - least_width()) / 2, TOP};
}

const Value& WorkshopWindow::station() const { return _front.game.state.item(owner); }
std::string WorkshopWindow::grid() const { return station()["inner"]; }

std::string WorkshopWindow::place_name() const {
    static const std::pair<std::string_view, const char*> NAMES[] = {{"workbench", "工作台"},
                                                                     {"processing_bench", "加工台"},
                                                                     {"boiler", "锅炉"},
                                                                     {"stove", "炉灶"},
                                                                     {"repair_bench", "维修台"}};
    for (const auto& [kind, name] : NAMES)
        if (station()["kind"] == kind) return name;
    return "";
}

bool WorkshopWindow::is_idle() const { return _front.can_act() && !_front.game.cycle.is_away(); }

// Slots

Label& WorkshopWindow::add_heading(Control& half, const std::string& text) {
    auto& heading = half.add<Label>(text, Font{16});
    heading.align = heading.align_down = Align::center;
    heading.style->color = ShopMenuStyle::GOLD;
    return heading;
}

Grid& WorkshopWindow::add_slots(Control& half, const std::string& name) {
    auto& slots = half.add<Grid>(COLUMNS, Size{}, name);
    slots.across = Fit::center();
    return slots;
}

static void dress(Button& slot, bool is_filled) {
    const Box plain = Box::flat(is_filled ? 0x2f3c36 : 0x222c28, Palette::STONE[2], 1);
    const Box held = Box::flat(0x3d4a42, Palette::STONE[4], 1);
    slot.style = {.normal = plain, .hover = plain, .pressed = held, .disabled = plain, .focus = Box::empty()};
}

DropSlot& WorkshopWindow::add_slot(Control& parent, const std::string& name, Size size) {
    auto& slot = parent.add<DropSlot>(name);
    dress(slot, false);
    slot.set_least_size(size);
    return slot;
}

void WorkshopWindow::add_material(Control& slots, const Material& material, Judge judge, Size size) {
    auto& slot = add_slot(slots, "Material_" + material.kind, size);
    dress(slot, true);
    slot.add<PictureView>(ShopArt::texture(material.kind), Size{}, "MaterialIcon");
    MaterialQuantity::decorate(slot, material.there, material.needed, material.unit);
    let_in(slot, std::move(judge));
    let_out(slot, material.first);
    on(slot.pressed, [this, material] {
        const auto& [kind, name, there, needed, unit, first] = material;
        const std::string source = there < needed ? ItemSources::of(kind) : "";
        tell((unit == "g" ? format_text("%s：需要 %d 克，已放 %d 克。", name, needed, there)
                          : format_text("%s：需要 %d，已放 %d，还缺 %d。", name, needed, there,
                                        std::max<Int>(0, needed - there))) +
             (source.empty() ? "" : "\n" + source));
    });
}

void WorkshopWindow::let_out(DropSlot& slot, const Value& thing) {
    if (thing.is_nothing()) return;
    slot.payload = Dict{{"type", "shop_item"},
                        {"uid", thing["uid"]},
                        {"source", thing["inventory"]},
                        {"grab", Cell()},
                        {"kind", thing["kind"]}};
    slot.drag_texture = ShopArt::item_texture(thing, _front.game.state.day);
    const bool is_customers = StorageRules::is_customers_own(thing);
    slot.on(slot.drag_rejected, [&front = _front, is_customers] {
        front.windows.drag_finished(is_customers ? StorageRules::CUSTOMERS_OWN : ItemDrag::NOT_TAKEN);
    });
}

// Putting in

void WorkshopWindow::let_in(DropSlot& slot, Judge judge) {
    slot.check_drop = [this, judge](const Value& payload) { return _drop_error(payload, judge).empty(); };
    slot.accept_drop = [this, judge](const Value& payload) {
        const std::string refusal = _drop_error(payload, judge);
        tell(refusal.empty() ? _bring_in(payload["uid"].whole()) : refusal);
    };
}

void WorkshopWindow::let_in_beside(DropSlot& slot, Judge judge) {
    let_in(slot, std::move(judge));
    slot.check_drop = nullptr;
}

std::string WorkshopWindow::_drop_error(const Value& payload, const Judge& judge) const {
    const GameState& state = _front.game.state;
    if (std::string refusal = closed(); !refusal.empty()) return refusal;
    const Value& thing = state.item(payload["uid"].whole());
    if (payload["type"] != "shop_item" || thing.is_nothing()) return "请选择实际物品。";
    if (thing["inventory"] != payload["source"]) return "物品位置已经变化。";
    if (std::string refusal = judge(thing); !refusal.empty()) return refusal;
    if (thing["inventory"] == grid()) return "";
    if (!belongs_in(state, thing, grid())) return "这件东西放不进去。";
    const Cell cell =
        state.first_spot(thing["kind"], grid(), thing["rotated"].flag(), thing["uid"].whole()).cell;
    return cell == GameState::NO_CELL ? full() : "";
}

std::string WorkshopWindow::_bring_in(Int uid) {
    GameState& state = _front.game.state;
    const Value thing = state.item(uid);
    if (thing["inventory"] != grid()) {
        const auto [cell, rotated] = state.first_spot(thing["kind"], grid(), thing["rotated"].flag(), uid);
        if (std::string refusal = state.move_item(uid, grid(), cell, rotated); !refusal.empty())
            return refusal;
    }
    came_in(uid);
    _front.game.refresh();
    return "";
}

// Below the halves

void WorkshopWindow::tell(const std::string& text) { _status->set_text(text); }

TouchActionButton& WorkshopWindow::add_button(const std::string& caption, const std::string& name,
                                              std::function<void()> action, Role role) {
    auto& button = buttons->add<TouchActionButton>(caption, name, std::move(action));
    FacilityButtonStyle::apply(button, role);
    button.style->least = Size{44, 44};  // low, as the floor below it is needed
    button.across = Fit::expand();
    return button;
}

void WorkshopWindow::add_services() {
    add_button("快速添加", "QuickAdd", [this] { quick_add(); }).set_enabled(can_quick_add());
    add_button("管理", "WorkshopManage", [this] {
        const Weak<WorkshopWindow> window(this);  // it may be gone before the page is
        ContainerManagement::open_facility(_front, owner,
                                           {.can_quick_add = can_quick_add(),
                                            .quick_add =
                                                [window] {
                                                    if (window) window->quick_add();
                                                },
                                            .leave =
                                                [window] {
                                                    if (window) window->set_visible(false);
                                                }});
    });
}
