#include "screens/expedition/search_loot_modal.h"

#include "engine/label.h"
#include "rules/items/item_catalog.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/smooth_scroll.h"

static constexpr Int COLUMNS = 8, LEAST_ROWS = 4, ROOMY = 24;
static constexpr float WIDTH = 456, INSIDE = 24;  // its margins, both sides together

using ExpeditionTheme::add_text;

SearchLootModal::SearchLootModal()
    : FieldModal({.name = "SearchLoot",
                  .title = "搜索所得",
                  .close_name = "CloseSearchLoot",
                  .greatest = {WIDTH, Scene::get().size().y - 32},
                  .closes_from_beside = false}) {
    set_status(" ");  // has its room from the start, so that the things don't move under the finger
    auto& list = content().add<SmoothScroll>("SearchLootList");
    list.mouse_item_scroll = true;
    list.set_growing(true);
    auto& rows = list.add<Column>(8.f);
    _heading = &add_text(rows, "", 18);
    _finds = &_add_grid(rows, "FoundItemsGrid");
    add_text(rows, "随身背包", 18);
    _bag = &_add_grid(rows, "SearchBackpackGrid");
    on(_finds->cell_selected, [this](Cell cell) {
        if (const Int uid = _finds->item_at(cell)) find_tapped(_preview->item(uid)["find"].whole());
    });
    on(_bag->cell_selected, [this](Cell cell) {
        if (const Int uid = _bag->item_at(cell)) item_tapped(uid);
    });

    Row& actions = add_actions();
    Button &all = add_button(actions, "一键转移", "TakeAllFinds", true),
           &order = add_button(actions, "一键整理", "TidyBag", false),
           &leave = add_button(actions, "放弃余物", "AbandonFinds", false);
    on_later(all.pressed, [this] { take_all(); });
    on_later(order.pressed, [this] { tidy(); });
    on_later(leave.pressed, [this] { abandon(); });
}

SearchTransferGrid& SearchLootModal::_add_grid(Control& parent, const std::string& name) {
    auto& grid = parent.add<SearchTransferGrid>(name);
    grid.across = Fit::center();
    on(grid.transfer, [this](const Value& request) { transfer(request); });
    return grid;
}

Row& SearchLootModal::add_actions(const std::string& name) { return content().add<Row>(10.f, name); }

Button& SearchLootModal::add_button(Row& actions, const std::string& caption, const std::string& name,
                                    bool primary) {
    auto& button = actions.add<Button>(caption, name);
    FieldUiStyle::action(button, {.primary = primary, .font = 17, .height = 54});
    return button;
}

// The finds into an inventory of their own: where they were put or lay before, else where there is room.
static void lay_out(GameState& preview, const Value& finds, std::map<Int, Cell>& places) {
    const std::string ground = SearchTransferGrid::FINDS;
    Int rows = 0;
    auto shape = [](const Value& find) {
        return ItemCatalog::footprint(find["kind"], find["rotated"].flag(), find["state"]);
    };
    for (const Value& find : finds.list()) rows += find["quantity"].whole() > 0 ? shape(find).y : 0;
    preview.inventories.set(
        ground, Dict{{"size", Cell(COLUMNS, std::max(ROOMY, rows))}, {"kind", "bag"}, {"owner", 0}});

    Int lowest = LEAST_ROWS;
    for (Int index = 0; index < finds.size(); ++index) {
        const Value& find = finds[index];
        const std::string& kind = find["kind"];
        const Int quantity = std::min(find["quantity"].whole(), preview.stack_limit(kind));
        if (quantity <= 0) continue;
        const bool rotated = find["rotated"].flag();
        Dict state = find["state"];
        if (!state.has("loot_day")) state.set("loot_day", preview.day);  // as soon as it is taken
        Cell& cell = places.try_emplace(index, GameState::NO_CELL).first->second;
        cell = find.get("cell", cell);
        if (!preview.placement_error(kind, ground, cell, rotated, 0, state).empty())
            cell = preview.first_space(kind, ground, rotated, 0, state);
        const Int uid = preview.add_item(kind, ground, cell, quantity, state, rotated);
        if (uid == 0) continue;
        Edit item = preview.edit_item(uid);
        item["find"] = index;
        if (find.has("returned_uid")) item["returned"] = true;
        lowest = std::max(lowest, cell.y + Int{ItemCatalog::item_footprint(item).y});
    }
    preview.inventories.edit(ground)["size"] = Cell(COLUMNS, lowest);
}

void SearchLootModal::show(const GameState& state, const Value& expedition, const std::string& heading) {
    auto preview = std::make_unique<GameState>(state);
    lay_out(*preview, expedition["pending"], _places);
    _heading->set_text(heading);
    _finds->show(*preview, SearchTransferGrid::FINDS, *this);
    _bag->show(*preview, state.inner_id(expedition["bag"].whole()), *this);
    _preview = std::move(preview);  // the old one goes once nobody looks at it
    _fit();
}

void SearchLootModal::notice(Notice notice) {
    FieldModal::notice(notice);
    if (notice == Notice::window_resized) _fit();
}

void SearchLootModal::_fit() {
    const float edge = std::floor((std::min(WIDTH, Scene::get().size().x) - INSIDE) / COLUMNS);
    for (SearchTransferGrid* grid : {_finds, _bag}) grid->set_least_size(grid->dimensions() * edge);
}
