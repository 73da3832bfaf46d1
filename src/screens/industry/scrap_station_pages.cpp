/*
 * Builds the two pages of the scrap station. manage takes one copy of the station's state and
 * shows either the offer to set it up or, once it is owned, a WorkerPlan with worker cards, output
 * and wages. The plan's numbers come from that state and from the production preview. The
 * management and explanation pages lead to each other through callbacks that hold the park by
 * reference, so the park must outlive them.
 */
#include "screens/industry/scrap_station_pages.h"

#include "base/text.h"
#include "rules/industry/scrap_station.h"
#include "screens/day/main.h"
#include "screens/industry/factory_plan.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static const std::string STATION = "scrap_station";

namespace {

// Fills the hooks of FactoryPlan for a place without machines: the target is the number of workers
// hired, and running means that they are sent out.
class WorkerPlan : public FactoryPlan {
public:
    explicit WorkerPlan(IndustrialParkUi& park) : FactoryPlan(park, STATION) {}

protected:
    std::string target_caption(const FactoryInfo& station) const override {
        return format_text("雇佣人数 %d / %d", station.target, ScrapStation::MAX_WORKERS);
    }
    std::string switch_caption(const FactoryInfo& station) const override {
        return station.running ? "暂停出工" : "恢复出工";
    }
    // With nobody hired there is nobody to pause or send out.
    bool can_switch(const FactoryInfo& station) const override { return station.target > 0; }
    void target_pressed() override { ScrapStationPages::help(park); }
    void list(const FactoryInfo& station, const ProductionPreview& plan) override;

private:
    void _add_workers(Control& group, const FactoryInfo& station, Int paid);
};

// paid is the count from the preview and can be lower than the number hired. With 2 hired and 1
// paid, card 1 reads 出工, card 2 待命, and those after it 未雇佣.
void WorkerPlan::_add_workers(Control& group, const FactoryInfo& station, Int paid) {
    auto& row = group.add<Row>(8.f, "Workers");
    for (Int number = 1; number <= ScrapStation::MAX_WORKERS; ++number) {
        const bool is_hired = number <= station.target, goes_out = number <= paid;
        Column& worker = card(row);
        // The second text is made a std::string so that both entries of the braced list have one
        // type, which the loop needs to deduce it.
        for (const std::string& text : {format_text("工人%d", number), std::string(!is_hired  ? "未雇佣"
                                                                                   : goes_out ? "出工"
                                                                                              : "待命")}) {
            Label& line = park.front.label(worker, text);
            line.align = Align::center;
            line.style->color = !is_hired ? MUTED : goes_out ? GOLD : PAPER;
        }
    }
}

void WorkerPlan::list(const FactoryInfo& station, const ProductionPreview& plan) {
    // Before a first day is recorded the caption stays empty, instead of reporting a round with no
    // workers.
    const std::string last =
        station.last_day > 0
            ? format_text("上次：出工%d人，回收%d件。", station.last_count, station.units(station.last_count))
            : "";
    Column& output = group("产出", last, format_text("今晚回收 %d件", station.units(plan.count)));
    _add_workers(output, station, plan.count);
    say_status(output, station.running ? "已安排出工" : "未出工 · 无费用");
    // A preview error is a warning only while the station runs. When it is paused, the ordinary
    // hint stands here even if the preview carries an error.
    const bool falls_short = station.running && !plan.error.empty();
    say(output, falls_short ? plan.error : "以基础材料为主，偶尔找到电路板或盲盒。",
        falls_short ? WARNING : MUTED);

    Column& costs = group("花费", "", format_text("今晚 %d", plan.wage()));
    // The discount is mentioned only when the wage really lies below the base wage.
    const bool is_cheaper = station.employee_wage < IndustrialPark::EMPLOYEE_BASE_WAGE;
    say(costs,
        format_text("工资%d / 人 / 天%s · 无其他费用", station.employee_wage,
                    is_cheaper ? "（已含职业优惠）" : ""),
        MUTED);
}

}  // namespace

void ScrapStationPages::manage(IndustrialParkUi& park) {
    ShopFront& front = park.front;
    const FactoryInfo station = IndustrialPark::factory_info(front.game.state, STATION);
    Column& page = park.page("废品站 · 回收管理", {"工厂管理", [&park] { park.home(); }});
    Row& row = park.introduce(page, station, {"只付工资 · 最多3人"});
    auto& explain = front.button(row, "回收说明", "FactoryHelp", [&park] { help(park); });
    action(explain);
    explain.down = Fit::center();
    // The rest of the page is the offer to set the station up, which an owner must not get again.
    if (station.owned) return page.add<WorkerPlan>(park).begin("共享厂库");

    front.label(page, "每人每天回收12件随机物资，成品进入共享厂库。");
    front.label(page, "无建设费、原料费和维护费，安排出工后才计工资。");
    action(front.button(page, "设立废品站", "BuildFactory",
                        [&park] {
                            // Only a successful build opens the page anew; it then reads the state
                            // again and takes the owned branch. After a failure this page stays.
                            if (park.run("build", Dict{{"id", STATION}})) manage(park);
                        }),
           true);
}

void ScrapStationPages::help(IndustrialParkUi& park) {
    // Shared by the link at the top and the answer at the bottom, so that both lead to the same
    // place.
    const auto back = [&park] { manage(park); };
    Column& page = park.page("废品站 · 回收说明", {"生产", back});
    // Each entry becomes a label of its own. The last two literals have no comma between them and
    // join into one entry.
    for (const char* line :
         {"每人每天随机回收12件，最多3人。", "只付工人工资，停工不收费；现金不足时按实际出工人数结算。",
          "常见：废金属、零件、木料、布料、铜线。\n少量：橡胶、螺丝、电池、胶带。\n偶尔：电路板、回收盲盒。",
          "盲盒与大地图的店旁搜集共用物品概率。", "不回收武器、图纸、设备、动物和高级加工材料。",
          "可开启「成品自动送店」，回收物资次日直接到店；关闭时先放厂库。"
          "店满留包裹，包裹也满时不扣对应工资。"})
        park.front.label(page, line, 17);
    park.answers({{"返回回收管理", "BackToFactory", back}});
}
