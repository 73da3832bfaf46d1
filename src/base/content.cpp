#include "base/content.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <unordered_set>

#include "base/files.h"
#include "base/text.h"

namespace fs = std::filesystem;

namespace Content {

static std::string find_folder() {
    fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
    for (fs::path at = program; at.has_relative_path(); at = at.parent_path()) {
        if (fs::is_directory(at / "content")) return at.string() + "/";
        if (fs::is_directory(at / "share/kestravin/content")) return (at / "share/kestravin/").string();
    }
    throw std::runtime_error("The folder content/ lies neither above " + program.string() +
                             " nor in share/kestravin.");
}

const std::string& folder() {
    static const std::string FOUND = find_folder();
    return FOUND;
}

const std::string& art_folder() {
    static const std::string FOUND =
        folder() + (fs::is_directory(folder() + "build/art") ? "build/art/" : "art/");
    return FOUND;
}

std::string text(const std::string& file) {
    auto bytes = Files::read(folder() + "content/" + file);
    if (!bytes) throw ContentFault(file, "the whole file", "it is missing or can't be read");
    return *bytes;
}

static Value to_value(const nlohmann::ordered_json& json) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<Int>();
    if (json.is_number()) return json.get<double>();
    if (json.is_string()) return json.get<std::string>();
    if (json.is_array()) {
        List list;
        for (const auto& element : json) list.push(to_value(element));
        return list;
    }
    if (json.is_object()) {
        Dict dict;
        for (const auto& [key, entry] : json.items()) dict.set(key, to_value(entry));
        return dict;
    }
    return {};
}

Value json(const std::string& file) { return parse_json(file, text(file)); }

Value parse_json(const std::string& file, const std::string& text) {
    try {
        return to_value(nlohmann::ordered_json::parse(text));
    } catch (const nlohmann::ordered_json::parse_error& error) {
        throw ContentFault(file, "byte " + std::to_string(error.byte), error.what());
    }
}

static std::vector<std::string> split(std::string_view line, char separator) {
    std::vector<std::string> parts;
    for (std::size_t from = 0; from <= line.size();) {
        std::size_t to = std::min(line.find(separator, from), line.size());
        parts.emplace_back(line.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

static void unescape(std::string& cell) { cell = replaced(std::move(cell), "\\n", "\n"); }

Table::Table(const std::string& file, const std::string& text) : _file(file) {
    std::size_t number = 0;
    for (std::string& line : split(text, '\n')) {
        ++number;
        if (line.ends_with('\r')) line.pop_back();
        if (line.empty() || line.starts_with('#')) continue;
        auto cells = split(line, '\t');
        if (_columns.empty()) {
            _columns = std::move(cells);
            continue;
        }
        std::ranges::for_each(cells, unescape);
        if (cells.size() > _columns.size()) {
            throw ContentFault(file, "row " + std::to_string(number),
                               std::to_string(cells.size()) + " cells under " +
                                   std::to_string(_columns.size()) + " columns");
        }
        cells.resize(_columns.size());
        _rows.push_back(Row(this, number, std::move(cells)));
    }
}

void Row::fault(std::string_view column, const std::string& what) const {
    throw ContentFault(_table->_file, "row " + std::to_string(_line) + ", column " + std::string(column),
                       what);
}

const std::string& Row::text(std::string_view column) const {
    auto found = std::ranges::find(_table->_columns, column);
    if (found == _table->_columns.end()) fault(column, "there is no such column");
    return _cells[static_cast<std::size_t>(found - _table->_columns.begin())];
}

const std::string& Row::one_of(std::string_view column, std::initializer_list<std::string_view> words) const {
    const std::string& word = text(column);
    if (!is_one_of(word, words)) fault(column, "'" + word + "' means nothing here");
    return word;
}

const std::string& Row::color(std::string_view column) const {
    const std::string& digits = text(column);
    if (digits.size() != 6 || digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        fault(column, "'" + digits + "' is no color");
    return digits;
}

template <class T>
static T number(const Row& row, std::string_view column, std::string_view digits) {
    T value{};
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error != std::errc() || end != digits.data() + digits.size())
        row.fault(column, "'" + std::string(digits) + "' is no such number");
    return value;
}

static std::vector<std::function<void()>>& loads() {
    static std::vector<std::function<void()>> all;
    return all;
}

void at_start(std::function<void()> load) { loads().push_back(std::move(load)); }

void Table::check_words(const List& columns, const Known& is_known, const std::string& what) const {
    for (const Row& row : _rows) {
        for (const std::string& column : columns.list()) {
            const Dict words = row.amounts(column);
            for (const auto& [key, amount] : words.dict())
                if (const std::string word(key.text()); !is_known(word))
                    row.fault(column, "'" + word + "' is no " + what);
        }
    }
}

static void check_names() {
    std::map<std::string, Table> tables;  // each is read once
    const auto table = [&](const std::string& file) -> const Table& {
        return tables.try_emplace(file, file).first->second;
    };
    for (const Row& row : Table("names.tsv")) {
        const std::string &of = row.text("of"), &by = row.text("by");
        std::unordered_set<std::string> names;
        if (!by.empty())
            for (const Row& named : table(of)) names.insert(named.text(by));
        const auto is_known = [&](const std::string& word) {
            return by.empty() ? Files::exists(art_folder() + replaced(of, "*", word)) : names.contains(word);
        };
        table(row.text("table"))
            .check_words(row.words("columns"), is_known, by.empty() ? "file art/" + of : by + " of " + of);
    }
}

void load_everything() {
    check_names();
    for (const auto& load : loads()) load();
}

Dict numbers(const std::string& file, std::string_view key_column, std::string_view number_column) {
    Dict found;
    for (const Row& row : Table(file)) {
        if (!row.is_empty(number_column)) found.set(row.text(key_column), row.whole(number_column));
    }
    return found;
}

Dict texts(const std::string& file, std::string_view key_column, std::string_view text_column) {
    Dict found;
    for (const Row& row : Table(file)) found.set(row.text(key_column), row.text(text_column));
    return found;
}

Int Row::whole(std::string_view column) const { return number<Int>(*this, column, text(column)); }
Int Row::whole(std::string_view column, Int if_empty) const {
    return is_empty(column) ? if_empty : whole(column);
}
double Row::real(std::string_view column) const { return number<double>(*this, column, text(column)); }

List Row::words(std::string_view column) const {
    List words;
    for (const std::string& word : split(text(column), ' '))
        if (!word.empty()) words.push(word);
    return words;
}

template <class T>
static std::vector<T> all_numbers(const Row& row, std::string_view column) {
    std::vector<T> numbers;
    for (const List all = row.words(column); const std::string& word : all.list())
        numbers.push_back(number<T>(row, column, word));
    return numbers;
}

std::vector<Int> Row::wholes(std::string_view column) const { return all_numbers<Int>(*this, column); }
std::vector<double> Row::reals(std::string_view column) const { return all_numbers<double>(*this, column); }

Dict Row::amounts(std::string_view column) const {
    Dict amounts;
    for (const List all = words(column); const std::string& word : all.list()) {
        const std::size_t colon = word.find(':');
        const bool alone = colon == std::string::npos;
        amounts.set(word.substr(0, colon), alone ? 1 : number<Int>(*this, column, word.substr(colon + 1)));
    }
    return amounts;
}

}  // namespace Content
