// Layout: the mark, the number of texts, every text once (its length and bytes), the value, the checksum.
// A value is a letter for its kind and what belongs to it; texts and keys are places in the list of texts.
// Numbers are written seven bits a byte, the lowest first, and signed ones with their sign in the lowest bit.
#include "base/stored_form.h"

#include <cmath>
#include <cstring>
#include <openssl/evp.h>

#include "base/text.h"

// from_stored turns away whatever does not begin with this mark, and the checksum covers it as
// well.
static constexpr std::string_view MARK = "KSV1";
static constexpr std::size_t CHECKSUM_BYTES = 8;
// The outermost value has depth 0, so one at depth 100 is still stored and one at 101 is refused.
// Writer and Reader share the limit: what the one writes the other accepts, and neither recurses
// further than this.
static constexpr int DEEPEST = 100;

// Every step can be undone, so two inputs of one length that differ in a single word never agree.
static std::uint64_t checksum(std::string_view bytes) {
    // The length goes in first because the last word is filled up with zeros: without it, "a" and
    // "a" followed by a zero byte would have the same sum.
    std::uint64_t sum = bytes.size();
    for (std::size_t at = 0; at < bytes.size(); at += 8) {
        std::uint64_t word = 0;
        std::memcpy(&word, bytes.data() + at, std::min<std::size_t>(8, bytes.size() - at));
        // The factor is odd, which makes the multiplication reversible modulo 2^64. It carries
        // differences only upwards, so the rotation brings the high bits down again for the next
        // word.
        sum = std::rotl((sum ^ word) * 0x9E3779B97F4A7C15u, 29);
    }
    return sum;
}

namespace {

// Builds the list of texts and the value side by side in one walk, since the list stands first in
// the layout but is complete only when the walk is over; finished() then joins them. A Writer
// serves one record.
class Writer {
public:
    // False when a value is nested too deeply or holds a NaN. _tree then ends halfway through, so
    // finished() must not be called.
    bool write(const Value& value, int depth = 0);
    std::string finished() const;

private:
    void _number(std::uint64_t number) { _append(_tree, number); }
    // Keeps small negative numbers short: 0, -1, 1, -2 become 0, 1, 2, 3. For -1 all bits are set;
    // shifted they end in a 0, and turning every bit over leaves 1.
    void _signed(Int number) {
        auto bits = static_cast<std::uint64_t>(number);
        _number(bits << 1 ^ (number < 0 ? ~std::uint64_t{0} : 0));
    }
    // Takes the bytes as they lie in memory, so Reader::_raw has to read them back as the same
    // type.
    void _raw(const auto& value) { _tree.append(reinterpret_cast<const char*>(&value), sizeof value); }
    void _text(const KeyView& text);
    // The top bit of a byte says that more follow. 300 becomes 172 and 2: its low seven bits are
    // 44, plus 128, and 300 >> 7 is 2.
    static void _append(std::string& out, std::uint64_t number) {
        for (; number >= 128; number >>= 7) out += static_cast<char>(number | 128);
        out += static_cast<char>(number);
    }

    Dict _places;  // of every text in the list of texts
    std::string _texts, _tree;
};

void Writer::_text(const KeyView& text) {
    const Value* known = _places.find(text);
    // Places count up from 0 in the order in which texts first appear, so the Reader gets the same
    // ones by reading the list in turn. The texts a, b, a are written as 0, 1, 0.
    Int place = known ? known->whole() : _places.size();
    if (!known) {
        _places.set(text, place);
        _append(_texts, text.text().size());
        _texts += text.text();
    }
    _number(static_cast<std::uint64_t>(place));
}

bool Writer::write(const Value& value, int depth) {
    if (depth > DEEPEST) return false;
    // The letters stand in the order of Kind and have to change with it. The '?' holds the place
    // of flags, which carry their value in the letter itself.
    _tree += value.is_flag() ? (value.flag() ? 'T' : 'F') : "-?irxptbld"[static_cast<int>(value.kind())];
    switch (value.kind()) {
        case Kind::nothing:
        case Kind::flag:
            break;
        case Kind::whole:
            _signed(value.whole());
            break;
        case Kind::real:
            _raw(value.real());
            // Reader refuses NaN too, so the whole record is given up here rather than when it is
            // read.
            return !std::isnan(value.real());
        case Kind::cell:
            _signed(value.cell().x), _signed(value.cell().y);
            break;
        case Kind::point:
            _raw(value.point());
            return !std::isnan(value.point().x) && !std::isnan(value.point().y);
        case Kind::text:
            _text(value);
            break;
        case Kind::bytes:
            _number(value.bytes().size());
            _tree += value.bytes();
            break;
        case Kind::list:
            _number(value.list().size());
            for (const Value& element : value.list()) {
                if (!write(element, depth + 1)) return false;
            }
            break;
        case Kind::dict:
            _number(static_cast<std::uint64_t>(value.size()));
            for (const auto& [key, entry] : value.dict()) {
                // Keys have a letter of their own, by which Reader::_dict knows whether a number
                // or a place in the list of texts follows.
                _tree += key.is_whole() ? 'i' : 't';
                key.is_whole() ? _signed(key.whole()) : _text(key);
                if (!write(entry, depth + 1)) return false;
            }
            break;
    }
    return true;
}

std::string Writer::finished() const {
    std::string out(MARK);
    // The 32 bytes leave room for the mark (4), the number of texts (at most 10) and the checksum
    // (8), so that nothing has to be moved while the parts are joined.
    out.reserve(_texts.size() + _tree.size() + 32);
    _append(out, static_cast<std::uint64_t>(_places.size()));
    out += _texts;
    out += _tree;
    return detail::sealed(std::move(out));
}

// Every read checks what is left; after the first that fails nothing more is read.
class Reader {
public:
    // Only a view is kept: the bytes must outlive the Reader.
    explicit Reader(std::string_view bytes) : _rest(bytes) {}

    std::optional<Value> everything() {
        // _count() never gives more than the bytes that are left, which also bounds what is
        // reserved for a made-up number.
        std::uint64_t texts = _count();
        _texts.reserve(texts);
        while (texts-- > 0 && !_failed) _texts.emplace_back(_bytes(_count()));
        Value value = _value(0);
        // Bytes left over after the value are as wrong as missing ones.
        if (_failed || !_rest.empty()) return std::nullopt;
        return value;
    }

private:
    std::string_view _bytes(std::uint64_t count) {
        if (count > _rest.size()) return _failed = true, std::string_view();
        std::string_view taken = _rest.substr(0, count);
        _rest.remove_prefix(count);
        return taken;
    }
    std::uint64_t _number() {
        std::uint64_t number = 0;
        // Shifts run from 0 to 63, so a number has ten bytes at most. If the tenth still announces
        // another, the read fails.
        for (int shift = 0; shift < 64 && !_failed; shift += 7) {
            std::string_view next = _bytes(1);
            if (next.empty()) break;
            auto byte = static_cast<unsigned char>(next[0]);
            number |= static_cast<std::uint64_t>(byte & 127) << shift;
            if (byte < 128) return number;
        }
        _failed = true;
        return 0;
    }
    // A number of things that are still to come, each at least one byte long.
    std::uint64_t _count() {
        // Zero after a failure, so the loops that count down from it do not start.
        std::uint64_t count = _number();
        if (count > _rest.size()) _failed = true;
        return _failed ? 0 : count;
    }
    Int _signed() {
        std::uint64_t bits = _number();
        // Undoes Writer::_signed: 3 is 1 with the sign bit set, and 1 with every bit turned over
        // is -2.
        return static_cast<Int>(bits >> 1 ^ (bits & 1 ? ~std::uint64_t{0} : 0));
    }
    template <class T>
    T _raw() {
        T value{};
        std::string_view bytes = _bytes(sizeof value);
        // Copied because the bytes may lie at any address, not just one that suits T. After a
        // failure the value stays zero.
        if (!_failed) std::memcpy(&value, bytes.data(), sizeof value);
        return value;
    }
    // The reference stays good because everything() has read all texts before the first value, and
    // _texts does not grow after that.
    const Value& _text() {
        static const Value NONE;
        std::uint64_t place = _number();
        if (place < _texts.size()) return _texts[place];
        _failed = true;
        return NONE;
    }
    Value _value(int depth);
    Value _list(int depth);
    Value _dict(int depth);

    std::string_view _rest;
    std::vector<Value> _texts;
    bool _failed = false;
};

Value Reader::_value(int depth) {
    std::string_view kind = _bytes(1);
    // A list in a list costs only two bytes a level, so without the limit a short input could use
    // up the stack.
    if (_failed || depth > DEEPEST) return _failed = true, Value();
    switch (kind[0]) {
        case '-':
            return Value();
        case 'F':
            return false;
        case 'T':
            return true;
        case 'i':
            return _signed();
        case 'r': {
            auto real = _raw<double>();
            _failed |= std::isnan(real);
            return real;
        }
        case 'x': {
            // The declarations run from left to right, so the column is read first, as it was
            // written.
            Int column = _signed(), row = _signed();
            Cell cell(column, row);
            // Cell clamps to 32 bits. A column of 3000000000 would come back as 2147483647, and
            // the comparison notices that.
            _failed |= cell.x != column || cell.y != row;
            return cell;
        }
        case 'p': {
            auto point = _raw<Point>();
            _failed |= std::isnan(point.x) || std::isnan(point.y);
            return point;
        }
        case 't':
            return _text();
        case 'b':
            return Value::from_bytes(std::string(_bytes(_count())));
        case 'l':
            return _list(depth);
        case 'd':
            return _dict(depth);
        default:
            return _failed = true, Value();
    }
}

Value Reader::_list(int depth) {
    List list;
    // After a failure the list is cut short; that does no harm, as everything() then drops the
    // whole value.
    for (std::uint64_t left = _count(); left > 0 && !_failed; --left) list.push(_value(depth + 1));
    return list;
}

Value Reader::_dict(int depth) {
    Dict dict;
    std::uint64_t entries = _count();
    for (std::uint64_t left = entries; left > 0 && !_failed; --left) {
        std::string_view kind = _bytes(1);
        _failed |= kind != "i" && kind != "t";
        const KeyView key = kind == "i" ? KeyView(_signed()) : KeyView(_text());
        Value value = _value(depth + 1);
        // After a failed read the key may stand for nothing, so it must not reach set().
        if (!_failed) dict.set(key, std::move(value));
    }
    // Setting a key again replaces its value, so three entries with the keys 1, 2, 1 leave a size
    // of 2.
    _failed |= dict.size() != static_cast<Int>(entries);  // a key came twice
    return dict;
}

}  // namespace

std::string detail::sealed(std::string body) {
    std::uint64_t sum = checksum(body);
    // These are the bytes as the machine holds them, and from_stored copies them back the same
    // way. Their number has to equal CHECKSUM_BYTES.
    body.append(reinterpret_cast<const char*>(&sum), sizeof sum);
    return body;
}

std::string to_stored(const Value& value) {
    Writer writer;
    // The empty text can't be mistaken for a record, which has at least its mark and checksum.
    return writer.write(value) ? writer.finished() : "";
}

std::optional<Value> from_stored(std::string_view bytes) {
    // With at least 12 bytes the mark and the checksum can't overlap, and the subtraction below
    // stays inside the input.
    if (bytes.size() < MARK.size() + CHECKSUM_BYTES || !bytes.starts_with(MARK)) return std::nullopt;
    std::uint64_t sum = 0;
    std::memcpy(&sum, bytes.data() + bytes.size() - CHECKSUM_BYTES, CHECKSUM_BYTES);
    // The sum was worked out before it was appended, so it has to come off before the comparison.
    bytes.remove_suffix(CHECKSUM_BYTES);
    if (sum != checksum(bytes)) return std::nullopt;
    return Reader(bytes.substr(MARK.size())).everything();
}

std::string sha256(std::string_view bytes) {
    unsigned char digest[32];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_sha256(), nullptr);
    return hex_digits({reinterpret_cast<const char*>(digest), sizeof digest});
}
