// A person's picture, as a whole and as large as fits. Now and then it blinks.
#pragma once

#include "engine/containers.h"
#include "engine/picture_view.h"
#include "screens/kit/customer_face_rig.h"

class CustomerPortrait : public PictureView {
public:
    explicit CustomerPortrait(std::string name = "");

    // On a page, in a brass frame, which is returned.
    static Panel& add_framed(Control& parent, const std::string& name, const std::string& contact,
                             const std::string& identity);

    // Whom it shows: "ahe", "weekly_merchant". The same person blinks in another rhythm on every visit, which
    // `identity` names. The same again changes nothing.
    void set_person(const std::string& contact, const std::string& identity = "");
    const std::string& contact() const { return _contact; }

    void set_active(bool active);  // off: the eyes stay open

    double interval() const;                              // seconds until the next blink
    float blink_amount() const { return _blink_amount; }  // 0: open, 1: shut
    Int blink_count() const { return _blink_count; }      // of this visit

    void entered() override { _go_on(); }
    void notice(Notice notice) override;

protected:
    void draw_above(Canvas& canvas) override;

private:
    void _go_on();  // blinks while somebody can see it
    void _pause();
    Routine _blink();
    void _shut(float amount);

    std::string _contact, _visit;
    std::optional<CustomerFaceRig::Eyes> _eyes;
    bool _active = true;
    float _blink_amount = 0;
    Int _blink_count = 0;
    double _blink_wait = 0, _waits_since = 0;  // seconds, of being seen; and the scene's time
    Running _blinking;
};
