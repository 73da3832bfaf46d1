#include "screens/trade/counter_goods_piece.h"

#include "base/text.h"
#include "engine/scene.h"
#include "screens/art/palette.h"
#include "screens/art/shop_art.h"
#include "screens/kit/dialogue_theme.h"

static constexpr float STANDS_AT = 6;  // above the lower edge
static constexpr float HOP = 6;
static constexpr double HOP_SECONDS = 0.22;

CounterGoodsPiece::CounterGoodsPiece(std::string name) : ItemDropButton("", std::move(name)) {
    style->least = Size{};
    set_visible(false);
}

// Grids show weapons at full length. Here they lie as everything else does.
static Picture laid_out(const Value& item) {
    const std::string key = ShopArt::item_kind(item);
    Picture plain = Pictures::get("items/" + key);
    return plain.empty() ? ShopArt::texture(key) : plain;
}

static float askew(Int uid) {
    static constexpr std::array TURNS{-0.06f, 0.035f, -0.025f, 0.05f, -0.04f, 0.02f};
    return TURNS[static_cast<std::size_t>(uid) % TURNS.size()];
}

void CounterGoodsPiece::present(const Value& item, Int amount) {
    const Int uid = item["uid"].whole();
    const bool is_new = !visible() || uid != _uid || amount != _units;
    _uid = uid;
    _units = amount;
    _turn = askew(uid);
    _artwork = drag_texture = laid_out(item);
    set_visible(true);
    redraw();
    if (!is_new) return;
    _motion.stop();
    _motion = tween<float>(-HOP, 0, HOP_SECONDS, Curve::back_out, [this](float lift) {
        _lift = lift;
        redraw();
    });
}

void CounterGoodsPiece::clear() {
    payload = Dict();
    set_visible(false);
}

std::unique_ptr<Control> CounterGoodsPiece::drag_picture(const Value& dragged) {
    auto picture = ItemDropButton::drag_picture(dragged);
    _one_is_away = one_by_one && _units > 1;
    if (_one_is_away) set_opacity(1);
    return picture;
}

void CounterGoodsPiece::notice(Notice notice) {
    ItemDropButton::notice(notice);
    if (notice == Notice::drag_ended && std::exchange(_one_is_away, false)) redraw();
}

bool CounterGoodsPiece::covers(Point at) const {
    return !(one_by_one && Scene::get().dragging()) && ItemDropButton::covers(at);
}

void CounterGoodsPiece::draw(Canvas& canvas) {
    if (_artwork.empty() || _units < 1) return;
    const Size shown = fitted(_artwork.size(), {size().x - 4, size().y - 8});
    _draw_shadow(canvas, shown.x);
    const bool lit = is_hovered() || has_focus();
    canvas.save();
    canvas.transform(Transform::moved({size().x / 2, size().y - STANDS_AT + _lift}));
    canvas.transform(Transform::turned(_turn));
    canvas.picture(_artwork, {{-shown.x / 2, -shown.y}, shown},
                   lit ? Color(1.12f, 1.1f, 1.04f, 1) : Color::WHITE, {});
    canvas.restore();
    if (lit) canvas.line({6, size().y - 1}, {size().x - 6, size().y - 1}, 0xd9b36e, 1);
    _draw_tag(canvas, shown);
}

void CounterGoodsPiece::_draw_shadow(Canvas& canvas, float width) const {
    constexpr float FLATNESS = 0.23f;
    const Point center{size().x / 2, size().y - 4};
    for (float radius : {std::max(12.f, width * 0.47f), std::max(8.f, width * 0.35f)})
        canvas.ellipse(center, {radius, radius * FLATNESS}, Palette::SHADE.faded(0.3f));
}

// The customer's own stand behind what the player lays out, which hides their feet.
void CounterGoodsPiece::_draw_tag(Canvas& canvas, Size shown) const {
    const Int lying = _units - (_one_is_away ? 1 : 0);
    if (lying < 2) return;
    static const Box PAPER = Box::flat(Palette::STONE[7], Palette::WOOD[2], 1, 2, {2, -2});
    const TextLayout text(format_text("×%d", lying), Font{15});
    const Size tag = text.size() + PAPER.margins.sum();
    const float edge = (size().x + shown.x) / 2, top = size().y - STANDS_AT - shown.y;
    const Point at{std::min(size().x - tag.x, edge - tag.x / 3),
                   one_by_one ? top - tag.y / 2 : size().y - tag.y};
    canvas.box({at, tag}, PAPER);
    canvas.text(text, at + Point{PAPER.margins.left, PAPER.margins.top}, DialogueTheme::INK);
}
