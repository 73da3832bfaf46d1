#include "studio.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <sstream>
#include <stdexcept>

#include "drawing.h"
#include "figure.h"
#include "palette.h"
#include "table.h"

namespace fs = std::filesystem;

static constexpr int FINE = 4;         // drawn this many times larger, then averaged
static constexpr double SOLID = 0.45;  // cover from which a pixel counts
static constexpr int FLAT = 20;    // spread within one pixel's block up to which it is a plane, not an edge
static constexpr int DEEPEST = 8;  // derived from derived from ...: deeper is a circle

Studio::Studio(std::string folder) : _folder(std::move(folder)) {
    static const std::map<std::string, Finish> FINISHES = {{"thing", Finish::thing},
                                                           {"skin", Finish::skin},
                                                           {"scene", Finish::scene},
                                                           {"figure", Finish::figure}};
    static const std::string APART = " apart";
    for (const Row& row : read_table(_folder + "families.tsv")) {
        std::string finish = row.size() > 1 ? row[1] : "";
        if (finish.ends_with(APART)) {
            finish.resize(finish.size() - APART.size());
            _apart.insert(row[0]);
        }
        if (!FINISHES.contains(finish))
            throw std::runtime_error("families.tsv: " + row[0] + " is neither thing, skin, scene nor figure");
        _finishes[row[0]] = FINISHES.at(finish);
        _read_family(row[0]);
    }
}

static Box parse_size(const std::string& text) {
    Box size;
    char times = 0;
    std::istringstream numbers(text);
    if (!(numbers >> size.width >> times >> size.height) || times != 'x' || size.width < 1 || size.height < 1)
        throw std::runtime_error("'" + text + "' is no size like 40x85");
    return size;
}

void Studio::_read_family(const std::string& family) {
    if (const std::string moves = _folder + family + "/moves.tsv"; fs::exists(moves))
        for (const Row& row : read_table(moves)) {
            if (row.size() != 3)
                throw std::runtime_error(moves + ": a line is a motion, a joint and its keys");
            _moves[family + "/" + row[0]][row[1]] = row[2];
        }
    for (const Row& row : read_table(_folder + family + "/pictures.tsv")) try {
            const std::string name = family + "/" + row[0].substr(row[0].find('/') + 1);
            if (!_ordered.insert(name).second) throw std::runtime_error("its name stands there twice");
            const Box size = parse_size(row.size() > 1 ? row[1] : "");
            _orders.push_back({row[0], name, size});
            for (size_t i = 2; i < row.size(); ++i) {
                _derived[name].layers.push_back(_parse_layer(row[i]));
                _motion(name, _derived[name].layers.back());  // complains here when there is none
            }
            if (row.size() > 2) _derived[name].size = size;
        } catch (const std::exception& error) {
            throw std::runtime_error(family + "/pictures.tsv: " + row[0] + ": " + error.what());
        }
    for (const auto& entry : fs::directory_iterator(_folder + family)) {
        const std::string name = family + "/" + entry.path().stem().string();
        if (entry.path().extension() != ".svg") continue;
        if (_derived.contains(name)) throw std::runtime_error(name + " is both drawn and derived");
        _drawings[name] = read_text(entry.path().string());
        try {
            paste_parts(_drawings[name], _folder);
        } catch (const std::exception& error) {
            throw std::runtime_error(name + ": " + error.what());
        }
    }
}

Studio::Layer Studio::_parse_layer(const std::string& row) {
    std::istringstream words(row);
    Layer layer;
    layer.row = row;
    words >> layer.source;
    for (std::string word; words >> word;) {
        if (word == "mirrored") {
            layer.mirrored = true;
        } else if (word == "inside") {
            layer.inside = true;
        } else if (word == "blueprint") {
            layer.printed = true;
        } else if (word.starts_with("at=")) {
            Box box;
            char comma, times;
            std::istringstream numbers(word.substr(3));
            if (!(numbers >> box.x >> comma >> box.y >> comma >> box.width >> times >> box.height))
                throw std::runtime_error("'" + word + "' is no place like at=8,12,24x20");
            layer.place = box;
        } else if (word.starts_with("moves=")) {
            layer.moves = word.substr(6);
        } else if (word.starts_with("from=")) {
            layer.from = std::stoi(word.substr(5));
        } else if (const size_t sign = word.find('='); sign != std::string::npos) {
            layer.remarks[word.substr(0, sign)] = word.substr(sign + 1);
        } else {
            Palette::change(word);
            layer.changes.push_back(word);
        }
    }
    return layer;
}

bool Studio::drawn(const std::string& name, int depth) const {
    const auto derived = _derived.find(name);
    if (derived == _derived.end() || depth > DEEPEST) return _drawings.contains(name);
    // A source that nobody has ordered is a slip of the pen and not a drawing to come: make() will say so.
    return std::all_of(derived->second.layers.begin(), derived->second.layers.end(), [&](const Layer& layer) {
        return drawn(layer.source, depth + 1) || !_ordered.contains(layer.source);
    });
}

std::vector<std::string> Studio::unused() const {
    std::set<std::string> names;
    for (const auto& [name, text] : _drawings) names.insert(name);
    for (const std::string& name : _ordered) names.erase(name);
    for (const auto& [name, derived] : _derived)
        for (const Layer& layer : derived.layers) names.erase(layer.source);
    return {names.begin(), names.end()};
}

std::string Studio::original(const std::string& name) const {
    const auto found = _derived.find(name);
    if (found == _derived.end() || found->second.layers.size() != 1) return name;
    const Layer& only = found->second.layers[0];
    return only.row == only.source && only.source != name ? original(only.source) : name;
}

std::string Studio::ingredients(const Order& order) const {
    std::set<std::string> seen;
    std::vector<std::string> open{order.name};
    std::string all = std::to_string(int(_finish(order.name)));
    while (!open.empty()) {
        const std::string next = open.back();
        open.pop_back();
        if (!seen.insert(next).second) continue;
        all += "\n" + next + "\n";
        if (const auto drawing = _drawings.find(next); drawing != _drawings.end()) all += drawing->second;
        const auto derived = _derived.find(next);
        if (derived == _derived.end()) continue;
        all += std::to_string(derived->second.size.width) + "x" + std::to_string(derived->second.size.height);
        for (const Layer& layer : derived->second.layers) {
            all += "\n" + layer.row, open.push_back(layer.source);
            for (const auto& [joint, keys] : _motion(next, layer)) all += "\n" + joint + " " + keys;
        }
    }
    return all;
}

// The keys of the layer's motion, by joint. Nothing for a still picture.
const std::map<std::string, std::string>& Studio::_motion(const std::string& name, const Layer& layer) const {
    static const std::map<std::string, std::string> STILL;
    if (layer.moves.empty()) return STILL;
    const auto motion = _moves.find(name.substr(0, name.find('/') + 1) + layer.moves);
    if (motion == _moves.end()) throw std::runtime_error("there is no motion " + layer.moves);
    return motion->second;
}

Finish Studio::_finish(const std::string& name) const { return _finishes.at(name.substr(0, name.find('/'))); }

// Where a joint is in each frame; zeros where it is free.
static std::string places(const Track& track, int frames) {
    std::ostringstream all;
    for (int frame = 0; frame < frames; ++frame) {
        std::vector<double> values = track.at(frame);
        values.resize(track.amount());
        for (double value : values) all << (all.tellp() > 0 ? "," : "") << value;
    }
    return all.str();
}

std::map<std::string, std::string> Studio::remarks(const std::string& name) const {
    static const std::string MARK = " data-";
    std::map<std::string, std::string> remarks;
    if (const auto derived = _derived.find(name); derived != _derived.end()) {
        const Layer& first = derived->second.layers[0];
        remarks = this->remarks(first.source);
        for (const auto& [word, joint] : first.remarks)
            remarks[word] = places(Track(_motion(name, first).at(joint)),
                                   derived->second.size.width / _extent(first.source).width);
        return remarks;
    }
    const auto drawing = _drawings.find(name);
    if (drawing == _drawings.end()) return remarks;
    const std::string& text = drawing->second;
    const size_t open = text.find("<svg");
    const std::string tag = text.substr(open, text.find('>', open) - open);
    for (size_t at = tag.find(MARK); at != std::string::npos; at = tag.find(MARK, at + 1)) {
        const size_t word = at + MARK.size(), value = tag.find('"', word) + 1;
        remarks[tag.substr(word, value - 2 - word)] = tag.substr(value, tag.find('"', value) - value);
    }
    return remarks;
}

Box Studio::_extent(const std::string& name) const {
    if (const auto derived = _derived.find(name); derived != _derived.end()) return derived->second.size;
    const auto drawing = _drawings.find(name);
    if (drawing == _drawings.end()) throw std::runtime_error("there is no drawing " + name);
    return Drawing(drawing->second).extent();
}

// The average of one block of the fine drawing, and how far its colours lie apart.
struct Block {
    double cover = 0;
    Colour colour = 0;
    int spread = 0;
};

static Block average(const uint32_t* fine, int stride) {
    int sum[4] = {}, low[3] = {255, 255, 255}, high[3] = {};
    for (int y = 0; y < FINE; ++y)
        for (int x = 0; x < FINE; ++x)
            for (int i = 0; i < 4; ++i) {
                const int value = int(fine[y * stride + x] >> (8 * i) & 255);
                sum[i] += value;
                if (i < 3) low[i] = std::min(low[i], value), high[i] = std::max(high[i], value);
            }
    Block block;
    block.cover = sum[3] / (255.0 * FINE * FINE);
    if (!sum[3]) return block;
    for (int i = 0; i < 3; ++i) {
        // The fine drawing is premultiplied, so the sums already weigh each colour with its cover.
        block.colour |= Colour(std::min(255, (sum[i] * 255 + sum[3] / 2) / sum[3])) << (8 * i);
        block.spread = std::max(block.spread, high[i] - low[i]);
    }
    return block;
}

// The solid colour that most of the block has, or `otherwise`. Where two planes meet, their mean would be a
// third colour, which would come and go while a figure moves.
static Colour prevailing(const uint32_t* fine, int stride, Colour otherwise) {
    std::map<Colour, int> amounts{{otherwise, 0}};
    for (int y = 0; y < FINE; ++y)
        for (int x = 0; x < FINE; ++x)
            if (const Colour sample = fine[y * stride + x]; sample >> 24 == 255) ++amounts[sample];
    return std::ranges::max_element(amounts, {}, &std::pair<const Colour, int>::second)->first;
}

static std::vector<Colour> colours_in(const std::string& text) {
    std::set<Colour> colours;
    for (size_t at = text.find('#'); at != std::string::npos; at = text.find('#', at + 1))
        if (text.find_first_not_of("0123456789abcdefABCDEF", at + 1) == at + 7)
            colours.insert(Palette::parse(text.substr(at, 7)));
    return {colours.begin(), colours.end()};
}

static Picture rasterise(const std::string& text, int width, int height, Finish finish,
                         const std::string& group = "") {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width * FINE, height * FINE);
    cairo_t* cairo = cairo_create(surface);
    Drawing(text).render(cairo, width * FINE, height * FINE, group);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);

    const auto* fine = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface));
    const int stride = cairo_image_surface_get_stride(surface) / int(sizeof(uint32_t));
    const bool own = finish == Finish::scene || finish == Finish::figure;
    Palette palette(own ? colours_in(text) : std::vector<Colour>{});
    Picture picture(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const uint32_t* corner = fine + ptrdiff_t(y) * FINE * stride + x * FINE;
            Block block = average(corner, stride);
            if (block.cover <= SOLID) continue;
            if (finish == Finish::figure) block.colour = prevailing(corner, stride, block.colour);
            const bool fades = finish == Finish::scene && block.spread <= FLAT;
            picture.set(x, y, fades ? palette.dithered(block.colour, x, y) : palette.nearest(block.colour));
        }
    cairo_surface_destroy(surface);
    return picture;
}

// A figure in motion, frame beside frame. Each of its outermost groups stands out from those behind it.
Picture Studio::_film(const std::string& name, const Layer& layer, int width, int height,
                      Finish finish) const {
    const Figure figure(_drawings.at(layer.source));
    Motion motion;
    for (const auto& [joint, keys] : _motion(name, layer)) {
        if (!figure.has(joint)) throw std::runtime_error(layer.source + " has no joint " + joint);
        motion.emplace(joint, keys);
    }
    const Box own = _extent(layer.source);
    const int frames = std::max(1, width * own.height / (height * own.width)), step = width / frames;
    Picture film(width, height);
    for (int frame = 0; frame < frames; ++frame) {
        const std::string posed = figure.posed(motion, (frame + layer.from) % frames);
        Picture cell(step, height);
        for (const std::string& group : figure.layers()) {
            Picture part = rasterise(posed, step, height, finish, group);
            part.outline();
            cell.lay(part, 0, 0);
        }
        // What is cut off at a side must not have its outline in the next frame.
        for (int y = 0; y < height; ++y) cell.set(0, y, 0), cell.set(step - 1, y, 0);
        film.lay(cell, frame * step, 0);
    }
    return film;
}

Picture Studio::_paint(const std::string& name, int width, int height, Finish finish, int depth) const {
    if (depth > DEEPEST) throw std::runtime_error("is derived from itself");
    const auto derived = _derived.find(name);
    if (derived == _derived.end()) return rasterise(_drawings.at(name), width, height, finish);

    const Box full = _extent(name);
    const auto scaled = [&](int value) { return (value * width + full.width / 2) / full.width; };
    Picture picture(width, height);
    for (const Layer& layer : derived->second.layers) {
        const bool moving = !layer.moves.empty();
        const Box place = layer.place.value_or(full), own = moving ? full : _extent(layer.source);
        // The layer keeps its proportions and stands in the middle of its place.
        const double fit = std::min(double(place.width) / own.width, double(place.height) / own.height);
        const int w = int(own.width * fit + 0.5), h = int(own.height * fit + 0.5);
        const int wide = std::max(1, scaled(w)), high = std::max(1, scaled(h));
        Picture top = moving ? _film(name, layer, wide, high, finish)
                             : _paint(layer.source, wide, high, finish, depth + 1);
        for (const std::string& change : layer.changes) top.recolour(Palette::change(change));
        if (layer.mirrored) top.mirror();
        if (layer.printed) top.print_blue();
        picture.lay(top, scaled(place.x + (place.width - w) / 2), scaled(place.y + (place.height - h) / 2),
                    layer.inside);
    }
    return picture;
}

Picture Studio::make(const Order& order) const {
    const Box extent = _extent(order.name);
    if (extent.width != order.size.width || extent.height != order.size.height)
        throw std::runtime_error("is " + std::to_string(extent.width) + "x" + std::to_string(extent.height) +
                                 ", not " + std::to_string(order.size.width) + "x" +
                                 std::to_string(order.size.height));
    const Finish finish = _finish(order.name);
    Picture picture = _paint(order.name, extent.width, extent.height, finish);
    if (finish == Finish::thing || finish == Finish::figure) picture.outline();
    return picture;
}
