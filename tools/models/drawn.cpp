#include "drawn.h"

#include <algorithm>
#include <iterator>
#include <sstream>

std::string inside_of(const std::string& drawing) {
    const size_t begin = drawing.find('>', drawing.find("<svg")) + 1;
    return drawing.substr(begin, drawing.rfind("</svg>") - begin);
}

std::vector<std::string> tags_in(const std::string& text) {
    std::vector<std::string> tags;
    for (size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at + 1))
        if (text[at + 1] != '!' && text[at + 1] != '/')
            tags.push_back(text.substr(at, text.find('>', at) + 1 - at));
    return tags;
}

std::string attribute(const std::string& tag, const std::string& name, const std::string& otherwise) {
    const size_t at = tag.find(" " + name + "=\"");
    if (at == std::string::npos) return otherwise;
    const size_t begin = at + name.size() + 3;
    return tag.substr(begin, tag.find('"', begin) - begin);
}

std::vector<float> numbers_in(std::string text) {
    for (char& sign : text)
        if (!std::isdigit(static_cast<unsigned char>(sign)) && sign != '.' && sign != '-') sign = ' ';
    std::istringstream words(text);
    return {std::istream_iterator<float>(words), {}};
}

float smooth(float from, float to, float at) {
    const float share = std::clamp((at - from) / (to - from), 0.f, 1.f);
    return share * share * (3 - 2 * share);
}
