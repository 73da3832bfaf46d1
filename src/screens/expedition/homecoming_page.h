// What the player brings home: looked at before he sets out for it, and after an outing that has ended by
// itself. The last question is whether his finds shall be put away.
#pragma once

#include <string>

#include "rules/day/save_snapshot.h"
#include "screens/expedition/outing_page.h"

class ExplorationPanel;

class HomecomingPage : public OutingPage {
public:
    explicit HomecomingPage(ExplorationPanel& panel);
    Frame frame() const override { return {.color = 0x0e1c16, .margin = 16, .has_line = true}; }
    bool refresh() override;  // a question that is open stays, as long as all is as it was

protected:
    bool go_back() override;

private:
    Picture _view_behind() const;
    void _tell(const std::string& text);
    std::string _way_home() const;
    std::string _outcome() const;
    void _set_out();
    void _ask_about_storage();
    void _go_home(bool stores_finds);

    SaveSnapshot _shown;
};
