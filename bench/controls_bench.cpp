// A scrolled page of 100 rows with 300 labels and buttons and 200 pictures: laid out from nothing, refreshed
// after one change, and drawn as far as that is the controls' work.
#include <benchmark/benchmark.h>

#include "base/text.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/no_canvas.h"
#include "engine/picture_view.h"
#include "engine/scene.h"
#include "engine/scroll_area.h"

namespace {

// Builds the page of rows and hands back their column, in which a benchmark can look for a
// control. One benchmark builds scene and page anew in every round, so their making and
// destruction are counted. The others build them once before the loop and time only what follows.
Column& build_page(Scene& scene) {
    // Shared by all pages and made at the first call only, so building a page again doesn't pay
    // for the pixels.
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
    // The first layout is done here, outside the loop, which then pays only for what a changed
    // text brings about.
    scene.settle();
    for (Int sold = 0; auto _ : run) {
        // Odd rounds show ×7 and even ones ×10, so every round brings a text that differs from the
        // last, and in length too.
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
