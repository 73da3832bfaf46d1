// Controls that place their children. Hidden children take no room.
#pragma once

#include "engine/style.h"

// A row or a column. Spare room goes to children that ask for a share of it. In a column they also give way
// when there is too little.
class Line : public Control {
public:
    Line(bool across, float gap, std::string name) : Control(std::move(name)), _across(across), _gap(gap) {
        touch = Touch::ignore;
    }
    void set_gap(float gap);
    float gap() const { return _gap; }
    Property<Align> align{*this};  // where the children stand when nobody takes the spare room

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    std::vector<float> _widths(const std::vector<Control*>& children, float width) const;
    bool _across;
    float _gap;
};

class Row : public Line {
public:
    explicit Row(float gap = 4, std::string name = "") : Line(true, gap, std::move(name)) {}
};

class Column : public Line {
public:
    explicit Column(float gap = 4, std::string name = "") : Line(false, gap, std::move(name)) {}
};

// Cells in so many columns; each column is as wide as its widest child, or shares what is left.
class Grid : public Control {
public:
    explicit Grid(int columns, Size gap = {4, 4}, std::string name = "")
        : Control(std::move(name)), _columns(columns), _gap(gap) {
        touch = Touch::ignore;
    }
    void set_columns(int columns);
    int columns() const { return _columns; }

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    std::vector<float> _widths(const std::vector<Control*>& children, float width) const;
    std::vector<float> _heights(const std::vector<Control*>& children,
                                const std::vector<float>& widths) const;
    int _columns;
    Size _gap;
};

// One after the other, wrapping like words.
class Flow : public Control {
public:
    explicit Flow(Size gap = {4, 4}, std::string name = "") : Control(std::move(name)), _gap(gap) {
        touch = Touch::ignore;
    }

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    float _flow(float width, bool put_them) const;
    Size _gap;
};

// Room around its children, which all fill the same place.
class Margins : public Control {
public:
    explicit Margins(Sides sides = {}, std::string name = "") : Control(std::move(name)), _sides(sides) {
        touch = Touch::ignore;
    }

protected:
    virtual Sides sides() const { return _sides; }
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;

private:
    Sides _sides;
};

// A box behind its content, as large as that needs.
class Panel : public Margins {
public:
    explicit Panel(std::string name = "") : Margins({}, std::move(name)) { touch = Touch::stop; }
    explicit Panel(Box box, std::string name = "") : Panel(std::move(name)) { style->box = std::move(box); }
    Style<PanelLook> style{*this, &Theme::panel};

protected:
    Sides sides() const override;
    void draw(Canvas& canvas) override;
};

// Its children at their least size, in the middle.
class Center : public Control {
public:
    explicit Center(std::string name = "") : Control(std::move(name)) { touch = Touch::ignore; }

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void arrange() override;
};

// Its children as large as fits, always in the same proportion of width to height.
class Proportions : public Control {
public:
    explicit Proportions(float width_by_height, std::string name = "")
        : Control(std::move(name)), _ratio(width_by_height) {
        touch = Touch::ignore;
    }

protected:
    void arrange() override;

private:
    float _ratio;
};
