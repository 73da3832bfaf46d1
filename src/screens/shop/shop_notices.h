// What is written over the shop: for four seconds the outcome of what the player did; as long as it holds
// when the rent is due and what happens to the town, which lead to the lease and to the camp's messages, or
// that a factory's employee has come; and that the last save failed.
#pragma once

#include <string>

#include "engine/label.h"
#include "screens/kit/touch_action_button.h"

class ShopFront;

class ShopNotices : public Node {
public:
    explicit ShopNotices(ShopFront& front);

    static double reading_seconds(const std::string& text);
    void toast(const std::string& text);  // "" takes the last one away
    void add(const std::string& news);    // of the same step: it stands below its outcome
    bool is_being_read() const { return _hint->visible(); }
    void raise_toast() { _hint->raise(); }  // over the page that it is about, which was built anew
    void update_save_warning();
    void refresh();
    void process(double seconds) override;

private:
    void _tell(std::string shown);
    void _show_hint(bool shown);
    Rect _place_of_news() const;
    std::vector<Rect> _plates_shown() const;
    float _top_of_hint(float height) const;
    Rect _over_plates(Rect hint) const;
    void _place_hint();
    void _warn_about_lives();
    bool _employee_is_here() const;

    ShopFront& _front;
    Label* _hint;
    std::string _around;  // the plates and windows among which it found its place
    TouchActionButton *_rent, *_event, *_save_warning;
    Running _fading;
    std::string _news;  // of the step that is just being taken
    std::string _last_life_warning;
};
