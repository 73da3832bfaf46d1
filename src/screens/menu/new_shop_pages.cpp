#include "screens/menu/new_shop_pages.h"

#include "rules/menu/new_shop.h"
#include "screens/menu/opening_menu.h"

void NewShopPages::choose_job(OpeningMenu& menu) {
    const OpenedShop opened = NewShop::open_next(menu.settlements, "merchant", Dict());
    if (opened.error.empty()) return menu.play(opened.prefix, OpeningMenu::Opened::just_now);
    menu.last_error = opened.error;
    menu.home();
}
