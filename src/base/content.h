// The game's own long tables and texts, read from content/ once at the start. A fault in them is ours: it
// names the file, the row and the column, and the game doesn't start.
#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "base/value.h"

class ContentFault : public std::runtime_error {
public:
    ContentFault(const std::string& file, const std::string& where, const std::string& what)
        : std::runtime_error("content/" + file + ", " + where + ": " + what) {}
};

namespace Content {

// The folder that holds content/, found from the program's own place: the top of the sources for a build, or
// share/kestravin beside an installed bin.
const std::string& folder();

// Where the pictures and sounds lie that the build made from art/: build/art/, or art/ in an installed game.
const std::string& art_folder();

std::string text(const std::string& file);
Value json(const std::string& file);
Value parse_json(const std::string& file, const std::string& text);

class Table;
void at_start(std::function<void()> load);

// A line of a table. Asking for a column that the table lacks, or for a number where none stands, is a fault.
// An empty cell reads as the value given in its place, or is a fault too.
class Row {
public:
    const std::string& text(std::string_view column) const;
    Int whole(std::string_view column) const;
    Int whole(std::string_view column, Int if_empty) const;
    double real(std::string_view column) const;
    List words(std::string_view column) const;                 // of a cell like "wood wire"
    std::vector<Int> wholes(std::string_view column) const;    // of one like "650 300"
    std::vector<double> reals(std::string_view column) const;  // of one like "0.5 -2 0"
    Dict amounts(std::string_view column) const;  // of one like "arrow:20 knife"; a lone word counts 1
    const std::string& one_of(std::string_view column, std::initializer_list<std::string_view> words) const;
    const std::string& color(std::string_view column) const;  // RRGGBB
    bool is_empty(std::string_view column) const { return text(column).empty(); }
    [[noreturn]] void fault(std::string_view column, const std::string& what) const;

private:
    friend class Table;
    Row(const Table* table, std::size_t line, std::vector<std::string> cells)
        : _table(table), _line(line), _cells(std::move(cells)) {}
    const Table* _table;
    std::size_t _line;
    std::vector<std::string> _cells;
};

// A tab-separated table; its first line names the columns. Empty cells at the end of a row may be left out.
// "\n" in a cell is a line break, lines with # are remarks.
class Table {
public:
    explicit Table(const std::string& file) : Table(file, Content::text(file)) {}
    Table(const std::string& file, const std::string& text);
    Table(const Table&) = delete;
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }

    // Each word in these columns has to be known; amounts may follow it. `what` says what it isn't otherwise.
    using Known = std::function<bool(const std::string& word)>;
    void check_words(const List& columns, const Known& is_known, const std::string& what) const;

private:
    friend class Row;
    std::string _file;
    std::vector<std::string> _columns;
    std::vector<Row> _rows;
};

// One column by another: numbers("items.tsv", "kind", "kcal"). Rows without a number are left out.
Dict numbers(const std::string& file, std::string_view key_column, std::string_view number_column);
Dict texts(const std::string& file, std::string_view key_column, std::string_view text_column);

// A table that is read once, before the first scene, so that a fault in it stops the start and not the play.
// Until then (in tests) at its first use. It stands at the top of its module: `static const
// Content::Once<Catalog> …`. Before them all comes what names.tsv tells of the names in all tables.
void load_everything();

template <class T>
class Once {
public:
    explicit Once(T (*read)()) : _read(read) {
        at_start([this] { (void)**this; });
    }
    Once(const Once&) = delete;
    const T& operator*() const {
        std::call_once(_done, [this] { _value.emplace(_read()); });
        return *_value;
    }
    const T* operator->() const { return &**this; }

private:
    T (*_read)();
    mutable std::once_flag _done;
    mutable std::optional<T> _value;
};

}  // namespace Content
