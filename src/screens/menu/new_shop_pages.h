// The way to a new shop: who opens it, and what it is packed with.
#pragma once

class OpeningMenu;

namespace NewShopPages {

void choose_job(OpeningMenu& menu);

}  // namespace NewShopPages
