// A scrolled page of 100 rows with 300 labels and buttons and 200 pictures: laid out from nothing, refreshed
// after one change, and drawn as far as that is the controls' work.
#include <benchmark/benchmark.h>

#include "base/text.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/scene.h"
#include "engine/scroll_area.h"

namespace {

struct NoCanvas : Canvas {
    using Canvas::picture;
    void rectangle(Rect, Color, float) override {}
    void box(Rect, const Box&) override {}
    void line(Point, Point, Color, float) override {}
    void polyline(std::span<const Point>, Color, float, bool) override {}
    void dashed(Point, Point, Color, float, float, float) override {}
    void disc(Point, float, Color) override {}
    void ellipse(Point, Size, Color) override {}
    void arc(Point, float, float, float, Color, float) override {}
    void polygon(std::span<const Point>, Color) override {}
    void triangle(const std::array<Point, 3>&, const std::array<Color, 3>&) override {}
    void picture(const Picture&, Rect, Color, Turn) override {}
    void text(const TextLayout&, Point, Color, Int) override {}
    void text_line(std::string_view, Point, const Font&, Color, Align) override {}
    void text_outline(const TextLayout&, Point, Color, float, Int) override {}
    void save() override {}
    void restore() override {}
    void transform(const Transform&) override {}
    void clip(Rect) override {}
    void fade(float) override {}
    void tint(Color) override {}
    void add_light(bool) override {}
    void effect(std::string_view, const Picture&, Rect, std::span<const float>, const Picture&) override {}
};

Column& build_page(Scene& scene) {
    static const Picture ICON(Pixels(40, 40));
    auto& page = scene.root().add<Panel>();
    page.fill();
    auto& list = page.add<ScrollArea>().add<Column>();
    for (Int at = 0; at < 100; ++at) {
        auto& card = list.add<Panel>();
        auto& row = card.add<Row>();
        row.add<PictureView>(ICON);
        auto& name = row.add<Label>(format_text("第%d号货架上的鱼露酱，今日已售出，顾客还在等待。", at));
        name.wrap(2);
        name.across = Fit::expand();
        row.add<Label>(format_text("×%d", at), "Count");
        row.add<Button>("出售").set_icon(ICON, 20);
        row.add<PictureView>(ICON);
    }
    return list;
}

void page_from_nothing(benchmark::State& run) {
    for (auto _ : run) {
        Scene scene({480, 860});
        build_page(scene);
        scene.settle();
    }
}
BENCHMARK(page_from_nothing)->Unit(benchmark::kMicrosecond);

void page_after_one_change(benchmark::State& run) {
    Scene scene({480, 860});
    auto* count = build_page(scene).find_below<Label>("Count");
    scene.settle();
    for (Int sold = 0; auto _ : run) {
        count->set_text(++sold % 2 ? "×7" : "×10");
        scene.settle();
    }
}
BENCHMARK(page_after_one_change)->Unit(benchmark::kMicrosecond);

// A frame in which nothing happens.
void page_at_rest(benchmark::State& run) {
    Scene scene({480, 860});
    build_page(scene);
    for (auto _ : run) scene.frame(1 / 60.0);
}
BENCHMARK(page_at_rest)->Unit(benchmark::kMicrosecond);

void page_drawn(benchmark::State& run) {
    Scene scene({480, 860});
    build_page(scene);
    NoCanvas canvas;
    for (auto _ : run) scene.draw(canvas);
}
BENCHMARK(page_drawn)->Unit(benchmark::kMicrosecond);

}  // namespace
