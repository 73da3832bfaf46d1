// The game's own files, for tests that read them.
#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "base/content.h"
#include "base/files.h"

// Every file below a folder beside content/, under its name from there.
inline void read_folder(const std::string& folder,
                        const std::function<void(const std::string& file, const std::string& text)>& tell) {
    const std::filesystem::path top = Content::folder() + folder;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        if (!entry.is_regular_file()) continue;
        tell(std::filesystem::relative(entry.path(), top).string(), Files::read(entry.path()).value());
    }
}

inline bool is_letter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

inline std::set<std::string> words_of(const std::string& text) {
    std::set<std::string> words;
    for (auto end = text.begin(); end != text.end();) {
        const auto begin = std::find_if(end, text.end(), is_letter);
        end = std::find_if_not(begin, text.end(), is_letter);
        words.emplace(begin, end);
    }
    return words;
}

struct Quote {
    std::string text;
    std::size_t begin;  // of its first letter
};

// Whatever stands between double quotes, but for comments.
inline std::vector<Quote> quotes_in(const std::string& code) {
    std::vector<Quote> quotes;
    for (std::size_t at = code.find_first_of("\"/"); at < code.size();
         at = code.find_first_of("\"/", at + 1)) {
        const std::size_t begin = at + 1;
        if (code[at] == '/') {
            if (code[begin] == '/') at = code.find('\n', at);  // a comment
        } else if (code[at - 1] != '\'') {                     // not a single character
            while (++at < code.size() && code[at] != '"' && code[at] != '\n') at += code[at] == '\\';
            quotes.push_back({code.substr(begin, at - begin), begin});
        }
    }
    return quotes;
}
