#include "story/record_print.h"

#include <nlohmann/json.hpp>

#include "base/text.h"

namespace RecordPrint {

using Json = nlohmann::json;

Json written(const Value& value) {
    switch (value.kind()) {
        case Kind::nothing:
            return nullptr;
        case Kind::flag:
            return value.flag();
        case Kind::whole:
            return value.whole();
        case Kind::real:
            return value.real();
        case Kind::cell:
            return Json::array({value.cell().x, value.cell().y});
        case Kind::point:
            return Json::array({value.point().x, value.point().y});
        case Kind::text:
        case Kind::bytes:
            return to_text(value);
        case Kind::list: {
            Json list = Json::array();
            for (const Value& element : value.list()) list.push_back(written(element));
            return list;
        }
        case Kind::dict: {
            Json dict = Json::object();
            for (const auto& [key, entry] : value.dict()) dict[to_text(key)] = written(entry);
            return dict;
        }
    }
    return nullptr;
}

std::string in_print(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }

namespace {

constexpr std::size_t LONG = 160;   // letters that one still compares at a glance
constexpr std::size_t ENOUGH = 30;  // lines; whoever has more differences looks for one cause

// A cell and a list of two read alike: then the kind is what differs.
std::string told(const Value& value, const Value& other) {
    static constexpr const char* KINDS[] = {"nothing", "flag", "whole", "real", "cell",
                                            "point",   "text", "bytes", "list", "dict"};
    const std::string text = in_print(written(value));
    if (value.kind() == other.kind() || text != in_print(written(other))) return text;
    return format_text("%s (a %s)", text, KINDS[static_cast<std::size_t>(value.kind())]);
}

void tell_differences(const Value& value, const Value& other, const std::string& path,
                      std::vector<std::string>& lines) {
    if (value == other || lines.size() > ENOUGH) return;
    if (value.is_dict() && other.is_dict()) {
        for (const auto& [key, entry] : value.dict())
            tell_differences(entry, other[key], path + "." + to_text(key), lines);
        for (const auto& [key, entry] : other.dict())
            if (!value.has(key)) lines.push_back(format_text("%s.%s: absent", path, to_text(key)));
    } else if (value.is_list() && other.is_list() && value.size() == other.size()) {
        for (Int i = 0; i < value.size(); i++)
            tell_differences(value[i], other[i], path + "." + std::to_string(i), lines);
    } else {
        lines.push_back(path + ": " + told(value, other));
    }
}

}  // namespace

std::string beside(const Value& value, const Value& other) {
    const std::string whole = told(value, other);
    if (value == other || std::max(whole.size(), in_print(written(other)).size()) <= LONG) return whole;
    std::vector<std::string> lines{"where they differ,"};
    tell_differences(value, other, "", lines);
    if (lines.size() > ENOUGH) lines.back() = "…";
    return joined(lines, "\n    ");
}

}  // namespace RecordPrint
