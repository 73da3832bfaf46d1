#include "screens/shop/shop_status_plate.h"

ShopStatusPlate::ShopStatusPlate(std::string name, bool money)
    : Control(std::move(name)), _picture(Pictures::get(money ? "shop/plate_cash" : "shop/plate_date")) {}

void ShopStatusPlate::draw(Canvas& canvas) { canvas.picture(_picture, {{}, size()}); }
