// Goods in two columns, a button for each. Of thousands only those exist that the player could see.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/button.h"

class GoodsList : public Control {
public:
    struct Tile {
        std::string caption;
        bool enabled = true;
    };
    using Describe = std::function<Tile(const Value& key)>;
    GoodsList(std::string name, Describe describe);

    struct Goods {
        Value key;
        bool has_note = false;  // a third line
    };
    void show(std::vector<Goods> goods);
    Signal<const Value&> chosen;  // its key

    void process(double seconds) override;

protected:
    float content_height(float width) const override;
    void arrange() override;

private:
    struct Range {
        std::size_t first = 0, last = 0;
        bool operator==(const Range&) const = default;
    };
    struct Shown {
        Value key;
        std::size_t at;
        Button* button;
    };
    Range _near_window() const;
    void _fill();
    Button& _add(const Value& key);
    Rect _place(std::size_t at) const;

    Describe _describe;
    std::vector<Goods> _goods;
    std::vector<float> _tops;  // of the rows, and the end of the last
    std::vector<Shown> _shown;
    Range _range;
};
