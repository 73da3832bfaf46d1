#include <gtest/gtest.h>
#include <sstream>

#include "base/content.h"
#include "base/text.h"
#include "rules/combat/enemies.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/crops.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trips/merchants.h"
#include "screens/art/approved_art.h"
#include "screens/art/approved_art_manifest.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/exploration_scenery.h"

namespace {

Value item(const std::string& kind, Value state = Dict(), Int uid = 1) {
    return Dict{{"kind", kind}, {"uid", uid}, {"state", std::move(state)}};
}

TEST(ShopArt, a_thing_looks_as_it_is_now) {
    const Value brewing = Dict{{"brew_batch", Dict{{"ready", 7}}}};
    const Value young_cock = Dict{{"growth", 2}, {"sex", "male"}},
                cock = Dict{{"growth", 3}, {"sex", "male"}};
    const struct {
        Value item;
        std::string key;
        Int day = 0;
    } CASES[] = {
        {item("crate"), "crate"},
        {item("crate", Dict{{"facility_level", 2}}), "crate_lv2"},
        {item("water_pit", Dict{{"facility_level", 5}}), "water_pit_lv3"},
        {item("showcase", Dict{{"facility_level", 2}}), "showcase"},
        {item("brewery", brewing), "brewery_active", 6},
        {item("brewery", brewing), "brewery_ready", 7},
        {item("brewery", brewing), "brewery_active"},
        {item("incubator"), "incubator"},
        {item("incubator", Dict{{"incubation", Dict{{"ready", 7}}}}), "incubator_active", 6},
        {item("incubator", Dict{{"incubation", Dict{{"ready", 7}}}}), "incubator_ready", 7},
        {item("egg", Dict{{"fertilized", true}}), "egg_fertile"},
        {item("egg", Dict{{"fertilized", false}}), "egg"},
        {item("water", Dict{{"liquid_ml", 0}}), "empty_bottle"},
        {item("raw_water", Dict{{"liquid_ml", 1}}), "raw_water"},
        {item("water"), "water"},
        {item("water_500ml", Dict{{"liquid_ml", 0}}), "water_500ml_empty"},
        {item("water_5l", Dict{{"liquid_ml", 1}, {"dirty", true}}), "water_5l_dirty"},
        {item("water_2l"), "water_2l"},
        {item("water_bucket"), "water_bucket"},
        {item("water_bucket", Dict{{"water", 2}}), "water_bucket_clean"},
        {item("fishing_rod_salvage"), "fishing/rod-full-3"},
        {item("fishing_rod_broken"), "fishing/rod-full-0"},
        {item("fishing_rod_salvage", StoryItemRules::properties()), "fishing/rod-guitao"},
        {item("meat_large"), "meat_large"},
        {item("meat_large", Dict{{"fish_species_id", "carp"}}), "fishing/fish_meat_large"},
        {item("fresh_fish", Dict{{"species_id", "koi"}}), "fishing/koi"},
        {item("fresh_fish"), "fishing/crucian"},
        {item("chicken", young_cock, 4), "animals/chicken_young_05"},
        {item("chicken", cock, 4), "animals/rooster_adult_05"},
        {item("rat", Dict(), 12), "animals/rat_adult_01"},
        {item("rat", Dict{{"growth", 1}, {"life_age", 21}}, 17), "animals/rat_elder_06"},
        {item("rat", Dict{{"dead", true}}), "animals/rat_dead"},
        {item("chicken", Dict{{"growth", 2}, {"dead", true}}), "animals/chicken_young_dead"},
        {item("crop"), "crops/leaf_sprout"},
        {item("crop", Dict{{"species", "apple"}, {"harvests", 1}}), "crops/apple_harvested"},
        {item("crop", Dict{{"progress", 1}, {"harvests", 1}}), "crops/leaf_growing"},
        {item("crop", Dict{{"progress", 2}, {"required", 2}}), "crops/leaf_ripe"},
    };
    for (const auto& [thing, key, day] : CASES) {
        EXPECT_EQ(ShopArt::item_kind(thing, day), key);
        EXPECT_FALSE(ShopArt::item_texture(thing, day).empty()) << key;
    }
}

TEST(ShopArt, finds_a_picture_by_its_key_a_kind_or_a_name) {
    const struct {
        std::string asked, shown;
    } CASES[] = {
        {"knife", "inventory/knife"},
        {"items/knife", "inventory/knife"},
        {"crowbar", "items/crowbar"},
        {"bell", "shop/bell"},
        {"feeder", "devices/feeder"},
        {"animals/rat_adult_03", "animals/rat_adult_03"},
        {"fishing/rod-full-3", "items/fishing_rod_salvage"},
        {"fishing/rod-7", "items/fishing_rod_salvage"},
        {"fishing/rod-full", "items/fishing_rod_riverwatch"},
        {"fishing/rod-guitao", "fishing/rod-guitao"},
    };
    for (const auto& [asked, shown] : CASES)
        EXPECT_EQ(ShopArt::texture(asked), Pictures::get(shown)) << asked;
    for (const char* unknown : {"", "unheard_of", "fishing/unheard_of"})
        EXPECT_TRUE(ShopArt::texture(unknown).empty()) << unknown;
}

// The pixels that a thing of so many cells takes, with the lines between them.
float across(Int cells) {
    return std::array{0.f, 40.f, 85.f, 131.f, 176.f}.at(static_cast<std::size_t>(cells));
}

TEST(ShopArt, every_kind_has_a_picture_of_its_shape_at_every_level) {
    for (const ItemDefinition& kind : ItemCatalog::definitions()) {
        for (Int level : {1, 2, 3}) {
            if (level > 1 && kind.category != "facility") break;
            const Value thing = item(kind.kind, Dict{{"facility_level", level}});
            const Size size = ShopArt::texture(level == 1 ? kind.kind : ShopArt::item_kind(thing)).size();
            EXPECT_EQ(size, Size(across(kind.size.x), across(kind.size.y)))
                << kind.kind << ", level " << level << ": draw it in art/pictures, see art/README.md";
        }
    }
}

TEST(ShopArt, animals_fill_the_cells_that_they_take) {
    const struct {
        Int growth, life_age;
        bool dead;
    } PHASES[] = {{2, 2, false}, {2, 2, true}, {3, 3, false}, {3, 999, false}, {3, 3, true}};
    for (const char* kind : {"rat", "chicken"}) {
        for (const auto& [growth, life_age, dead] : PHASES) {
            const Value animal = item(kind, Dict{{"body_grid", true},
                                                 {"rat_horizontal", true},
                                                 {"growth", growth},
                                                 {"life_age", life_age},
                                                 {"dead", dead}});
            const Cell cells = ItemCatalog::item_footprint(animal);
            EXPECT_EQ(ShopArt::item_texture(animal).size(), Size(across(cells.x), across(cells.y)))
                << ShopArt::item_kind(animal);
        }
    }
}

std::vector<std::string> words(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

TEST(ApprovedArt, nothing_that_screens_ask_for_is_blank) {
    std::vector<std::string> keys;
    auto expect = [&](const std::string& group, const std::string& names) {
        for (const std::string& name : words(names)) keys.push_back(group + name);
    };
    for (const FishSpecies& fish : FishStats::catalog()) keys.push_back("fishing/" + fish.id);
    for (const FactoryKind& factory : IndustrialPark::kinds()) keys.push_back("factories/" + factory.id);
    for (const Crop& crop : Crops::all()) {
        expect("crops/" + crop.species + "_", "sprout growing ripe");
        if (crop.regrows()) expect("crops/" + crop.species + "_", "harvested");
    }
    for (const char* age : {"rat_young_", "rat_adult_", "rat_elder_", "chicken_young_", "chicken_adult_",
                            "chicken_elder_", "rooster_adult_", "rooster_elder_"})
        expect("animals/" + std::string(age), "01 02 03 04 05 06");
    expect(
        "portraits/",
        "cobbler_wei water_tian watchman_feng farmer_wu tailor_qiao courier_zhou mason_qin cook_helper_fang "
        "nurse_yu radio_jiang carpenter_lu washer_sun fisher_han teacher_lin recycler_ma herder_he guard_ren "
        "stall_bai chili_king seed_aunt clean_bro egg_god tang_ke uncle_xu sister_mei master_song "
        "doctor_shen "
        "cook_luo worker_xu scout_du patrol_cui carer_chen repair_zheng traveler_he ahe laozhou linlan "
        "merchant "
        "weekly_merchant weekly_landlord");
    expect("interiors/",
           "cage coop soil trough feeder egg_bin manure_bin water_tank fertilizer_bin workbench repair_bench "
           "processing_bench stove boiler purifier crate bag large_bag showcase fuel_bin output_tray");
    expect("openings/",
           "transport_owner factory_owner merchant cook mechanic scavenger farmer water rat_keeper "
           "chicken_keeper "
           "guard fisher hunter");
    expect("search_sites/", "food medical cold stock");
    expect("items/", "burger_recipe lucky_cat merchant_letter repair_manual");
    expect("devices/", "egg_bin manure_bin fuel_bin trough water_tank fertilizer_bin feeder");
    expect("shop/", "sign shutter lever_base lever_handle bell phone");
    expect(
        "search/",
        "misc food alcohol tool seed jewelry_case smoke material medical water weapon fuel feed display_case "
        "drawer packaging workbench safe file_cabinet");
    expect("map/", "jewelry_store tobacco_shop liquor_shop wine_cellar garden_center");
    for (const MapMerchants::Merchant& merchant : MapMerchants::all())
        keys.push_back("map/merchant_" + merchant.id);
    expect("condition/", "heart stamina");
    for (const char* size : {"", "_small"})
        for (const char* body : {"bicycle", "tricycle", "truck", "standard", "box", "heavy"})
            expect("vehicles/", std::string(body) + size);

    for (const Content::Row& point : Content::Table("search_points.tsv"))
        if (!point.is_empty("mark")) keys.push_back("search/" + point.text("mark"));

    for (const std::string& key : keys) EXPECT_FALSE(ApprovedArt::texture(key).empty()) << key;
    for (const SupplyOption& packed : OpeningSupplies::options())
        EXPECT_FALSE(ShopArt::texture(packed.icon).empty()) << packed.icon;
}

// The marks must be clear of the plaque above and the buttons below in every window; see art/README.md.
TEST(ApprovedArt, every_place_can_be_seen_and_whatever_is_searched_there_has_its_mark) {
    for (const auto& [id, walk] : ExplorationRegions::areas().dict()) {
        const std::string site = "sites/" + std::string(id.text());
        EXPECT_EQ(ApprovedArt::resource(site).size(), Size(510, 254)) << site;
        for (const Value& area : walk.list()) {
            const std::string scene = ExplorationScenery::scene_key(area);
            const bool narrow = scene == "scenes/jewelry_shop";
            const Size size = narrow ? Size(480, 960) : Size(574, 860);
            EXPECT_EQ(ApprovedArt::resource(scene).size(), size) << scene;
            Point first{1, 1}, last;
            const List points = ExplorationRegions::raw_points(area);
            for (const Value& point : points.list()) {
                const std::vector<float> mark = Pictures::numbers(scene, point["id"].text());
                ASSERT_EQ(mark.size(), 2) << scene << ": data-" << point["id"].text();
                const Point at{mark[0] / size.x, mark[1] / size.y};
                first = {std::min(first.x, at.x), std::min(first.y, at.y)};
                last = {std::max(last.x, at.x), std::max(last.y, at.y)};
            }
            EXPECT_TRUE(first.x > 0.1f && last.x < 0.9f && first.y > 0.16f && last.y < 0.82f) << scene;
            EXPECT_LT(last.x - first.x, 0.601f) << scene;
            EXPECT_LT(last.y - first.y, narrow ? 0.301f : 0.401f) << scene;
        }
    }
}

TEST(ApprovedArt, every_place_has_a_street_for_its_fights) {
    for (const Content::Row& row : Content::Table("places.tsv")) {
        const std::string street = "battle/" + row.text("street");
        EXPECT_EQ(ApprovedArt::resource(street).size(), Size(960, 680)) << row.text("place");
        EXPECT_EQ(ApprovedArt::resource(street + "_near").size(), Size(960, 64)) << row.text("place");
    }
}

TEST(ApprovedArt, every_enemy_has_its_strips) {
    const struct {
        std::string kind;
        Int id;
        std::string run, attack;
    } CASES[] = {
        {"walker", 7, "blue_run", "blue_melee"},
        {"walker", 0, "clerk_run", "clerk_melee"},
        {"runner", 1, "warehouse_run", "warehouse_melee"},
        {"brute", 1, "stout_run", "stout_melee"},
        {"spitter", 1, "spitter_run", "spitter_attack"},
        {"slime", 1, "slime_run", "slime_attack"},
        {"charger", 1, "charger_run", "charger_attack"},
        {"bomber", 1, "bomber_run", "bomber_attack"},
        {"summoner", 1, "summoner_run", "summoner_attack"},
        {"thrower", 1, "thrower_run", "thrower_attack"},
        {"stalker", 1, "stalker_run", "stalker_attack"},
    };
    for (const auto& [kind, id, run, attack] : CASES) {
        EXPECT_EQ(ApprovedArt::run_key(Dict{{"kind", kind}, {"id", id}}), run);
        for (const std::string& strip : {run, attack}) {
            const auto* animation = ApprovedArtManifest::animation(strip);
            ASSERT_TRUE(animation) << strip;
            const Size cell = ApprovedArtManifest::CELL;
            EXPECT_EQ(ApprovedArt::resource(animation->path).size(),
                      Size(cell.x * static_cast<float>(animation->frames), cell.y))
                << strip;
            EXPECT_EQ(ApprovedArt::enemy_preview(strip).size(), animation->preview.size) << strip;
        }
    }
    for (const EnemyKind& enemy : Enemies::all()) {
        const std::string strip = ApprovedArt::run_key(Dict{{"kind", enemy.kind}, {"id", 1}});
        EXPECT_FALSE(ApprovedArt::enemy_preview(strip).empty())
            << "Draw enemies/" << strip << ", and name it in content/enemy_strips.tsv.";
    }
    EXPECT_TRUE(ApprovedArt::enemy_preview("unheard_of").empty());
}

TEST(ApprovedArt, large_pictures_come_from_files_of_their_own) {
    EXPECT_EQ(ApprovedArt::resource("shop/bell"), Pictures::get("shop/bell"));
    EXPECT_FALSE(ApprovedArt::resource("page-0").empty());
    EXPECT_TRUE(ApprovedArt::resource("unheard_of").empty());
    EXPECT_TRUE(ApprovedArt::prepare("page-0"));
}

}  // namespace
