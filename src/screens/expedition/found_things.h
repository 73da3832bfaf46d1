// What lies on the ground where the player is, above the bag that it may go into.
#pragma once

#include <optional>
#include <string>

#include "base/value.h"
#include "engine/node.h"

class ExplorationPanel;
class SearchLootModal;

class FoundThings : public Node {
public:
    explicit FoundThings(ExplorationPanel& panel) : Node("FoundThings"), _panel(panel) {}

    void open();
    void open_if_new();  // once after every search that left something
    void close();
    void refresh();                         // while it is open
    void tell(const std::string& refusal);  // of what was done with one of them; "": it is saved
    bool is_open() const { return _finds.get() != nullptr; }

private:
    std::string _search_key() const;
    void _do(const std::string& action, const Value& argument);
    void _take_all(std::optional<Int> lay_there = {});
    bool _fits_once_tidy() const;
    bool _may_fit_yet() const;
    void _tidy_and_take_all(Int lay_there);
    void _abandon();
    void _add_ways_on(SearchLootModal& finds);
    std::string _heading() const;

    ExplorationPanel& _panel;
    Weak<SearchLootModal> _finds;
    std::string _shown;  // the search after which they were open last
};
