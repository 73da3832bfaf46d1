#include "screens/trade/counter_sale_tray.h"

std::string CounterSaleTray::identity() const { return ""; }
void CounterSaleTray::stage(Int, Point, const std::string&, const std::string&) {}
void CounterSaleTray::negotiate() {}
void CounterSaleTray::refresh() { (void)_front; }
