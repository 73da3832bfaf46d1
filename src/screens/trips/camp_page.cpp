#include "screens/trips/camp_page.h"

#include "screens/trips/freight_cards.h"

void CampPage::go_home() { FreightCards::go_home(panel); }
