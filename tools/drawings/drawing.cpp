#include "drawing.h"

#include <librsvg/rsvg.h>
#include <regex>
#include <set>
#include <stdexcept>

#include "table.h"

static const std::string PARTS = "parts/";

[[noreturn]] static void fail(GError* error) {
    const std::string message = error->message;
    g_error_free(error);
    throw std::runtime_error(message);
}

Drawing::Drawing(const std::string& text) {
    GError* error = nullptr;
    _handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    if (!_handle) fail(error);
}

Drawing::~Drawing() { g_object_unref(_handle); }

Box Drawing::extent() const {
    gboolean has_box;
    RsvgRectangle box;
    rsvg_handle_get_intrinsic_dimensions(_handle, nullptr, nullptr, nullptr, nullptr, &has_box, &box);
    if (!has_box || box.x != 0 || box.y != 0) throw std::runtime_error("needs a viewBox like \"0 0 40 40\"");
    return {0, 0, int(box.width), int(box.height)};
}

void Drawing::render(cairo_t* cairo, double width, double height, const std::string& group) const {
    GError* error = nullptr;
    const RsvgRectangle all{0, 0, width, height};
    const std::string part = "#" + group;
    if (!rsvg_handle_render_layer(_handle, cairo, group.empty() ? nullptr : part.c_str(), &all, &error))
        fail(error);
}

// The rasteriser passes over a part that isn't there and paints a misspelt colour black.
static void expect_parts_and_colours(std::string drawing) {
    for (size_t at; (at = drawing.find("<!--")) != std::string::npos;)
        drawing.erase(at, drawing.find("-->", at) + 3 - at);

    static const std::string PART = R"((?: href="|url\()#([^")]*))";
    static const std::string COLOUR = R"( (?:fill|stroke|color|stop-color|flood-color)="([^"]*))";
    static const std::regex NAMES(PART + "|" + COLOUR),
        COLOURS("none|currentColor|url\\(#.*\\)|#([0-9a-fA-F]{3}){1,2}");
    for (std::sregex_iterator found(drawing.begin(), drawing.end(), NAMES), end; found != end; ++found) {
        const std::string part = (*found)[1], colour = (*found)[2];
        if ((*found)[1].matched && drawing.find(" id=\"" + part + "\"") == std::string::npos)
            throw std::runtime_error("there is no part '" + part + "'");
        if ((*found)[2].matched && !std::regex_match(colour, COLOURS))
            throw std::runtime_error("'" + colour + "' is no colour like #7d2f28");
    }
}

// <use href="../parts/metal.svg#lid"/> becomes <use href="#lid"/>, url(../parts/...) likewise, and the file's
// content is added as definitions: drawing programs show the reference as it is, and the rasteriser needs to
// read one text only.
void paste_parts(std::string& drawing, const std::string& folder) {
    static const std::string LINK = "../parts/";
    std::set<std::string> pasted;
    for (size_t at; (at = drawing.find(LINK)) != std::string::npos;) {
        const size_t name = at + LINK.size(), hash = drawing.find('#', name);
        if (hash == std::string::npos) throw std::runtime_error("a part is named as ../parts/file.svg#part");
        const std::string file = drawing.substr(name, hash - name);
        drawing.erase(at, hash - at);
        if (!pasted.insert(file).second) continue;
        const std::string part = read_text(folder + PARTS + file);
        const size_t open = part.find('>', part.find("<svg")), close = part.rfind("</svg>");
        if (close == std::string::npos) throw std::runtime_error(PARTS + file + " is no drawing");
        drawing.insert(drawing.find('>', drawing.find("<svg")) + 1,
                       "<defs>" + part.substr(open + 1, close - open - 1) + "</defs>");
    }
    expect_parts_and_colours(drawing);
}
