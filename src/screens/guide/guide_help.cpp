#include "screens/guide/guide_help.h"

#include "rules/guide/first_use_lessons.h"
#include "rules/guide/new_player_course.h"
#include "rules/guide/tutorial_progress.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/guide/contextual_guide.h"
#include "screens/guide/guide_record.h"
#include "screens/guide/new_player_guide.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"

static void lead_to_step(ShopFront& front) {
    if (!front.guidance.problem().empty()) return front.toast("引导保存未成功，请腾出存储空间后重试。");
    if (!front.guide.active()) return;
    front.close_popup();
    front.guide.navigate();
}

static void add_course(ShopFront& front, Column& page) {
    const Value record = front.guidance.now();
    const bool can_act = front.game.can_act();
    auto add = [&](const char* caption, const char* name, std::function<void()> action) {
        ShopMenuStyle::add_action(page, caption, name, std::move(action)).set_enabled(can_act);
    };
    if (NewPlayerCourse::step_of(record) == "done") {
        add("重新学习开店", "RestartGuide", [&front] {
            front.guide.restart();
            lead_to_step(front);
        });
    } else {
        front.label(page, "当前：" + NewPlayerCourse::title_of(record), 16, "GuideNow");
        add("回到当前步骤", "ResumeGuide", [&front] {
            front.guide.resume();
            lead_to_step(front);
        });
        if (front.guide.active())
            add("暂时收起引导", "FoldGuide", [&front] {
                front.guide.finish();
                if (!front.guide.active()) front.close_popup();
            });
    }
    if (TutorialProgress::owner(front.game.state) != 0)
        add("学习照料动物", "LearnAnimalCare", [&front] {
            front.guide.restart_animals();
            lead_to_step(front);
        });
}

static const char* state_of(const Value& lesson) {
    if (lesson["status"] == "done") return "重新看";
    return lesson.is_nothing() ? "查看" : "继续";
}

void GuideHelp::open(ShopFront& front) {
    Column& page = PhoneMenu::page(front, "引导帮助");
    const auto heading = [&](const char* text) {
        front.label(page, text, 18).style->color = ShopMenuStyle::GOLD;
    };
    heading("开店、买卖与休息");
    front.label(page, "遇到窗口关闭或步骤中断，可以回到当前步骤。收起教程后也能继续经营。");
    add_course(front, page);
    ShopMenuStyle::add_action(page, "店铺操作说明", "OpenHelpSheet", [&front] { front.help_sheet.open(); });
    heading("其他玩法 · 首次使用时再教");
    auto& lessons = page.add<Grid>(2, Size{8, 8}, "Lessons");
    for (const Lesson& lesson : FirstUseLessons::all()) {
        const char* state = state_of(FirstUseLessons::entry(front.guidance.now(), lesson.id));
        ShopMenuStyle::add_action(lessons, lesson.title + " · " + state, "Lesson_" + lesson.id,
                                  [&front, id = lesson.id] { front.lessons.open_lesson(id); })
            .set_enabled(front.game.can_act());
    }
}
