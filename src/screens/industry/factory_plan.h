// What the player sets on a factory's page, and what will come of it tonight. He steps the number up and down
// while each change is saved behind the page; then it shows what the night would bring now.
#pragma once

#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/industry/factory_plans.h"
#include "screens/industry/industrial_park_ui.h"

class FactoryPlan : public Column {
public:
    FactoryPlan(IndustrialParkUi& park, std::string factory);

    // On the page that was just opened and holds it: fills it, and the page's foot.
    void begin(const std::string& warehouse_caption);

protected:
    // How this kind of factory says it.
    virtual std::string target_caption(const FactoryInfo& factory) const = 0;
    virtual std::string switch_caption(const FactoryInfo& factory) const = 0;
    virtual bool can_switch(const FactoryInfo& /*factory*/) const { return true; }
    virtual void target_pressed() = 0;
    virtual std::string target_hint() const { return ""; }                             // what a press does
    virtual void list(const FactoryInfo& factory, const ProductionPreview& plan) = 0;  // into `tonight`

    FactoryInfo factory() const { return IndustrialPark::factory_info(_state, _id); }
    void set_target(Int count);

    // Groups of what comes of it: a heading with a note and what it amounts to, and lines below them. Steps
    // change what is said there, and what lies below must not move: every line stands there always.
    Column& group(const std::string& heading, const std::string& note, const std::string& sum);
    Label& say(Control& group, const std::string& text, Color color);
    void say_status(Control& group, const std::string& text);  // while a change is saved, it tells of that

    IndustrialParkUi& park;
    Column* tonight = nullptr;

private:
    // The world, as far as the night depends on it.
    struct World {
        Value items;
        Dict inventories;
        Int cash = -1, day = 0;
        bool operator==(const World&) const = default;
    };

    Button& _add_step(Control& row, const char* caption, const char* name, Int by);
    void _add_target();
    void _add_delivery();
    FactoryInfo _latest();
    void _refresh();
    void _show(const ProductionPreview& plan);
    void _toggle();
    void _toggle_delivery();
    void _save(const std::string& operation, const Value& args);
    void _wait();
    void _settled(const std::string& refusal, const ProductionPreview& plan);

    const std::string _id;
    const GameState& _state;
    World _planned;  // what is shown was reckoned with it
    Button *_less = nullptr, *_target = nullptr, *_more = nullptr, *_delivery = nullptr, *_switch = nullptr;
    Label* _status = nullptr;
    Running _waiting;
};
