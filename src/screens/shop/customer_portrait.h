// A person's picture, as a whole and as large as fits. Now and then it blinks.
#pragma once

#include "engine/picture_view.h"

class CustomerPortrait : public PictureView {
public:
    explicit CustomerPortrait(std::string name = "");

    // Whom it shows: "ahe", "weekly_merchant". The same person blinks in another rhythm on every visit, which
    // `identity` names. The same again changes nothing.
    void set_person(const std::string& contact, const std::string& identity = "");
    const std::string& contact() const { return _contact; }

    void set_active(bool active);  // off: the eyes stay open
    bool active() const { return _active; }

    double interval() const;                            // seconds until the next blink
    float blink_amount() const { return _blink_amount; }  // 0: open, 1: shut
    Int blink_count() const { return _blink_count; }    // of this visit

    void entered() override;
    void left() override;
    void notice(Notice notice) override;

protected:
    void draw_above(Canvas& canvas) override;

private:
    void _go_on();  // blinks if somebody can see it
    Routine _blink();

    std::string _contact, _visit;
    bool _active = true;
    float _blink_amount = 0;
    Int _blink_count = 0;
    double _blink_wait = 2;  // seconds of being seen
    Running _blinking;
};
