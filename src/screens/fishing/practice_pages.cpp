/*
 * Shows one of four pages in a single modal, each built from what the ledger holds at that moment.
 * The buttons at the top switch the page or close the modal, and show sets the page, fills the
 * list and opens it. What changes the ledger goes through _add_step, which runs the change, builds
 * the list again and reports how it went. The catches and the home share one list, which looks at
 * _page to tell them apart.
 */
#include "screens/fishing/practice_pages.h"

#include "base/text.h"
#include "engine/label.h"
#include "rules/fishing/practice_ledger.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"
#include "screens/fishing/catch_card.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"

using namespace ShopMenuStyle;

static std::string name_of(const std::string& id) {
    return ItemCatalog::get_definition(PracticeLedger::kind_of(id)).name;
}

static std::string use_of(const std::string& id) {
    if (id == "bait") return "抛竿消耗一份，让鱼更容易跟随。";
    if (id == "knife") return "在家按鱼的重量处理鱼肉。";
    // What is neither bait, knife nor tackle is taken for a rod, so another kind of supply needs
    // its own line above.
    const FishingTackle* tackle = TackleStats::info(id);
    return tackle ? std::string(tackle->description) : RodStats::summary(PracticeLedger::kind_of(id));
}

PracticePages::PracticePages(PracticeLedger& ledger)
    : FieldModal({.name = "PracticePages", .close_name = "ClosePractice", .greatest = {448, 830}}),
      _ledger(ledger) {
    auto& pages = content().add<Row>(8.f);
    add_action(pages, "鱼获", "PracticeCatches", [this] { show(Page::catches); });
    add_action(pages, "鱼竿", "PracticeRods", [this] { show(Page::rods); });
    add_action(pages, "渔具铺", "PracticeShop", [this] { show(Page::shop); });
    auto& ways = content().add<Row>(8.f);
    add_action(ways, "返回湖岸", "PracticeLakeside", [this] { close(); });
    add_action(ways, "离开钓鱼", "PracticeHome", [this] { show(Page::home); });
    _list = &content().add<SmoothScroll>("PracticeList");
    _list->set_growing(true);
    _list->set_least_size({0, 620});  // so that the ways stay where they are from page to page
}

void PracticePages::show(Page page) {
    // Set before _refresh, which chooses the title and the rows by it.
    _page = page;
    set_status(" ");
    _refresh();
    open();
}

void PracticePages::_refresh() {
    // The rows are thrown away and built anew, so what the buttons captured, such as has_bait,
    // agrees with the ledger again.
    _list->free_children();
    auto& list = _list->add<Column>(8.f);
    switch (_page) {
        case Page::catches:
            set_title("随身鱼获");
            return _show_catches(list);
        case Page::rods:
            set_title("鱼竿与配件");
            return _show_rods(list);
        case Page::shop:
            set_title("老韩 · 渔具铺");
            return _show_shop(list);
        case Page::home:
            set_title("家中 · 鱼获处理");
            return _show_catches(list);
    }
}

void PracticePages::_add_step(Control& row, const std::string& caption, const std::string& name,
                              std::function<std::string()> step) {
    // A step gives back an empty string when it worked, and otherwise the reason for the refusal.
    // The list is rebuilt either way; taking tackle off then reports "卸下 · 已完成". The step and
    // caption are kept by value, since the button is pressed long after this call.
    add_action(row, caption, name, [this, step = std::move(step), caption] {
        const std::string refusal = step();
        _refresh();
        set_status(refusal.empty() ? caption + " · 已完成" : refusal);
    });
}

void PracticePages::_show_catches(Control& list) {
    // The pending fish comes before the stored ones, and can be stored or released from the home
    // page too.
    if (const Value pending = _ledger.data["pending"]; !pending.empty()) {
        auto& steps = CatchCard::add(list, pending).add<Row>(8.f);
        _add_step(steps, "收进背包", "StoreCatch", [this] { return _ledger.store_pending(); });
        _add_step(steps, "放生这条鱼", "ReleaseCatch", [this] {
            _ledger.release_pending();
            return std::string();
        });
    }
    for (const Value& fish : _ledger.data["fish"].list()) {
        auto& card = CatchCard::add(list, fish);
        // Away from home the first test ends the condition, and add_food isn't called. Where it
        // answers false, the card gets no button for cutting.
        if (_page != Page::home || !CatchCard::add_food(card, fish)) continue;
        const Int uid = fish["uid"].whole();
        // Takes the uid and not the fish, which is only a reference of this loop.
        _add_step(card, "处理这条鱼", "ProcessFish_" + std::to_string(uid),
                  [this, uid] { return _ledger.process_fish(uid); });
    }
    if (_page == Page::home) add_line(list, CatchCard::NOT_CUT, MUTED);
}

void PracticePages::_show_rods(Control& list) {
    for (const FishingRod& rod : RodStats::rods()) {
        const std::string id(rod.id);
        // Owned rods only, in the order of RodStats; the shop offers just the others.
        if (!_ledger.data["rods"].has(id)) continue;
        auto& facts = card(list);
        const bool is_equipped = _ledger.data["equipped"] == id;
        add_line(facts, name_of(id), is_equipped ? GOLD : PAPER);
        if (!is_equipped)
            _add_step(facts, "装备", "Equip_" + id, [this, id] { return _ledger.equip_rod(id); });
    }
    const bool has_bait = _ledger.has_bait();
    add_line(list, format_text("蚯蚓饵 ×%d", _ledger.data["supplies"]["bait"].whole()));
    // One button for both ways: it asks for the opposite of what was true when the list was built,
    // so with bait loaded it calls load_bait(false).
    _add_step(list, has_bait ? "卸下鱼饵" : "装入蚯蚓饵", "ToggleBait",
              [this, has_bait] { return _ledger.load_bait(!has_bait); });
    // The ledger counts the slots from 0 and the caption from 1: slot 1 reads "强化格 2".
    for (const Int slot : {0, 1}) {
        auto& facts = card(list);
        const std::string fitted = _ledger.attachment(slot);
        add_line(facts, format_text("强化格 %d", slot + 1) + (fitted.empty() ? "" : " · " + name_of(fitted)),
                 GOLD);
        const std::string place = std::to_string(slot);
        if (!fitted.empty()) {
            _add_step(facts, "卸下", "TakeOff_" + place, [this, slot] {
                _ledger.take_off(slot);
                return std::string();
            });
            // A filled slot offers nothing but taking off, so changing tackle takes two steps.
            continue;
        }
        for (const FishingTackle& tackle : TackleStats::all()) {
            const std::string id(tackle.id);
            // The slot is part of the name because the same tackle can be offered for both empty
            // slots, once ending in _0 and once in _1.
            if (_ledger.data["supplies"][id].whole() > 0)
                _add_step(facts, "安装" + name_of(id), "Fit_" + id + "_" + place,
                          [this, id, slot] { return _ledger.fit(id, slot); });
        }
    }
}

void PracticePages::_show_shop(Control& list) {
    add_line(list, format_text("现金 %d", _ledger.cash), GOLD);
    // The lambda is used up within this function and may capture by reference. The step it makes
    // runs later, and so holds its own copy of id.
    const auto offer = [&](const std::string& id) {
        auto& facts = card(list);
        add_line(facts, name_of(id));
        add_line(facts, use_of(id), MUTED);
        const Int price = ItemCatalog::get_definition(PracticeLedger::kind_of(id)).price;
        // The price is only shown here. Whether the purchase goes through is up to buy, whose
        // refusal ends up in the status.
        _add_step(facts, format_text("购买 · %d", price), "Buy_" + id,
                  [this, id] { return _ledger.buy(id); });
    };
    for (const FishingRod& rod : RodStats::rods())
        if (!_ledger.data["rods"].has(std::string(rod.id))) offer(std::string(rod.id));
    offer("bait");
    for (const FishingTackle& tackle : TackleStats::all()) offer(std::string(tackle.id));
    offer("knife");
}
