#include "screens/plain/plain_counter.h"

#include <algorithm>

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/business/bulk_orders.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"
#include "screens/art/approved_art.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/plain/goods_list.h"
#include "screens/plain/plain_shop.h"
#include "screens/plain/plain_tables.h"

using About = PlainShop::About;
using LivingResources::display_name;

namespace {

bool is_selling(const PlainShop& shop) { return shop.trading.mode == "sell"; }

// The customer

std::string describe_customer(const PlainShop& shop, const Value&) {
    const Trading& trading = shop.trading;
    if (shop.cycle.phase != "open")
        return std::string(trading.basket.empty() ? "店铺尚未营业" : "营业已经结束") +
               "\n清晨点「开店营业」接待顾客；晚间整理完成后，可以结束一天。";
    const Value& customer = trading.customer();
    if (customer.empty()) return "今日来客已全部接待。\n回店整理物资吧，明天再开门。";
    std::string text = format_text("%s  ·  %d / %d\n顾客预算 %d  ·  你的现金 %d", customer["name"],
                                   trading.customer_index + 1, trading.customers.size(), customer["budget"],
                                   shop.state.cash);
    if (const Dict booking = BulkOrders::active(trading); !booking.empty()) {
        text += "\n按约来买，还需 " + BulkOrders::caption(booking, true);
        if (const std::string reason = BulkOrders::held_back(shop.state, booking); !reason.empty())
            text += "\n" + reason;
    }
    if (!ShopVisitorEvents::active(customer)) return text;
    text += "\n“" + CustomerSocial::dialogue(customer) + "”";
    if (customer["visit_event"]["type"] == "barter")
        text += format_text("\n你给：%s ×1\n收到：%s", ShopVisitorEvents::terms(customer).label,
                            ShopVisitorEvents::reward_text(customer));
    return text;
}

// Whoever came to swap, to beg or to borrow

const Value& visitor(const PlainShop& shop) { return shop.trading.customer(); }

bool is_heard(const PlainShop& shop) {
    return shop.cycle.phase == "open" && ShopVisitorEvents::active(visitor(shop));
}

bool is_loan(const PlainShop& shop) { return visitor(shop)["visit_event"]["type"] == "loan"; }

// Of each kind one thing that would do; a loan takes none.
List gifts(const PlainShop& shop, const Value&) {
    if (!is_heard(shop)) return {};
    if (is_loan(shop)) return List{0};
    Dict by_kind;
    for (const Int uid : StorageRules::spare_first(shop.state))
        if (const Value& kind = shop.state.item(uid)["kind"];
            !by_kind.has(kind) && ShopVisitorEvents::valid_payment(shop.state, visitor(shop), uid))
            by_kind.set(kind, uid);
    List gifts;
    for (const auto& [kind, uid] : by_kind.dict()) gifts.push(uid);
    return gifts;
}

void answer(PlainShop& shop, Int gift, bool declines) {
    const bool done = shop.take(About::counter, {}, [&] {
        return CounterActions::visitor_event(shop.cycle, shop.save_store, shop.trading.customer_id(), gift,
                                             declines);
    });
    if (done) shop.tell(About::counter, "“" + CustomerSocial::dialogue(visitor(shop)) + "”");
}

void show_reputation(PlainShop& shop, const Asked&) {
    constexpr Size FACE{48, 48};
    constexpr float HEIGHT = 380;
    const Relationships& town = shop.trading.relationships;
    auto& dialog = shop.ask({.name = "Reputation",
                             .title = "声望与阵营",
                             .text = format_text("店铺信誉 %d / 1000", town.reputation),
                             .accept = "熟客订单与交付",
                             .cancel = "返回店铺"},
                            "", [&shop] { PlainTables::show_relationships(shop); });
    auto& list = dialog.content().add<SmoothScroll>("Contacts");
    list.set_least_size({0, HEIGHT});
    auto& rows = list.add<Column>(6.f);
    const auto write = [](Control& parent, const std::string& text) -> Label& {
        auto& label = parent.add<Label>(text, Font{17});
        label.wrap();
        return label;
    };
    write(rows, "个人关系");
    for (const Contact& contact : Relationships::all_contacts()) {
        auto& row = rows.add<Row>(10.f);
        row.add<PictureView>(ApprovedArt::texture("portraits/" + contact.id), FACE);
        write(row, format_text("%s：%d / 100", contact.name, town.score(contact.id))).fill_row();
    }
    write(rows, town.faction_description());
    write(rows, "个人关系 ≥20：讲价让步空间增加。完成订单同时增加个人关系、店铺声望和所属阵营声望。");
}

constexpr PlainRow CUSTOMER_ROWS[] = {
    {"Reputation",
     [](const PlainShop& shop, const Asked&) {
         const Trading& trading = shop.trading;
         const Relationships& town = trading.relationships;
         return when(
             shop.cycle.phase == "open" && !trading.customer().empty(),
             format_text("熟客关系 %d · 店铺信誉 %d%s", town.score(trading.contact_id()), town.reputation,
                         trading.customer()["loyal_supply"].flag() ? " · 今日额外供货 +1" : ""));
     },
     show_reputation},
    {"Help",
     [](const PlainShop& shop, const Asked& it) {
         return is_loan(shop) ? format_text("借出%d", ShopVisitorEvents::LOAN)
                              : "送出" + display_name(shop.state.item(it.choice.whole()));
     },
     [](PlainShop& shop, const Asked& it) { answer(shop, it.choice.whole(), false); },
     [](const PlainShop& shop, const Asked& it) {
         return ShopVisitorEvents::accept_error(shop.state, visitor(shop), it.choice.whole());
     },
     gifts},
    {"Decline", [](const PlainShop& shop, const Asked&) { return when(is_heard(shop), "婉拒"); },
     [](PlainShop& shop, const Asked&) { answer(shop, 0, true); }},
};

std::string category_name(const Key& category) {
    if (category == "food") return "食品";
    const auto* tag = std::ranges::find(BuySign::TAGS, to_text(category), &BuySign::Tag::key);
    return std::string(tag == std::end(BuySign::TAGS) ? std::string_view("其他") : tag->caption);
}

// What he asks for by name, and pays more for.
std::string special_wish(const PlainShop& shop) {
    const Value &customer = shop.trading.customer(), &request = customer["request"];
    if (!CustomerRequests::custom(customer, request["kind"])) return "";
    return format_text("\n特别想要：%s %d", CustomerRequests::name_of_wish(shop.state, customer),
                       request["remaining"]);
}

std::string describe_wishes(const PlainShop& shop, const Value&) {
    std::vector<std::string> wishes;
    for (const auto& [category, units] : shop.trading.customer()["demand"].dict())
        wishes.push_back(format_text("%s %d", category_name(category), units));
    const std::string market = shop.trading.market_description() + special_wish(shop);
    return wishes.empty() ? market : market + "\n还想买：" + joined(wishes, "、");
}

constexpr PlainRow DIRECTION_ROWS[] = {
    {"Mode",
     [](const PlainShop& shop, const Asked& it) {
         return ticked(it.choice == "sell" ? "出售给顾客" : "收购顾客货物", it.choice == shop.trading.mode);
     },
     [](PlainShop& shop, const Asked& it) {
         shop.counter().change("已切换买卖方向，柜台已清空。", [&] {
             shop.trading.set_mode(it.choice);
             return "";
         });
     },
     nullptr,
     [](const PlainShop& shop, const Value&) {
         const bool only_fetches = shop.trading.customer().has("bulk_order");  // what he has booked
         return only_fetches ? List{"sell"} : List{"sell", "buy"};
     }},
};

// The price

std::string tier_name(const std::string& tier) {
    if (tier == "generous") return "让利报价";
    return tier == "favorable" ? "已接受的议价" : "正常报价";
}

std::string describe_price(const PlainShop& shop, const Value&) {
    const Trading& trading = shop.trading;
    const TradeQuote quote = trading.quote();
    std::string text = format_text("%s：%d", is_selling(shop) ? "预计收入" : "预计支出", quote.total);
    if (!quote.error.empty()) text += "\n" + quote.error;
    for (const Value& line : quote.lines.list()) text += "\n" + trading.price_explanation(line["key"]);
    text += "\n当前：" + tier_name(trading.price_tier);
    if (quote.base_total > 0 && !trading.basket.empty())
        text += format_text("\n参考合计 %d → 本次总价 %d（整笔调整，取整到现金单位）", quote.base_total,
                            quote.total);
    if (quote.return_discount > 0) text += "\n客人今天卖来的货，只按进价收回。";
    return text;
}

constexpr const char* PRICE_CHANGED = "报价已更新，确认后才成交。";

void choose_price(PlainShop& shop, const std::string& tier) {
    shop.counter().change(PRICE_CHANGED, [&] { return shop.trading.set_price_tier(tier); });
}

const Value& bargain(const PlainShop& shop) { return shop.trading.customer()["bargain"]; }

void try_bargain(PlainShop& shop, const Asked&) {
    if (shop.save_blocked()) return shop.tell(About::counter, "当前不能安全保存议价，请先处理存档提示。");
    const PlainShop::Words words{.done = "顾客拒绝了，结果已保存；已恢复正常报价。",
                                 .saved = "议价结果已保存",
                                 .unsaved = "议价未生效："};
    const bool tried = shop.take(About::counter, words,
                                 [&] { return CounterActions::try_bargain(shop.cycle, shop.save_store); });
    if (tried && bargain(shop)["accepted"].flag())
        shop.tell(About::counter, "顾客接受了，结果已保存；确认成交后才结清钱货。");
}

constexpr PlainRow PRICE_ROWS[] = {
    {"NormalPrice", [](const PlainShop&, const Asked&) { return std::string("正常报价"); },
     [](PlainShop& shop, const Asked&) { choose_price(shop, "normal"); }},
    {"GenerousPrice",
     [](const PlainShop& shop, const Asked&) -> std::string {
         if (shop.trading.customer().has("bulk_order")) return "";  // at the agreed price
         return is_selling(shop) ? "让利 10%" : "提高收购价 10%";
     },
     [](PlainShop& shop, const Asked&) { choose_price(shop, "generous"); }},
    {"FavorablePrice",
     [](const PlainShop& shop, const Asked&) {
         return when(bargain(shop)["accepted"].flag() && !bargain(shop)["honored"].flag(), "使用已接受报价");
     },
     [](PlainShop& shop, const Asked&) { choose_price(shop, "favorable"); },
     [](const PlainShop& shop, const Asked&) { return shop.trading.quote("favorable").error; }},
    {"Bargain",
     [](const PlainShop& shop, const Asked&) {
         return when(!bargain(shop)["used"].flag(), is_selling(shop) ? "争取加价 10%" : "争取压价 10%");
     },
     try_bargain, [](const PlainShop& shop, const Asked&) { return shop.trading.bargain_preview().error; }},
};

std::string describe_bargain(const PlainShop& shop) {
    if (bargain(shop)["used"].flag()) {
        if (bargain(shop)["honored"].flag()) return "本次议价已成交；这位顾客的争取机会已用完。";
        return bargain(shop)["accepted"].flag() ? "顾客已接受。优惠仅适用于原方向、原货单的一次成交。"
                                                : "顾客未接受，机会已用完；仍可正常成交或接待下一位。";
    }
    const BargainPreview preview = shop.trading.bargain_preview();
    if (!preview.error.empty()) return preview.error;
    return format_text("争取后总价 %d · 预计接受 %d%%\n%s 每客仅一次，点击后立即保存结果。", preview.total,
                       preview.chance, preview.reason);
}

std::string describe_terms(const PlainShop& shop, const Value&) {
    const Trading& trading = shop.trading;
    const bool counts = trading.relationships.values_discount(trading.contact_id(), shop.state.day);
    std::string text = counts ? "实际让利：关系与信誉各＋1。\n" : "今天再让利，关系与信誉不再增加。\n";
    text += describe_bargain(shop);
    if (!is_selling(shop)) text += "\n放入：" + shop.state.inventory_name(shop.counter().destination);
    return text;
}

constexpr PlainRow PLACE_ROWS[] = {
    {"Into",
     [](const PlainShop& shop, const Asked& it) {
         return it.choice == "shop" ? "店内地面" : shop.place_name(it.choice);
     },
     [](PlainShop& shop, const Asked& it) {
         shop.counter().destination = it.choice;
         shop.refresh();
     },
     nullptr,
     [](const PlainShop& shop, const Value&) {
         if (is_selling(shop)) return List();
         List places = shop.places({"crate", "bag"});
         places.insert(0, "shop");
         return places;
     }},
};

// The deal

void confirm(PlainShop& shop, const Asked&) {
    shop.take(About::counter, {.done = "成交！钱货已结清。"}, [&] {
        return CounterActions::complete_trade(shop.cycle, shop.save_store, shop.counter().destination);
    });
}

// Of old customers some have left a weapon here. It goes back to them first.
void send_on(PlainShop& shop) {
    const bool left_something = shop.trading.customer()["request"]["item_uid"].whole() > 0;
    const auto give_back = [&] {
        return CounterActions::return_unrepaired(shop.cycle, shop.save_store, shop.trading.customer_id());
    };
    if (left_something && !shop.take(About::counter, {}, give_back)) return;
    const Value leaving = shop.trading.customer();
    std::string news;
    shop.counter().change(news, [&] {
        shop.trading.next_customer();
        news = CustomerVisits::next_visit(shop.trading, leaving) + "新的顾客到了。";
        return "";
    });
}

void send_on_unless_awaited(PlainShop& shop, const Asked&) {
    const std::string waiting = BulkOrders::waiting_at_counter(shop.trading);
    if (waiting.empty()) return send_on(shop);
    shop.ask({.name = "SendOn",
              .title = "下一位",
              .text = waiting + "还等着约好的货。",
              .accept = "仍请下一位",
              .cancel = "继续接待"},
             "", [&shop] { send_on(shop); });
}

constexpr PlainRow ANSWER_ROWS[] = {
    {"Confirm", [](const PlainShop&, const Asked&) { return std::string("确认成交"); }, confirm,
     [](const PlainShop& shop, const Asked&) {
         return shop.trading.basket.empty() ? "先挑好想交易的货吧。" : shop.trading.quote().error;
     }},
    {"Clear", [](const PlainShop&, const Asked&) { return std::string("清空柜台"); },
     [](PlainShop& shop, const Asked&) {
         shop.counter().change("已清空柜台，没有扣钱或转移物品。", [&] {
             shop.trading.clear_basket();
             return "";
         });
     }},
    {"Next", [](const PlainShop&, const Asked&) { return std::string("下一位"); }, send_on_unless_awaited},
};

constexpr PlainPanel CUSTOMER{describe_customer, CUSTOMER_ROWS}, WISHES{describe_wishes, DIRECTION_ROWS},
    PRICE{describe_price, PRICE_ROWS}, TERMS{describe_terms, PLACE_ROWS}, ANSWERS{nullptr, ANSWER_ROWS};

// Goods

bool has_note(const Value& goods) {
    const bool pelt = HuntingPelts::supports(goods["kind"]) && goods["state"].has("pelt_quality");
    return pelt || ItemCatalog::get_definition(goods["kind"]).category == "weapon";
}

std::string note(const Value& goods) {
    if (!has_note(goods)) return "";
    if (HuntingPelts::supports(goods["kind"]))
        return "\n皮毛品质：" + HuntingPelts::label(goods["state"]["pelt_quality"].whole());
    return format_text("\n耐久 %d / 100", goods["state"].get("durability", 100));
}

GoodsList::Tile describe_laid(const PlainShop& shop, const Value& key) {
    const Trading& trading = shop.trading;
    const Value& goods = is_selling(shop) ? shop.state.item(key.whole()) : trading.offer(key);
    const Int price = is_selling(shop) ? trading.sell_price(goods) : goods["price"].whole();
    return {format_text("%s × %d\n参考单价 %d", display_name(goods), trading.basket[key], price)};
}

GoodsList::Tile describe_stock(const PlainShop& shop, const Value& uid) {
    const GameState& state = shop.state;
    const Value& item = state.item(uid.whole());
    const Int left = item["quantity"].whole() - shop.trading.basket[uid].whole();
    const bool locked = item["state"]["locked"].flag();
    const bool at_work = StorageRules::is_station(state.inventory_kind(item["inventory"]));
    return {format_text("%s · %d / 份\n%s · %d%s", display_name(item), shop.trading.sell_price(item),
                        shop.grid_name(item["inventory"]), left, locked ? " · 留用" : "") +
                note(item),
            !locked && left > 0 && !at_work && FoodQuality::usable(item)};
}

GoodsList::Tile describe_offer(const PlainShop& shop, const Value& id) {
    const Value& offer = shop.trading.offer(id);
    const Int left = offer["quantity"].whole() - shop.trading.basket[id].whole();
    return {format_text("%s · 单价 %d\n剩余 %d", display_name(offer), offer["price"], left) + note(offer),
            left > 0 && FoodQuality::usable(offer)};
}

std::vector<GoodsList::Goods> all_goods(const PlainShop& shop) {
    std::vector<GoodsList::Goods> goods;
    if (!is_selling(shop)) {
        for (const Value& offer : shop.trading.customer()["offers"].list())
            goods.push_back({offer["id"], has_note(offer)});
        return goods;
    }
    for (const auto& [uid, item] : shop.state.items().dict())
        if (item["inner"].text().empty() && item["kind"] != "crop") goods.push_back({uid, has_note(item)});
    return goods;
}

}  // namespace

PlainCounter::PlainCounter(PlainShop& shop) : Column(10.f, "PlainCounter"), _shop(shop) {
    _customer = &add<PlainPanelView>(shop, "Customer");
    _trade = &add<Column>(10.f);
    _wishes = &_trade->add<PlainPanelView>(shop, "Wishes");
    _laid_heading = &_trade->add<Label>();
    _laid = &_trade->add<GoodsList>("Laid", [this](const Value& key) { return describe_laid(_shop, key); });
    _price = &_trade->add<PlainPanelView>(shop, "Price");
    _terms = &_trade->add<PlainPanelView>(shop, "Terms");
    _answers = &_trade->add<PlainPanelView>(shop, "Answers");
    _message = &_trade->add<Label>("选货只加入柜台，确认后才会成交。", "CounterMessage");
    _message->wrap();
    _goods_heading = &_trade->add<Label>();
    _goods = &_trade->add<GoodsList>("Goods", [this](const Value& key) {
        return is_selling(_shop) ? describe_stock(_shop, key) : describe_offer(_shop, key);
    });
    on(_laid->chosen, [this](const Value& key) {
        change("已从柜台撤回一份。", [&] {
            _shop.trading.remove_one(key);
            return "";
        });
    });
    on(_goods->chosen, [this](const Value& key) {
        change("已加入柜台，可继续选货。", [&] { return _shop.trading.add_to_basket(key); });
    });
}

void PlainCounter::change(const std::string& done, const std::function<std::string()>& step) {
    const std::string refusal = _shop.can_act() ? step() : _shop.obstacle();
    _shop.tell(About::counter, refusal.empty() ? done : refusal);
    _shop.refresh();
}

void PlainCounter::refresh() {
    if (!visible()) return;
    if (_shop.can_act()) _shop.trading.forget_missing_goods();
    if (!_shop.state.inventories.has(destination)) destination = "shop";
    _customer->show(&CUSTOMER);
    const bool is_served = _shop.cycle.phase == "open" && !_shop.trading.customer().empty();
    _trade->set_visible(is_served);
    if (!is_served) return;
    _wishes->show(&WISHES);
    _price->show(&PRICE);
    _terms->show(&TERMS);
    _answers->show(&ANSWERS);
    _show_goods();
}

void PlainCounter::_show_goods() {
    std::vector<GoodsList::Goods> laid;
    for (const auto& [key, units] : _shop.trading.basket.dict()) laid.push_back({key});
    _laid_heading->set_text(laid.empty() ? "待成交柜台 · 点击货物减一\n柜台还是空的。"
                                         : "待成交柜台 · 点击货物减一");
    _laid->show(std::move(laid));
    std::vector<GoodsList::Goods> goods = all_goods(_shop);
    _goods_heading->set_text(is_selling(_shop) ? "可售库存 · 点击加入一份"
                             : goods.empty()   ? "这位客人没有带货来卖。"
                                               : "顾客带来的货物 · 点击加入一份");
    _goods->show(std::move(goods));
}
