// The page of a factory with machines: what it needs, what it costs, how much it makes.
#include <algorithm>

#include "base/text.h"
#include "engine/number_field.h"
#include "rules/industry/park_actions.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/industry/factory_plan.h"
#include "screens/industry/scrap_station_pages.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_notices.h"

using namespace ShopMenuStyle;

static constexpr Color SHORTAGE = 0xf08a70;
static constexpr Int MACHINE_ROWS = 2;  // for more of them the page has no room

static std::string amount_of(const FactoryInfo& factory, Int batches) {
    return format_text("%d%s", factory.units(batches), factory.kind.unit);
}

static std::string ingredients(const FactoryKind& kind) {
    std::string text;
    for (const auto& [input, amount] : kind.inputs.dict())
        text += (text.empty() ? "" : "＋") +
                (input == "meat"
                     ? format_text("肉料 %dg", amount)
                     : format_text("%s ×%d", ItemCatalog::name_of(std::string(input.text())), amount));
    if (!text.empty()) return text;
    return kind.source.empty() ? "无需额外材料" : kind.source;
}

static std::string recipe(const FactoryKind& kind) {
    return kind.output == 1 ? format_text("每%s需%s", kind.unit, ingredients(kind))
                            : format_text("每批产%d%s，需%s", kind.output, kind.unit, ingredients(kind));
}

// What tonight looks like

namespace {

class MachinePlan : public FactoryPlan {
public:
    using FactoryPlan::FactoryPlan;

protected:
    std::string target_caption(const FactoryInfo& factory) const override {
        return factory.kind.output == 1
                   ? "每日产量 " + amount_of(factory, factory.target)
                   : format_text("日产%s（%d批）", amount_of(factory, factory.target), factory.target);
    }
    std::string switch_caption(const FactoryInfo& factory) const override {
        return factory.running ? "停产" : "开工";
    }
    void target_pressed() override;
    std::string target_hint() const override { return "点击直接输入产量"; }
    void list(const FactoryInfo& factory, const ProductionPreview& plan) override;

private:
    void _add_machines(Control& group, const FactoryInfo& factory);
    void _show_output(const FactoryInfo& factory, const ProductionPreview& plan);
    void _show_needs(const FactoryInfo& factory, const ProductionPreview& plan);
    void _show_costs(const FactoryInfo& factory, const ProductionPreview& plan);
};

// He says how much, where many steps would be needed.
void MachinePlan::target_pressed() {
    const FactoryInfo now = factory();
    auto& dialog = add<ExplorationConfirmation>("TargetDialog");
    dialog.title = "设置产量";
    dialog.dialog_text =
        format_text("每日生产批数：0～%d。每批产%d%s。", now.capacity, now.kind.output, now.kind.unit);
    auto& count = dialog.content().add<NumberField>(0, now.capacity, "TargetCount");
    count.set_value(now.target);
    count.set_least_size({0, 48});
    on(dialog.canceled, [&dialog] { dialog.free_later(); });
    on(dialog.confirmed, [this, &dialog, &count] {
        dialog.free_later();
        set_target(count.value());
    });
    dialog.popup_centered();
}

void MachinePlan::_add_machines(Control& group, const FactoryInfo& factory) {
    const Int in_a_row = std::max<Int>(4, (factory.equipment + MACHINE_ROWS - 1) / MACHINE_ROWS);
    const Picture product = ShopArt::item_texture(Dict{{"kind", factory.kind.product}, {"state", Dict()}});
    auto& machines = group.add<Grid>(static_cast<int>(in_a_row), Size{6, 4}, "Machines");
    for (Int number = 1; number <= factory.equipment; ++number) {
        const bool works = number <= factory.staffing.machines;
        auto& tile = machines.add<Panel>(works ? Box::flat(0x3b5544, 0x9ca47a, 1, 3)
                                               : Box::flat(0x2e342e, 0x5d6456, 1, 3));
        tile.tooltip = format_text("设备%d · 单台日产%s", number, amount_of(factory, factory.kind.capacity));
        tile.across = Fit::expand();
        tile.set_opacity(works ? 1 : 0.55f);
        auto& row = tile.add<Center>().add<Row>(6.f);
        row.add<PictureView>(product, Size{28, 28});
        row.add<Label>(format_text("%d", number)).down = Fit::center();
    }
    for (Int free = factory.equipment; free < in_a_row; ++free)
        machines.add<Control>().across = Fit::expand();
}

void MachinePlan::_show_output(const FactoryInfo& factory, const ProductionPreview& plan) {
    const std::string last = factory.last_day > 0
                                 ? format_text("上次结算：第%d天，生产%s。", factory.last_day,
                                               amount_of(factory, factory.last_count))
                                 : "";
    Column& output = group("产出", last, "今晚 " + amount_of(factory, plan.count));
    _add_machines(output, factory);
    say_status(output, format_text("%s · 计划用%d台 · 工人%d名",
                                   factory.running ? "运行中" : "已暂停 · 免工资，维护照收",
                                   factory.staffing.machines, factory.staffing.workers));
    say(output, plan.error, factory.running ? SHORTAGE : MUTED);
}

// Who else in the park makes what it needs.
static std::string suppliers_of(const GameState& state, const FactoryKind& factory) {
    std::string suppliers;
    for (const FactoryKind& kind : IndustrialPark::kinds()) {
        const bool supplies = std::ranges::any_of(factory.inputs.dict(), [&](const auto& line) {
            return IndustrialPark::makes(kind, std::string(line.key.text()));
        });
        if (!supplies) continue;
        const bool is_built = IndustrialPark::factory_info(state, kind.id).owned;
        suppliers += (suppliers.empty() ? "" : "、") + kind.name + (is_built ? "" : "（未建）");
    }
    return suppliers;
}

void MachinePlan::_show_needs(const FactoryInfo& factory, const ProductionPreview& plan) {
    if (factory.kind.inputs.empty()) return void(group("需要", "无需外部原料", ""));
    Column& needs = group("需要", recipe(factory.kind), factory.running ? "可用 / 所需" : "可用 / 恢复需");
    for (const auto& [input, a_batch] : factory.kind.inputs.dict()) {
        const bool is_meat = input == "meat", is_water = input == "water";
        const std::string kind = is_meat ? "meat_medium" : std::string(input.text());
        const Int need = a_batch.whole() * factory.target,
                  there = plan.inputs_before_production[input].whole();
        auto& row = needs.add<Row>(8.f, "Need_" + std::string(input.text()));
        row.add<PictureView>(ShopArt::texture(kind), Size{24, 24});
        auto& name = row.add<Label>(is_meat    ? "肉料"
                                    : is_water ? "食用水（1L整瓶）"
                                               : ItemCatalog::name_of(kind));
        name.fill_row();
        auto& amount = row.add<Label>(format_text("%d / %d%s", there, need,
                                                  is_meat    ? "g"
                                                  : is_water ? "瓶"
                                                             : "份"));
        for (Label* label : {&name, &amount}) label->down = Fit::center();
        if (there < need) amount.style->color = SHORTAGE;
    }
    if (!(plan.inputs_before_production == plan.inputs_available))
        say(needs, "可用量已计入今晚上游生产与其他工厂消耗。", MUTED);
    say(needs, "原料放共享厂库；店内原料先交换，次日到厂。", MUTED);
    const std::string suppliers = suppliers_of(park.front.game.state, factory.kind);
    if (!suppliers.empty()) say(needs, format_text("供料：%s → %s", suppliers, factory.kind.name), MUTED);
}

// What the park owes isn't this factory's alone: the others' pages would promise it again.
void MachinePlan::_show_costs(const FactoryInfo& factory, const ProductionPreview& plan) {
    Column& costs = group("花费", format_text("预计工资%d · 设备维护%d", plan.wage(), factory.maintenance),
                          format_text("今晚 %d", plan.wage() + factory.maintenance));
    const Int debt = IndustrialPark::debt(park.front.game.state);
    if (debt > 0) say(costs, format_text("全园旧欠%d今晚另扣，各厂合计只扣一次。", debt), SHORTAGE);
}

void MachinePlan::list(const FactoryInfo& factory, const ProductionPreview& plan) {
    _show_output(factory, plan);
    _show_needs(factory, plan);
    _show_costs(factory, plan);
}

}  // namespace

// The pages

static void show_machines(IndustrialParkUi& park, Column& page, const FactoryInfo& factory) {
    ShopFront& front = park.front;
    const std::string& id = factory.kind.id;
    auto& buttons = park.introduce(page, factory,
                                   {"日产上限 " + amount_of(factory, factory.capacity),
                                    format_text("设备 %d台", factory.equipment)})
                        .add<Row>(6.f);
    buttons.down = Fit::center();
    auto& help = front.button(buttons, "？", "FactoryHelp", [&park, id] { park.factory_help(id); });
    action(help);
    help.set_least_size({44, 44});
    if (!factory.owned) return;
    auto& more =
        front.button(buttons, "＋设备", "MoreEquipment", [&park, id] { park.equipment_confirmation(id); });
    action(more);
    more.set_least_size({84, 44});
    more.set_enabled(factory.equipment < IndustrialPark::MAX_EQUIPMENT, "设备已达上限。");
}

static void offer(IndustrialParkUi& park, Column& page, const FactoryKind& kind) {
    ShopFront& front = park.front;
    front.label(page, kind.hint);
    if (!kind.inputs.empty())
        front.label(page, "生产从共享厂库取料；店内原料先发货，次日到厂。").style->color = MUTED;
    action(front.button(page, format_text("支付%d，建设%s", kind.price, kind.name), "BuildFactory",
                        [&park, id = kind.id] {
                            if (park.run("build", Dict{{"id", id}})) park.manage(id);
                        }),
           true);
}

void IndustrialParkUi::manage(const std::string& id) {
    const FactoryInfo factory = IndustrialPark::factory_info(front.game.state, id);
    if (!factory.kind.exists()) return home();
    _group = factory.kind.group;
    if (factory.kind.is_scrap_station()) return ScrapStationPages::manage(*this);
    Column& page = this->page(factory.kind.name + " · 生产管理", {"工厂管理", [this] { home(); }});
    show_machines(*this, page, factory);
    if (factory.owned) return page.add<MachinePlan>(*this, id).begin("厂库");
    front.label(page, factory.kind.inputs.empty() ? "无需外部原料" : recipe(factory.kind));
    offer(*this, page, factory.kind);
}

void IndustrialParkUi::factory_help(const std::string& id) {
    const FactoryInfo factory = IndustrialPark::factory_info(front.game.state, id);
    const FactoryKind& kind = factory.kind;
    const auto back = [this, id] { manage(id); };
    Column& page = this->page(kind.name + " · 说明", {"生产", back});
    const std::string lines[] = {
        format_text("每台每天最多%s，1名工人最多照看%d台。", amount_of(factory, kind.capacity),
                    IndustrialPark::MACHINES_PER_WORKER),
        format_text("工资：底薪%d/人/天＋计件%d/批。", factory.employee_wage, kind.wage) +
            (factory.employee_wage < IndustrialPark::EMPLOYEE_BASE_WAGE ? "（已含老板优惠）" : ""),
        format_text("维护：每台%d/天。停产免工资，维护照收。", kind.maintenance),
        (kind.inputs.empty() ? ingredients(kind) : recipe(kind)) + "。",
        "可开启「成品自动送店」：成品优先供同晚下游生产，剩余次日送到小卖部，不占厂库。",
        "店里放不下时，物资继续留在待收包裹。关闭后新成品恢复先入厂库；已有库存和在途包裹不变。"};
    for (const std::string& line : lines) front.label(page, line, 17);
    answers({{"返回生产", "BackToFactory", back}});
}

void IndustrialParkUi::equipment_confirmation(const std::string& id) {
    const FactoryInfo factory = IndustrialPark::factory_info(front.game.state, id);
    const Dict quote = IndustrialPark::equipment_preview(front.game.state, id);
    const auto back = [this, id] { manage(id); };
    Column& page = this->page("添置设备", {"生产", back});
    picture(page, id, {220, 156}).across = Fit::center();
    front.label(page, factory.kind.name + " · 再买1台设备", 20).style->color = GOLD;
    front.label(page, format_text("支付%d · 日产上限增加%d%s", quote["total"],
                                  quote["added_capacity"].whole(), factory.kind.unit));
    const char* const workers = quote["added_employees"].whole() > 0 ? "满产需多1名工人" : "可共用现有工人";
    front.label(page, format_text("%s；每天多收%d维护。", workers, factory.kind.maintenance));
    front.label(page, "满产计划自动提高，已调低的产量不变。").style->color = MUTED;
    const std::string error = quote["error"];
    if (!error.empty()) front.label(page, error, 16, "EquipmentError").style->color = WARNING;
    const auto buy = [this, id, quote] {
        if (!run("equipment", quote)) {
            equipment_confirmation(id);
            return front.notices.raise_toast();
        }
        manage(id);
        front.toast("设备已添置");
    };
    answers({{"返回", "BackToFactory", back},
             {format_text("支付%d · 购买", quote["total"]), "BuyEquipment", buy, true}})
        .back()
        ->set_enabled(error.empty(), error);
}
