// A handle on a place inside a record, for changing it:
//
//     Edit rat = state.edit_item(11);
//     rat["health"] = 40;
//     rat["state"]["fed"] += 1;
//
// It knows the way from the table to the place and goes it again at every use. So a copy of the world that
// was taken in between keeps what it had, and a table that has grown does no harm. It is short-lived all the
// same: it points at the table object it was made from, and in a list the place may later be somebody else's.
// Keep uids.
#pragma once

#include <memory>

#include "base/value.h"

class Edit : public Reads<Edit> {
public:
    Edit(Value& record) : _root(&record) {}
    Edit(const Edit&) = default;

    Edit operator[](const KeyView& key) const;

    // `handle["key"] = …` assigns. `handle = …` would look like taking another record, so it doesn't compile.
    void operator=(Value value) && { assign(std::move(value)); }
    void operator=(const Edit& other) && { assign(other); }
    // Adding to what is absent starts from 0, or from `start`: rat["health"].add(-1, 100). A real stays a
    // real.
    void add(const Value& amount, const Value& start = 0) const;
    void operator+=(const Value& amount) && { add(amount); }
    void operator-=(const Value& amount) && { _subtract(amount); }

    // As on Value. A way that leads nowhere is a mistake and changes nothing.
    void assign(Value value) const;
    void set(const KeyView& key, Value value) const { (*this)[key].assign(std::move(value)); }
    bool erase(const KeyView& key) const;
    void push(Value value) const;
    void insert(Int place, Value value) const;
    void clear() const;

    operator const Value&() const { return _value(); }
    bool operator==(const TextLike auto& other) const { return _value() == other; }
    friend bool operator==(const Edit& a, const Value& b) { return a._value() == b; }
    friend bool operator==(const Edit& a, const Edit& b) { return a._value() == b._value(); }

private:
    friend class Reads<Edit>;
    static constexpr int STEPS = 8;

    const Value& _value() const;
    Value* _own(bool create) const;  // the place itself, shared with nobody; null when the way leads nowhere
    void _subtract(const Value& amount) const;

    Value* _root;
    std::shared_ptr<const Edit> _above;  // the way until here, where it has more than STEPS steps
    int _steps = 0;
    Key _path[STEPS];
#ifdef KESTRAVIN_CHECKED
    // Of the lists on the way when the handle was made: later places may have shifted.
    Int _sizes[STEPS] = {};
#endif
};
