#include "base/config_file.h"

#include <charconv>
#include <cmath>
#include <optional>
#include <sstream>

#include "base/files.h"
#include "base/text.h"

static std::string written(const Value& value) {
    if (!value.is_text()) return to_text(value);
    std::string out = "\"";
    for (char c : value.text()) {
        if (c == '"' || c == '\\') out += '\\';
        out += c == '\n' ? std::string("\\n") : std::string(1, c);
    }
    return out + '"';
}

static std::optional<std::string> unquoted(std::string_view line) {
    std::string text;
    for (std::size_t at = 1; at + 1 < line.size(); ++at) {
        bool escaped = line[at] == '\\' && at + 2 < line.size();
        if (escaped) ++at;
        text += escaped && line[at] == 'n' ? '\n' : line[at];
    }
    if (line.size() < 2 || !line.ends_with('"')) return std::nullopt;
    return text;
}

template <class T>
static std::optional<T> number(std::string_view line) {
    T value{};
    auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), value);
    if (error != std::errc() || end != line.data() + line.size()) return std::nullopt;
    return value;
}

static Value understood(std::string_view line) {
    if (line == "true" || line == "false") return line == "true";
    if (line.starts_with('"')) {
        auto text = unquoted(line);
        return text ? Value(*text) : Value();
    }
    if (auto whole = number<Int>(line)) return *whole;
    if (auto real = number<double>(line); real && std::isfinite(*real))
        return *real;  // "nan" reads as one, too
    return {};
}

void ConfigFile::load(const std::string& path) {
    _sections.clear();
    std::istringstream lines(Files::read(path).value_or(""));
    std::string section;
    for (std::string line; std::getline(lines, line);) {
        std::size_t equals = line.find('=');
        if (line.starts_with('[') && line.ends_with(']')) {
            section = line.substr(1, line.size() - 2);
        } else if (equals != std::string::npos) {
            Value value = understood(std::string_view(line).substr(equals + 1));
            if (!value.is_nothing()) set(section, line.substr(0, equals), value);
        }
    }
}

bool ConfigFile::save(const std::string& path) const {
    std::string out;
    for (const auto& [section, keys] : _sections.dict()) {
        out += format_text("[%s]\n", section);
        for (const auto& [key, value] : keys.dict()) out += format_text("%s=%s\n", key, written(value));
    }
    return Files::write(path, out) == Files::Written::done;
}

void ConfigFile::set(const std::string& section, const std::string& key, Value value) {
    if (!_sections.has(section)) _sections.set(section, Dict());
    _sections.edit(section)[key] = std::move(value);
}

void ConfigFile::erase(const std::string& section, const std::string& key) {
    if (has(section, key)) _sections.edit(section).erase(key);
}

Value ConfigFile::_number(const std::string& section, const std::string& key) const {
    const Value& value = _sections[section][key];
    if (value.is_flag()) return value.flag() ? 1 : 0;
    return value.is_text() ? Value() : value;
}
