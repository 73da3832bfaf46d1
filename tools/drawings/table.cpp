#include "table.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

std::string read_text(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    if (!file || !(text << file.rdbuf())) throw std::runtime_error("cannot read " + path);
    return text.str();
}

std::vector<Row> read_table(const std::string& path) { return table_in(read_text(path)); }

std::vector<Row> table_in(const std::string& text) {
    std::istringstream lines(text);
    std::vector<Row> rows;
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#') continue;
        Row row;
        std::istringstream cells(line);
        for (std::string cell; std::getline(cells, cell, '\t');) row.push_back(cell);
        rows.push_back(row);
    }
    return rows;
}
