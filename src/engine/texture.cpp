#include "engine/texture.h"

#include <GLES3/gl3.h>
#include <bit>

// Colours times their opacity: only so do edges filter and blend without dark or light rims.
static void premultiply(Pixels& pixels) {
    auto* at = reinterpret_cast<unsigned char*>(pixels.bytes.data());
    for (auto* end = at + pixels.bytes.size(); at != end; at += 4) {
        for (int part = 0; part < 3; ++part)
            at[part] = static_cast<unsigned char>((at[part] * at[3] + 127) / 255);
    }
}

Texture::Texture(Pixels pixels, bool is_crisp, Place place)
    : crisp(is_crisp), _place(place), _pixels(std::move(pixels)) {
    premultiply(_pixels);
}

Texture::Texture(std::function<Pixels()> read, bool is_crisp) : crisp(is_crisp) {
    auto fetch = [this, read = std::move(read)] {
        _pixels = read();
        premultiply(_pixels);
    };
    _reading = Job(fetch);
    if (!_reading.started()) fetch();
}

Texture::~Texture() {
    if (_name) glDeleteTextures(1, &_name);
}

unsigned Texture::name() {
    if (_name) return _name;
    _reading.wait();
    if (_pixels.width == 0) _pixels = Pixels(1, 1);  // a damaged file leaves a gap, not a crash
    glGenTextures(1, &_name);
    glBindTexture(GL_TEXTURE_2D, _name);
    const auto longest = static_cast<unsigned>(std::max(_pixels.width, _pixels.height));
    const int levels = _place != Place::screen ? std::bit_width(longest) : 1;
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, _pixels.width, _pixels.height);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, _pixels.width, _pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    _pixels.bytes.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (_place != Place::screen) _use_on_skins();
    _pixels = {};
    return _name;
}

void Texture::_use_on_skins() const {
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, crisp ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
}
