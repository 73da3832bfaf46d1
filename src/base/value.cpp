#include "base/value.h"

#include <algorithm>
#include <atomic>
#include <limits>

#include "base/mistake.h"

namespace detail {

// Starts at 1 for whoever makes the node, so a new node's address is stored without a call to
// share().
struct SharedNode {
    std::atomic<std::uint32_t> owners{1};
};

struct TextNode : SharedNode {
    explicit TextNode(std::string t) : text(std::move(t)) {}
    std::string text;
    std::atomic<std::uint32_t> hash{0};  // worked out when the text first serves as a key

    // 0 means not worked out yet. Two threads may both do the work, but they store the same
    // number, so relaxed order is enough.
    std::uint32_t key() {
        std::uint32_t known = hash.load(std::memory_order_relaxed);
        if (known == 0) hash.store(known = key_hash(text), std::memory_order_relaxed);
        return known;
    }
};

struct ListNode : SharedNode {
    std::vector<Value> values;
};

struct DictNode : SharedNode {
    Table table;
};

// Whoever shares a node already holds it, so no order is needed here.
static void share(SharedNode* node) { node->owners.fetch_add(1, std::memory_order_relaxed); }
// True for the last owner, who has to delete the node. The order lets that owner see all that the
// others did before they left.
static bool leave(SharedNode* node) { return node->owners.fetch_sub(1, std::memory_order_acq_rel) == 1; }
static bool alone(SharedNode* node) { return node->owners.load(std::memory_order_acquire) == 1; }

}  // namespace detail

using namespace detail;

// Given out by reference for missing entries, so a lookup in a lookup may go on from it and finds
// nothing again.
static const Value NOTHING;

Cell::Cell(Int column, Int row) {
    constexpr Int LEAST = std::numeric_limits<std::int32_t>::min(),
                  MOST = std::numeric_limits<std::int32_t>::max();
    x = static_cast<std::int32_t>(std::clamp(column, LEAST, MOST));
    y = static_cast<std::int32_t>(std::clamp(row, LEAST, MOST));
}

// Takes no share in the node, so the view is good only as long as the value keeps its text. An
// empty text has no node and becomes a literal.
KeyView::KeyView(const Value& value) {
    if (value.is_whole()) *this = KeyView(value.whole());
    if (!value.is_text()) return;
    _node = value._node<TextNode>();
    _text = value.text().data();
    _size = static_cast<std::uint32_t>(value.text().size());
    _hash = _node ? _node->key() : key_hash("");
    _form = _node ? KeyForm::shared : KeyForm::literal;
}
KeyView::KeyView(const Edit& edit) : KeyView(static_cast<const Value&>(edit)) {}

Key::Key(const KeyView& view) : _hash(view._hash), _form(view._form) {
    if (_form == KeyForm::whole) {
        // A literal stays where it is and only its address is kept, if its size fits into 16 bits.
        // A shared text gains an owner. Any other text, and a literal above 65535 bytes, is copied
        // into a node of the key's own.
        _bits = std::bit_cast<std::uint64_t>(view._whole);
    } else if (_form == KeyForm::literal && view._size <= std::numeric_limits<std::uint16_t>::max()) {
        _bits = std::bit_cast<std::uint64_t>(view._text);
        _size = static_cast<std::uint16_t>(view._size);
    } else if (_form == KeyForm::shared) {
        _bits = std::bit_cast<std::uint64_t>(view._node);
        _share();
    } else if (_form != KeyForm::none) {
        _bits = std::bit_cast<std::uint64_t>(new TextNode(std::string(view.text())));
        _form = KeyForm::shared;
    }
}

std::string_view Key::text() const {
    if (_form == KeyForm::literal) return {std::bit_cast<const char*>(_bits), _size};
    return _form == KeyForm::shared ? std::string_view(_node()->text) : std::string_view();
}

Key::operator KeyView() const {
    KeyView view;
    view._form = _form;
    view._hash = _hash;
    view._whole = whole();
    view._text = text().data();
    view._size = static_cast<std::uint32_t>(text().size());
    if (_form == KeyForm::shared) view._node = _node();
    return view;
}

bool Key::_equals(const KeyView& other) const {
    // A whole number never equals a text, and two keys that are none are not equal either.
    if (!is_text() || !other.is_text()) return is_whole() && other.is_whole() && whole() == other._whole;
    std::string_view own = text();
    // Texts from one node or one literal have the same address, which spares comparing their
    // characters.
    return own.size() == other._size && (own.data() == other._text || own == other.text());
}

void Key::_share() const { detail::share(_node()); }
void Key::_release() {
    if (leave(_node())) delete _node();
}

Value::Value(std::string text, Kind kind) : _kind(kind) {
    // An empty text stays without a node, which _string() answers with an empty string.
    if (!text.empty()) _bits = std::bit_cast<std::uint64_t>(new TextNode(std::move(text)));
}

Value::Value(const Key& key) {
    if (key.is_whole()) *this = Value(key.whole());
    if (!key.is_text()) return;
    KeyView view = key;
    if (!view._node) {
        *this = Value(view.text());
    } else {
        // _share() goes by _bits, so the address has to be there first.
        _bits = std::bit_cast<std::uint64_t>(view._node);
        _kind = Kind::text;
        _share();
    }
}

void Value::_share() const {
    if (_bits) detail::share(_node<SharedNode>());
}

void Value::_release() {
    // Only for kinds that have nodes: the bits of a whole number would be taken for an address.
    // _bits keeps the old address, so the caller has to replace it.
    if (!_bits || !leave(_node<SharedNode>())) return;
    // SharedNode has no virtual destructor, so the kind has to tell which type is deleted. Texts
    // and bytes both use TextNode.
    if (_kind == Kind::list) {
        delete _node<ListNode>();
    } else if (_kind == Kind::dict) {
        delete _node<DictNode>();
    } else {
        delete _node<TextNode>();
    }
}

const std::string& Value::_string(Kind kind) const {
    // Static, so that the reference outlives the call.
    static const std::string EMPTY;
    return _kind == kind && _bits ? _node<TextNode>()->text : EMPTY;
}

const std::vector<Value>& Value::_elements() const {
    static const std::vector<Value> EMPTY;
    return _kind == Kind::list && _bits ? _node<ListNode>()->values : EMPTY;
}

const Table& Value::_table() const {
    static const Table EMPTY;
    return _kind == Kind::dict && _bits ? _node<DictNode>()->table : EMPTY;
}

Int Value::_size() const {
    return _kind == Kind::list ? static_cast<Int>(_elements().size()) : _table().size();
}

const Value* Value::_find(const KeyView& key) const {
    if (_kind == Kind::dict) return _bits ? _node<DictNode>()->table.find(key) : nullptr;
    const auto& values = _elements();
    // A list has no places counted from its end: a negative key finds nothing.
    if (!key.is_whole() || key.whole() < 0 || key.whole() >= static_cast<Int>(values.size())) return nullptr;
    return &values[static_cast<std::size_t>(key.whole())];
}

const Value& Value::operator[](const KeyView& key) const {
    const Value* value = _find(key);
    return value ? *value : NOTHING;
}

bool Value::_equals(const Value& other) const {
    if (_kind != other._kind) return false;
    switch (_kind) {
        case Kind::real:
            return real() == other.real();  // the two zeros
        case Kind::point:
            return point() == other.point();
        case Kind::text:
            return text() == other.text();
        case Kind::bytes:
            return bytes() == other.bytes();
        case Kind::list:
            return list() == other.list();
        case Kind::dict:
            return dict() == other.dict();
        // Kinds without a case of their own get false whatever they hold, so equal ones must have
        // been recognised before this call.
        default:
            return false;
    }
}

std::vector<Value>& Value::_own_elements() {
    if (!_bits) {
        _bits = std::bit_cast<std::uint64_t>(new ListNode);
    } else if (!alone(_node<ListNode>())) {
        auto* own = new ListNode;
        // Copied before the release, since another thread may give up its share meanwhile and
        // leave this one as the last, which deletes the node.
        own->values = _node<ListNode>()->values;
        _release();
        _bits = std::bit_cast<std::uint64_t>(own);
    }
    return _node<ListNode>()->values;
}

Table& Value::_own_table() {
    if (!_bits) {
        _bits = std::bit_cast<std::uint64_t>(new DictNode);
    } else if (!alone(_node<DictNode>())) {
        auto* own = new DictNode;
        own->table = _node<DictNode>()->table;
        _release();
        _bits = std::bit_cast<std::uint64_t>(own);
    }
    return _node<DictNode>()->table;
}

Value* Value::_own_place(const KeyView& key, bool create) {
    // Only a dictionary can gain an entry this way; a list grows by push() and insert().
    if (_kind == Kind::dict && create && key.fits()) return &_own_table().place(key);
    // Looks before it takes ownership, so a key that isn't there costs no copy of a shared node.
    // The place is then looked up again, as the node may be a new one.
    if (!_find(key)) return nullptr;
    return _kind == Kind::dict ? _own_table().find(key)
                               : &_own_elements()[static_cast<std::size_t>(key.whole())];
}

void Value::set(const KeyView& key, Value value) {
    Value* place = _own_place(key, true);
    if (!place) return mistake("set: not a dictionary, not a place of a list, or a key of another kind");
    *place = std::move(value);
}

bool Value::erase(const KeyView& key) {
    if (!_find(key)) return false;
    if (_kind == Kind::dict) return _own_table().erase(key);
    auto& values = _own_elements();
    // Later elements move down by one place.
    values.erase(values.begin() + key.whole());
    return true;
}

void Value::push(Value value) {
    if (_kind != Kind::list) return mistake("push: not a list");
    // The parameter is a value of its own, so pushing one of the list's own elements survives the
    // vector's growth.
    _own_elements().push_back(std::move(value));
}

void Value::insert(Int place, Value value) {
    // A place equal to the size is allowed and appends.
    if (_kind != Kind::list || place < 0 || place > size()) return mistake("insert: no such place in a list");
    auto& values = _own_elements();
    values.insert(values.begin() + place, std::move(value));
}

void Value::clear() {
    // Relies on Kind naming all kinds with nodes from text onwards. The node is let go, not
    // emptied, so other owners keep their contents.
    if (_kind < Kind::text) return mistake("clear: nothing to empty");
    *this = Value(_kind);
}

Edit Value::edit() { return Edit(*this); }
Edit Value::edit(const KeyView& key) { return Edit(*this)[key]; }

Dict::Dict(std::initializer_list<Entry> entries) : Dict() {
    _own_table().reserve(static_cast<Int>(entries.size()));
    // A key that comes twice keeps its first place and gets its last value: a: 1, b: 2, a: 3 gives
    // a: 3, b: 2.
    for (const Entry& entry : entries) set(entry.key, entry.value);
}

List::List(std::initializer_list<Value> values) : List() {
    if (values.size() > 0) _own_elements() = values;
}
