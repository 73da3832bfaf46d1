#include "screens/livestock/incubator_panel.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/incubation.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;
using ShopQuickActionsView::button;
using ShopQuickActionsView::forbid;
using ShopQuickActionsView::run;

static constexpr Size PICTURE{84, 84};
static constexpr float EGG_WIDTH = 28;

static void open_with(ShopFront& front, Int incubator, Int egg);

// Does it with what the player has seen, and shows what came of it.
static std::function<void()> does(ShopFront& front, const char* action, const Dict& quote) {
    return [&front, action, quote] {
        if (run(front, action, quote)) IncubatorPanel::open(front, quote["uid"].whole());
    };
}

static void offer_eggs(ShopFront& front, Column& page, Int incubator, Int chosen) {
    const GameState& state = front.game.state;
    const std::vector<Value> eggs = Incubation::candidates(state, incubator);
    if (eggs.empty()) {
        front.label(page,
                    "店内暂无可用受精蛋。\n成年公鸡与母鸡同舍，喂养后可产出受精蛋；第7天起也可电话订购。请先"
                    "把携带的蛋放回店内。");
        return;
    }
    front.label(page, "选择受精蛋（只使用所选这一枚）");
    for (const Value& egg : eggs) {
        const Int uid = egg["uid"].whole();
        const std::string caption = format_text("%s受精蛋 #%d · %s", uid == chosen ? "✓ " : "", uid,
                                                state.inventory_name(egg["inventory"]));
        auto& choice = button(front, page, caption, format_text("HatchEgg_%d", uid),
                              [&front, incubator, uid] { open_with(front, incubator, uid); });
        choice.set_icon(ShopArt::item_texture(egg), EGG_WIDTH);
    }
    front.label(page, "雏鸡性别、词条独立随机，孵出后揭晓。读档或更换鸡舍不会改变这枚蛋的结果。", 15);
}

static void show_idle(ShopFront& front, Column& page, Int incubator, Int egg) {
    const Dict quote = Incubation::start_preview(front.game.state, incubator, egg);
    const std::string refusal = quote["error"];
    front.label(page,
                refusal.empty() ? format_text("已选受精蛋 ×1 · 无需燃料\n第%d天可领取雏鸡。", quote["ready"])
                                : refusal,
                17, "IncubationSummary");
    offer_eggs(front, page, incubator, egg);
    forbid(button(front, front.popup.fixed_footer(), "放入并开始孵化", "StartIncubation",
                  does(front, "incubation_start", quote), Role::primary),
           refusal);
}

static void show_hatching(ShopFront& front, Column& page, const Value& batch) {
    const Int ready = batch["ready"].whole();
    front.label(page,
                format_text("正在孵化%d枚\n还需%d晚，第%d天可领取。", batch["left"],
                            ready - front.game.state.day, ready),
                17, "IncubationSummary");
    front.label(page, "无需补充燃料，正常休息即可。雏鸡的性别和词条孵出后再揭晓。");
}

static void describe_chick(ShopFront& front, Column& page, const Value& chick) {
    const TraitTable& table = ChickenTraits::data();
    const std::string names = table.names(chick["traits"], "、");
    std::vector<std::string> effects;
    for (const Value& id : chick["traits"].list()) {
        if (const AnimalTrait* trait = table.find(id)) effects.push_back(trait->name + "：" + trait->text);
    }
    front.label(page,
                format_text("%s · %s", chick["sex"] == "male" ? "公雏鸡" : "母雏鸡",
                            names.empty() ? "无词条" : names),
                17, "HatchedChick");
    if (!effects.empty()) front.label(page, joined(effects, "\n"), 15);
}

static void show_ready(ShopFront& front, Column& page, Int incubator, const Value& batch) {
    const GameState& state = front.game.state;
    front.label(
        page,
        format_text("%d只雏鸡已孵出，等待安置。\n没有空位也没关系，雏鸡会安全留在这里。", batch["left"]), 16,
        "IncubationSummary");
    const Int next = batch["total"].whole() - batch["left"].whole();
    describe_chick(front, page, Incubation::chick_for_batch(incubator, batch, next));
    bool has_coop = false;
    for (const Value& coop : state.contents("shop")) {
        if (coop["kind"] != "coop") continue;
        const Int uid = coop["uid"].whole();
        const Dict quote = Incubation::collect_preview(state, incubator, uid);
        const std::string refusal = quote["error"];
        const std::string offer = refusal.empty() ? format_text("安置%d只雏鸡", quote["count"]) : refusal;
        auto& into = button(front, page, format_text("鸡舍 #%d · %s", uid, offer),
                            format_text("HouseChick_%d", uid), does(front, "incubation_collect", quote));
        into.wrap();
        forbid(into, refusal);
        has_coop = true;
    }
    if (!has_coop)
        front.label(page, "店内还没有鸡舍。先准备鸡舍，再回来安置；等待期间不消耗饲料，也不会影响休息。");
}

static void open_with(ShopFront& front, Int incubator, Int egg) {
    const GameState& state = front.game.state;
    const Value device = state.item(incubator);
    if (device.is_nothing()) return;
    front.windows.hide_all();
    Column& page = front.open_popup(ShopQuickActionsView::CARE, "孵蛋器");
    auto& head = page.add<Row>(12.f);
    head.add<PictureView>(ShopArt::item_texture(device), PICTURE);
    auto& rules = front.label(head, "一次一枚受精蛋\n无需燃料 · 睡一晚出雏鸡");
    rules.across = Fit::expand();
    rules.down = Fit::center();
    if (const std::string inside = device["inner"]; !state.contents(inside).empty())
        button(front, page, "取回原有物品", "IncubatorContents",
               [&front, inside] { front.windows.open_container_window(inside); });

    const Value& batch = device["state"]["incubation"];
    if (batch.is_nothing())
        show_idle(front, page, incubator, egg);
    else if (state.day < batch["ready"].whole())
        show_hatching(front, page, batch);
    else
        show_ready(front, page, incubator, batch);
    front.popup.refresh = [&front, incubator, egg,
                           seen = state.items()] {  // an egg has gone, or the night has come
        if (!(front.game.state.items() == seen)) open_with(front, incubator, egg);
    };
}

void IncubatorPanel::open(ShopFront& front, Int incubator) { open_with(front, incubator, 0); }
