/*
 * Puts together the home page and draws its buttons, which are text over a stroke. The constructor
 * adds the actions first and places them afterwards, since their height depends on how many there
 * are, and then sets the error, if there is one, just above them. Which action leads depends on
 * the saved shops and the settlement ledger.
 */
#include "screens/menu/main_menu_view.h"

#include "base/text.h"
#include "engine/label.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/saved_shops.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/skins.h"
#include "screens/menu/credits_page.h"
#include "screens/menu/new_shop_pages.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/settings_page.h"
#include "screens/menu/shop_archive_pages.h"
#include "screens/shop/shop_front.h"

static constexpr Color GOLD = 0xf0cf86, PALE = 0xe4dcc6, DIM = 0x7f8a88, LINE = 0x7d9087;

TextAction::TextAction(const std::string& caption, const std::string& name, std::function<void()> action,
                       Weight weight, std::string subtitle)
    : TouchActionButton(caption, name), _weight(weight), _subtitle(std::move(subtitle)) {
    // An action may free the page this button lies on, as OpeningMenu::play does, so it runs
    // through on_later.
    on_later(pressed, std::move(action));
    cursor = Cursor::hand;
    Skins::undress(*this);
    // Picked by the value of the weight, as FONTS is in draw(), so both lists have to follow the
    // order of the enum: main 77, plain 49, small 44.
    static constexpr float HEIGHTS[] = {77, 49, 44};
    set_least_size({0, HEIGHTS[static_cast<int>(weight)]});
}

void TextAction::draw(Canvas& canvas) {
    // The main action is lit without being touched, but a disabled one is dim whatever else holds.
    const bool lit = _weight == Weight::main || is_hovered() || is_held() || has_focus();
    const Color color = !enabled() ? DIM : lit ? GOLD : PALE;
    static constexpr float FONTS[] = {27, 21, 15};
    const TextLayout title(caption(), Font{FONTS[static_cast<int>(_weight)], _weight != Weight::small});
    const TextLayout words(_subtitle, Font{14});
    // Title and subtitle are centred as one block: in a height of 77, lines of 33 and 17 begin at
    // 13.5 and 46.5.
    const float both = title.size().y + (_subtitle.empty() ? 0 : words.size().y);
    auto write = [&](const TextLayout& text, float top, Color ink) {
        const Point at{(size().x - text.size().x) / 2, top};
        canvas.text(text, at + Point{0, 2}, Color::BLACK.faded(0.75f));
        canvas.text(text, at, ink);
    };
    const float top = (size().y - both) / 2;
    write(title, top, color);
    if (!_subtitle.empty()) write(words, top + title.size().y, PALE);
    if (_weight != Weight::small) _underline(canvas, lit);
}

// A stroke that fades out at both ends.
void TextAction::_underline(Canvas& canvas, bool lit) const {
    static constexpr int PARTS = 20, FADING = 4;
    const float width = size().x * (lit ? 0.72f : 0.58f), part = width / PARTS;
    const float opacity = !enabled() ? 0.22f : lit ? 0.9f : 0.6f;
    const Color ink = lit && enabled() ? GOLD : LINE;
    // The strength climbs over the first four parts, 0.25, 0.5, 0.75, 1, and falls the same way
    // over the last four; between them it stays at 1.
    for (int at = 0; at < PARTS; ++at) {
        const float strength =
            std::min({1.f, static_cast<float>(at + 1) / FADING, static_cast<float>(PARTS - at) / FADING});
        canvas.rectangle({{(size().x - width) / 2 + part * static_cast<float>(at), size().y - 1}, {part, 1}},
                         ink.faded(opacity * strength));
    }
    if (_weight != Weight::main) return;
    for (float share : {0.16f, 0.84f}) {
        const Point middle{size().x * share, 24};
        canvas.polygon(
            {middle - Point{0, 2}, middle + Point{2, 0}, middle + Point{0, 2}, middle - Point{2, 0}},
            ink.faded(opacity));
    }
}

MainMenuView::MainMenuView(OpeningMenu& menu) : Control("MainMenuView"), _menu(menu) {
    fill();
    auto& canvas = add<Control>("HomeCanvas");
    ShopFront::place_as_canvas(canvas);
    canvas.touch = Touch::ignore;
    auto& players = canvas.add<TouchActionButton>("", "MenuQQGroup");
    players.on_later(players.pressed, [this] { CreditsPage::open_group(_menu); });
    players.place({408, 16, 56, 48});
    players.set_icon(Pictures::get("menu/players"));
    players.tooltip = "玩家QQ群";
    Skins::undress(players);

    _actions = &canvas.add<Column>(3.f, "HomeActions");
    _add_actions();
    _add_last_row();
    const float top = _place_actions();
    if (_menu.last_error.empty()) return;
    auto& error = canvas.add<Label>(_menu.last_error, Font{15}, "HomeError");
    error.wrap();
    error.align = Align::center;
    error.align_down = Align::end;
    error.style->color = ShopMenuStyle::WARNING;
    error.style->shadow = Color::BLACK;
    // 44 high and begun 48 above the actions, so 4 stay free between the two.
    error.place({48, top - 48, 384, 44});
}

void MainMenuView::_add_actions() {
    using Weight = TextAction::Weight;
    // One of three actions leads: to continue a shop, to begin a new ledger if loading the old one
    // gives an error, or to open a new shop. A shop that can go on comes first even if the ledger
    // is in trouble.
    const SavedShops::Candidate last = _menu.shops.to_continue(_menu.preferences);
    const auto all = SavedShops::saves();
    const bool goes_on = !last.save.is_nothing(),
               is_shut = !_menu.settlements.load_ledger().error.empty();  // then no shop opens
    auto choose = [this] { NewShopPages::choose_job(_menu); };
    if (goes_on) {
        _actions->add<TextAction>(
            "继续经营", "ContinueShop", [this, prefix = last.prefix] { _menu.play(prefix); }, Weight::main,
            SavedShops::standing(last.save) + " · " + OpeningProfiles::name_in(last.save));
    } else if (is_shut) {
        _actions->add<TextAction>(
            "重新打开店铺", "OpenShopsAgain", [this] { ShopArchivePages::offer_new_ledger(_menu); },
            Weight::main, "另记一份结算记录");
    } else {
        _actions->add<TextAction>("开一家新店", "NewShop", choose, Weight::main, "选择职业，开始第一天");
    }
    // saves() can come back without a list, which disables the button just as an empty list does.
    _actions->add<TextAction>("我的店铺", "MyShops", [this] { ShopArchivePages::open(_menu); })
        .set_enabled(all && !all->empty(), "开店后，可在这里查看存档。");
    // Left out when it is the main action already. With a ledger in trouble it still leads
    // somewhere, since choose_job(menu) then offers a new one.
    if (goes_on || is_shut) _actions->add<TextAction>("开一家新店", "NewShop", choose);
}

void MainMenuView::_add_last_row() {
    auto& row = _actions->add<Row>(0.f);
    auto add_small = [&](const char* caption, const char* name, std::function<void()> action) {
        row.add<TextAction>(caption, name, std::move(action), TextAction::Weight::small).across =
            Fit::expand();
    };
    add_small("设置", "MenuSettings", [this] { SettingsPage::open(_menu); });
    add_small("制作名单", "MenuCredits", [this] { CreditsPage::open(_menu); });
    add_small("退出", "MenuExit", [this] { _menu.request_exit(); });
}

// On the dark ground, and never below its end. Returns how far down they begin.
float MainMenuView::_place_actions() {
    static constexpr float LEFT = 58, WIDTH = 364, TOP = 602, LOWEST = 844;
    // Measured after all rows are in. Four rows at their least heights take 77 + 49 + 49 + 44 and
    // three gaps of 3, 228 in all, and begin at 602; above a height of 242 the block moves up so
    // that it ends at 844.
    const float height = _actions->least_height(WIDTH);
    const float top = std::min(TOP, LOWEST - height);
    _actions->place({{LEFT, top}, {WIDTH, height}});
    return top;
}
