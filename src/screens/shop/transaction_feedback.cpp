#include "screens/shop/transaction_feedback.h"

#include <numbers>

#include "engine/reading_canvas.h"
#include "engine/scene.h"
#include "screens/art/palette.h"

static const Rect PLACE{228, 92, 200, 44};  // it rises towards the cash, and ends below a notice
static constexpr float DURATION = 0.8f;
static constexpr float RISE = 18, HEIGHT = 30, COIN_RADIUS = 12, COIN_ROOM = 34;

TransactionFeedback::TransactionFeedback() : Control("TransactionFeedback") {
    touch = Touch::ignore;
    place(PLACE);
}

void TransactionFeedback::show_amount(Int amount) {
    if (amount == 0) return;
    _voice.level = amount > 0 ? -12 : -16;
    _voice.pitch = amount > 0 ? 1 : 0.85f;
    _voice.play(Sounds::get("transaction_coin"));
    _rising.stop();
    _float = MoneyFloat{amount};
    _rising = run(_rise());
}

Routine TransactionFeedback::_rise() {
    while (_float->age < DURATION) {
        _float->age += static_cast<float>(co_await next_frame());
        raise();  // windows that open meanwhile come to the front, too
        _keep_off_words();
        redraw();
    }
    _float.reset();
}

// What is still being said counts as well.
struct WholeTexts : ReadingCanvas {
    using ReadingCanvas::ReadingCanvas;
    void text(const TextLayout& text, Point at, Color color, Int) override {
        ReadingCanvas::text(text, at, color, -1);
    }
};

static std::vector<Point> letters_shown() {
    WholeTexts page(Scene::get().size());
    Scene::get().draw(page);
    std::vector<Point> letters;
    for (const ReadingCanvas::Text& text : page.texts)
        for (const ReadingCanvas::Letter& letter : text.letters) letters.push_back(letter.place);
    return letters;
}

static TextLayout written(Int amount) {
    constexpr float WIDEST = 156, LEAST_FONT = 16;
    const std::string text = (amount > 0 ? "+" : "−") + std::to_string(std::abs(amount));
    Font font{28};
    while (font.size > LEAST_FONT && font.width_of(text) > WIDEST) --font.size;
    return {text, font};
}

void TransactionFeedback::_keep_off_words() {
    constexpr float HALF_A_LETTER = 10, STEP = 10, FARTHEST = 400;
    MoneyFloat coin = *std::exchange(_float, {});  // it doesn't read itself
    const std::vector<Point> letters = letters_shown();
    const Size room{written(coin.amount).size().x + COIN_ROOM, HEIGHT + RISE};
    const Point usual = window_rect().center() - Point{room.x / 2 + COIN_RADIUS, HEIGHT / 2 + RISE};
    const Rect in_window{{}, Scene::get().size() - room};
    const auto is_free = [&](Point aside) {
        const Rect taken = Rect(usual + aside, room).grown(HALF_A_LETTER);
        const auto covers = [&](Point letter) { return taken.contains(letter); };
        return in_window.contains(usual + aside) && std::ranges::none_of(letters, covers);
    };
    if (!is_free(coin.aside)) {
        float least = std::numeric_limits<float>::max();
        for (float x = -FARTHEST; x <= FARTHEST; x += STEP) {
            for (float y = -FARTHEST; y <= FARTHEST; y += STEP) {
                const float way = length({x, y});
                if (way >= least || !is_free({x, y})) continue;
                least = way;
                coin.aside = {x, y};
            }
        }
    }
    _float = coin;
}

// Drawing

// It pops up a little too large.
static float scale_at(float age) {
    constexpr float SMALL = 0.88f, LARGE = 1.06f, GROWN = 0.12f, SETTLED = 0.26f;
    if (age < GROWN) return between(SMALL, LARGE, age / GROWN);
    return between(LARGE, 1, std::min(1.f, (age - GROWN) / (SETTLED - GROWN)));
}

struct CoinColors {
    Color rim, shine, face;
};
static const CoinColors GAIN{Palette::WOOD[1], Palette::FIRE[3], Palette::FIRE[2]},
    LOSS{Palette::WOOD[1], 0xf0a58c, 0xa5523f};

static void draw_coin(Canvas& canvas, Point center, const CoinColors& colors) {
    std::array<Point, 8> edge{Point{-6, -12}, {6, -12}, {12, -6}, {12, 6},
                              {6, 12},        {-6, 12}, {-12, 6}, {-12, -6}};
    for (Point& corner : edge) corner += center;
    canvas.polygon(edge, colors.face);
    canvas.polyline(edge, colors.rim, 2, true);
    canvas.arc(center, 9, std::numbers::pi_v<float>, 2 * std::numbers::pi_v<float>, colors.shine, 2);
    canvas.rectangle({center - Point{3, 3}, {6, 6}}, colors.rim);
}

static void draw_sparkle(Canvas& canvas, Point at, Color color) {
    canvas.rectangle({at.x - 2, at.y, 5, 1}, color);
    canvas.rectangle({at.x, at.y - 2, 1, 5}, color);
}

void TransactionFeedback::draw(Canvas& canvas) {
    constexpr float TEXT_AFTER_COIN = 22;
    constexpr Int MUCH = 500;
    if (!_float || _float->age == 0) return;  // it has no place yet
    const auto [amount, age, aside] = *_float;
    const Point middle = size() / 2;
    canvas.save();
    canvas.fade(1 - smooth_step(DURATION / 2, DURATION, age));
    canvas.transform(Transform::moved(middle + aside - Point{0, RISE * smooth_step(0, DURATION, age)}) *
                     Transform::scaled(Point{1, 1} * scale_at(age)) * Transform::moved(middle * -1));

    const CoinColors& colors = amount > 0 ? GAIN : LOSS;
    const TextLayout text = written(amount);
    const Point coin{(size().x - text.size().x - COIN_ROOM) / 2, middle.y};
    draw_coin(canvas, coin, colors);
    const Point at{coin.x + TEXT_AFTER_COIN, middle.y - text.size().y / 2};
    canvas.text_outline(text, at, colors.rim, 3);
    canvas.text(text, at, colors.shine);
    if (amount >= MUCH) {
        draw_sparkle(canvas, coin + Point{-20, -6}, colors.shine);
        draw_sparkle(canvas, coin + Point{16, -17}, colors.shine);
    }
    canvas.restore();
}
