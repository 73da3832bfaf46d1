// The tank at home, as large as the window is high. A finger moves along it from post to post.
#pragma once

#include <memory>
#include <optional>

#include "engine/scene.h"
#include "engine/world_view.h"

// A look into the tank that is pulled sideways.
class AquariumPan : public WorldView {
public:
    explicit AquariumPan(std::shared_ptr<World> tank);

    float middle() const { return camera().at.x; }  // of its middle, in the tank

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    void _look_at(float x);
    float _shown_width() const;

    struct Hand {
        PointerKind kind;
        int index;
        friend bool operator==(const Hand&, const Hand&) = default;
    };
    std::optional<Hand> _held_by;
};

class AquariumFishViewer : public Layer {
public:
    explicit AquariumFishViewer(std::shared_ptr<World> tank);
    Signal<> closed;

    bool back() override;

protected:
    void draw(Canvas& canvas) override;
};
