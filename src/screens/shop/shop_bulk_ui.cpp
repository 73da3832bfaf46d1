#include "screens/shop/shop_bulk_ui.h"

#include <algorithm>

#include "base/text.h"
#include "engine/containers.h"
#include "engine/drop_down.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/shop/shop_bulk_actions.h"
#include "screens/art/shop_art.h"
#include "screens/day/shop_main.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

static constexpr const char* ALL = "all";
static constexpr Size ICON{32, 32};

// Shorter than elsewhere.
static std::string category_name(const std::string& category) {
    static constexpr std::pair<std::string_view, const char*> NAMES[] = {
        {ALL, "全部类别"}, {"medical", "药品"}, {"seed", "种子"},    {"household", "日用品"},
        {"armor", "护甲"}, {"tobacco", "烟草"}, {"alcohol", "酒类"}, {"combat_item", "投掷物"},
    };
    for (const auto& [key, name] : NAMES)
        if (key == category) return name;
    return ItemMetadata::category_label(category);
}

static const std::string& category_of(const Value& item) {
    return ItemCatalog::get_definition(item["kind"]).category;
}

// The transfer

namespace {

// Built anew whenever another place or category is chosen.
class TransferPage : public Column {
public:
    TransferPage(ShopFront& front, std::string source)
        : Column(10.f), _front(front), _source(std::move(source)) {
        _build();
    }

private:
    void _build();
    void _find_inventories();
    void _add_choices();
    DropDown& _add_choice(const std::string& caption, const std::string& name,
                          const std::vector<std::string>& texts, Int chosen);
    void _add_categories();
    void _add_stacks();
    void _add_answers(Column& footer);
    std::vector<Int> _stacks() const;  // of the source, in the chosen category
    void _toggle(Int uid, TouchActionButton& button);
    std::string _caption(Int uid) const;
    void _refresh();
    void _commit();

    ShopFront& _front;
    std::string _source, _destination, _category = ALL;
    std::vector<std::string> _sources, _destinations;
    List _selected;  // also of categories that aren't shown
    Dict _quote;
    Label* _summary = nullptr;
    TouchActionButton* _confirm = nullptr;
};

void TransferPage::_build() {
    free_children();
    _front.label(*this, "留用、装备中的物品和装满的容器不参与。厂库物资仍需安排配送。", 15);
    _find_inventories();
    _add_choices();
    _add_categories();
    _add_stacks();
    Column& footer = _front.popup.fixed_footer();
    footer.free_children();
    _add_answers(footer);
    _refresh();
}

void TransferPage::_add_choices() {
    const GameState& state = _front.game.state;
    auto names = [&](const std::vector<std::string>& inventories) {
        std::vector<std::string> texts;
        for (const std::string& id : inventories) texts.push_back(state.inventory_name(id));
        return texts;
    };
    const Int from = std::ranges::find(_sources, _source) - _sources.begin();
    const Int to = std::ranges::find(_destinations, _destination) - _destinations.begin();
    on(_add_choice("从", "BulkTransferSource", names(_sources), from).chosen, [this](Int chosen) {
        _source = _sources[static_cast<std::size_t>(chosen)];
        _selected.clear();
        _build();
    });
    on(_add_choice("到", "BulkTransferDestination", names(_destinations), to).chosen, [this](Int chosen) {
        _destination = _destinations[static_cast<std::size_t>(chosen)];
        _build();
    });
}

// What is chosen but gone gives way to the floor, and to the first of the others.
void TransferPage::_find_inventories() {
    const GameState& state = _front.game.state;
    _sources.clear();
    for (const auto& [id, inventory] : state.inventories.dict())
        if (ShopBulkActions::inventory_accessible(state, std::string(id.text())))
            _sources.emplace_back(id.text());
    std::ranges::sort(_sources);
    if (std::ranges::find(_sources, _source) == _sources.end()) _source = "shop";
    _destinations = _sources;
    std::erase(_destinations, _source);
    if (std::ranges::find(_destinations, _destination) == _destinations.end())
        _destination = _destinations.empty() ? "" : _destinations.front();
}

DropDown& TransferPage::_add_choice(const std::string& caption, const std::string& name,
                                    const std::vector<std::string>& texts, Int chosen) {
    auto& row = add<Row>(10.f);
    auto& label = row.add<Label>(caption);
    label.align_down = Align::center;
    auto& choices = row.add<DropDown>(name);
    choices.across = Fit::expand();
    for (Int id = 0; const std::string& text : texts) choices.add_choice(id++, text);
    choices.choose(chosen);
    return choices;
}

void TransferPage::_add_categories() {
    const GameState& state = _front.game.state;
    std::vector<std::string> categories{ALL}, names;
    for (const Value& item : state.contents(_source)) {
        const std::string& category = category_of(item);
        if (std::ranges::find(categories, category) == categories.end() &&
            ShopBulkActions::transferable(state, item["uid"].whole()))
            categories.push_back(category);
    }
    auto chosen = std::ranges::find(categories, _category);
    if (chosen == categories.end()) chosen = categories.begin();
    _category = *chosen;
    for (const std::string& category : categories) names.push_back(category_name(category));
    auto& choices = _add_choice("类", "BulkTransferCategory", names, chosen - categories.begin());
    on(choices.chosen, [this, categories](Int id) {
        _category = categories[static_cast<std::size_t>(id)];
        _build();
    });
}

std::vector<Int> TransferPage::_stacks() const {
    const GameState& state = _front.game.state;
    std::vector<Int> stacks;
    for (const Value& item : state.contents(_source)) {
        const Int uid = item["uid"].whole();
        if ((_category == ALL || _category == category_of(item)) && ShopBulkActions::transferable(state, uid))
            stacks.push_back(uid);
    }
    return stacks;
}

void TransferPage::_add_stacks() {
    const GameState& state = _front.game.state;
    const std::vector<Int> stacks = _stacks();
    if (stacks.empty()) _front.label(*this, "当前库存没有可转移的这类物品。请切换来源或类别。");
    auto& list = add<Grid>(2, Size{8, 8});
    for (Int uid : stacks) {
        auto& button = _front.button(list, _caption(uid), format_text("BulkTransferSelect%d", uid), nullptr);
        ThingTile::set_icon(button, ShopArt::item_texture(state.item(uid), state.day), ICON);
        button.align = Align::begin;
        button.across = Fit::expand();
        button.wrap();
        button.toggles = true;
        button.set_on(_selected.contains(uid));
        on(button.toggled, [this, uid, &button](bool) { _toggle(uid, button); });
    }
}

std::string TransferPage::_caption(Int uid) const {
    const Value& item = _front.game.state.item(uid);
    return (_selected.contains(uid) ? "✓ " : "□ ") +
           format_text("%s ×%d", ItemCatalog::name_of(item["kind"]), item["quantity"]);
}

void TransferPage::_toggle(Int uid, TouchActionButton& button) {
    const auto& chosen = _selected.list();
    const auto place = std::ranges::find(chosen, Value(uid)) - chosen.begin();
    const bool is_there = _front.game.state.has_item(uid);
    if (_selected.contains(uid))
        _selected.erase(place);
    else if (is_there)
        _selected.push(uid);
    if (!is_there) return _build();
    button.set_caption(_caption(uid));
    _refresh();
}

void TransferPage::_add_answers(Column& footer) {
    auto& row = footer.add<Row>(10.f, "BulkTransferSelectionActions");
    auto& all = _front.button(row, "全选", "BulkTransferSelectVisible", [this] {
        for (Int uid : _stacks())
            if (!_selected.contains(uid)) _selected.push(uid);
        _build();
    });
    all.tooltip = "选择当前类别中可转移的物品";
    auto& none = _front.button(row, "清空", "BulkTransferClear", [this] {
        _selected.clear();
        _build();
    });
    all.across = none.across = Fit::expand();
    _summary = &_front.label(footer, "", 15, "BulkTransferSummary");
    _confirm = &_front.button(footer, "确认转移", "BulkTransferConfirm", [this] { _commit(); });
    FacilityButtonStyle::apply(*_confirm, Role::primary);
}

void TransferPage::_refresh() {
    const GameState& state = _front.game.state;
    _quote = ShopBulkActions::transfer_preview(state, _source, _destination, _selected);
    const std::string& error = _quote["error"];
    _summary->set_text(error.empty() ? format_text("目标：%s\n可转移%d份 · %d份留在原处",
                                                   state.inventory_name(_destination), _quote["moved"],
                                                   _quote["remaining"])
                                     : error);
    _confirm->set_enabled(error.empty() && _front.game.can_act());
}

void TransferPage::_commit() {
    if (ShopQuickActionsView::run(_front, "bulk_transfer", _quote)) return _front.close_popup();
    _refresh();
}

}  // namespace

void ShopBulkUi::open(ShopFront& front, const std::string& inventory) {
    if (!front.can_act()) return;
    front.windows.hide_all();
    constexpr PopupShape SHAPE{.width = 416,
                               .least_height = 700,
                               .greatest_height = 700,
                               .top = 80,
                               .talk = PopupShape::Talk::hushed,
                               .much_to_read = true};
    front.open_popup(SHAPE, "多选转移物资").add<TransferPage>(front, inventory);
}
