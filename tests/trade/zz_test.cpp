#include <gtest/gtest.h>
#include "base/outside.h"
#include "rules/items/proficiency.h"
#include "rules/items/item_catalog.h"
#define private public
#include "shopkeeper.h"
#include "rules/livestock/farming.h"
#include "base/text.h"
TEST(ZZ, field) {
    Outside::drive(7);
    Shopkeeper player("farmer");
    for (int d=0; d<30; ++d) { player.play_day();
        auto& s = player._state(); Int soil=s.first_of("soil");
        printf("%d crops %zu water %d fert %d units %d xp %d veg %d seed %d free rows? status %s\n",(int)s.day,player._shop->farming.crops(soil).size(),(int)s.item(soil)["state"]["water"].whole(),(int)s.item(soil)["state"]["fertility"].whole(),(int)s.inventories["shop"]["harvest_units"].whole(),(int)Proficiency::xp(s,"farming"),(int)s.units_of("veg"),(int)s.units_of("seed"),player._shop->farming.growth_status(soil).c_str());
        for (auto& l : s.contents("shop")) if (l["kind"]=="raw_water"||l["kind"]=="water_2l") printf(" %s %d;",l["kind"].text().c_str(),(int)l["state"].get("liquid_ml",-1)); printf("\n");
    }
    Outside::stop_driving();
    printf("veg price %d\n",(int)ItemCatalog::get_definition("veg").price);
}
