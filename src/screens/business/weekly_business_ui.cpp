#include "screens/business/weekly_business_ui.h"

void WeeklyBusinessUi::open() { (void)_front; }
void WeeklyBusinessUi::maybe_visit() {}
void WeeklyBusinessUi::show_landlord(const std::string&) {}
