// The player looks through his shops: all of them, one of them, and what closing it for good would bring.
// What is shown is read from the disk anew at every step.
#pragma once

class OpeningMenu;

namespace ShopArchivePages {

void open(OpeningMenu& menu);

}  // namespace ShopArchivePages
