/*
 * Draws a world into a texture with OpenGL ES 3. If the picture is old or has another size, look()
 * sorts the parts in sight into solid and blended ones, draws the solids, the sky and then the
 * blended, and resolves the samples into the texture. Buffers and frames are made when first
 * needed and kept in the on_card of the picture, mesh or crowd they belong to, which frees them
 * when it goes. The view, the height and the list of programs already lit hold for one picture and
 * are set before anything is drawn.
 */
#include "engine/world_painter.h"

#include <GLES3/gl3.h>

#include "engine/texture.h"

namespace {

// What the driver keeps, until its owner goes.
struct Target {
    int width, height, samples;
    std::array<unsigned, 2> frames{}, buffers{};  // several samples a pixel; the picture

    // The first frame has buffers with several samples for colour and depth; the second writes to
    // the given texture, which the destructor leaves alone.
    Target(int across, int down, int fineness, unsigned texture)
        : width(across), height(down), samples(fineness) {
        glGenFramebuffers(2, frames.data());
        glGenRenderbuffers(2, buffers.data());
        glBindFramebuffer(GL_FRAMEBUFFER, frames[0]);
        // Both buffers get the same number of samples, without which the frame would not be
        // complete.
        for (auto [buffer, form, use] : {std::tuple{buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0},
                                         {buffers[1], GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT}}) {
            glBindRenderbuffer(GL_RENDERBUFFER, buffer);
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, static_cast<unsigned>(form), width,
                                             height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, static_cast<unsigned>(use), GL_RENDERBUFFER, buffer);
        }
        glBindFramebuffer(GL_FRAMEBUFFER, frames[1]);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    // A copy would delete the same names a second time.
    Target(const Target&) = delete;
    ~Target() {
        glDeleteFramebuffers(2, frames.data());
        glDeleteRenderbuffers(2, buffers.data());
    }
};

struct Skin {
    unsigned form = 0;
    std::array<unsigned, 2> buffers{};  // vertices, corners

    // The attributes refer to the buffers by name, so they may be described before any data is
    // there. The form also remembers the buffer of corners.
    explicit Skin(const Mesh& mesh) {
        glGenVertexArrays(1, &form);
        glGenBuffers(2, buffers.data());
        glBindVertexArray(form);
        bind();
        const auto fill = [](unsigned kind, const auto& list) {
            glBufferData(kind, static_cast<GLsizeiptr>(list.size() * sizeof list[0]), list.data(),
                         GL_STATIC_DRAW);
        };
        fill(GL_ARRAY_BUFFER, mesh.vertices);
        fill(GL_ELEMENT_ARRAY_BUFFER, mesh.corners);
    }
    Skin(const Skin&) = delete;
    ~Skin() {
        glDeleteVertexArrays(1, &form);
        glDeleteBuffers(2, buffers.data());
    }

    // Crowds call this, too, for forms of their own, and so share the mesh's buffers instead of
    // copying them.
    void bind() const {  // to the form in use
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        const auto numbers = [](unsigned at, int count, std::size_t offset) {
            // With a buffer bound, the last argument is an offset into it, not an address.
            glVertexAttribPointer(at, count, GL_FLOAT, false, sizeof(Vertex),
                                  reinterpret_cast<void*>(offset));
        };
        const auto shares = [](unsigned at, std::size_t offset) {
            // Bytes from 0 to 255 reach the shader as 0 to 1.
            glVertexAttribPointer(at, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex),
                                  reinterpret_cast<void*>(offset));
        };
        numbers(0, 3, offsetof(Vertex, at));
        numbers(1, 3, offsetof(Vertex, normal));
        numbers(2, 2, offsetof(Vertex, picture));
        shares(3, offsetof(Vertex, finish));
        // Bone numbers must arrive as whole numbers, hence the call with an I.
        glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(Vertex),
                               reinterpret_cast<void*>(offsetof(Vertex, bones)));
        shares(5, offsetof(Vertex, shares));
        for (unsigned at = 0; at < 6; ++at) glEnableVertexAttribArray(at);
    }

    // The first call for a mesh sends it to the card, so a GL context must be current.
    static const Skin& of(const Mesh& mesh) {
        if (!mesh.on_card.data) mesh.on_card.data = std::make_shared<Skin>(mesh);
        return *static_cast<const Skin*>(mesh.on_card.data.get());
    }
};

struct Places {
    unsigned buffer = 0;
    std::vector<unsigned> forms;  // one for each part
    int fillings = 0;

    explicit Places(const Crowd& crowd) {
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        // Room for the greatest number at once, still without contents; later fillings are written
        // into the same buffer.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(crowd.room() * sizeof(Crowd::Place)), nullptr,
                     GL_DYNAMIC_DRAW);
        for (const Model::Part& part : crowd.model().parts) {
            const Skin& skin = Skin::of(part.mesh);
            glGenVertexArrays(1, &forms.emplace_back());
            glBindVertexArray(forms.back());
            skin.bind();
            // Binding the skin has left its vertices as the current buffer, and the pointers below
            // would otherwise read from those.
            glBindBuffer(GL_ARRAY_BUFFER, buffer);
            // Locations 0 to 5 belong to the skin, so the three matrix rows and the vector of
            // numbers take 6 to 9, at offsets 0, 16, 32 and 48.
            for (unsigned row = 0; row < 4; ++row) {
                glVertexAttribPointer(6 + row, 4, GL_FLOAT, false, sizeof(Crowd::Place),
                                      reinterpret_cast<void*>(row * sizeof(vec4)));
                // Steps on once for each thing, not for each vertex.
                glVertexAttribDivisor(6 + row, 1);
                glEnableVertexAttribArray(6 + row);
            }
        }
    }
    Places(const Places&) = delete;
    ~Places() {
        glDeleteVertexArrays(static_cast<int>(forms.size()), forms.data());
        glDeleteBuffers(1, &buffer);
    }

    static const Places& of(const Crowd& crowd) {
        if (!crowd.on_card.data) crowd.on_card.data = std::make_shared<Places>(crowd);
        auto& places = *static_cast<Places*>(crowd.on_card.data.get());
        // Stores the new count and compares the old one with it, so the places are sent once for
        // each change. A crowd that was never filled sends none.
        if (std::exchange(places.fillings, crowd.fillings()) != crowd.fillings()) {
            glBindBuffer(GL_ARRAY_BUFFER, places.buffer);
            // Fits the buffer because Crowd::fill() cuts the list to the room.
            glBufferSubData(GL_ARRAY_BUFFER, 0,
                            static_cast<GLsizeiptr>(crowd.places().size() * sizeof(Crowd::Place)),
                            crowd.places().data());
        }
        return places;
    }
};

// A box is out of view if all eight corners lie beyond the same side. With five too far left and
// three too high it is kept, though it may not be seen: that costs a drawing but loses nothing.
// Comparing with w instead of dividing by it also works for corners behind the eye.
bool is_in_view(const Bounds& box, const mat4& view) {
    std::array<int, 6> outside{};
    for (vec3 corner : box.corners()) {
        const vec4 seen = view * vec4(corner, 1);
        for (int axis = 0; axis < 3; ++axis) {
            const auto side = static_cast<std::size_t>(axis) * 2;
            outside[side] += seen[axis] < -seen.w;
            outside[side + 1] += seen[axis] > seen.w;
        }
    }
    return std::ranges::count(outside, 8) == 0;
}

// Clamping gives the box's nearest point. An eye inside the box is at distance 0.
float distance_to(const Bounds& box, vec3 eye) {
    return glm::distance(eye, glm::clamp(eye, box.low, box.high));
}

}  // namespace

// One part of a figure or of a crowd; just one of the two pointers is set. It owns nothing and
// lasts for one picture.
struct WorldPainter::Piece {
    const Model::Part* part;
    const Material* material;
    std::size_t number;  // of the part
    const Figure* figure = nullptr;
    const Crowd* crowd = nullptr;
    float depth = 0;

    bool fades() const { return figure && figure->opacity < 1; }
};

struct WorldPainter::Sight {
    std::vector<Piece> solids, veils;  // from the nearest on; from the farthest on
};

// Makes frames and texture anew when there are none or the size has changed. The storage of the
// texture can't be resized, so it is replaced as well.
static Target& prepare(WorldPicture& seen, int width, int height) {
    const auto* old = static_cast<const Target*>(seen.on_card.data.get());
    if (!old || old->width != width || old->height != height) {
        int most = 0;
        glGetIntegerv(GL_MAX_SAMPLES, &most);
        unsigned texture = 0;
        glGenTextures(1, &texture);
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        // The card may offer fewer samples than are wished for.
        seen.on_card.data = std::make_shared<Target>(width, height, std::min(seen.samples, most), texture);
        const Rect all(0, 0, static_cast<float>(width), static_cast<float>(height));
        seen.picture = Picture(std::make_shared<Texture>(texture, seen.fineness > 0), all);
    }
    return *static_cast<Target*>(seen.on_card.data.get());
}

static void clear(const Target& target, const WorldPicture& seen) {
    const World& world = *seen.world;
    const Color behind = world.behind == World::Behind::nothing ? Color::CLEAR : world.color;
    glBindFramebuffer(GL_FRAMEBUFFER, target.frames[0]);
    glViewport(0, 0, target.width, target.height);
    // Other drawing may have left these set, and a scissor would also confine the clearing.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
    // Equal depth must pass: what fades is drawn twice, and the second time it meets its own
    // depth.
    glDepthFunc(GL_LEQUAL);
    glClearColor(behind.r, behind.g, behind.b, behind.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// With its edges smoothed, into the texture that is drawn.
static void resolve(const Target& target) {
    // The next glClear obeys this mask, too, so it can't be left partly off.
    glColorMask(true, true, true, true);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frames[0]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.frames[1]);
    // Samples can be resolved only between rectangles of the same size, so no scaling happens
    // here.
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindVertexArray(0);
    glDisable(GL_DEPTH_TEST);
}

bool WorldPainter::look(WorldPicture& seen, Size view, float scale) {
    // Rounded to whole pixels: 333 units at a scale of 1.5 are 499.5 and become 500.
    const int width = static_cast<int>(std::lround(view.x * scale)),
              height = static_cast<int>(std::lround(view.y * scale));
    // Leaves before is_old is cleared, so a view that gets its size later is still drawn.
    if (width <= 0 || height <= 0) return false;
    const bool same_size = seen.picture.size() == Size{static_cast<float>(width), static_cast<float>(height)};
    // The exchange comes first, so the mark is cleared also when a new size alone calls for
    // drawing.
    if (!std::exchange(seen.is_old, false) && same_size) return true;

    // Has to be asked before prepare(), which fills this very pointer.
    const bool is_first = !seen.on_card.data;
    const Target& target = prepare(seen, width, height);
    _seen = &seen;
    _height = height;
    _view = seen.camera.projection(view) * seen.camera.view();
    // The programs keep their uniforms from the picture before, so each must get the new view and
    // light once.
    _lit.clear();
    if (is_first) _translate();
    clear(target, seen);
    const Sight sight = _in_sight();
    _draw_solids(sight.solids);
    // Between the two, because veils blend with what is already behind them.
    if (seen.world->behind == World::Behind::sky) _draw_sky(*seen.world);
    _draw_veils(sight.veils);
    resolve(target);
    return true;
}

// Over what lies below the view, cut-out edges are blended, too; over a ground of its own the driver does it.
WorldPainter::Sight WorldPainter::_in_sight() const {
    Sight sight;
    // Sorts a part by how it is drawn: a veil, a fading figure or a cut-out over a clear ground
    // has to blend.
    const auto take = [&](Piece piece) {
        const bool blends =
            piece.material->veil || piece.fades() || (_is_clear() && piece.material->cutout > 0);
        (blends ? sight.veils : sight.solids).push_back(piece);
    };
    for (const auto& figure : _seen->world->figures()) {
        if (!figure->visible || figure->opacity <= 0) continue;
        // All parts of a figure share the depth of its origin. With stable sorting they stay side
        // by side, which _draw_veils() relies on.
        const float depth = _seen->camera.depth(vec3(figure->place[3]));
        for (std::size_t at = 0; at < figure->model().parts.size(); ++at)
            take({&figure->model().parts[at], &figure->material(at), at, figure.get(), nullptr, depth});
    }
    for (const auto& crowd : _seen->world->crowds()) {
        // The distance to the nearest point of the box, but not less than where the crowd begins
        // to appear.
        const float near = std::max(distance_to(crowd->around(), _seen->camera.at), crowd->appears);
        if (!crowd->visible || crowd->places().empty() || near > crowd->farthest ||
            !is_in_view(crowd->around(), _view))
            continue;
        for (std::size_t at = 0; at < crowd->model().parts.size(); ++at)
            take({&crowd->model().parts[at], &crowd->model().parts[at].material, at, nullptr, crowd.get(),
                  near});
    }
    // Near things first, so that the depth test spares the work for what they hide.
    std::ranges::stable_sort(sight.solids, {}, &Piece::depth);
    // Blending needs the far ones first.
    std::ranges::stable_sort(sight.veils, std::greater(), &Piece::depth);
    return sight;
}

void WorldPainter::_draw_solids(const std::vector<Piece>& solids) {
    // Alpha is written where the ground is clear; elsewhere the picture keeps the alpha it was
    // cleared with.
    glColorMask(true, true, true, _is_clear());
    // Turns the alpha of an edge into a share of the pixel's samples, so solids need no sorting
    // for it.
    if (!_is_clear()) glEnable(GL_SAMPLE_ALPHA_TO_COVERAGE);
    for (const Piece& piece : solids) _draw(piece);
    glDisable(GL_SAMPLE_ALPHA_TO_COVERAGE);
}

// What fades as a whole first takes its place, so that of all its parts only the nearest are seen.
void WorldPainter::_draw_veils(const std::vector<Piece>& veils) {
    // Expects colours that are already multiplied by their alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (auto piece = veils.begin(); piece != veils.end();) {
        // Finds the end of the run of parts that belong to the same figure or crowd.
        const auto next = std::find_if(piece, veils.end(), [&](const Piece& other) {
            return other.figure != piece->figure || other.crowd != piece->crowd;
        });
        // First pass of a fading figure: depth alone, without colour. Its veils are left out,
        // since they would hide what should be seen through them.
        glColorMask(false, false, false, false);
        for (auto part = piece; part != next && piece->fades(); ++part)
            if (!part->material->veil) _draw(*part);
        glColorMask(true, true, true, _is_clear());
        glEnable(GL_BLEND);
        for (; piece != next; ++piece) {
            // Veils are tested against depth but don't write it, so one doesn't shut out another
            // behind it.
            glDepthMask(!piece->material->veil);
            _draw(*piece);
        }
        // Both the next figure's first pass and the clearing of the next picture need depth to be
        // written.
        glDepthMask(true);
        glDisable(GL_BLEND);
    }
}

// Also what isn't seen yet. The first picture takes a moment in any case; later, one would feel it.
void WorldPainter::_translate() {
    // Asks for the program of each part and drops the answer. The pieces are filled in as for
    // drawing, so that the same programs are chosen; depth plays no part in that.
    const World& world = *_seen->world;
    for (const auto& figure : world.figures())
        for (std::size_t at = 0; at < figure->model().parts.size(); ++at)
            _program({&figure->model().parts[at], &figure->material(at), at, figure.get()});
    for (const auto& crowd : world.crowds())
        for (std::size_t at = 0; const Model::Part& part : crowd->model().parts)
            _program({&part, &part.material, at++, nullptr, crowd.get()});
}

// Chooses the shader by the traits of material, light and owner. A change of one of these, such as
// a figure wearing a shining material, can call for another program.
const WorldShaders::Program& WorldPainter::_program(const Piece& piece) {
    const Material& material = *piece.material;
    const Light& light = _seen->world->light;
    WorldShaders::Look look;
    look.kind = material.kind;
    look.painted = material.texture != nullptr;
    look.shines = material.kind == Material::Kind::solid && (material.specular > 0 || material.metallic > 0);
    // Bones move figures alone; a crowd's things stand as the mesh has them.
    look.bends = piece.figure && !piece.figure->model().bones.empty();
    look.many = piece.crowd != nullptr;
    look.hazy = light.haze.density > 0;
    look.crowns = light.through_crowns;
    look.veil = material.veil;
    look.cut_out = material.cutout > 0 && look.painted;
    look.effect = material.effect;
    return _shaders.skin(look);
}

void WorldPainter::_use(const WorldShaders::Program& program) {
    // Comes before the early return, as the uniforms set afterwards go to the program in use.
    glUseProgram(program.name);
    if (std::ranges::find(_lit, program.name) != _lit.end()) return;
    _lit.push_back(program.name);
    const vec3 eye = _seen->camera.at;
    glUniformMatrix4fv(program.view, 1, false, &_view[0][0]);
    glUniform3f(program.eye, eye.x, eye.y, eye.z);
    glUniform1f(program.time, static_cast<float>(_seen->world->time));
    WorldShaders::set_light(program.name, _seen->world->light);
}

void WorldPainter::_draw(const Piece& piece) {
    // The names follow the order of the members of Piece, so a change there must be made here as
    // well.
    const auto& [part, material, number, figure, crowd, depth] = piece;
    const WorldShaders::Program& program = _program(piece);
    _use(program);
    const Color color = material->color;
    glUniform4f(program.color, color.r, color.g, color.b, color.a);
    glUniform4f(program.finish, material->roughness, material->metallic, material->specular,
                material->cutout);
    glUniform1f(program.opacity, figure ? figure->opacity : 1);
    // 2 for what fades, 1 for a clear ground, 0 where the driver covers samples by alpha. Fading
    // goes first, as it blends over any ground.
    glUniform1i(program.edges, piece.fades() ? 2 : _is_clear() ? 1 : 0);
    // GL counts rows from the bottom: a share of 0.25 in a height of 800 gives row 600. The usual
    // 2 gives -800, below every row, so nothing is cut.
    glUniform1f(program.cut_below, figure ? (1 - figure->cut_below) * static_cast<float>(_height) : -1);
    // A location of -1 means that the program has no such uniform. At most 64 numbers are sent.
    if (program.numbers >= 0 && !material->numbers.empty())
        glUniform1fv(program.numbers, static_cast<int>(std::min<std::size_t>(material->numbers.size(), 64)),
                     material->numbers.data());
    if (material->texture) {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, material->texture->name());
    }
    const auto corners = static_cast<int>(part->mesh.corners.size());
    if (crowd) {
        // May bind other forms while it makes its own, so it has to run before the form for
        // drawing is bound.
        const Places& places = Places::of(*crowd);
        glBindVertexArray(places.forms[number]);
        glUniform4f(program.distances, crowd->farthest, crowd->appears, crowd->vanishes, crowd->thins);
        // One call draws this part for all places, whose data the divisor hands out one by one.
        return glDrawElementsInstanced(GL_TRIANGLES, corners, GL_UNSIGNED_INT, nullptr,
                                       static_cast<int>(crowd->places().size()));
    }
    glUniformMatrix4fv(program.place, 1, false, &figure->place[0][0]);
    if (program.bones >= 0) {
        // The last row of such a matrix is the same for every bone, so three rows are enough: 20
        // bones take 60 vectors. The pose must not have more than MOST_BONES.
        std::array<vec4, Model::MOST_BONES * 3> rows;
        std::size_t at = 0;
        for (const mat4& motion : figure->pose.motions())
            for (int row = 0; row < 3; ++row) rows[at++] = glm::row(motion, row);
        glUniform4fv(program.bones, static_cast<int>(at), &rows[0][0]);
    }
    glBindVertexArray(Skin::of(part->mesh).form);
    glDrawElements(GL_TRIANGLES, corners, GL_UNSIGNED_INT, nullptr);
}

void WorldPainter::_draw_sky(const World& world) {
    const unsigned program = _shaders.sky();
    // Leads from points of the picture back into the world, so that the sky can be found for each
    // of them.
    const mat4 from_view = glm::inverse(_view);
    glUseProgram(program);
    glUniformMatrix4fv(glGetUniformLocation(program, "from_view"), 1, false, &from_view[0][0]);
    // Set here because the sky doesn't go through _use().
    WorldShaders::set_light(program, world.light);
    glBindVertexArray(0);
    // Three vertices without any buffer: no vertex array is bound, so the shader gets nothing but
    // their numbers.
    glDrawArrays(GL_TRIANGLES, 0, 3);
}
