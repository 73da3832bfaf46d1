#pragma once
#include <string>
#include <vector>

using Row = std::vector<std::string>;

// Both throw std::runtime_error when the file cannot be read.
std::string read_text(const std::string& path);
// Tab-separated cells; empty lines and lines that begin with # are left out.
std::vector<Row> read_table(const std::string& path);
std::vector<Row> table_in(const std::string& text);
