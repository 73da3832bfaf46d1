#pragma once
#include <map>
#include <string>

// The files that models are made of. Remembers what was asked for, so that a model is made anew when one of
// them changes, and only then.
class Sources {
public:
    explicit Sources(std::string folder) : _folder(std::move(folder)) {}  // that holds art/ and content/

    std::string text(const std::string& file);  // throws std::runtime_error when there is none
    // The drawing of a model, with its parts pasted in: art/models/NAME.svg, or else art/pictures/NAME.svg.
    std::string drawing(const std::string& name);

    // What was read so far: a line for each file, with a mark of what stands in it.
    std::string read() const;
    // Whether all of it still holds.
    bool still(const std::string& read) const;

private:
    std::string _mark(const std::string& file) const;

    std::string _folder;
    std::map<std::string, std::string> _read;  // file to its mark
};
