// The industrial park on the telephone: its first page, and from there the factories, the warehouse, what can
// be ordered and what is on its way.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/picture_view.h"
#include "screens/business/phone_menu.h"

class ShopFront;
struct FactoryInfo;

class IndustrialParkUi : public Node {
public:
    explicit IndustrialParkUi(ShopFront& shop) : Node("IndustrialParkUi"), front(shop) {}
    ShopFront& front;

    void home();
    void manage(const std::string& factory);
    void factory_help(const std::string& factory);
    void equipment_confirmation(const std::string& factory);
    void warehouse();
    void orders();
    void parcel_page();

    Dict order_amounts;  // kind to units: what he has put together, until it is ordered

    // What its pages are made of. A plan that is still being saved is waited for, so that none of them shows
    // what was before.
    Column& page(const std::string& caption, PhoneMenu::WayBack back = {});
    Column& full_page(const std::string& caption, PhoneMenu::WayBack back);
    Row& tools();  // beside the cash, on a page that has no way back up there
    bool run(const std::string& operation, const Value& args = Dict());
    struct Answer {
        std::string caption;
        const char* name;
        std::function<void()> work;
        bool is_primary = false;
    };
    std::vector<Button*> buttons(Control& parent, const std::vector<Answer>& answers);  // side by side
    std::vector<Button*> answers(const std::vector<Answer>& answers);  // the same at the foot of the page
    // A factory on the page about it: its picture, its name and a few facts. What can be done goes beside
    // them.
    Row& introduce(Control& page, const FactoryInfo& factory, const std::vector<std::string>& facts);
    static PictureView& picture(Control& parent, const std::string& id, Size room = {110, 78});

private:
    void _add_tabs(Control& page);
    void _add_factory(Control& page, const FactoryInfo& factory);
    void _add_older_factory(Control& page);
    void _show_group(const std::string& group);

    std::string _group = "food";  // of factories, on its first page
};
