// The one window in which the shop shows whatever the player looks into: a customer, an invoice, a box's
// buttons. Opening it forgets what it showed before; there is no way back but to open the former page again.
//
//     Column& page = front.open_popup(PopupMode::organize, "整理店铺");
//     front.label(page, "选择这次怎样整理。", 18);
//     front.button(page, "多选转移物资", [&] { … });
//
// Buttons that have to stay in sight go to its `fixed_footer`. It is as large as its mode and its content say.
#pragma once

#include <string>

#include "engine/label.h"
#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/touch_action_button.h"

enum class PopupMode {
    none,
    organize,
    transfer,
    item,
    split,
    facility,
    bulk_care,
    bulk_transfer,
    customer,
    trade,
    exchange,
    service,
    relations,
    weekly,
};

class ObjectPopup : public FloatingFrame {
public:
    ObjectPopup();

    // For ShopFront, which tells the rest of the screen, too.
    void open(PopupMode mode, const std::string& caption);
    void hide();

    bool shows(PopupMode mode) const { return visible() && _mode == mode; }
    PopupMode mode() const { return _mode; }  // none while it is closed
    Int generation() const { return _generation; }  // counts what was opened: another number, another page

    // Where the page is built. What is in the header or the footer stays in sight while the rest is scrolled.
    Column& fixed_header();
    Column& custom() { return *_custom; }
    Column& fixed_footer() { return *_footer; }
    CustomerGoodsScroll& scroll() { return *_scroll; }
    Label& title() { return *_title; }

    Signal<> close_pressed;

    void notice(Notice notice) override;

private:
    void _dress();
    void _place();

    PopupMode _mode = PopupMode::none;
    Int _generation = 0;
    Label* _title;
    TouchActionButton* _close;
    CustomerGoodsScroll* _scroll;
    Column *_header, *_custom, *_footer;
    bool _placing = false;
};
