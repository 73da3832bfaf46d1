#include "base/edit.h"

#include "base/mistake.h"

Edit Edit::operator[](const KeyView& key) const {
    if (_steps == STEPS) {
        Edit next(*_root);
        next._above = std::make_shared<const Edit>(*this);
        return next[key];
    }
    Edit deeper = *this;
    deeper._path[_steps] = Key(key);
#ifdef KESTRAVIN_CHECKED
    deeper._sizes[_steps] = _value().is_list() ? _value().size() : 0;
#endif
    ++deeper._steps;
    return deeper;
}

const Value& Edit::_value() const {
    const Value* at = _above ? &_above->_value() : _root;
    for (int step = 0; step < _steps; ++step) at = &(*at)[_path[step]];
    return *at;
}

Value* Edit::_own(bool create) const {
    Value* at = _above ? _above->_own(false) : _root;
    for (int step = 0; at && step < _steps; ++step) {
#ifdef KESTRAVIN_CHECKED
        if (at->is_list() && at->size() != _sizes[step]) {
            mistake("Edit: a list on the way has grown or shrunk since, its places may have shifted");
        }
#endif
        at = at->_own_place(_path[step], create && step == _steps - 1);
        if (!at) mistake("Edit: the way to the place leads nowhere");
    }
    return at;
}

void Edit::assign(Value value) const {
    if (Value* place = _own(true)) *place = std::move(value);
}

void Edit::add(const Value& amount, const Value& start) const {
    const Value& now = is_nothing() ? start : _value();
    if (now.is_real() || amount.is_real()) return assign(now.number() + amount.number());
    assign(sum(now.whole(), amount.whole()));
}

void Edit::_subtract(const Value& amount) const {
    if (is_real() || amount.is_real()) return assign(number() - amount.number());
    assign(difference(whole(), amount.whole()));
}

bool Edit::erase(const KeyView& key) const {
    if (!has(key)) return false;
    Value* place = _own(false);
    return place && place->erase(key);
}

void Edit::push(Value value) const {
    if (Value* place = _own(false)) place->push(std::move(value));
}

void Edit::insert(Int at, Value value) const {
    if (Value* place = _own(false)) place->insert(at, std::move(value));
}

void Edit::clear() const {
    if (Value* place = _own(false)) place->clear();
}
