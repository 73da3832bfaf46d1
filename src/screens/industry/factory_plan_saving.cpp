/*
 * Carries out one of three factory changes in the background and reckons tonight's production on
 * the changed copy, so that the caller hears both together.
 */
#include "screens/industry/factory_plan_saving.h"

#include "base/text.h"
#include "rules/industry/career_transactions.h"
#include "screens/day/main.h"

std::string save_factory_plan(Main& game, const std::string& action, const Value& args,
                              std::function<void(const std::string&, const ProductionPreview&)> settled) {
    if (!game.can_act()) return "请等待当前保存完成。";
    if (!is_one_of(action, {"target", "toggle", "auto_delivery"})) return "该操作不支持后台保存。";
    // Shared by both closures, since it must outlive this call: change fills it, and tell reads it
    // once the save is settled. After a refusal it is not used, and an empty preview goes out.
    const auto tonight = std::make_shared<ProductionPreview>();
    const auto change = [tonight, id = args["id"].text(),
                         apply = CareerTransactions::operation("industry", action, args)](DayCycle& copy) {
        std::string refusal = apply(copy);
        if (refusal.empty()) *tonight = IndustrialPark::production_preview(copy.state, id);
        return refusal;
    };
    const auto tell = [tonight, settled](const std::string& refusal) {
        settled(refusal, refusal.empty() ? *tonight : ProductionPreview());
    };
    return game.background.start(change, tell) ? "" : "无法启动保存，请重试。";
}
