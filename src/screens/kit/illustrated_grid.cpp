#include "screens/kit/illustrated_grid.h"

#include <unordered_map>

#include "base/outside.h"
#include "base/text.h"
#include "engine/painted.h"
#include "engine/scene.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "screens/art/item_audio.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/item_drag.h"

// Who lifts a thing and lets go of it at once, where it lay, has tapped it slowly.
static constexpr double SLOW_TAP_SECONDS = 0.3;

// Looks

static bool breathes(const ItemSprite& sprite) {
    return sprite.picture.empty() && sprite.item["kind"] == "rat" && !AnimalLifecycle::is_dead(sprite.item);
}

void IllustratedGrid::show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid,
                                     Int day) {
    Int art_day = _state ? _state->day : 0;
    bool same_days = day == current_day() && art_day == _art_day;
    if (same_days && dimensions == this->dimensions() && entries == this->entries()) {
        if (selected_uid != this->selected_uid())
            ShopGrid::show_inventory(dimensions, entries, selected_uid, day);
        return;
    }
    invalidate_drag_preview();
    std::unordered_map<Int, ItemSprite*> before;
    for (ItemSprite& sprite : _sprites) before[sprite.item["uid"].whole()] = &sprite;
    std::vector<ItemSprite> sprites;
    for (const Value& entry : entries) {
        auto known = before.find(entry["uid"].whole());
        if (same_days && known != before.end() && known->second->item == entry) {
            sprites.push_back(std::move(*known->second));
            continue;
        }
        dress(sprites.emplace_back(entry, day, art_day));
    }
    _sprites = std::move(sprites);
    _art_day = art_day;
    processing = std::ranges::any_of(_sprites, breathes);
    ShopGrid::show_inventory(dimensions, entries, selected_uid, day);
}

void IllustratedGrid::set_item_tint(Int uid, Color tint) {
    for (ItemSprite& sprite : _sprites) {
        if (sprite.item["uid"] == uid) sprite.tint = tint;
    }
    redraw();
}

void IllustratedGrid::process(double) {
    if (on_screen()) redraw();
}

void IllustratedGrid::_draw_cells(Canvas& canvas) const {
    canvas.rectangle(area({0, 0}, dimensions()), warm_grid ? 0x211b14 : 0x1d2927);
    const Color even = warm_grid ? 0x2c251c : 0x26312d, odd = warm_grid ? 0x30281e : 0x29342e;
    const Color light = warm_grid ? 0x806e48 : 0x687060;
    for (Int row = 0; row < dimensions().y; ++row) {
        for (Int column = 0; column < dimensions().x; ++column) {
            Rect cell = area({column, row}).shrunk(1);
            canvas.rectangle(cell, (row + column) % 2 == 0 ? even : odd);
            canvas.rectangle({cell.position, {cell.size.x, 1}}, light);
            canvas.rectangle({cell.position, {1, cell.size.y}}, light);
        }
    }
}

void IllustratedGrid::draw(Canvas& canvas) {
    if (draw_grid_background) _draw_cells(canvas);
    Int carried = _carried_uid();
    for (const ItemSprite& sprite : _sprites) {
        const Value& uid = sprite.item["uid"];
        if (carried != 0 && uid == carried) continue;
        Rect place = area(sprite.place, sprite.cells);
        if (uid == selected_uid()) canvas.rectangle(place.shrunk(2), 0xd9b36e, 2);
        sprite.draw(canvas, place);
    }
}

// Where the thing in the air would lie.
void IllustratedGrid::draw_above(Canvas& canvas) {
    if (!_judged || Scene::get().drop_target() != this) return;
    const Judgement& judgement = _judged->judgement;
    Rect place = judgement.place.shared_with(area({0, 0}, dimensions()));
    if (place.size.x <= 0 || place.size.y <= 0) return;
    canvas.rectangle(place,
                     judgement.valid ? Color(0.4f, 0.85f, 0.5f, 0.23f) : Color(0.95f, 0.25f, 0.2f, 0.3f));
    canvas.rectangle(place, judgement.valid ? 0xb7dc8b : 0xf08270, 2);
}

// The thing in the air, if it was lifted out of this world. A drag always ends, and then it is back.
Int IllustratedGrid::_carried_uid() const {
    auto* source = dynamic_cast<const IllustratedGrid*>(Scene::get().drag_source());
    return source && _state && source->_state == _state ? source->_lifted_uid : 0;
}

// Binding

void IllustratedGrid::bind_drag(GameState* state, const std::string& inventory, GridOwner* owner) {
    auto forget = [this] { invalidate_drag_preview(); };
    if (state != _state) _state_changed = state ? state->changed.listen(forget) : Listening();
    if (state != _state || inventory != _inventory || owner != _owner) forget();
    _state = state;
    _inventory = inventory;
    _owner = owner;
    auto sources = owner ? owner->drag_preview_sources() : std::vector<Signal<>*>();
    if (sources == _sources) return;
    _sources = std::move(sources);
    _sources_changed.clear();
    for (Signal<>* source : _sources) _sources_changed.push_back(source->listen(forget));
    forget();
}

void IllustratedGrid::open_inventory(GameState& state, const std::string& inventory, GridOwner* owner,
                                     Int selected_uid) {
    bind_drag(&state, inventory, owner);
    show_inventory(state.inventories[inventory]["size"].cell(), state.contents(inventory), selected_uid,
                   state.day);
}

Int IllustratedGrid::item_at(Cell cell) const {
    const Int uid = _state && has_cell(cell) ? _state->item_at(_inventory, cell) : 0;
    const bool is_shown =
        std::ranges::any_of(entries(), [&](const Value& entry) { return entry["uid"] == uid; });
    return is_shown ? uid : 0;
}

// Touches

void IllustratedGrid::_tap(Cell cell) {
    if (Int uid = item_at(cell)) ItemAudio::feedback(*this, _state->item(uid), "tap");
}

void IllustratedGrid::_select_later(Cell cell) {
    later([this, cell] { cell_selected(cell); });
}

void IllustratedGrid::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::wheel || _list_has_touch) return;
    Cell cell = cell_at(event.at);
    if (event.is_press()) {
        _pressed_cell = cell;
        _pressed_at = event.window;
    } else if (event.phase == PointerPhase::moved) {
        // Outside a list a finger pulls things out, as the mouse does.
        bool pulls = event.kind == PointerKind::finger && distance(event.window, _pressed_at) >= TAP_SLOP;
        if (pulls && can_touch_drag()) start_touch_drag();
    } else {
        Cell pressed = std::exchange(_pressed_cell, GameState::NO_CELL);
        if (!event.is_release() || cell != pressed || !has_cell(cell)) return;
        _tap(cell);
        cell_selected(cell);
    }
}

void IllustratedGrid::touch_press(Point window) {
    _list_has_touch = true;
    _pressed_cell = cell_at(from_window(window));
}

bool IllustratedGrid::touch_tap(Point window) {
    Cell cell = cell_at(from_window(window));
    bool taps = cell == _pressed_cell && has_cell(cell);
    end_touch_press();
    if (!taps) return true;
    _tap(cell);
    _select_later(cell);
    return true;
}

bool IllustratedGrid::can_touch_drag() const { return item_at(_pressed_cell) != 0; }

void IllustratedGrid::start_touch_drag() {
    _list_has_touch = false;
    Value payload = drag_payload({});
    if (!payload.is_nothing()) start_drag(std::move(payload));
}

void IllustratedGrid::cancel_touch_press() { _pressed_cell = GameState::NO_CELL; }

void IllustratedGrid::end_touch_press() {
    _pressed_cell = GameState::NO_CELL;
    _list_has_touch = false;
}

// Dragging out

static bool lies_in_moving_frame(const Control& grid) {
    for (const Control* at = &grid; at; at = at->parent_control()) {
        auto* frame = dynamic_cast<const FloatingFrame*>(at);
        if (frame && frame->dragging()) return true;
    }
    return false;
}

Value IllustratedGrid::drag_payload(Point from) {
    if (_list_has_touch || lies_in_moving_frame(*this)) return {};
    Cell cell = _pressed_cell == GameState::NO_CELL ? cell_at(from) : _pressed_cell;
    Int uid = item_at(cell);
    if (uid == 0) return {};
    const Value& item = _state->item(uid);
    Cell grab(cell.x - item["x"].whole(), cell.y - item["y"].whole());
    return Dict{{"type", "shop_item"}, {"uid", uid}, {"source", _inventory}, {"grab", grab}};
}

std::unique_ptr<Control> IllustratedGrid::drag_picture(const Value& payload) {
    _lifted_uid = payload["uid"].whole();
    _lifted_at = Outside::seconds();
    const Value& item = _state->item(_lifted_uid);
    ItemAudio::feedback(*this, item, "take");

    ItemSprite sprite(item, current_day(), _state->day);
    std::erase_if(sprite.signs, [](const ItemSprite::Sign& sign) { return sign.key != "box_number"; });
    float edge = this->edge() * window_transform().scale().x;
    // By the middle of the cell that was grabbed.
    Point corner = payload["grab"].cell() * -edge - Point{edge / 2, edge / 2};
    auto picture = std::make_unique<Painted>(
        [=](Canvas& canvas, Size) { sprite.draw(canvas, {corner, sprite.cells * edge}); }, "ItemDragPreview");
    picture->set_opacity(0.85f);
    return picture;
}

void IllustratedGrid::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) cancel_touch_press();
    if (notice == Notice::resized || notice == Notice::drag_ended) invalidate_drag_preview();
    if (notice == Notice::drag_ended && _lifted_uid != 0) _drag_ended();
}

void IllustratedGrid::_drag_ended() {
    Int uid = std::exchange(_lifted_uid, 0);
    bool customers = _state && StorageRules::is_customers_own(_state->item(uid));
    if (!Scene::get().drag_taken() && _owner)
        _owner->drag_finished(customers ? StorageRules::CUSTOMERS_OWN : ItemDrag::NOT_TAKEN);
}

// Dropping in

bool IllustratedGrid::_is_external(const Value& payload) const {
    return external_plan &&
           is_one_of(payload["type"], {"customer_offer", "phone_delivery", "customer_repair"});
}

Cell IllustratedGrid::landing(Cell pointed, const Value& payload) {
    const Cell grab = payload["grab"].cell();
    return {pointed.x - grab.x, pointed.y - grab.y};
}

Cell IllustratedGrid::drop_cell(Cell pointed, const Value& payload) const {
    const bool meets_another = _state && _state->item_at(_inventory, pointed, payload["uid"].whole()) != 0;
    return meets_another ? pointed : landing(pointed, payload);
}

IllustratedGrid::Judgement IllustratedGrid::judge(Cell pointed, const Value& payload) const {
    if (_is_external(payload)) {
        ExternalPlan plan = external_plan(payload, _inventory, pointed);
        return {area(pointed, plan.shape), plan.error.empty(), plan.error.empty() || plan.tells_error};
    }
    if (!_state || payload["type"] != "shop_item" || !_state->has_item(payload["uid"].whole())) return {};
    Cell cell = drop_cell(pointed, payload);
    DragPlan plan = ItemDrag::plan(*_state, payload, _inventory, cell);
    using Action = DragPlan::Action;
    bool on_one_cell = plan.action != Action::none && plan.action != Action::pit_take;
    Cell shape = on_one_cell ? Cell(1, 1) : ItemCatalog::item_footprint(_state->item(payload["uid"].whole()));
    return {area(cell, shape), plan.error.empty(), plan.error.empty() || plan.tells_error};
}

bool IllustratedGrid::can_drop(Point at, const Value& payload) {
    Question question{cell_at(at), payload};
    if (_state) {
        question.item = _state->item(payload["uid"].whole());
        question.inventory = _state->inventories[_inventory];
        question.day = _state->day;
    }
    if (_owner) question.context = _owner->drag_preview_context();
    if (!_judged || !(_judged->question == question)) {
        Judgement judgement = judge(question.cell, payload);
        _judged = {std::move(question), judgement};
        redraw();
    }
    return _judged->judgement.taken;
}

std::string IllustratedGrid::carry_out(Cell pointed, const Value& payload) {
    using Action = DragPlan::Action;
    const Cell cell = drop_cell(pointed, payload);
    DragPlan plan = ItemDrag::plan(*_state, payload, _inventory, cell);
    GridOwner::Answer answer;
    if (_owner && plan.error.empty()) {
        if (plan.action == Action::pit_take) answer = _owner->take_pit_drag(payload, plan.target);
        if (plan.action == Action::reap) answer = _owner->reap_drag(payload, plan.target);
        if (plan.action == Action::butcher || plan.action == Action::cut_meat)
            answer = _owner->cut_drag(payload, plan);
    }
    if (answer) return *answer;
    const std::string refusal = _owner ? _owner->move_error(plan.inventory) : "";
    return refusal.empty() ? ItemDrag::commit(*_state, payload, _inventory, cell) : refusal;
}

void IllustratedGrid::drop(Point at, const Value& payload) {
    invalidate_drag_preview();
    Cell pointed = cell_at(at), cell = drop_cell(pointed, payload);
    if (_is_external(payload)) {
        if (external_drop) later([=, this] { external_drop(payload, _inventory, pointed); });
        return;
    }
    if (!_state) return;
    const Value& item = _state->item(payload["uid"].whole());
    bool stays = item["inventory"] == _inventory && cell == Cell(item["x"].whole(), item["y"].whole());
    if (stays && _lifted_uid != 0 && Outside::seconds() - _lifted_at < SLOW_TAP_SECONDS)
        return _select_later(pointed);
    std::string error = carry_out(pointed, payload);
    if (_owner) _owner->drag_finished(error);
}
