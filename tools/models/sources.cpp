/*
 * Reads texts and drawings and keeps a mark of each file it looked for, so that the record from
 * read() can later be given to still() to learn whether one of them has changed.
 */
#include "sources.h"

#include <filesystem>
#include <sstream>

#include "drawing.h"
#include "table.h"

static const std::string NONE = "none";

std::string Sources::_mark(const std::string& file) const {
    if (!std::filesystem::exists(_folder + file)) return NONE;
    return std::to_string(std::hash<std::string>()(read_text(_folder + file)));
}

std::string Sources::text(const std::string& file) {
    _read[file] = _mark(file);
    return read_text(_folder + file);
}

std::string Sources::drawing(const std::string& name) {
    static constexpr const char* FOLDERS[] = {"art/models/", "art/pictures/"};
    for (const std::string folder : FOLDERS) {
        const std::string file = folder + name + ".svg";
        // Marked even when missing: a drawing that later appears in the first folder then makes
        // still() false.
        _read[file] = _mark(file);
        if (_read[file] == NONE) continue;
        std::string drawing = text(file);
        paste_parts(drawing, _folder + folder);
        return drawing;
    }
    throw std::runtime_error("there is no drawing " + name);
}

std::string Sources::read() const {
    std::string lines;
    for (const auto& [file, mark] : _read) lines += mark + " " + file + "\n";
    return lines;
}

bool Sources::still(const std::string& read) const {
    std::istringstream lines(read);
    for (std::string mark, file; lines >> mark >> std::ws && std::getline(lines, file);)
        if (_mark(file) != mark) return false;
    // An empty record proves nothing, so it counts as changed.
    return !read.empty();
}
