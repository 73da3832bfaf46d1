// What factories need, bought by telephone: the player puts it together, and all of it arrives in the
// morning, in the warehouse or in the shop.
#pragma once

#include <map>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/number_field.h"

class IndustrialParkUi;

class FactoryOrderView : public Column {
public:
    explicit FactoryOrderView(IndustrialParkUi& park);

private:
    void _add_destinations();
    void _add_kind(Control& list, const std::string& kind);
    void _add_footer();
    void _show();
    void _buy();

    IndustrialParkUi& _park;
    std::string _destination = "warehouse";
    Dict _quote;  // as it is shown, and as it will be confirmed
    std::map<std::string, NumberField*> _amounts;
    std::map<std::string, Button*> _destinations;
    Label *_total, *_notice;
    Button* _confirm;
};
