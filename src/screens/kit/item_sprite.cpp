#include "screens/kit/item_sprite.h"

#include "base/text.h"
#include "engine/scene.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/animal_lifecycle.h"
#include "screens/art/shop_art.h"
#include "screens/kit/item_sketch.h"

static constexpr Int BEST_PELT = 3;
static constexpr float LEAST_FONT = 8;
static constexpr float ON_ONE_CELL = 13;                    // font of a name, to be told from the next one
static constexpr float WORDS_APART = 12, COUNTS_APART = 6;  // from those of the next thing

using Sign = ItemSprite::Sign;

static std::string repeated(const char* sign, Int times) {
    std::string text;
    for (Int time = 0; time < times; ++time) text += sign;
    return text;
}

// What the player has to know without asking about the thing. A kind has one of these at most.
static Sign remark_on(const Value& item, Int day) {
    const std::string& kind = item["kind"];
    const Value& state = item["state"];
    const bool is_ripe = kind == "crop" && state["progress"].number() >= state.get("required", 1);
    if (is_ripe || item["ripe"].flag())  // itself, or something in it
        return {"ripe", "成熟", {0, is_ripe ? 1.f : 2.f}, {2, -21}, Align::begin, 15, 0, 0xefd78c, 0x18271e};
    if (kind == "pickling_veg")
        return {"countdown", format_text("%d天", FoodQuality::pickling_days(item, day)), {0, 1}, {2, -22}};
    if (kind == "heirloom_pickles") return {"countdown", "腌好", {0, 1}, {2, -22}};
    if (FishFood::is_fish_meat(item)) {
        Sign name{"fish_species", FishStats::name(FishFood::meat_species(item)), {0, 0}, {2, 1}};
        if (ItemCatalog::item_footprint(item).x == 1) name.font = ON_ONE_CELL;
        return name;
    }
    Int grade = std::min(state["pelt_quality"].whole(), BEST_PELT);
    if (HuntingPelts::supports(kind) && grade > 0) {
        return {"pelt_grade",
                repeated("★", grade) + repeated("☆", BEST_PELT - grade),
                {0, 0},
                {4, 1},
                Align::begin,
                15,
                0,
                0xf1c56d};
    }
    return {};
}

ItemSprite::ItemSprite(const Value& thing, Int grid_day, Int world_day)
    : item(thing),
      place(thing["x"].whole(), thing["y"].whole()),
      cells(ItemCatalog::item_footprint(thing)),
      picture(ShopArt::item_texture(thing, world_day)) {
    if (Sign remark = remark_on(item, grid_day); !remark.text.empty()) signs.push_back(std::move(remark));
    Point end = cells * 1;
    if (std::string number = StorageRules::box_number(item); !number.empty()) {
        Sign sign{"box_number", number, {end.x / 2, 0}, {0, 3}, Align::center, 20, 0.45f, 0xf6e6b9};
        sign.plate = true;
        signs.push_back(sign);
    }
    if (Int quantity = item["quantity"].whole(); quantity > 1)
        signs.push_back({"count", std::to_string(quantity), end, {-3, -22}, Align::end});
}

static void write(Canvas& canvas, const Sign& sign, Rect area, float edge) {
    static const Box PLATE = Box::flat({0x252b22, 0.93f}, 0xa28e60, 1, 0, {4, 0});
    float around = sign.plate ? PLATE.margins.sum().x : 0;
    Font font{sign.font};
    if (sign.share_of_cell > 0)
        font.size = std::clamp(std::floor(edge * sign.share_of_cell), LEAST_FONT, sign.font);
    const float apart = sign.align == Align::begin ? WORDS_APART : COUNTS_APART;
    while (font.size > LEAST_FONT && font.width_of(sign.text) + around > area.size.x - apart) --font.size;

    TextLayout text(sign.text, font);
    Size size = text.size() + Size{around, 0};
    Point at = area.position + sign.anchor * edge + sign.offset;
    if (sign.align != Align::begin) at.x -= sign.align == Align::end ? size.x : size.x / 2;
    if (sign.plate) {
        canvas.box({at, size}, PLATE);
    } else {
        canvas.text_outline(text, at, sign.outline, sign.outline_width);
    }
    canvas.text(text, at + Point{around / 2, 0}, sign.color);
}

void ItemSprite::draw(Canvas& canvas, Rect area) const {
    const Rect above{area.position, area.size - Size{0, strip}};
    if (picture.empty()) {
        ItemSketch::draw(canvas, item, above.shrunk(2), Scene::get().time());
    } else {
        bool turned = item["rotated"].flag(), dead = AnimalLifecycle::is_dead(item);
        Size own = picture.size();
        Size shown = fitted(turned ? Size{own.y, own.x} : own, above.shrunk(3).size);
        Color color = dead ? tint.times({0.55f, 0.55f, 0.55f, 0.75f}) : tint;
        Point corner = above.center() - shown / 2;
        if (strip > 0 && cells == Cell(1, 1)) corner.x = above.left() + 3;  // beside the sign above it
        canvas.picture(picture, {corner, shown}, color, {.quarters = turned ? 1 : 0});
    }
    if (strip > 0)
        canvas.rectangle({{area.position.x, above.bottom()}, {area.size.x, strip}}, Color::BLACK.faded(0.6f));
    float edge = area.size.x / static_cast<float>(std::max(cells.x, 1));
    for (const Sign& sign : signs) write(canvas, sign, area, edge);
}
