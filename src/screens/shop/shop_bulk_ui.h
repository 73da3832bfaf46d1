// Much at once: stacks chosen from a list and moved to another place, and water or fertilizer for many
// troughs. The player sees what would come of it before he agrees.
#pragma once

#include <string>

#include "base/value.h"
#include "engine/containers.h"
#include "engine/drop_down.h"
#include "engine/label.h"

class ShopFront;
class TouchActionButton;

class ShopBulkUi : public Node {
public:
    explicit ShopBulkUi(ShopFront& front) : Node("ShopBulkUi"), _front(front) {}

    void open(const std::string& inventory = "shop");  // the transfer, out of this one

    static void water(ShopFront& front, const List& soils);
    static void fertilizer(ShopFront& front, const List& soils);

private:
    void _build();
    void _find_inventories();
    DropDown& _add_choice(Control& parent, const std::string& caption, const std::string& name,
                          const std::vector<std::string>& texts, Int chosen);
    void _add_categories(Control& page);
    void _add_stacks(Control& page);
    void _add_answers(Control& footer);
    std::vector<Int> _stacks() const;  // of the source, in the chosen category
    void _toggle(Int uid, TouchActionButton& button);
    std::string _caption(Int uid) const;
    void _refresh();
    void _commit();

    ShopFront& _front;
    std::string _source = "shop", _destination, _category;
    std::vector<std::string> _sources, _destinations;
    List _selected;  // also of categories that aren't shown
    Dict _quote;
    Label* _summary = nullptr;
    TouchActionButton* _confirm = nullptr;
};
