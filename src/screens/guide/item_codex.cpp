/*
 * Builds the item pages of the handbook: a paged list of the visible item kinds in one category, a
 * page for choosing the category, and a page with the facts of one kind. open() starts on the
 * first page of the full list. From there the buttons change _category or turn a page and call
 * _show(), which builds the list anew from that state. The page turners outlive these rebuilds, so
 * coming back from an item or from the category page lands where the player had been.
 */
#include "screens/guide/item_codex.h"

#include "base/text.h"
#include "rules/guide/item_hints.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "rules/menu/release_features.h"
#include "rules/shop/storage_actions.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/facilities/item_facts.h"
#include "screens/guide/book_menu.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"

static const std::string ALL = "all";
static constexpr Int LINES = 5;

static std::string label_of(const std::string& category) {
    return category == ALL ? "全部物品" : ItemMetadata::category_label(category);
}

// Keeps the order of the catalog. Kinds that aren't visible in this release are left out of the
// full list too, and the result may be empty, which _show() answers with a label.
static std::vector<std::string> kinds_in(const std::string& category) {
    std::vector<std::string> kinds;
    for (const ItemDefinition& row : ItemCatalog::definitions())
        if (ReleaseFeatures::item_visible(row.kind) &&
            (category == ALL || ItemCatalog::item_category(row.kind) == category))
            kinds.push_back(row.kind);
    return kinds;
}

ItemCodex::ItemCodex(ShopFront& front) : _front(front) {}

void ItemCodex::open() {
    _category = ALL;
    // Replaces the turner of the full list alone. The other categories keep their page when the
    // codex is opened again.
    _turners.insert_or_assign(ALL, PageTurner(LINES));
    _show();
}

void ItemCodex::_show() {
    constexpr float HEIGHT = 48, GAP = 5;
    Column& page = BookMenu::section(_front, BookMenu::Tab::codices, "物品图鉴");
    _front.button(_front.popup.fixed_header(), "分类：" + label_of(_category) + "  ▾", "CodexCategory",
                  [this] { _choose_category(); });
    auto& entries = page.add<Column>(GAP, "CodexEntries");
    // Five rows of 48 with four gaps of 5 between them come to 260, held even when the last page
    // has fewer entries.
    entries.set_least_size({0, LINES * (HEIGHT + GAP) - GAP});  // or the buttons below would move

    const std::vector<std::string> kinds = kinds_in(_category);
    // try_emplace leaves a turner that is already there untouched, page and all. Later insertions
    // into a std::map don't move its elements, so the turn callback below may hold this reference
    // after _show() has returned.
    PageTurner& turner = _turners.try_emplace(_category, LINES).first->second;
    // The strings belong to a local vector, so each button takes its own copy of the kind.
    for (const std::string& kind : turner.page_of(kinds))
        BookMenu::entry(_front, entries, ShopArt::item_texture(Dict{{"kind", kind}}), HEIGHT,
                        ItemCatalog::name_of(kind), "Codex_" + kind, [this, kind] { _show_kind(kind); });
    if (kinds.empty()) _front.label(entries, "这一类还没有物品。");
    const auto turn = [this, &turner](Int place) {
        turner.turn_to(place);
        _show();
    };
    const TurningRow row{
        {"‹", "CodexBack", "上一页"}, {"›", "CodexNext", "下一页"}, turner.place(), turner.pages(), turn};
    row.add_to(_front.popup.fixed_footer(), [](Button& arrow) {
        arrow.style->font = Font{22};
        MobileReadability::touch_target(arrow);
    });
}

void ItemCodex::_choose_category() {
    constexpr Size LEAST{0, 64};
    Column& page = BookMenu::section_with_foot(_front, BookMenu::Tab::codices, "选择分类",
                                               {"返回图鉴", [this] { _show(); }});
    // The way back leads to the list, as the foot button does, and leaves _category as it was.
    _front.popup.back = [this] { _show(); };
    _front.label(page, "上下滑动查看分类，点选后进入。", 15);
    auto& choices = page.add<Grid>(2, Size{8, 8});
    const auto add = [&](const std::string& category) {
        auto& button = _front.button(choices, label_of(category), "Category_" + category, [this, category] {
            _category = category;
            _show();
        });
        button.set_least_size(LEAST);
        button.across = Fit::expand();
        // The current category wears its pressed look at rest, which marks it among the choices.
        if (category == _category) button.style->normal = button.style[&ButtonLook::pressed];
    };
    add(ALL);
    for (const ItemMetadata::Category& category : ItemMetadata::CATEGORIES) add(std::string(category.key));
}

void ItemCodex::_show_kind(const std::string& kind) {
    constexpr float PICTURE = 100;
    // The helpers for headline, picture and calories take an item record, not a kind, so a single
    // piece with an empty state stands in for the kind.
    const Dict one{{"kind", kind}, {"quantity", 1}, {"state", Dict()}};
    Column& page = BookMenu::section_with_foot(_front, BookMenu::Tab::codices, ItemCatalog::name_of(kind),
                                               {"返回图鉴", [this] { _show(); }});
    _front.popup.back = [this] { _show(); };
    if (const std::string headline = Weapons::headline(one); !headline.empty())
        _front.label(page, headline, 18);
    ApprovedArt::picture(page, ShopArt::item_texture(one), PICTURE);
    ItemFacts::introduce_kind(_front, page, kind);
    if (const std::string calories = ItemHints::calories(one); !calories.empty())
        _front.label(page, calories, 15);
    ItemFacts::classify(_front, page, kind);
    _front.label(page, format_text("堆叠上限 %d", ItemCatalog::stack_limit(kind)), 15);
    if (gives_samples && ItemCatalog::get_definition(kind).draft) _add_sample(kind);
}

void ItemCodex::_add_sample(const std::string& kind) {
    _front.label(_front.popup.custom(), "初版外形，后续可调整。", 15);
    _front
        .button(_front.popup.fixed_footer(), "放入店铺测试", "AddSample",
                [this, kind] {
                    Main& game = _front.game;
                    // The toast depends on the result of perform(), so a refused or failed
                    // placement doesn't claim success.
                    if (_front.perform([&] {
                            return StorageActions::add_catalog_sample(game.cycle, game.save_store, kind);
                        }))
                        _front.toast("已放入店铺空位。");
                })
        .set_enabled(_front.can_act() && !_front.game.cycle.is_away());
}
