// A page of 300 labels: laid out from nothing, at new sizes and widths, and once more from memory.
#include <benchmark/benchmark.h>

#include "base/text.h"
#include "engine/font.h"

static std::vector<std::string> labels(Int page) {
    std::vector<std::string> texts;
    for (Int i = 0; i < 300; ++i)
        texts.push_back(
            format_text("第%d页：鱼露酱×%d，售价 %d 元（今日已售出），顾客还在等待。", page, i, i * 7));
    return texts;
}

static void measure(const std::vector<std::string>& texts, float size, float width) {
    for (const std::string& text : texts)
        benchmark::DoNotOptimize(TextLayout(text, {size}, {.width = width}).size());
}

static void labels_from_nothing(benchmark::State& run) {
    Int page = 0;
    for (auto _ : run) {
        run.PauseTiming();
        auto texts = labels(++page);
        run.ResumeTiming();
        measure(texts, 14, 200);
    }
}
BENCHMARK(labels_from_nothing)->Unit(benchmark::kMicrosecond);

static void labels_at_a_new_width(benchmark::State& run) {
    auto texts = labels(0);
    float width = 100;
    for (auto _ : run) measure(texts, 14, width += 0.01f);
}
BENCHMARK(labels_at_a_new_width)->Unit(benchmark::kMicrosecond);

static void labels_again(benchmark::State& run) {
    auto texts = labels(0);
    for (auto _ : run) measure(texts, 14, 200);
}
BENCHMARK(labels_again)->Unit(benchmark::kMicrosecond);
