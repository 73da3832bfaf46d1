// A look into a world, as large as the control. The picture is taken anew only when somebody asks for it.
// Places are in the control's units and can be asked for at any time, without a window.
#pragma once

#include "engine/control.h"
#include "engine/world_picture.h"

class WorldView : public Control {
public:
    explicit WorldView(std::shared_ptr<World> world, std::string name = "");

    World& world() const { return *_shown.world; }
    Camera& camera() { return _shown.camera; }  // call `refresh` when it has moved
    const Camera& camera() const { return _shown.camera; }
    void refresh();  // of this view only; a world refreshes all of its views

    // How many pixels a unit has. Enlarged, they keep hard edges as painted ones do. 0: as many as the
    // window.
    void set_fineness(float pixels_per_unit);

    Point project(vec3 place) const { return _shown.camera.project(place, size()); }
    Camera::Ray ray(Point at) const { return _shown.camera.ray(at, size()); }
    vec3 under(Point at, float depth) const { return _shown.camera.under(at, depth, size()); }
    Rect around(const Figure& figure) const;  // the box in which it is seen, as its bones stand

    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;

private:
    WorldPicture _shown;
};
