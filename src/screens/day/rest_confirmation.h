// The question before the night. On the last day for the rent it says what the night will do about that.
#pragma once

#include "rules/day/settlement.h"
#include "screens/kit/wood_dialog.h"

class Main;

class RestConfirmation : public WoodDialog {
public:
    explicit RestConfirmation(Main& game);

    void open(const Lines& warnings);
    void refuse(const std::string& why);  // the night didn't come: it stays open and says so
    Signal<> confirmed;
    Signal<> wound_dressed;  // the warnings have changed

    bool back() override;

private:
    void _ask_about_rent(Lines points);
    void _offer_answers(bool ends_the_run);
    void _show_rows(const Lines& lines, float least_height);

    Main& _game;
    Label *_heading, *_date, *_question, *_notice;
    Control* _list;
    Column* _lines;
    Button *_dress_wound, *_cancel, *_confirm;
};
