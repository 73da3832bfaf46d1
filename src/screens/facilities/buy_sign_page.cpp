/*
 * Shows a buy sign and lets the player give it a tag. The sign's page carries a button with the
 * present tag's caption, which leads to a grid of tags; a choice there runs the "buy_sign" action
 * and, if that succeeds, returns to the sign's page. The tag is read from the item's state
 * whenever one of the pages opens, so the handlers carry just the uid and the tag.
 */
#include "screens/facilities/buy_sign_page.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/buy_sign.h"
#include "screens/day/main.h"
#include "screens/facilities/item_facts.h"
#include "screens/facilities/thing_page.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

// The list may be empty, so that is tested before the first entry is read. Further entries are
// ignored.
static std::string chosen_tag(const Value& sign) {
    const Value& tags = sign["state"]["buy_tags"];
    return tags.empty() ? "" : tags[0].text();
}

// The tag goes out as a list of one, the shape chosen_tag() reads back. Without success nothing is
// reopened from here.
static void save(ShopFront& front, Int sign, const std::string& tag) {
    if (ShopQuickActionsView::run(front, "buy_sign", Dict{{"uid", sign}, {"tags", List{tag}}}))
        BuySignPage::open(front, sign);
}

static void choose_tag(ShopFront& front, Int uid) {
    const std::string chosen = chosen_tag(front.game.state.item(uid));
    Column& page = ThingPage::open(front, uid, "选择标签", choose_tag, 400);
    auto& tags = page.add<Grid>(4, Size{6, 8});
    for (const auto& [key, caption] : BuySign::TAGS) {
        const std::string tag(key);
        // A withdrawn tag can't be chosen anew. A sign that still has it shows its caption all the
        // same, because open() searches the whole table.
        if (tag == BuySign::WITHDRAWN) continue;
        ShopQuickActionsView::button(front, tags, std::string(caption), "BuyTag_" + tag, [&front, uid, tag] {
            save(front, uid, tag);
        }).set_on(tag == chosen);
    }
    ShopQuickActionsView::button(front, page, "移除标签", "BuyTag_", [&front, uid] { save(front, uid, ""); });
    ThingPage::lead_back(front, "返回", [&front, uid] { BuySignPage::open(front, uid); });
}

void BuySignPage::open(ShopFront& front, Int uid) {
    const Value sign = front.game.state.item(uid);
    if (sign.is_nothing()) return;
    // The end of the table stands both for a sign without a tag and for a tag the table doesn't
    // know; either way the button offers to add one.
    const auto* tag = std::ranges::find(BuySign::TAGS, chosen_tag(sign), &BuySign::Tag::key);
    Column& page = ThingPage::open(front, uid, ItemCatalog::name_of("buy_sign"), open);
    ItemFacts::introduce(front, page, sign);
    ShopQuickActionsView::button(
        front, page, tag == std::end(BuySign::TAGS) ? "添加标签" : std::string(tag->caption), "BuySignTag",
        [&front, uid] { choose_tag(front, uid); }, Role::primary);
    ThingPage::add_actions(front, sign, {});
}
