#include "screens/trade/reputation_page.h"

#include "base/text.h"
#include "screens/art/approved_art.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/relationship_orders_ui.h"
#include "screens/trade/thing_tile.h"

void ReputationPage::fill(ShopFront& front, Column& page) {
    const Relationships& town = front.game.trading.relationships;
    front.label(page, format_text("店铺信誉 %d / 1000", town.reputation), 18);
    front.label(page, "个人关系", 18);
    auto& people = page.add<Grid>(2, Size{10, 8});
    for (const Contact& contact : Relationships::all_contacts())
        ThingTile::add(people, ApprovedArt::texture("portraits/" + contact.id),
                       format_text("%s：%d / 100", contact.name, town.score(contact.id)));
    front.label(page, town.faction_description());
    front.label(page, "个人关系 ≥20：讲价让步空间增加。完成订单同时增加个人关系、店铺声望和所属阵营声望。",
                15);
    front.button(page, "熟客订单与交付", [&front] { front.relations_ui.open(); });
}
