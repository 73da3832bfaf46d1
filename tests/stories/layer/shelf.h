// Things that lie on a shelf or wait in a list. A finger that rests on one lifts it and carries it over.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"
#include "notebook.h"

struct Good {
    const char* picture;
    const char* name;
    Int amount;
    const char* remark;
};

class Thing : public Button {
public:
    explicit Thing(const Good& good);
    const Good& good;
    Int amount;
    Size cells() const;
    void lie_at(Cell place);  // on the shelf
    void wait_in_list();

    Value drag_payload(Point) override { return name; }
    std::unique_ptr<Control> drag_picture(const Value& payload) override;
    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

protected:
    void draw_above(Canvas& canvas) override;

private:
    Routine _lift();
    Running _lifting;
    Point _began;
    bool _on_shelf = false;
};

class Shelf : public Control {
public:
    static constexpr int COLUMNS = 10, ROWS = 4;
    static constexpr float CELL = 45;

    Shelf(Notebook& notes);
    Thing& put_down(const Good& good, Cell at);
    Rect place_of(Cell cell, Size cells = {1, 1}) const;
    bool can_drop(Point at, const Value& payload) override;
    void drop(Point at, const Value& payload) override;

protected:
    void draw(Canvas& canvas) override;
    void draw_above(Canvas& canvas) override;

private:
    Notebook& _notes;
    Rect _aimed;  // where the thing in the air would lie
    bool _free = false;
};

void build_shelf(Control& page, Notebook& notes);
