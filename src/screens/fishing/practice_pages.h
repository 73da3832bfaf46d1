// What there is to do between two casts for practice: put the fish away, change the rod, buy another, and cut
// the fish at home.
#pragma once

#include <functional>
#include <string>

#include "screens/kit/field_modal.h"

class PracticeLedger;
class SmoothScroll;

class PracticePages : public FieldModal {
public:
    enum class Page { catches, rods, shop, home };

    explicit PracticePages(PracticeLedger& ledger);
    void show(Page page);

private:
    void _refresh();
    void _show_catches(Control& list);
    void _show_rods(Control& list);
    void _show_shop(Control& list);
    void _add_step(Control& row, const std::string& caption, const std::string& name,
                   std::function<std::string()> step);

    PracticeLedger& _ledger;
    SmoothScroll* _list;
    Page _page = Page::catches;
};
