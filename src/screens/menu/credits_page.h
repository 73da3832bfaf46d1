// Who made the game, who helped, and where players meet.
#pragma once

class OpeningMenu;

namespace CreditsPage {

void open(OpeningMenu& menu);
void open_group(OpeningMenu& menu);  // the number of the players' group, to be copied

}  // namespace CreditsPage
