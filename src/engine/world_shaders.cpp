/*
 * Builds the OpenGL ES programs that draw a world's skins and its sky, and hands them its light.
 * One long vertex text and one long pixel text serve all skins. A look turns into #define words
 * that cut them down to what it needs, and the linked program is kept under that look. Light
 * travels as squared colours: the pixel text squares its paint, adds up the light and takes the
 * root at the end. A program has to be fetched and put in use before set_light, which writes to
 * whichever one is current.
 */
#include "engine/world_shaders.h"

#include <GLES3/gl3.h>

#include "engine/shaders.h"
#include "engine/surfaces.h"

// Colours are lit as squares of what is shown: near enough to what screens do, and quick.
static constexpr const char* CORNERS = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 in_picture;
layout(location = 3) in vec4 own_finish;
#ifdef BENDS
layout(location = 4) in uvec4 bone;
layout(location = 5) in vec4 share;
uniform vec4 bones[MOST_BONES * 3];
#endif
#ifdef MANY
layout(location = 6) in vec4 row_x;
layout(location = 7) in vec4 row_y;
layout(location = 8) in vec4 row_z;
layout(location = 9) in vec4 own;
uniform vec4 distances;  // where they have shrunk to nothing, appear, vanish; where their leaves thin out
out float presence;
#else
uniform mat4 place;
#endif
uniform mat4 view;
uniform vec3 eye;

out vec3 world_at, facing;
out vec2 uv;
out vec4 finish;

invariant gl_Position;

#ifdef MOVED
uniform float time, numbers[64];
vec3 moved(vec3 place);
#endif

void main() {
    vec4 point = vec4(at, 1);
    vec3 side = normal;
#ifdef BENDS
    float shares = dot(share, vec4(1));
    if (shares > 0.) {
        uvec4 first = bone * 3u;
        vec4 x = vec4(0), y = vec4(0), z = vec4(0);
        for (int i = 0; i < 4; ++i) {
            float part = share[i] / shares;
            x += bones[first[i]] * part;
            y += bones[first[i] + 1u] * part;
            z += bones[first[i] + 2u] * part;
        }
        point = vec4(dot(x, point), dot(y, point), dot(z, point), 1);
        side = vec3(dot(x.xyz, side), dot(y.xyz, side), dot(z.xyz, side));
    }
#endif
#ifdef MANY
    vec3 root = vec3(row_x.w, row_y.w, row_z.w);
    float away = distance(eye, root);
    presence = clamp((away - distances.y) / CHANGE, 0., 1.) * clamp((distances.z - away) / CHANGE, 0., 1.);
    point.xyz *= presence == 0. ? 0. : 1. - smoothstep(distances.x * .85, distances.x, away);
    world_at = vec3(dot(row_x, point), dot(row_y, point), dot(row_z, point));
    world_at.y += dot(own.xy, world_at.xz - root.xz) * (1. - smoothstep(0., 1., world_at.y - root.y));
    facing = vec3(dot(row_x.xyz, side), dot(row_y.xyz, side), dot(row_z.xyz, side));
#else
    world_at = (place * point).xyz;
    facing = mat3(place) * side;
#endif
    uv = in_picture;
    finish = own_finish;
#ifdef MANY
    finish.x *= own.z;
#endif
#ifdef MOVED
    world_at = moved(world_at);
#endif
    gl_Position = view * vec4(world_at, 1);
}
)";

// A formula instead of a picture: it is asked where a reflection looks, and the rougher the surface, the
// softer its horizon.
static constexpr const char* SKY = R"(
uniform vec3 sky_top, sky_horizon, sky_ground_horizon, sky_ground, sun_way, sun;
uniform vec4 sky_curves;  // of the sky, of the ground, the bright patch, the glow around the sun

vec3 sky(vec3 way, float rough) {
    float down = acos(clamp(way.y, -1., 1.)) / 1.5707963;  // 0 above, 1 at the horizon, 2 below
    vec3 above = mix(sky_horizon, sky_top, 1. - pow(min(down, 1.), 1. / sky_curves.x));
    vec3 below = mix(sky_ground_horizon, sky_ground, 1. - pow(clamp(2. - down, 0., 1.), 1. / sky_curves.y));
    vec3 color = mix(above, below, smoothstep(1. - .6 * rough - .003, 1. + .6 * rough + .003, down));
    vec2 patch_at = (vec2(atan(way.x, -way.z) / 6.2831853 * 512. + 256., down * 128.) - vec2(90, 85)) / vec2(85, 70);
    patch_at *= patch_at;
    color = mix(color, vec3(1.4, 1.45, 1.45), sky_curves.z * exp(-dot(patch_at, patch_at)));
    float to_sun = max(dot(way, -sun_way), 0.);
    return color + sun * sky_curves.w * (.25 * pow(to_sun, 14.) + pow(to_sun, 900.));
}
)";

static constexpr const char* PIXELS = R"(
in vec3 world_at, facing;
in vec2 uv;
in vec4 finish;
#ifdef MANY
in float presence;
uniform vec4 distances;
#endif

uniform sampler2D picture;
uniform vec4 color, material;  // material: roughness, metallic, specular, cutout
uniform vec3 eye, around, bounce_way, bounce, haze;
uniform vec4 haze_like;  // density, over the sky, the sun's glow in it, its end
uniform float opacity, cut_below, time, numbers[64];
uniform int edges;  // of what is cut out. 0: as many samples as the opacity says; 1: blended; 2: hard
out vec4 result;

vec4 picture_at(vec2 place) {
    vec4 paint = texture(picture, place);
    return vec4(paint.rgb / max(paint.a, .004), paint.a);
}

#ifdef SURFACE
void surface(inout vec4 paint);
#endif

#if KIND != UNLIT
float from_side(vec3 normal, vec3 towards) {
    float side = dot(normal, towards);
#if KIND == LEAF
    return .5 + .5 * side;
#elif KIND == COAT
    return max((side + .25) / 1.25, 0.);
#else
    return mix(max(side, 0.), .35 + .65 * abs(side), finish.y);  // light comes through what is thin
#endif
}

#ifdef CROWNS
// Where crowns take some of the light, flecks of sun come through. They lie along its rays.
float through_crowns(float open) {
    vec2 ray = world_at.xz - sun_way.xz / min(sun_way.y, -.12) * world_at.y;
    vec2 at = ray + .4 * sin(ray.yx * vec2(1.7, 1.9));
    float fleck = .45 * sin(at.x * 1.9) * sin(at.y * 1.6) +
                  .8 * sin(at.x * 6.3 + 2. * sin(at.y * 2.1)) * sin(at.y * 5.7 + 2. * sin(at.x * 1.8));
    return open > .99 ? 1. : smoothstep(.62, .8, open + .3 * fleck);
}
#endif

vec3 lit(vec3 albedo) {
    vec3 normal = normalize(facing), to_eye = normalize(eye - world_at);
#if KIND == SOLID
    if (!gl_FrontFacing) normal = -normal;
    vec3 diffuse = around;
#else
    vec3 diffuse = around * (.82 + .18 * normal.y);
#endif
    float sunny = 1.;
#ifdef CROWNS
    sunny = through_crowns(finish.x);
#endif
    diffuse += sun * sunny * from_side(normal, -sun_way) + bounce * from_side(normal, -bounce_way);
    diffuse *= mix(1., finish.x, .6);
#if KIND == COAT
    float rim = 1. - abs(dot(normal, to_eye)), behind = max(dot(to_eye, sun_way), 0.);
    diffuse += (sun * sunny * (1. + 2. * behind * behind) + around) * .3 * rim * rim * rim;
#endif
#ifdef SHINES
    float rough = mix(material.x, .12, finish.z), specular = mix(material.z, .6, finish.z) * (1. - finish.y);
    vec3 mirrored = mix(vec3(.08 * specular), albedo, material.y), shine = vec3(0);
    float a = rough * rough * rough * rough;
    float high = max(dot(normal, normalize(to_eye - sun_way)), 0.), spread = high * high * (a - 1.) + 1.;
    shine = sun * sunny * a / (4. * spread * spread);
    float edge = 1. - max(dot(normal, to_eye), 0.), edge2 = edge * edge;
    vec3 fresnel = (mirrored + (max(vec3(1. - rough), mirrored) - mirrored) * edge2 * edge2 * edge) * (1. - finish.y);
    vec3 seen = sky(reflect(-to_eye, normal), rough);
    return albedo * diffuse * (1. - material.y) + mirrored * shine + fresnel * seen * seen;
#else
    return albedo * diffuse;
#endif
}
#endif

void main() {
    if (gl_FragCoord.y < cut_below) discard;
#ifdef PAINTED
    vec4 paint = picture_at(uv);
#ifdef CUT_OUT
    float cover = clamp((paint.a - material.w) / max(fwidth(paint.a), .001) + .5, 0., 1.);
    if (edges == 2) cover = step(.5, cover);
#ifdef MANY
    cover *= smoothstep(.35, 1., distance(eye, world_at) / max(distances.w, .001));
#endif
    if (cover < .04) discard;
    paint.a = 1.;
#endif
    paint *= color;
#else
    vec4 paint = color;
#endif
#ifdef SURFACE
    surface(paint);
#endif
    vec3 seen = paint.rgb * paint.rgb;
#if KIND != UNLIT
    seen = lit(seen);
#endif
#ifdef HAZY
    vec3 way = world_at - eye;
    float far = length(way), towards_sun = pow(max(dot(way / far, -sun_way), 0.), 14.);
    seen = mix(haze + sun * haze_like.z * towards_sun, seen,
               exp(-haze_like.x * far) * (1. - smoothstep(.3 * haze_like.w, haze_like.w, far)));
#endif
    result = vec4(sqrt(seen), 1) * opacity;
#ifdef VEIL
    result *= paint.a;
#endif
#ifdef CUT_OUT
    result *= edges > 0 ? vec4(cover) : vec4(1, 1, 1, cover);
#endif
#ifdef MANY
    result *= edges > 0 ? vec4(presence) : vec4(1, 1, 1, presence);
#endif
}
)";

// Needs no vertex buffer: vertices 0, 1 and 2 become (-1, -1), (3, -1) and (-1, 3), one triangle
// that covers the whole view. It lies at depth 1, the far end, so a depth test has to let equal
// depths pass if the sky is to fill what was cleared to 1. The way is the far point less the near
// one, which holds whether or not the view has perspective.
static constexpr const char* SKY_CORNERS = R"(#version 300 es
uniform mat4 from_view;
out vec3 way;
void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4. - 1.;
    vec4 far = from_view * vec4(corner, 1, 1), near = from_view * vec4(corner, -1, 1);
    way = far.xyz / far.w - near.xyz / near.w;
    gl_Position = vec4(corner, 1, 1);
}
)";

static constexpr const char* SKY_PIXELS = R"(
in vec3 way;
uniform vec3 haze;
uniform vec4 haze_like;
uniform float woods;
out vec4 result;

float crowns(float around, float high) {
    return high * (.6 + .2 * sin(around * 5.) + .1 * sin(around * 17.) + .16 * abs(sin(around * 43. + sin(around * 13.))) +
                   .08 * abs(sin(around * 127. + 2. * sin(around * 31.))));
}

void main() {
    vec3 to = normalize(way), air = sqrt(haze);
    vec3 color = mix(sky(to, 0.), air, haze_like.y);
    if (woods > 0. && to.y < 2. * woods) {
        float around = atan(to.x, -to.z), edge = fwidth(to.y);
        for (int row = 0; row < 2; ++row) {  // the nearer one is lower and darker
            float top = crowns(around + float(row) * 2., woods * (1. - .35 * float(row)));
            vec3 leaves = mix(air, vec3(.2, .33, .27), (.3 + .25 * float(row)) * clamp(.2 + .8 * to.y / top, 0., 1.));
            color = mix(color, leaves, 1. - smoothstep(top - edge, top + edge, to.y));
        }
    }
    // A clear sky is so even that its last bit would show as rings.
    float grain = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - .5;
    result = vec4(color + grain / 255., 1);
}
)";

// The version has to be the very first line of a shader, so this goes ahead of everything else. ES
// gives floats in pixel shaders no precision of their own, and a uniform both stages share, such
// as eye, must have the same one in both to link.
static constexpr const char* BEGINNING = "#version 300 es\nprecision highp float;\nprecision highp int;\n";

// Needs the context that made the programs to be current. A sky that was never asked for is still
// 0, which glDeleteProgram ignores.
WorldShaders::~WorldShaders() {
    for (const auto& [look, program] : _skins) glDeleteProgram(program.name);
    glDeleteProgram(_sky);
}

// Links on the first request for a look and only searches the map afterwards, so a new look costs
// a compile in the middle of a picture. The reference stays good while other looks are added,
// since a map doesn't move its entries.
const WorldShaders::Program& WorldShaders::skin(const Look& look) {
    const auto known = _skins.find(look);
    if (known != _skins.end()) return known->second;

    // Null stands for no effect. An effect may bring a moved text, a surface text or both, so each
    // is tested by itself below.
    const Surfaces::Source* effect = Surfaces::find(look.effect);
    std::string defined = BEGINNING;
    // KIND is a bare number, so these four must follow the values of Material::Kind. MOST_BONES
    // sizes the bones array, three rows to a bone. CHANGE has to print with a decimal point,
    // because GLSL ES won't divide a float by an int. It is the distance over which one of many
    // fades: half of it past distances.y, presence is .5.
    defined += "#define SOLID 0\n#define COAT 1\n#define LEAF 2\n#define UNLIT 3\n#define KIND " +
               std::to_string(static_cast<int>(look.kind)) + "\n#define MOST_BONES " +
               std::to_string(Model::MOST_BONES) + "\n#define CHANGE " + std::to_string(Crowd::CHANGE) + "\n";
    // The last two words make the shaders declare and call moved() and surface(). They depend on
    // the effect's text being there, as a call without a body would not link.
    const std::pair<const char*, bool> WORDS[] = {{"PAINTED", look.painted},
                                                  {"SHINES", look.shines},
                                                  {"BENDS", look.bends},
                                                  {"MANY", look.many},
                                                  {"HAZY", look.hazy},
                                                  {"CROWNS", look.crowns},
                                                  {"VEIL", look.veil},
                                                  {"CUT_OUT", look.cut_out},
                                                  {"MOVED", effect && effect->moved},
                                                  {"SURFACE", effect && effect->surface}};
    for (const auto& [word, holds] : WORDS)
        if (holds) defined += std::string("#define ") + word + "\n";

    // Order matters: the defines lead, SKY comes before the PIXELS that call it, and the effect's
    // text comes last, where it can use all that was declared above it.
    Program program{
        Shaders::link({defined.c_str(), CORNERS, effect && effect->moved ? effect->moved : ""},
                      {defined.c_str(), SKY, PIXELS, effect && effect->surface ? effect->surface : ""})};
    // A uniform the look has no use for gets -1, and OpenGL quietly ignores values sent there. The
    // painter can therefore set distances on a program without MANY.
    const auto find = [&](const char* name) { return glGetUniformLocation(program.name, name); };
    program.view = find("view");
    program.eye = find("eye");
    program.place = find("place");
    program.bones = find("bones");
    program.distances = find("distances");
    program.color = find("color");
    // Named material in the shaders, where finish is already what comes from the vertices.
    program.finish = find("material");
    program.opacity = find("opacity");
    program.edges = find("edges");
    program.cut_below = find("cut_below");
    program.numbers = find("numbers");
    program.time = find("time");
    return _skins.emplace(look, program).first->second;
}

// Linked on first request; 0 means not made yet.
unsigned WorldShaders::sky() {
    if (_sky == 0) _sky = Shaders::link({SKY_CORNERS}, {BEGINNING, SKY, SKY_PIXELS});
    return _sky;
}

// Values stay in a program until set again, so once for each program and light is enough. Both
// ways need a length, for a zero one can't be normalized.
void WorldShaders::set_light(unsigned program, const Light& light) {
    const auto find = [&](const char* name) { return glGetUniformLocation(program, name); };
    const auto set = [&](const char* name, vec3 value) {
        glUniform3f(find(name), value.x, value.y, value.z);
    };
    const auto shown = [](Color color) { return vec3(color.r, color.g, color.b); };
    // Squares first, then applies the strength: .5 at strength 2 gives .5 of light, which shows as
    // about .71. The sky's own colours skip this, since sky() mixes them as shown.
    const auto bright = [&](Color color, float strength) { return shown(color) * shown(color) * strength; };
    set("around", bright(light.around, light.around_strength));
    set("sun_way", glm::normalize(light.sun.way));
    set("sun", bright(light.sun.color, light.sun.strength));
    set("bounce_way", glm::normalize(light.bounce.way));
    set("bounce", bright(light.bounce.color, light.bounce.strength));
    set("haze", bright(light.haze.color, 1));
    // The order is that of x, y, z and w in the shaders. The end must be above 0 for smoothstep to
    // work. With density .01 and end 100, a thing 50 away keeps .61 times .80, about .49, of its
    // own colour.
    glUniform4f(find("haze_like"), light.haze.density, light.haze.over_sky, light.haze.glow, light.haze.end);
    // Only the sky has this one; in a skin it goes to -1. At 0 no trees are drawn.
    glUniform1f(find("woods"), light.sky.woods);
    set("sky_top", shown(light.sky.top));
    set("sky_horizon", shown(light.sky.horizon));
    set("sky_ground_horizon", shown(light.sky.ground_horizon));
    set("sky_ground", shown(light.sky.ground));
    // The first two are divided by, so they must not be 0. A curve of .5 squares the way down:
    // halfway to the horizon the colour is .75 of the top's.
    glUniform4f(find("sky_curves"), light.sky.curve, light.sky.ground_curve, light.sky.window, light.sky.sun);
}
