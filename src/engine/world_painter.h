// Takes the pictures of worlds, with OpenGL ES 3.0. The painter owns it and draws what comes out.
#pragma once

#include "engine/world_picture.h"
#include "engine/world_shaders.h"

class WorldPainter {
public:
    // Takes the picture anew if it is old, of a view of so many units, a unit being so many pixels. False
    // when there is none.
    bool look(WorldPicture& seen, Size view, float scale);

private:
    struct Piece;
    struct Sight;  // what is to be drawn, in its order
    Sight _in_sight() const;
    void _draw_solids(const std::vector<Piece>& solids);
    void _draw_veils(const std::vector<Piece>& veils);
    void _draw(const Piece& piece);
    void _draw_sky(const World& world);
    bool _is_clear() const { return _seen->world->behind == World::Behind::nothing; }
    void _use(const WorldShaders::Program& program);
    void _translate();
    const WorldShaders::Program& _program(const Piece& piece);

    WorldShaders _shaders;
    const WorldPicture* _seen = nullptr;  // while it is taken
    mat4 _view;
    int _height = 0;
    std::vector<unsigned> _lit;  // programs that know the light of this picture
};
