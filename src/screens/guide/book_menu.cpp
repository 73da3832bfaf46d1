#include "screens/guide/book_menu.h"

#include "base/text.h"
#include "engine/drop_down.h"
#include "engine/picture_view.h"
#include "rules/business/small_orders.h"
#include "rules/trade/relationships.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"
#include "screens/business/small_orders_ui.h"
#include "screens/day/main.h"
#include "screens/guide/book_bookmark.h"
#include "screens/guide/book_visual_style.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/relationship_orders_ui.h"

namespace BookMenu {

static constexpr PopupShape OPEN_BOOK{.width = BookVisualStyle::SIZE.x,
                                      .least_height = BookVisualStyle::SIZE.y,
                                      .greatest_height = BookVisualStyle::SIZE.y,
                                      .top = 84,  // not half over the plate of the rent
                                      .talk = PopupShape::Talk::hushed,
                                      .of_paper = true};

static constexpr struct {
    const char* caption;
    std::uint32_t cloth;
    void (*open)(ShopFront&);
} TABS[] = {{"指南", 0x8f4e3c, home},
            {"图鉴", 0x45696b, collections},
            {"关系", 0x8a7136, relationships},
            {"声望", 0x55684a, reputation}};

// Its frame

// A drawing in pencil at the foot of a page that says little.
class PageSketch : public Control {
public:
    explicit PageSketch(ObjectPopup& book) : _book(book) {
        touch = Touch::ignore;
        fill();
    }

protected:
    void draw(Canvas& canvas) override {
        const Picture sketch = Pictures::get("skins/book_sketch");
        const Rect page = _book.scroll().rect();
        const Size size = sketch.size();
        if (_book.custom().least_height(page.size.x) + size.y > page.size.y) return;
        canvas.picture(sketch, {{page.left(), page.bottom() - size.y}, size});
    }

private:
    ObjectPopup& _book;
};

static void hang_out_bookmarks(ShopFront& front, Tab open) {
    constexpr Point FIRST{307, 96};  // beside the page's text
    constexpr float STEP = 76;
    for (std::size_t at = 0; at < std::size(TABS); ++at) {
        const auto& tab = TABS[at];
        auto& bookmark = front.popup.edge().add<BookBookmark>(
            tab.caption, tab.cloth, at == static_cast<std::size_t>(open), format_text("BookTab%d", at));
        bookmark.place({FIRST + Point{0, STEP * static_cast<float>(at)}, BookBookmark::SIZE});
        bookmark.on_later(bookmark.pressed, [&front, open_tab = tab.open] { open_tab(front); });
    }
}

static Column& leaf(ShopFront& front, Tab tab, const std::string& caption) {
    Column& page = front.open_popup(OPEN_BOOK, caption);
    front.popup.edge().add<PageSketch>(front.popup);
    hang_out_bookmarks(front, tab);
    return page;
}

Column& first_page(ShopFront& front, Tab tab) { return leaf(front, tab, "小卖部经营指南"); }

static WayBack way_to(ShopFront& front, Tab tab) {
    const auto& part = TABS[static_cast<std::size_t>(tab)];
    return {part.caption, [&front, open = part.open] { open(front); }};
}

Column& section(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way) {
    const WayBack to_part = way_to(front, tab), &shown = way.go ? way : to_part;
    Column& page = leaf(front, tab, caption);
    front.popup.back = to_part.go;
    front.button(front.popup.fixed_header(), "‹ " + shown.caption, "BookBack", shown.go).align = Align::begin;
    return page;
}

Column& section_with_foot(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way) {
    Column& page = leaf(front, tab, caption);
    front.popup.back = way_to(front, tab).go;
    front.button(front.popup.fixed_footer(), way.caption, "BookBack", way.go);
    return page;
}

Column& detail(ShopFront& front, Tab tab, const std::string& caption, const WayBack& way) {
    Column& page = section(front, tab, caption, way);
    front.popup.back = way.go;
    return page;
}

TouchActionButton& entry(ShopFront& front, Control& list, const Picture& picture, float height,
                         const std::string& caption, const std::string& name, std::function<void()> open) {
    constexpr float MARGIN = 6;
    auto& button = front.button(list, "", name, std::move(open));
    button.set_least_size({0, height});
    auto& row = button.add<Row>(10.f);
    row.fill({MARGIN, 0, MARGIN, 0});
    const float room = height - 2 * MARGIN;
    row.add<PictureView>(picture, Size{room, room}).down = Fit::center();
    Label& label = front.label(row, caption);
    label.wrap(2);
    label.fill_row();
    return button;
}

void picker(ShopFront& front, const std::vector<std::string>& choices, const std::string& chosen,
            std::function<void(const std::string&)> choose) {
    auto& list = front.popup.fixed_header().add<DropDown>("BookCategory");
    list.set_least_size({0, 44});
    for (const std::string& choice : choices) {
        const Int id = std::ssize(list.menu.choices);
        list.add_choice(id, choice);
        if (choice == chosen) list.choose(id);
    }
    list.on_later(list.chosen, [choices, choose = std::move(choose)](Int id) {
        choose(choices[static_cast<std::size_t>(id)]);
    });
}

// Whom the shop knows

static bool is_shown(const Relationships& town, const std::string& contact) {
    return is_one_of(contact, {"ahe", "laozhou", "linlan", "merchant"}) || town.score(contact) != 0 ||
           town.visits.has(contact);
}

static void show_contacts(ShopFront& front, Column& page) {
    constexpr float HEIGHT = 44, SCORE_WIDTH = 80;
    const Relationships& town = front.game.trading.relationships;
    for (const Contact& contact : Relationships::all_contacts()) {
        if (!is_shown(town, contact.id)) continue;
        auto& row = page.add<Row>(8.f, "BookContact_" + contact.id);
        row.set_least_size({0, HEIGHT});
        Label& name = front.label(row, contact.name, 18);
        name.wrap(1);
        name.fill_row();
        auto& score = row.add<Label>(format_text("%d / 100", town.score(contact.id)), Font{18});
        score.set_least_size({SCORE_WIDTH, 0});
        score.align = Align::end;
        score.down = Fit::center();
    }
}

static void street_notes(ShopFront& front) {
    front.label(section(front, Tab::relations, "街坊近况"), StoryProgress::notes(front.game.state), 17);
}

void relationships(ShopFront& front) {
    Column& page = first_page(front, Tab::relations);
    front.label(front.popup.fixed_header(), "熟悉的面孔", 20);
    show_contacts(front, page);

    const GameState& state = front.game.state;
    const Relationships& town = front.game.trading.relationships;
    const Int orders = town.visits.size() + (town.awaits_order(state.day) ? 1 : 0),
              bookings = SmallOrders::data(state)["active"].size();
    auto& ways = front.popup.fixed_footer().add<Grid>(2, Size{8, 8});
    const auto add = [&](const std::string& caption, const char* name, std::function<void()> go) {
        front.button(ways, caption, name, std::move(go)).across = Fit::expand();
    };
    add(format_text("熟客订单 · %d", orders), "BookRelationshipOrders", [&front] {
        RelationshipOrdersUi::open(front, RelationshipOrdersUi::Page::orders,
                                   [&front] { relationships(front); });
    });
    add(format_text("采购预约 · %d", bookings), "BookSmallOrders",
        [&front] { SmallOrdersUi::orders(front); });
    add("街坊近况", "BookStreetNotes", [&front] { street_notes(front); });
    add("陆掌柜 · 租约", "BookLease", [&front] { PhoneMenu::lease(front); });
}

// What the town thinks of it

void reputation(ShopFront& front) {
    const Relationships& town = front.game.trading.relationships;
    Column& page = first_page(front, Tab::reputation);
    front.label(page, format_text("店铺信誉   %d", town.reputation), 22, "BookReputation");
    front.label(page, "信誉越好，来客的预算越宽裕。", 15);
    for (const Relationships::Faction& faction : Relationships::FACTIONS) {
        const Int standing = town.standing(faction.id);
        Column& card = BookVisualStyle::card(page);
        front.label(card, std::string(faction.name), 18);
        front.label(card, format_text("%d   ·   %s", standing, Relationships::rank_name(standing)));
    }
    front
        .label(page, std::string("范围 −1000～1000\n完成阵营订单 +5；") + Relationships::FRIENDS_ASK_LESS, 15)
        .style->color = BookVisualStyle::MUTED;
}

}  // namespace BookMenu
