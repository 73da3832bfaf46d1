/*
 * Fills two popups of the opening menu. The credits are built from a list of lines, each of which
 * says what it is: a rule, a picture or, for anything else, text. The group popup shows a number
 * and copies it at a press.
 */
#include "screens/menu/credits_page.h"

#include "engine/clipboard.h"
#include "engine/label.h"
#include "engine/rule.h"
#include "rules/menu/player_feedback_credits.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/kit/menu_popup.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/menu/opening_menu.h"

namespace CreditsPage {

static constexpr float HEADING = 20;  // and what is larger

static Label& add_line(MenuPopup& popup, const std::string& text, float size, const std::string& name = "") {
    Label& line = popup.add_text(text, size, name);
    line.align = Align::center;
    return line;
}

void open(OpeningMenu& menu) {
    MenuPopup& popup = menu.open_popup("制作名单");
    popup.scroll().scroll_speed_limit = 1200;
    popup.scroll().scroll_damping = 9;
    for (const CreditsLine& line : PlayerFeedbackCredits::lines()) {
        // One number serves two ends: the size of a picture or that of the letters. Text of 20 and
        // more is also set in gold, as a heading.
        const auto size = static_cast<float>(line.size);
        if (line.what == "rule")
            popup.body().add<Rule>();
        else if (line.what == "picture")
            ApprovedArt::picture(popup.body(), ShopArt::texture(line.text), size);
        else
            add_line(popup, line.text, size, line.name).style->color =
                size >= HEADING ? ShopMenuStyle::GOLD : ShopMenuStyle::PAPER;
    }
    auto& hint = popup.footer().add<Label>("上下滑动查看完整名单", Font{14});
    hint.align = Align::center;
    wood_button(popup.footer(), "回到小店", "CreditsBackHome", [&menu] { menu.close_popup(); }, true);
    // Asked only after all lines are in, as the distance left to scroll depends on them. A list
    // that fits needs no hint.
    hint.set_visible(popup.scroll().farthest().y > 0);
}

void open_group(OpeningMenu& menu) {
    MenuPopup& popup = menu.open_popup("玩家QQ群");
    const std::string& number = Publisher::value("group");
    add_line(popup, number, 30, "MenuQQGroupNumber");
    add_line(popup, "欢迎加入玩家群，\n交流玩法、反馈问题和提出建议。", 16);
    Label& status = add_line(popup, "", 14, "QQGroupCopyStatus");
    // Holds the label and the number by reference, so both must last as long as the button can be
    // pressed.
    auto copy = [&status, &number] {
        Clipboard::set_text(number);
        status.set_text("群号已复制，可前往QQ搜索加入。");
    };
    wood_button(popup.footer(), "复制群号", "CopyQQGroup", copy, true);
}

}  // namespace CreditsPage
