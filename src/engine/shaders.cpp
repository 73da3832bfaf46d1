#include "engine/shaders.h"

#include <GLES3/gl3.h>
#include <string>
#include <vector>

#include "base/mistake.h"
#include "engine/effects.h"

namespace {

constexpr const char* CORNERS = R"(#version 300 es
precision highp float;

layout(location = 0) in vec4 origin_right;
layout(location = 1) in vec4 down_kind_reach;
layout(location = 2) in vec4 shape_clip;
layout(location = 3) in vec4 shape_color;
layout(location = 4) in vec4 shape_second_color;
layout(location = 5) in vec4 shape_corners;
layout(location = 6) in vec4 shape_sides;
layout(location = 7) in vec4 shape_region;

uniform vec2 window;

out vec2 at;                // from the shape's corner along its sides, in window pixels
flat out vec2 size;         // of the shape
flat out int kind;
flat out vec4 clip, color, second_color, corners, sides, region;

void main() {
    vec2 origin = origin_right.xy, right = origin_right.zw, down = down_kind_reach.xy;
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1), place;
    size = vec2(length(right), length(down));
    kind = int(down_kind_reach.z);
    if (kind == 5) {        // a triangle, whose three places are its corners; the fourth repeats the second
        place = gl_VertexID == 0 ? origin : gl_VertexID == 2 ? down : right;
        at = gl_VertexID == 3 ? vec2(1, 0) : corner;
    } else {
        at = corner * size + (corner * 2. - 1.) * down_kind_reach.w;
        place = origin + right * (at.x / size.x) + down * (at.y / size.y);
    }
    gl_Position = vec4(place.x / window.x * 2. - 1., 1. - place.y / window.y * 2., 0, 1);
    clip = shape_clip;
    color = shape_color;
    second_color = shape_second_color;
    corners = shape_corners;
    sides = shape_sides;
    region = shape_region;
}
)";

constexpr const char* COMMON = R"(#version 300 es
precision highp float;
precision highp int;

const int BOX = 0, ELLIPSE = 1, SHADOW = 2, ARC = 3, STROKE = 4, TRIANGLE = 5, CRISP = 6, SMOOTH = 7, GLYPH = 8;

in vec2 at;
flat in vec2 size;
flat in int kind;
flat in vec4 clip, color, second_color, corners, sides, region;
out vec4 result;            // colours times their opacity, here as everywhere

uniform vec2 window;
uniform sampler2D sheet, glyphs, second;

bool clipped() {
    vec2 place = vec2(gl_FragCoord.x, window.y - gl_FragCoord.y);
    return any(lessThan(place, clip.xy)) || any(greaterThan(place, clip.zw));
}

// How much of a window pixel lies within an edge that is so far away; negative is inside.
float cover(float edge) { return clamp(.5 - edge, 0., 1.); }

// The distance to the edge of a rectangle whose nearest corner is rounded by these radii.
float to_edge(vec2 place, vec2 low, vec2 high, vec2 radii) {
    vec2 beyond = abs(place - (low + high) / 2.) - (high - low) / 2.;
    vec2 from_arc = beyond + radii;
    if (min(from_arc.x, from_arc.y) <= 0. || min(radii.x, radii.y) <= 0.) return max(beyond.x, beyond.y);
    vec2 share = from_arc / radii;
    return (length(share) - 1.) * length(share) / length(share / radii);
}

// The average of the picture's pixels that lie under a window pixel: enlarged, only those on a border are
// blended; shrunk, every one counts. `spread`: how many picture pixels a window pixel covers.
vec4 under_pixel(sampler2D pixels, vec4 part, vec2 place, vec2 spread, bool crisp) {
    vec2 taps = clamp(ceil(spread - .01), 1., 16.), step = spread / taps;
    vec4 sum = vec4(0);
    for (float y = .5; y < taps.y; ++y) {
        for (float x = .5; x < taps.x; ++x) {
            vec2 tap = place + vec2(x, y) * step - spread / 2.;
            vec2 border = floor(tap + .5);
            if (crisp) tap = border - .5 + clamp((tap - border) / step + .5, 0., 1.);
            tap = clamp(tap, part.xy + .5, part.xy + part.zw - .5);
            sum += textureLod(pixels, tap / vec2(textureSize(pixels, 0)), 0.);
        }
    }
    return sum / (taps.x * taps.y);
}
)";

constexpr const char* SHAPES = R"(
// corners: radii at top left, top right, bottom right, bottom left. sides: the border's widths.
vec4 box() {
    bool right = at.x > size.x / 2., bottom = at.y > size.y / 2.;
    float radius = right ? (bottom ? corners.z : corners.y) : (bottom ? corners.w : corners.x);
    vec2 radii = kind == ELLIPSE ? size / 2. : vec2(radius);
    vec2 border = vec2(right ? sides.z : sides.x, bottom ? sides.w : sides.y);
    float outer = cover(to_edge(at, vec2(0), size, radii));
    if (sides == vec4(0)) return color * outer;
    float inner = cover(to_edge(at, sides.xy, size - sides.zw, max(radii - border, 0.)));
    vec4 line = second_color * (outer - min(inner, outer));
    return line + color * (outer - line.a);
}

// sides: how far it lies from its box, and how wide it fades. The box may be a veil, so nothing lies below it.
vec4 shadow() {
    bool right = at.x > size.x / 2., bottom = at.y > size.y / 2.;
    float radius = right ? (bottom ? corners.z : corners.y) : (bottom ? corners.w : corners.x);
    vec2 from_arc = abs(at - size / 2.) - size / 2. + radius;
    float edge = length(max(from_arc, 0.)) + min(max(from_arc.x, from_arc.y), 0.) - radius;
    float under_box = cover(to_edge(at + sides.xy, vec2(0), size, vec2(radius)));
    return color * smoothstep(sides.z, -sides.z, edge) * (1. - under_box);
}

// sides: radius, half its width, and the angles where it begins and ends.
vec4 arc() {
    vec2 place = at - size / 2.;
    float band = abs(length(place) - sides.x) - sides.y;
    float sweep = sides.w - sides.z;
    if (sweep >= 6.2831) return color * cover(band);
    float from = place.x * sin(sides.z) - place.y * cos(sides.z);
    float to = place.y * cos(sides.w) - place.x * sin(sides.w);
    return color * cover(max(band, sweep > 3.14159 ? min(from, to) : max(from, to)));
}

// A piece of a line, round where the next one joins. sides: the cuts at both ends, corners: their offsets.
vec4 stroke() {
    float half_width = size.y / 2.;
    vec2 from_begin = at - vec2(0, half_width), from_end = at - vec2(size.x, half_width);
    float edge = length(at - vec2(clamp(at.x, 0., size.x), half_width)) - half_width;
    float begin = clamp(dot(from_begin, sides.xy) + corners.x, 0., 1.);
    float end = clamp(dot(from_end, sides.zw) + corners.y, 0., 1.);
    return color * cover(edge) * begin * end;
}

// Three colours at its corners, the third in `corners`.
vec4 triangle() { return color * (1. - at.x - at.y) + second_color * at.x + corners * at.y; }

// Along one side of a picture in three parts, whose outer ones keep their size: the place in the picture, and how
// much of it a window pixel covers. `shown` is how wide the outer parts are in the window, `drawn` in the picture.
vec2 in_parts(float place, float whole, float picture, vec2 shown, vec2 drawn) {
    if (shown.x > 0. && place < shown.x) return vec2(place, 1) * drawn.x / shown.x;
    if (shown.y > 0. && place > whole - shown.y) return vec2(picture, 0) + vec2(place - whole, 1) * drawn.y / shown.y;
    float scale = (picture - drawn.x - drawn.y) / (whole - shown.x - shown.y);
    return vec2(drawn.x, 0) + vec2(place - shown.x, 1) * scale;
}

// region: in the sheet. sides and corners: the outer parts in the picture and in the window.
vec4 picture() {
    vec2 x = in_parts(at.x, size.x, region.z, corners.xz, sides.xz);
    vec2 y = in_parts(at.y, size.y, region.w, corners.yw, sides.yw);
    vec4 pixel = under_pixel(sheet, region, region.xy + vec2(x.x, y.x), vec2(x.y, y.y), kind == CRISP);
    return pixel * color * cover(to_edge(at, vec2(0), size, vec2(0)));
}

vec4 glyph() {
    return color * textureLod(glyphs, (region.xy + at / size * region.zw) / vec2(textureSize(glyphs, 0)), 0.);
}

void main() {
    if (clipped()) discard;
    if (kind == GLYPH) result = glyph();
    else if (kind == CRISP || kind == SMOOTH) result = picture();
    else if (kind == BOX || kind == ELLIPSE) result = box();
    else if (kind == SHADOW) result = shadow();
    else if (kind == ARC) result = arc();
    else if (kind == STROKE) result = stroke();
    else result = triangle();
}
)";

// An effect is a function `vec4 effect(vec2 place)`, where the place goes from 0 to 1 in both directions.
constexpr const char* EFFECT = R"(
uniform float numbers[64];
uniform vec4 second_region;

vec4 picture_at(vec2 place) {
    return under_pixel(sheet, region, region.xy + place * region.zw, region.zw / size, kind == CRISP);
}
vec4 second_at(vec2 place) {  // clear when there is none
    if (second_region.z == 0.) return vec4(0);
    return under_pixel(second, second_region, second_region.xy + place * second_region.zw, vec2(1), true);
}
)";

constexpr const char* EFFECT_MAIN = R"(
void main() {
    if (clipped()) discard;
    result = effect(at / size) * color * cover(to_edge(at, vec2(0), size, vec2(0)));
}
)";

unsigned compile(GLenum stage, const std::vector<const char*>& parts) {
    unsigned shader = glCreateShader(stage);
    glShaderSource(shader, static_cast<int>(parts.size()), parts.data(), nullptr);
    glCompileShader(shader);
    return shader;
}

}  // namespace

unsigned Shaders::link(const std::vector<const char*>& corners, const std::vector<const char*>& pixels) {
    const unsigned parts[] = {compile(GL_VERTEX_SHADER, corners), compile(GL_FRAGMENT_SHADER, pixels)};
    const unsigned program = glCreateProgram();
    for (unsigned part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    int linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    for (unsigned part : parts) {
        std::string log(4096, '\0');
        if (!linked) glGetShaderInfoLog(part, static_cast<int>(log.size()), nullptr, log.data());
        if (!linked && log[0] != '\0') mistake(log.c_str());
        glDeleteShader(part);
    }
    if (linked) return program;
    glDeleteProgram(program);
    return 0;
}

static Shaders::Program build(const std::vector<const char*>& parts) {
    Shaders::Program program{Shaders::link({CORNERS}, parts)};
    if (program.name == 0) return program;
    auto place = [&](const char* name) { return glGetUniformLocation(program.name, name); };
    glUseProgram(program.name);
    glUniform1i(place("sheet"), Shaders::sheet);
    glUniform1i(place("glyphs"), Shaders::glyphs);
    glUniform1i(place("second"), Shaders::second);
    program.window = place("window");
    program.numbers = place("numbers");
    program.second_region = place("second_region");
    return program;
}

Shaders::Program Shaders::shapes() { return build({COMMON, SHAPES}); }

Shaders::Program Shaders::effect(std::string_view name) {
    const char* source = Effects::source(name);
    return source ? build({COMMON, EFFECT, source, EFFECT_MAIN}) : Program();
}
