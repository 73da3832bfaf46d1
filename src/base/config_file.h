// Settings in a file that a person can read: named sections, and keys with a text, a number or true and
// false.
#pragma once

#include <string>

#include "base/value.h"

class ConfigFile {
public:
    // A missing file, or lines that make no sense, leave the defaults of whoever asks.
    void load(const std::string& path);
    bool save(const std::string& path) const;

    // Whole numbers, reals and flags stand in for each other here, since people write 1 for 1.0 and for true.
    Int get(const std::string& section, const std::string& key, WholeLike auto otherwise) const {
        const Value number = _number(section, key);
        return number.is_real() ? to_whole(number.real()) : number.is_whole() ? number.whole() : otherwise;
    }
    double get(const std::string& section, const std::string& key, double otherwise) const {
        const Value number = _number(section, key);
        return number.is_nothing() ? otherwise : number.number();
    }
    bool get(const std::string& section, const std::string& key, std::same_as<bool> auto otherwise) const {
        return get(section, key, otherwise ? 1.0 : 0.0) != 0;
    }
    std::string get(const std::string& section, const std::string& key,
                    const TextLike auto& otherwise) const {
        return _sections[section].get(key, otherwise);
    }

    bool has(const std::string& section, const std::string& key) const { return _sections[section].has(key); }
    void set(const std::string& section, const std::string& key, Value value);
    void erase(const std::string& section, const std::string& key);
    void erase_section(const std::string& section) { _sections.erase(section); }

private:
    // Whole or real; nothing where no number stands.
    Value _number(const std::string& section, const std::string& key) const;

    Dict _sections;
};
