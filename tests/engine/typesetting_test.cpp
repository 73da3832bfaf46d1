/*
 * Checks how text is laid out: where lines part, which glyphs are drawn and where a cursor stands.
 * Nearly all tests build a TextLayout from a text or styled pieces, a font and a TextShape, then
 * read the lines, glyphs and sizes it keeps in data(). Lines are held there as ranges of
 * characters, so texts, glyphs and carets share one count. With a font of size 10 most expected
 * breaks can be worked out by hand.
 */
#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/text.h"
#include "engine/glyphs.h"

static const Font TEN{10};  // a Chinese sign is 10 wide

// Cuts the text back out of the ranges of the layout, so newlines and spaces at a line's end stay
// in the result.
static std::vector<std::string> lines_of(const std::string& text, const TextLayout& layout) {
    std::vector<std::string> lines;
    for (const auto& line : layout.data()->lines) lines.push_back(part_of(text, line.first, line.characters));
    return lines;
}

// A mark that may not begin a line takes the sign before it along. "今天卖。" is 40 wide and its last
// 5 are empty: a width of 35 holds it, but at 34 both 卖 and 。 go down. The last rows show that an
// empty text still has one line, and that a final newline opens an empty one.
TEST(Typesetting, BreaksLinesWhereChineseAndLatinReadersExpectIt) {
    struct {
        std::string text;
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        {"今天的鱼露酱", 30, {"今天的", "鱼露酱"}},
        {"今天卖。明天", 35, {"今天卖。", "明天"}},  // the empty half of a mark may stick out
        {"今天卖。明天", 34, {"今天", "卖。", "明天"}},
        {"今天的鱼露。", 40, {"今天的", "鱼露。"}},  // no letter is left alone in the end
        {"今天的鱼露酱卖完\n了", 70, {"今天的鱼露酱", "卖完\n", "了"}},
        {"老板说「好的」。", 40, {"老板说", "「好的」。"}},
        {"等等……走了", 30, {"等", "等……", "走了"}},
        {"他有two  shops了", 50, {"他有two  ", "shops了"}},
        {"现金+1,280元", 50, {"现金", "+1,280元"}},
        {"好 abcdefghijklmnop", 30, {"好 ", "abcde", "fghijkl", "mnop"}},
        {"鲫鱼 · 300 g", 50, {"鲫鱼 · ", "300 g"}},  // a unit stays with its number
        {"好\n\n坏\n", 5, {"好\n", "\n", "坏\n", ""}},
        {"", 30, {""}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(lines_of(c.text, TextLayout(c.text, TEN, {.width = c.width})), c.lines) << c.text;
}

TEST(Typesetting, KeepsItsRulesWhateverTheTextAndWidth) {
    // The first six signs are plain Chinese ones, and index(6) below relies on that order.
    const std::string signs = "店鱼露酱卖了a7 。，！“”（）「」…";
    // A fixed seed makes the same texts come up in each run, so that a failure can be repeated.
    Random random(3);
    for (int round = 0; round < 300; ++round) {
        std::string text = "店";
        for (int i = 0; i < 60; ++i) {
            text += part_of(signs, random.index(length_of(signs)), 1);
            text += part_of(signs, random.index(6), 1);  // marks in a row can leave no good place to part
        }
        auto width = static_cast<float>(random.real(60, 200));
        TextLayout layout(text, TEN, {.width = width});
        auto lines = lines_of(text, layout);
        for (std::size_t i = 0; i < lines.size(); ++i) {
            // Taking the last sign needs a line that isn't empty, which holds because these texts
            // have no newlines.
            std::string first = part_of(lines[i], 0, 1), last = part_of(lines[i], length_of(lines[i]) - 1);
            EXPECT_FALSE(is_one_of(first, {"。", "，", "！", "”", "）", "」", "…"})) << lines[i];
            // An opening mark may end the very last line, as nothing follows that it could go
            // with.
            EXPECT_FALSE(i + 1 < lines.size() && is_one_of(last, {"“", "（", "「"})) << lines[i];
            // The place of a line ends at the box, even where the empty half of a mark sticks out.
            EXPECT_LE(layout.data()->lines[i].place.right(), width);
        }
        // A box as wide as its text needs no other lines.
        EXPECT_EQ(lines_of(text, TextLayout(text, TEN, {.width = layout.size().x})), lines);
    }
}

TEST(Typesetting, EvenLinesPartAtPausesOrInTheMiddle) {
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"今天的鱼露酱卖完了呢", {"今天的鱼露", "酱卖完了呢"}},
        {"今天没有了，明天再来看看吧", {"今天没有了，", "明天再来看看吧"}},
        {"鱼饵10份 · 剔骨刀一把", {"鱼饵10份 · ", "剔骨刀一把"}},
        {"今天没有\n吧", {"今天没有\n", "吧"}},
        {"今天", {"今天"}},
    };
    // Ten signs need 100, more than 92, and part as five and five instead of filling the first
    // line. A pause near the middle is preferred, as in 6 and 7 signs around the comma. A text
    // that fits keeps its one line, and a newline still parts it.
    for (const auto& [text, lines] : cases)
        EXPECT_EQ(lines_of(text, TextLayout(text, TEN, {.width = 92, .even = true})), lines);
}

// "A · B" in two lines needs no dot; a name that has one keeps it.
TEST(Typesetting, DrawsNoDotWhereALineParts) {
    // Spaces have no glyph, so "鱼饵 · 刀" counts 4 with its dot and 3 without.
    const auto signs_drawn = [](const std::string& text, float width) {
        return std::ssize(TextLayout(text, TEN, {.width = width}).data()->glyphs);
    };
    EXPECT_EQ(signs_drawn("鱼饵 · 刀", 30), 3);
    EXPECT_EQ(signs_drawn("鱼饵 · 刀", 60), 4);
    EXPECT_EQ(signs_drawn("约翰·史密斯", 30), 6);
}

// The dots need room as well: at 59, four signs and the dots take 50, while five would take 60. An
// opening bracket isn't left in front of the dots, so 45 shows only two signs. A second paragraph
// beyond the last line counts as cut, even without a width.
TEST(Typesetting, EndsInDotsWhenThereIsMore) {
    struct {
        std::string text;
        TextShape shape;
        Int shown;  // characters before the dots, or all
        bool cut;
    } cases[] = {
        {"今天的鱼露酱", {.width = 60, .most_lines = 1, .ellipsis = true}, 6, false},
        {"今天的鱼露酱", {.width = 59, .most_lines = 1, .ellipsis = true}, 4, true},
        {"今天（的鱼露酱", {.width = 45, .most_lines = 1, .ellipsis = true}, 2, true},
        {"今天的鱼露酱卖完了", {.width = 40, .most_lines = 2, .ellipsis = true}, 7, true},
        {"Shopkeeper", {.width = 40, .most_lines = 1, .ellipsis = true}, 5, true},
        {"今天\n明天", {.most_lines = 1, .ellipsis = true}, 2, true},
        {"今天的鱼露酱", {.width = 30, .most_lines = 1}, 3, true},
    };
    for (const auto& c : cases) {
        TextLayout layout(c.text, TEN, c.shape);
        // Text can be cut without dots, as in the last row. The dots are a single glyph, so the
        // bool adds 0 or 1 to the count below.
        bool dots = c.cut && c.shape.ellipsis;
        EXPECT_EQ(static_cast<Int>(layout.data()->glyphs.size()), c.shown + dots) << c.text;
        EXPECT_EQ(layout.cut(), c.cut) << c.text;
        // A cut layout still counts all characters of its text, not just those it shows.
        EXPECT_EQ(layout.characters(), length_of(c.text));
        if (c.shape.width > 0) EXPECT_LE(layout.size().x, c.shape.width);
    }
}

TEST(Typesetting, FindsAFontForEverySignOfTheGame) {
    const std::string signs = "★☆⚠⚡✓✚○●□×＋－−‹›▾→←↑↓·…～ⅠⅡⅢ【】「」“”⇄÷°";
    for (bool bold : {false, true}) {
        TextLayout layout(signs, {16, bold});
        // Has to stop here on a mismatch, since each glyph below is taken for exactly one sign.
        ASSERT_EQ(static_cast<Int>(layout.data()->glyphs.size()), length_of(signs));
        for (const Glyph& glyph : layout.data()->glyphs) {
            GlyphImage image = draw_glyph(glyph.face, glyph.index, 16);
            std::string sign = part_of(signs, glyph.character, 1);
            EXPECT_NE(glyph.index, 0u) << sign;  // 0 is the box for what a font lacks
            EXPECT_GT(image.width, 0) << sign;
            // Signs like ⚠ and ⚡ exist as emoji too; here they must come from a font without
            // colors of its own.
            EXPECT_FALSE(image.colored) << sign;
        }
    }
}

TEST(Typesetting, DrawsEmojiInColorAtAnySize) {
    // Each is one glyph, though most are written with several characters.
    for (std::string emoji : {"😀", "👩‍🍳", "👍🏽", "🇨🇳", "❤️", "1️⃣"}) {
        TextLayout layout("店" + emoji, {16});
        ASSERT_EQ(layout.data()->glyphs.size(), 2u) << emoji;
        EXPECT_EQ(layout.characters(), 1 + length_of(emoji));
        // Caret 1 stands before the emoji. Caret 2 is behind an emoji of one character, but inside
        // one of several, and there it stays at the emoji's left edge.
        EXPECT_EQ(layout.caret(2).left() == layout.caret(1).left(), length_of(emoji) > 1);
        const Glyph& glyph = layout.data()->glyphs[1];
        for (int pixels : {9, 40, 300}) {
            GlyphImage image = draw_glyph(glyph.face, glyph.index, static_cast<float>(pixels), 0.25f);
            EXPECT_TRUE(image.colored);
            EXPECT_EQ(image.bytes.size(), static_cast<std::size_t>(image.width * image.height * 4));
            // The image is about a quarter wider than the size asked for: 50 for 40 pixels, give
            // or take 6.
            EXPECT_NEAR(image.width, pixels * 1.25, pixels * 0.1 + 2);
        }
    }
}

TEST(Typesetting, KnowsWhereACursorStands) {
    const std::string text = "价格 12\n好的";
    TextLayout layout(text, TEN, {.width = 100, .align = TextShape::Align::end});
    // Character 5 is the newline, and its caret stands at the end of the first line, which is the
    // right edge here.
    EXPECT_FLOAT_EQ(layout.caret(5).left(), 100);
    // Runs up to the length itself, because there is one more caret than there are characters.
    for (Int i = 0; i <= length_of(text); ++i) {
        Rect caret = layout.caret(i);
        EXPECT_EQ(layout.character_at({caret.left() + 1, caret.center().y}), i);
        EXPECT_EQ(caret.top() > 0, i > 5);
    }
    // Points outside the text give its nearest end, not an error.
    EXPECT_EQ(layout.character_at({-50, -50}), 0);
    EXPECT_EQ(layout.character_at({500, 500}), length_of(text));
    // Broken UTF-8 must be counted as length_of counts it, or indexes into text and layout would
    // drift apart. The literal is in two pieces because the "a" would otherwise be read as part of
    // the hex escape.
    EXPECT_EQ(TextLayout("\xff\x80"
                         "a\xe4",
                         TEN)
                  .characters(),
              length_of("\xff\x80"
                        "a\xe4"));
}

TEST(Typesetting, MixesSizesColorsAndLinksOnOneBaseline) {
    TextLayout layout({{"题", {20, true}, 0xff0000}, {"正文", TEN}, {"去看看", TEN, 0x0000ff, "shop"}},
                      {.width = 60});
    const auto& data = *layout.data();
    // 题 takes 20 and each other sign 10, so 去看 would just fit into 60. That would leave one 看
    // alone at the end, so both go down.
    ASSERT_EQ(layout.lines(), 2);  // 题正文去 看看
    EXPECT_EQ(data.glyphs[0].origin.y, data.glyphs[1].origin.y);
    // The largest font in a line sets its height, so the second line is lower than the first.
    EXPECT_EQ(data.lines[0].place.size.y, Font(20, true).line_height());
    EXPECT_EQ(data.lines[1].place.size.y, TEN.line_height());
    // A piece without a color gives its glyphs CLEAR.
    EXPECT_EQ(data.glyphs[1].color, Color::CLEAR);
    EXPECT_EQ(layout.link_at({45, 10}), "shop");
    EXPECT_EQ(layout.link_at({5, data.lines[1].place.center().y}), "shop");
    EXPECT_EQ(layout.link_at({30, 10}), "");
}

TEST(Typesetting, AlignsItsLines) {
    const std::string text = "今天的鱼，明天";
    auto ends = [&](TextShape::Align align) {
        // Copies the lines, since the layout is a temporary that ends with this statement.
        const auto lines = TextLayout(text, TEN, {.width = 46, .align = align}).data()->lines;
        return std::array{lines[0].place.left(), lines[0].place.right(), lines[1].place.left(),
                          lines[1].place.right()};
    };
    EXPECT_EQ(ends(TextShape::Align::begin), (std::array{0.f, 46.f, 0.f, 20.f}));
    // The first line is 50 wide with the empty half of its comma, and its place is held to 46. The
    // second is 20 wide, so it begins at (46 - 20) / 2 = 13; "fill" leaves it at the left, as it
    // is the last.
    EXPECT_EQ(ends(TextShape::Align::center), (std::array{0.f, 46.f, 13.f, 33.f}));
    EXPECT_EQ(ends(TextShape::Align::end), (std::array{0.f, 46.f, 26.f, 46.f}));
    EXPECT_EQ(ends(TextShape::Align::fill), (std::array{0.f, 46.f, 0.f, 20.f}));
}
