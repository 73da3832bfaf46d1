// The warehouse, what can be ordered for it, and what is on its way.
#include "base/text.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/industrial_storage.h"
#include "rules/industry/park_actions.h"
#include "rules/items/living_resources.h"
#include "screens/day/main.h"
#include "screens/industry/factory_dispatch_view.h"
#include "screens/industry/factory_order_view.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_notices.h"

using namespace ShopMenuStyle;

void IndustrialParkUi::warehouse() {
    const GameState& state = front.game.state;
    front.game.background.finish();
    const bool is_tidy =
        !IndustrialStorage::needs_compact(state, IndustrialPark::WAREHOUSE) || run("compact");
    auto& view = full_page("共享厂库 · 物资调度", {"", [this] { home(); }}).add<FactoryDispatchView>(*this);
    front.popup.refresh = [&view, frame = front.popup.refresh] {
        frame();
        view.refresh();
    };
    if (!is_tidy) front.notices.raise_toast();
}

void IndustrialParkUi::orders() {
    full_page("工厂订购 · 选择送达地点", {"", [this] { warehouse(); }}).add<FactoryOrderView>(*this);
}

// Parcels

static const char* words_for(const std::string& kind) {
    return kind == "order"      ? "订购"
           : kind == "exchange" ? "交换"
           : kind == "overflow" ? "生产送店"
           : kind == "return"   ? "退回中"
                                : "待收";
}

// Every nail travels as a thing of its own; what is the same and goes to the same place is one line.
static void list_contents(ShopFront& front, Column& page, const Value& parcel, const std::string& to) {
    const GameState& state = front.game.state;
    Dict units;  // by name
    for (const Value& delivery : parcel["deliveries"].list()) {
        const Value& item = state.item(delivery["uid"].whole());
        const std::string name = LivingResources::display_name(item);
        if (delivery["to"] == to) units.set(name, units[name].whole() + item["quantity"].whole());
    }
    for (const auto& [name, count] : units.dict())
        front.label(page, format_text("%s ×%d → %s", name, count, to == "home" ? "小卖部" : "厂库"));
}

static void show_contents(IndustrialParkUi& park, Int id) {
    const auto back = [&park] { park.parcel_page(); };
    Column& page = park.page(format_text("包裹 #%d · 内容", id), {"包裹", back});
    for (const char* to : {"warehouse", "home"})
        list_contents(park.front, page, FactoryParcels::find(park.front.game.state, id), to);
    park.answers({{"返回包裹", "BackToParcels", back}});
}

static void confirm_cancel(IndustrialParkUi& park, Int id) {
    ShopFront& front = park.front;
    const Dict quote = IndustrialPark::cancel_preview(front.game.state, id);
    const auto back = [&park] { park.parcel_page(); };
    Column& page = park.page("取消包裹", {"包裹", back});
    front.label(page, format_text("退回现金 %d · 退回物资 %d件", quote["refund"], quote["return_count"]), 20)
        .style->color = GOLD;
    if (quote["description"] != "") front.label(page, quote["description"]);
    const std::string error = quote["error"];
    if (!error.empty()) front.label(page, error).style->color = WARNING;
    const auto cancel = [&park, id, quote] {
        if (!park.run("cancel_parcel", quote)) {
            confirm_cancel(park, id);
            return park.front.notices.raise_toast();
        }
        park.parcel_page();
        park.front.toast("包裹已取消");
    };
    park.answers({{"保留包裹", "KeepParcel", back}, {"确认取消", "CancelParcel", cancel, true}})
        .back()
        ->set_enabled(error.empty(), error);
}

static void add_parcel(IndustrialParkUi& park, Column& page, const Value& parcel) {
    ShopFront& front = park.front;
    const Int id = parcel["id"].whole();
    const bool has_arrived = parcel["due"].whole() <= front.game.state.day;
    Column& lines = card(page);
    auto& head = lines.add<Row>(10.f);
    IndustrialParkUi::picture(head, "parcel", {40, 40});
    auto& facts = head.add<Column>(2.f);
    facts.fill_row();
    front.label(facts, format_text("包裹 #%d · %s", id, words_for(parcel["kind"])), 18).style->color = GOLD;
    front.label(facts, has_arrived ? "已到达 · 等待空位" : "明天送达", 15);

    std::vector<IndustrialParkUi::Answer> ways{
        {format_text("内容%d", FactoryParcels::pieces(front.game.state, parcel)), "ParcelContents",
         [&park, id] { show_contents(park, id); }}};
    if (IndustrialPark::cancel_preview(front.game.state, id)["error"] == "")
        ways.push_back({"取消", "ParcelCancel", [&park, id] { confirm_cancel(park, id); }});
    if (has_arrived)
        ways.push_back({"收取", "ParcelCollect",
                        [&park, id] {
                            if (park.run("retry", Dict{{"id", id}})) park.parcel_page();
                        },
                        true});
    park.buttons(lines, ways);
}

void IndustrialParkUi::parcel_page() {
    const auto back = [this] { warehouse(); };
    Column& page = this->page("在途包裹", {"厂库", back});
    const Value parcels = FactoryParcels::all(front.game.state);
    for (const Value& parcel : parcels.list()) add_parcel(*this, page, parcel);
    if (parcels.empty()) front.label(page, "没有在途包裹。");
    answers({{"返回厂库", "BackToWarehouse", back}});
}
