#include "screens/guide/desk_book.h"

DeskBook::DeskBook(std::function<void()> action) : TouchActionButton("", "DeskBook", std::move(action)) {
    tooltip = "记事本 · 小卖部经营指南";
    cursor = Cursor::hand;
    style->least = Size{};
}

void DeskBook::draw(Canvas& canvas) {
    const Picture book = Pictures::get("shop/desk_book");
    const Point at{4, is_held() ? 3.f : 2.f};  // a finger finds it a little beside it, too
    const Color light = is_held()                     ? Color(0.85f, 0.83f, 0.78f, 1)
                        : is_hovered() || has_focus() ? Color(1.12f, 1.1f, 1.04f, 1)
                                                      : Color::WHITE;
    canvas.picture(book, {at, book.size()}, light, {});
}
