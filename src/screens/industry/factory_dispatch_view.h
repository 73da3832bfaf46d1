// The warehouse above, the shop's floor below: what the player carries from one to the other is packed when
// he confirms it, and arrives in the morning.
#pragma once

#include <string>
#include <vector>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/industry/dispatch_draft.h"
#include "screens/kit/illustrated_grid.h"

class IndustrialParkUi;

// What is lifted out of it can only be put down in another one of the same view.
class FactoryDispatchGrid : public IllustratedGrid {
public:
    FactoryDispatchGrid(DispatchDraft& draft, std::string inventory);

    bool lets_go = true;                              // of things: not while many are chosen
    Signal<const Value&, std::string, Cell> dropped;  // what was carried

    Value drag_payload(Point from) override;
    void drop(Point at, const Value& payload) override;

protected:
    Judgement judge(Cell pointed, const Value& payload) const override;
    float content_width() const override;
    float content_height(float width) const override;

private:
    DispatchDraft& _draft;
    const std::string _inventory;
};

class FactoryDispatchView : public Column, public GridOwner {
public:
    explicit FactoryDispatchView(IndustrialParkUi& park);
    void refresh();

    void drag_finished(const std::string& error) override;
    std::string move_error(const std::string& inventory) const override;
    Value drag_preview_context() const override { return _revision; }

private:
    void _add_tools();
    FactoryDispatchGrid& _add_grid(const std::string& inventory, const std::string& name);
    void _add_transfers();
    void _add_footer();
    void _show();
    void _show_grid(FactoryDispatchGrid& grid);

    void _tapped(const std::string& inventory, Cell cell);
    void _dropped(const Value& carried, const std::string& inventory, Cell cell);
    void _transfer(const std::string& source, const std::string& target);
    void _transfer_all(const std::string& source, const std::string& target);
    void _transfer_chosen(const std::string& source, const std::string& target);
    void _reset();
    void _toggle_choosing();
    void _compact();
    void _confirm();
    void _upgrade();

    IndustrialParkUi& _park;
    DispatchDraft _draft;
    Dict _quote;        // for the plan, as it is shown and will be confirmed
    Int _revision = 0;  // of the plan
    bool _chooses = false;
    std::vector<Int> _chosen;

    FactoryDispatchGrid *_warehouse, *_shop;
    Label* _summary;
    Button *_to_shop, *_to_warehouse, *_send, *_choose;
};
