#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "picture.h"

// How the pictures of a family are finished.
enum class Finish {
    thing,  // palette and outline
    skin,   // palette only: panels, buttons, icons in buttons
    scene,  // own colours besides the palette, fades are dithered
    figure  // own colours besides the palette, and outline
};

// One picture that the game asks for.
struct Order {
    std::string key;   // the game's name for it: items/crowbar
    std::string name;  // ours: weapons/crowbar
    Box size;
};

// Makes pixel pictures from the folder of drawings. Each family of pictures has a folder there, whose table
// pictures.tsv lists the family's orders: the key, the size, and what the picture is derived from; without
// that, it is the drawing of its own name. Any thread may use the studio once it is made.
class Studio {
public:
    // Throws std::runtime_error when a table cannot be understood.
    explicit Studio(std::string folder);

    const std::vector<Order>& orders() const { return _orders; }
    // False while the drawing, or one that it is derived from, is still to be made.
    bool drawn(const std::string& name, int depth = 0) const;
    // Drawings that no order leads to: most likely misnamed.
    std::vector<std::string> unused() const;

    // The finished picture. Throws std::runtime_error that says what is wrong with it.
    Picture make(const Order& order) const;
    // Everything that the picture depends on, as one text.
    std::string ingredients(const Order& order) const;
    // The picture that this one merely repeats under another key, else the picture itself.
    std::string original(const std::string& name) const;
    // Large pictures lie in files of their own, which the game reads when it shows them.
    bool apart(const std::string& name) const { return _apart.contains(name.substr(0, name.find('/'))); }
    // What the drawing says beside itself: data-eyes="..." in its first tag gives eyes.
    std::map<std::string, std::string> remarks(const std::string& name) const;

private:
    struct Layer {
        std::string source, row;   // the picture laid on, and the table's words about it
        std::optional<Box> place;  // nothing: the whole picture
        bool mirrored = false, inside = false, printed = false;
        std::vector<std::string> changes;
        std::string moves;                           // a figure's motion; none: it is a still picture
        int from = 0;                                // the motion's frame that comes first
        std::map<std::string, std::string> remarks;  // word to the joint whose places it tells
    };
    struct Derived {
        Box size;
        std::vector<Layer> layers;
    };

    void _read_family(const std::string& family);
    static Layer _parse_layer(const std::string& row);
    Finish _finish(const std::string& name) const;
    Box _extent(const std::string& name) const;
    Picture _paint(const std::string& name, int width, int height, Finish finish, int depth = 0) const;
    const std::map<std::string, std::string>& _motion(const std::string& name, const Layer& layer) const;
    Picture _film(const std::string& name, const Layer& layer, int width, int height, Finish finish) const;

    std::string _folder;
    std::map<std::string, Finish> _finishes;       // by family
    std::set<std::string> _apart;                  // families whose pictures are files of their own
    std::map<std::string, std::string> _drawings;  // name to the drawing's text, its parts pasted in
    std::map<std::string, Derived> _derived;
    std::map<std::string, std::map<std::string, std::string>> _moves;  // family/motion to its joints' keys
    std::vector<Order> _orders;
    std::set<std::string> _ordered;  // their names
};
