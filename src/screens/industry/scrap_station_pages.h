// The scrap station has no machines: the player sends out workers, and they bring what they find.
#pragma once

class IndustrialParkUi;

namespace ScrapStationPages {

void manage(IndustrialParkUi& park);
void help(IndustrialParkUi& park);

}  // namespace ScrapStationPages
