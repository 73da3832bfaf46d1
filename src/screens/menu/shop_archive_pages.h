// The player looks through his shops: all of them, one of them, and what closing it for good would bring.
// What is shown is read from the disk anew at every step.
#pragma once

#include <string>

class OpeningMenu;

namespace ShopArchivePages {

void open(OpeningMenu& menu);
// When the record of closed shops can't be read, none is shown. This asks whether to begin it anew.
void offer_new_ledger(OpeningMenu& menu, const std::string& error = "");

}  // namespace ShopArchivePages
