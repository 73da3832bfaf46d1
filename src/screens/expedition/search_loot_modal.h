// What a search has turned up, above the bag that it may go into: things are carried from one to the other,
// or all at once. It shows and asks; whoever opens it carries out what is asked, and lets it show what came
// of that.
//
//     auto& finds = panel.add<SearchLootModal>();
//     finds.on(finds.transfer, [&](const Value& request) { …; finds.show(state, record); });
//     finds.show(state, record);
//     finds.open();
#pragma once

#include <map>
#include <memory>

#include "screens/expedition/search_transfer_grid.h"
#include "screens/kit/field_modal.h"

class SearchLootModal : public FieldModal, private GridOwner {
public:
    SearchLootModal();

    // The finds of an outing, and its bag. What has changed since costs little.
    void show(const GameState& state, const Value& expedition, const std::string& heading = "发现的物资");

    Signal<> take_all, tidy, abandon;
    Signal<const Value&> transfer;  // as SearchTransferGrid asks for it
    Signal<Int> find_tapped;        // its place among the finds
    Signal<Int> item_tapped;        // its uid, in the bag

    Row& add_actions(const std::string& name = "");  // a row of buttons below the others
    static Button& add_button(Row& actions, const std::string& caption, const std::string& name,
                              bool primary);

    void notice(Notice notice) override;

private:
    void drag_finished(const std::string& error) override { set_status(error); }
    SearchTransferGrid& _add_grid(Control& parent, const std::string& name);
    void _fit();

    std::unique_ptr<GameState> _preview;
    std::map<Int, Cell> _places;  // of the finds, so that none moves when another is taken
    Label* _heading;
    SearchTransferGrid *_finds, *_bag;
};
