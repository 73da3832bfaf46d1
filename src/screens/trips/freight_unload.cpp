// What lies in the freight truck, and all of it back into the shop.
#include "base/text.h"
#include "rules/items/living_resources.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/cargo.h"
#include "rules/trips/vehicles.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/shop/shop_front.h"
#include "screens/trips/freight_pages.h"

using namespace ShopMenuStyle;

static constexpr const char* TRUCK = "freight_truck";

static void add_thing(ShopFront& front, Grid& gallery, const Value& item) {
    constexpr float PICTURE = 100;
    Column& rows = card(gallery, 6);
    rows.across = Fit::expand();
    ApprovedArt::picture(rows, ShopArt::item_texture(item), PICTURE);
    const auto add_line = [&](const std::string& text) {
        Label& line = front.label(rows, text);
        line.align = Align::center;
    };
    add_line(format_text("%s ×%d", LivingResources::display_name(item), item["quantity"]));
    if (ShopQuickActions::is_protected(item)) add_line("留用");
}

static std::string last_time(const Value& last) {
    return format_text("上次已入库%d件 · 留车%d件", last["moved"], last["remaining"]);
}

// Where everything goes is long, and only shown when he wants to know.
static void add_places(ShopFront& front, Column& page, SmoothScroll& list, Column& rows,
                       const UnloadReceipt& planned, const Value& last) {
    const std::string& before = last["message"];
    Label& places = front.label(
        rows, before.empty() ? planned.message : "上次卸货\n" + before + "\n\n本次预计\n" + planned.message);
    places.name = "UnloadPlaces";
    places.set_visible(false);
    Button& toggle = front.button(page, "查看入库去向", "UnloadDetails", [] {});
    action(toggle);
    toggle.move_to(page, list.index());
    toggle.on(toggle.pressed, [&toggle, &places, &list] {
        list.stop_motion();
        list.set_offset({});  // they stand above everything that he may have scrolled to
        places.set_visible(!places.visible());
        toggle.set_caption(places.visible() ? "收起入库去向" : "查看入库去向");
    });
}

void FreightPages::unload_truck(ShopFront& front) {
    unload_truck(front, {"收音机", [&front] { open(front); }});
}

void FreightPages::unload_truck(ShopFront& front, const PhoneMenu::WayBack& back) {
    const GameState& state = front.game.state;
    const std::vector<Value> cargo = state.contents(Vehicles::cargo_id(TRUCK));
    const UnloadReceipt planned = Vehicles::unload_preview(state, TRUCK);
    const Value& report = state.side_values["vehicle_unload_report"];
    const Value last = report["vehicle"] == TRUCK ? report : Value();
    Int units = 0;
    for (const Value& item : cargo) units += item["quantity"].whole();

    Column& page = PhoneMenu::full_page(front, Vehicles::name_of(state, TRUCK) + " · 卸货回家", back);
    front.label(page, format_text("货箱物资 %d件", units), 24, "TruckCargo").style->color = GOLD;
    std::string status = format_text("预计入库%d件", planned.moved);
    if (planned.no_space > 0) status += " · 家中空间不足";
    if (planned.is_protected > 0) status += format_text(" · 留用%d件", planned.is_protected);
    front.label(page, status, 20, "UnloadPreview");
    front.label(page, "自动收进分类箱、储物箱或地面，放不下的留车。", 16).style->color = MUTED;
    if (!last.is_nothing()) front.label(page, last_time(last), 18, "LastUnloading");

    auto& list = page.add<SmoothScroll>("TruckCargoScroll");
    list.down = Fit::expand();
    Column& rows = list.add<Column>(8.f);
    add_places(front, page, list, rows, planned, last);
    auto& gallery = rows.add<Grid>(3, Size{6, 6}, "TruckCargoGallery");
    for (const Value& item : cargo) add_thing(front, gallery, item);
    if (cargo.empty()) front.label(rows, "货箱已卸空。", 22);

    front
        .answer(
            "全部存回家", "UnloadTruck",
            [&front, back] {
                PhoneMenu::commit(front, "vehicle_unload", Vehicles::equip_preview(front.game.state, TRUCK),
                                  [&front, back] { unload_truck(front, back); });
            },
            true)
        .set_enabled(front.can_act() && planned.moved > 0, "现在没有可以入库的物资。");
    front.answer("返回", "UnloadBack", back.go);
}
