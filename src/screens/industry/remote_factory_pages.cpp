/*
 * Shows the pages of the older cannery, which is run apart from the park: ordering a batch, its
 * records, the visiting employee and the building of equipment. The pages keep nothing between
 * them; each is built from the game state and its arguments, and a button opens the next one or
 * the same one again. A change goes through run, which hands it to the "factory" operations and
 * opens the following page only on success. A batch ordered in production appears in records, is
 * handed over in employee if it waits for the player's own meat, and is collected in records.
 */
#include "screens/industry/remote_factory_pages.h"

#include <algorithm>

#include "base/text.h"
#include "engine/drop_down.h"
#include "engine/picture_view.h"
#include "rules/industry/remote_factory.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"
#include "screens/art/approved_art.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/industry/business_careers_ui.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

// The kind of the finished goods: add_bill takes its price, and add_collecting asks which places
// can hold it.
static const std::string CANS = "luncheon_meat";
static constexpr float SMALL = 15;

// A step of the factory's affairs, and what is shown once it is done.
static void run(ShopFront& front, const std::string& operation, const Value& args, void (*next)(ShopFront&),
                const std::string& success = "") {
    // After a failure the present page stays and no success is announced. next is a plain function
    // pointer that takes the front alone, so production, with its further arguments, cannot be
    // passed here.
    if (!BusinessCareersUi::run(front, "factory", operation, args)) return;
    next(front);
    if (!success.empty()) front.toast(success);
}

static Column& open(ShopFront& front, const std::string& caption, const std::string& back,
                    const std::function<void()>& go) {
    // Waits for a background save, as the park's own pages do, so that what is read after the page
    // is opened includes it.
    front.game.background.finish();
    return PhoneMenu::page(front, caption, {back, go});
}
static Column& open_behind_home(ShopFront& front, const std::string& caption) {
    return open(front, caption, "工厂", [&front] { RemoteFactoryPages::home(front); });
}

static TouchActionButton& add(ShopFront& front, Control& parent, const std::string& caption,
                              const std::string& name, std::function<void()> work, bool primary = false) {
    auto& button = front.button(parent, caption, name, std::move(work));
    action(button, primary);
    return button;
}

// The employee is there only in this phase. home uses it to offer the visit, and employee asks
// again for itself.
static bool is_open(const ShopFront& front) { return front.game.cycle.phase == "open"; }

void RemoteFactoryPages::home(ShopFront& front) {
    const GameState& state = front.game.state;
    // The way back leads to the park, whereas the pages below this one come back here through
    // open_behind_home.
    Column& page = open(front, TITLE, "工厂管理", [&front] { front.park.home(); });
    front.label(page, "这是另一座罐头厂，和产业园的工厂、厂库分开经营。", SMALL).style->color = MUTED;
    front.label(page,
                format_text("罐头线 · 每日上限%d罐 · 厂内备用肉料%dg", RemoteFactory::capacity(state),
                            RemoteFactory::stock_mass(state)),
                19);
    front.label(page, "生产人员自动安排。员工每天开始营业时来访，家中原料免费托运，次日到厂。", SMALL)
        .style->color = MUTED;
    add(front, page, "安排罐头生产 · 配方与成本", "FactoryProduction", [&front] { production(front); });
    add(front, page, "发展 · 设备、工人与产业链", "FactoryDevelopment", [&front] { development(front); });
    add(front, page, "生产与送货记录", "FactoryRecords", [&front] { records(front); });
    if (is_open(front))
        add(front, page, "工厂员工 · 交付原料 / 领取成品", "FactoryEmployee", [&front] { employee(front); });
    else
        front.label(page, "开始营业后，工厂员工会来捎取材料。", SMALL).style->color = MUTED;
}

// A batch that he may order

static std::string with_own_meat(const Value& quote, const char* words) {
    // With 300 g of his own the price is followed by "＋提供300g" and the given words; with none,
    // nothing is added.
    const Int grams = quote["home_g"].whole();
    return grams > 0 ? format_text("＋提供%dg", grams) + words : "";
}

static void add_sources(ShopFront& front, Column& page, const Value& quote) {
    Column& sources = card(page);
    front.label(sources, "肉料来源", 19).style->color = GOLD;
    front.label(sources, format_text("厂内已有 %dg · 产业供给 %dg\n家中选用 %dg · 外购缺口 %dg",
                                     quote["stock"], quote["industry"], quote["home_g"], quote["buy_g"]));
    // A part names a piece by its uid, and its kind and place are looked up in the state. mass is
    // what the batch takes of it, which may be less than the whole piece that the note below
    // speaks of.
    for (const Value& part : quote["parts"].list()) {
        const Value& meat = front.game.state.item(part["uid"].whole());
        front.label(sources,
                    format_text("%s #%d · %s · 取%dg", front.game.state.inventory_name(meat["inventory"]),
                                part["uid"], ItemCatalog::name_of(meat["kind"]), part["mass"]),
                    SMALL);
    }
    if (quote["home_g"].whole() > 0)
        front.label(sources, "上述整块肉暂时锁定给本批，交付后余料解锁；今天不交付则到货顺延。", SMALL)
            .style->color = MUTED;
}

static void add_batch_order(ShopFront& front, Column& page, Int cans, const Value& quote) {
    Column& batch = card(page);
    front.label(batch, format_text("午餐肉罐头 ×%d", cans), 22).style->color = GOLD;
    // One set of packing goes with each can, so 10 cans need 10 sets and 10 times GRAMS_A_CAN of
    // meat.
    front.label(batch, format_text("配方：肉料%dg＋包装%d套", cans * RemoteFactory::GRAMS_A_CAN, cans));
    front.label(
        batch,
        format_text("预计第%d天到家 · 支付%d", quote["due"], quote["total"]) + with_own_meat(quote, "肉料"),
        SMALL);
    // The freight for raw material is a fixed 0 in the text, not a figure from the quote. Should
    // it ever cost something, this text, the one in add_bill and those about the employee's visit
    // have to change together.
    front.label(page,
                format_text("肉料%d · 包装%d · 加工人工%d\n原料托运0 · 成品配送%d", quote["meat_cost"],
                            quote["pack_cost"], quote["labor"], quote["delivery"]),
                SMALL);
}

static void add_choices(ShopFront& front, Column& page, Int cans, bool uses_own_meat) {
    auto& amounts = page.add<Row>(8.f);
    // The choice lives in the arguments of the page: with 10 cans and his own meat chosen,
    // pressing 5 opens production with 5 and true. The button for the present amount is marked as
    // primary.
    for (const Int count : {Int(5), Int(10)}) {
        auto& choice = add(
            front, amounts, format_text("%d罐", count), format_text("FactoryQuantity%d", count),
            [&front, count, uses_own_meat] { RemoteFactoryPages::production(front, count, uses_own_meat); },
            count == cans);
        choice.across = Fit::expand();
    }
    // Opens the page again with the same number of cans and the opposite choice of meat, so the
    // quote is reckoned anew.
    add(front, page, std::string(uses_own_meat ? "✓ 已选择" : "□ 点击选用") + "店内与储物箱肉料",
        "FactoryUseHome",
        [&front, cans, uses_own_meat] { RemoteFactoryPages::production(front, cans, !uses_own_meat); });
    front.label(page, "排除随身包、货箱、设备、活体动物及留用物品。", SMALL).style->color = MUTED;
}

static void add_bill(ShopFront& front, Column& page, Int cans, const Value& quote) {
    front.label(
        page,
        format_text("肉料采购/养殖 %d\n包装 %d · 加工人工 %d\n原料托运 0 · 成品配送 %d\n本批支付 %d现金",
                    quote["meat_cost"], quote["pack_cost"], quote["labor"], quote["delivery"],
                    quote["total"]),
        18);
    // At a price of 12, for example, 10 cans show 120. It is only a reference for the player and
    // takes no part in the order.
    const Int income = cans * ItemCatalog::get_definition(CANS).price;
    front
        .label(page,
               format_text("预计第%d天到家%s\n普通参考收入%d，实际成交由店内交易决定。", quote["due"],
                           quote["home_g"].whole() > 0 ? "（家中原料需要员工次日送到厂）" : "", income),
               SMALL)
        .style->color = MUTED;
}

void RemoteFactoryPages::production(ShopFront& front, Int cans, bool uses_own_meat) {
    const Main& game = front.game;
    // One quote feeds the whole page, so the batch, the sources, the bill and the button agree.
    // One that carries an error is still shown in full, with its reason and a disabled button.
    const Dict quote = RemoteFactory::preview(game.state, cans, uses_own_meat, game.cycle.phase);
    Column& page = open_behind_home(front, "罐头生产 · 确认材料来源");
    add_batch_order(front, page, cans, quote);
    add_choices(front, page, cans, uses_own_meat);
    add_sources(front, page, quote);
    add_bill(front, page, cans, quote);
    const std::string error = quote["error"];
    if (!error.empty()) front.label(page, error, 16, "FactoryError").style->color = WARNING;
    // The order is sent with the very quote that was shown. The lambda holds a copy, since the
    // local one is gone by the time the button is pressed.
    front
        .answer(
            format_text("支付%d", quote["total"]) + with_own_meat(quote, "肉") + "，安排生产",
            "FactoryConfirm", [&front, quote] { run(front, "order", quote, records); }, true)
        .set_enabled(error.empty(), error);
}

// What it is about

static const char* words_for(const std::string& status) {
    static constexpr std::pair<const char*, const char*> STATUSES[] = {
        {"waiting", "等待员工交付"}, {"transit", "原料运输中"},    {"queued", "材料齐备，等待生产线"},
        {"producing", "生产中"},     {"shipping", "成品送回途中"}, {"arrived", "已到家，待领取"}};
    // The search compares the text of the key. For a status that is not in the table it ends at
    // std::end, which must not be dereferenced, and the caption is left empty.
    const auto* known = std::ranges::find(STATUSES, status, [](const auto& row) { return row.first; });
    return known == std::end(STATUSES) ? "" : known->second;
}

static void add_collecting(ShopFront& front, Column& batch, Int id) {
    const GameState& state = front.game.state;
    // The number of a choice is its index in this list: three places are numbered 0, 1 and 2, and
    // 2 is chosen at first.
    const std::vector<std::string> places = StorageRules::destinations(state, CANS);
    auto& choice = batch.add<DropDown>(format_text("FactoryDestination%d", id));
    for (std::size_t place = 0; place < places.size(); ++place)
        choice.add_choice(static_cast<Int>(place), state.inventory_name(places[place]));
    choice.choose(std::ssize(places) - 1);  // the floor of the shop
    choice.set_least_size({0, 48});
    // The lambda keeps its own copy of places, so the index still means the place that was shown.
    // The drop-down is held by reference and read at the press, which works because it stands on
    // the same card as the button.
    add(
        front, batch, "领取能放下的成品", format_text("FactoryCollect%d", id),
        [&front, &choice, places, id] {
            const std::string& place = places[static_cast<std::size_t>(choice.choice())];
            run(front, "collect", Dict{{"id", id}, {"inventory", place}}, RemoteFactoryPages::records);
        },
        true);
}

static void add_batch(ShopFront& front, Column& page, const Value& batch) {
    const Int id = batch["id"].whole(), home = batch["home_g"].whole(), arrives = batch["raw_due"].whole();
    const std::string status = batch["status"];
    // The bill kept with a batch has other keys than a quote: meat and pack here, meat_cost and
    // pack_cost there.
    const Value& bill = batch["bill"];
    Column& lines = card(page);
    front.label(lines, format_text("批次#%d · 午餐肉%d罐", id, batch["count"]), 19).style->color = GOLD;
    front.label(lines, format_text("%s · 已付%d\n预计第%d天到家 · 未领%d罐", words_for(status), batch["paid"],
                                   batch["due"], batch["left"]));
    front.label(lines,
                format_text("肉料%d · 包装%d · 人工%d · 成品配送%d", bill["meat"], bill["pack"],
                            bill["labor"], bill["delivery"]),
                SMALL);
    // A raw_due above 0 is the day the meat reaches the factory. Until there is one, the line says
    // that it arrives the day after it is handed over.
    if (home > 0)
        front.label(lines,
                    format_text("家中肉料%dg · 托运免费", home) +
                        (arrives > 0 ? format_text(" · 第%d天到厂", arrives) : " · 交付后次日到厂"),
                    SMALL);
    // The status decides what can be done: a waiting batch leads to the employee, an arrived one
    // can be collected. Whether it may still be cancelled is left to RemoteFactory, so that rule
    // is not repeated here.
    if (status == "waiting")
        add(front, lines, "联系来访员工，交付本批原料", format_text("FactoryContact%d", id),
            [&front] { RemoteFactoryPages::employee(front); });
    if (RemoteFactory::can_cancel(batch))
        add(front, lines, format_text("取消本批并退款%d", batch["paid"]), format_text("FactoryCancel%d", id),
            [&front, id] { run(front, "cancel", Dict{{"id", id}}, RemoteFactoryPages::records); });
    if (status == "arrived") add_collecting(front, lines, id);
}

static void add_shipment(ShopFront& front, Column& page, const Value& shipment) {
    const Int id = shipment["id"].whole(), due = shipment["due"].whole();
    const bool comes_home = shipment["return_home"].flag();
    front.label(
        page, format_text("回执#%d · %dg肉料 · 第%d天%s · 费用0", id,
                          RemoteFactory::mass_of(shipment["parts"]), due, comes_home ? "返还到家" : "到厂"));
    // Only meat that comes back home has to be collected, and not before its day: with a due day
    // of 5 the button is missing on day 4 and there from day 5 on. A shipment to the factory is
    // just listed.
    if (comes_home && due <= front.game.state.day)
        add(front, page, "领取返还原料", format_text("FactoryReturnRaw%d", id),
            [&front, id] { run(front, "collect_raw", Dict{{"id", id}}, RemoteFactoryPages::records); });
}

void RemoteFactoryPages::records(ShopFront& front) {
    const Value factory = RemoteFactory::data(front.game.state);
    Column& page = open_behind_home(front, "工厂 · 生产与送货记录");
    if (!factory["stock"].empty()) {
        front.label(page, format_text("旧厂备用肉料 %dg · 厂库有空位时可转入共享库存。",
                                      RemoteFactory::stock_mass(front.game.state)));
        // This is an operation of the park, so it goes through front.park.run and not through run
        // above, which would look for it among the "factory" ones. The page is built again only if
        // it succeeds.
        add(front, page, "把旧备用肉料移入厂库", "FactoryMigrateStock", [&front] {
            if (front.park.run("migrate_stock")) records(front);
        });
    }
    // Past deliveries do not count: with nothing but a history, this line stands above it.
    if (factory["orders"].empty() && factory["raw"].empty()) front.label(page, "目前没有待处理批次。");
    for (const Value& batch : factory["orders"].list()) add_batch(front, page, batch);
    for (const Value& shipment : factory["raw"].list()) add_shipment(front, page, shipment);
    if (!factory["history"].empty()) front.label(page, "已收货记录", 18).style->color = GOLD;
    for (const Value& entry : factory["history"].list())
        front.label(page,
                    format_text("#%d · %d罐 · 已付%d＋家中%dg\n第%d天收齐", entry["id"], entry["count"],
                                entry["paid"], entry["home_g"], entry["received"]),
                    SMALL);
    // Goes straight to the park, past this factory's first page, where the page's own way back
    // leads.
    front.answer("返回工厂管理", "FactoryContinue", [&front] { front.park.home(); });
}

// Who comes by

static void add_handover(ShopFront& front, Column& page, const Value& batch) {
    const GameState& state = front.game.state;
    const Int id = batch["id"].whole(), tomorrow = state.day + 1;
    Column& lines = card(page);
    // Work cannot begin before the meat is there, so the later of the two days counts. On day 7
    // the meat arrives on day 8: a start of 6 gives 8 plus DAYS_TO_SHOP, a start of 10 gives 10
    // plus DAYS_TO_SHOP.
    front.label(lines, format_text("本批#%d · 将交付%dg肉料\n第%d天到厂，预计第%d天成品到家", id,
                                   batch["home_g"], tomorrow,
                                   std::max(batch["start"].whole(), tomorrow) + RemoteFactory::DAYS_TO_SHOP));
    for (const Value& part : batch["parts"].list())
        front.label(
            lines,
            format_text("%s #%d · 取%dg", ItemCatalog::name_of(state.item(part["uid"].whole())["kind"]),
                        part["uid"], part["mass"]),
            SMALL);
    add(
        front, lines, "确认交付本批 · 托运费0", format_text("FactoryHandover%d", id),
        [&front, id] {
            // Comes back to the employee's page, so that other waiting batches can be handed over
            // during the same visit.
            run(front, "handover", Dict{{"id", id}}, RemoteFactoryPages::employee,
                "员工已接收，原料明日到厂，托运费0。");
        },
        true);
}

void RemoteFactoryPages::employee(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = open_behind_home(front, "工厂员工 · 免费捎回原料");
    page.add<PictureView>(ApprovedArt::texture("portraits/worker_xu"), Size{70, 90}).across = Fit::center();
    front.label(page, "“老板，有东西要捎回厂里吗？原料明天到厂，运输免费。”", 19);
    // Asked here too, since the button on a waiting batch in the records leads here in any phase.
    // Then only the notice is shown, while the two answers at the foot remain.
    if (!is_open(front)) {
        front.label(page, "开始营业后员工来访，今天结束营业后停止托运。");
    } else {
        for (const Value& batch : RemoteFactory::data(state)["orders"].list())
            if (batch["status"] == "waiting") add_handover(front, page, batch);
        // Below the batches come single items that he can send as a reserve, bound to no order.
        // The mass shown is that of one piece times the quantity, so 3 pieces of 200 g read 600 g.
        for (const Int uid : RemoteFactory::home_sources(state)) {
            const Value& meat = state.item(uid);
            add(front, page,
                format_text("托运备用 %s#%d · %dg · 免费", ItemCatalog::name_of(meat["kind"]), uid,
                            Livestock::mass(meat) * meat["quantity"].whole()),
                format_text("FactoryRaw%d", uid), [&front, uid] {
                    run(front, "send_raw", Dict{{"uid", uid}}, employee, "备用原料明日到厂。");
                });
        }
    }
    front.answer("领取员工带来的成品 / 查看回执", "FactoryEmployeeRecords", [&front] { records(front); });
    front.answer("今天没有，继续营业", "FactoryEmployeeDismiss", [&front] { front.close_popup(false); });
}

// How it grows

void RemoteFactoryPages::development(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = open_behind_home(front, "工厂发展 · 产业园安装");
    front.label(page, "设备和人员都在店外。报价含安装；现有订单不追加费用。", SMALL).style->color = MUTED;
    for (const RemoteFactory::Build& build : RemoteFactory::BUILDS) {
        // A string of its own, because the button's lambda copies it and uses it long after this
        // loop has ended.
        const std::string id(build.id);
        // The day from which the build can be used, or 0 as long as it has not been ordered.
        const Int ready = RemoteFactory::data(state)["builds"][id].whole();
        Column& lines = card(page);
        front.label(lines, std::string(build.name), 19).style->color = GOLD;
        front.label(lines, std::string(build.hint), SMALL);
        if (ready > 0) {
            front.label(lines, RemoteFactory::available(state, id)
                                   ? "已接入"
                                   : format_text("第%d天开始供货/使用", ready));
            // What is already ordered gets neither price nor button, so it cannot be paid for a
            // second time from this page.
            continue;
        }
        // Ordered on day 4 with 3 days of building, it is promised for day 7.
        front.label(lines, format_text("建设%d · 第%d天可用", build.price, state.day + build.days));
        // On success this same page opens again, where the build now has its day and takes the
        // branch above.
        add(front, lines, format_text("支付%d，安排建设", build.price), "FactoryBuild_" + id,
            [&front, id] { run(front, "build", Dict{{"id", id}}, development); });
    }
}
