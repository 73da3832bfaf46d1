/*
 * Works on single channels of sound: gains, mixing, filters, loudness and the writing of files.
 * Recipes shape their layers with band_pass and gather them with mix; the score balances
 * instruments by loudness. Samples stay floats, with 1 as full scale, until a file is written.
 */
#include "wave.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <numbers>
#include <stdexcept>
#include <vorbis/vorbisenc.h>

double to_factor(double decibels) { return std::pow(10, decibels / 20); }
double to_decibels(double factor) { return 20 * std::log10(std::max(factor, 1e-6)); }

void mix(Wave& into, const Wave& part, size_t at, double factor) {
    if (into.size() < at + part.size()) into.resize(at + part.size());
    for (size_t i = 0; i < part.size(); ++i) into[at + i] += part[i] * float(factor);
}

float peak(const Wave& wave) {
    float highest = 0;
    for (float sample : wave) highest = std::max(highest, std::abs(sample));
    return highest;
}

namespace {

// The usual filter of second order, its coefficients as in the "Audio EQ cookbook".
struct Filter {
    // With these values it lets everything through unchanged, which band_pass relies on where a
    // limit is 0.
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

    // With `below` it takes away what lies under `frequency`, otherwise what lies above. Only the
    // coefficients change, not the four remembered samples, so it can be called in the middle of a
    // sound.
    void cut(double frequency, bool below) {
        const double w = 2 * std::numbers::pi * std::clamp(frequency, 10.0, RATE * 0.45) / RATE;
        const double c = std::cos(w), alpha = std::sin(w) / std::numbers::sqrt2, a0 = 1 + alpha;
        b1 = (below ? -(1 + c) : 1 - c) / a0;
        b0 = b2 = std::abs(b1) / 2;
        a1 = -2 * c / a0, a2 = (1 - alpha) / a0;
    }
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

}  // namespace

void band_pass(Wave& wave, double low, double high, double glide) {
    Filter cut_low, cut_high;
    for (size_t i = 0; i < wave.size(); ++i) {
        // The limits glide in steps of 32 samples, which saves sines and cosines; the first step
        // comes before any sample is filtered. With `low` 200 and `glide` 2 the limit is 283
        // halfway and nears 400 at the end.
        if (i % 32 == 0) {
            const double moved = std::pow(glide, double(i) / double(wave.size()));
            if (low > 0) cut_low.cut(low * moved, true);
            if (high > 0) cut_high.cut(high * moved, false);
        }
        wave[i] = float(cut_high(cut_low(wave[i])));
    }
}

double loudness(const Wave& wave, double window) {
    // Both filters of the standard, for 48000 samples a second: the head's shadow, then what ears miss below.
    Filter head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
    Filter ear{1, -2, 1, -1.99004745483398, 0.99007225036621};
    const size_t length = to_samples(window);
    // Running sums, so the energy of any stretch is one subtraction. Squares 1, 4, 0, 1 give 0, 1,
    // 5, 5, 6; the last three samples hold 6 - 1 = 5.
    std::vector<double> energy{0};  // up to each sample
    for (float sample : wave) {
        const double heard = ear(head(sample));
        energy.push_back(energy.back() + heard * heard);
    }
    double most = 0;
    for (size_t end = 1; end < energy.size(); ++end)
        most = std::max(most, energy[end] - energy[end > length ? end - length : 0]);
    // Divides by the whole window even if the wave is shorter, so a short sound counts as softer.
    // The floor keeps the logarithm of silence finite.
    return 10 * std::log10(std::max(most / double(length), 1e-12)) - 0.691;
}

static std::int16_t to_short(float sample) {
    return std::int16_t(std::lround(std::clamp(sample, -1.f, 1.f) * 32767));
}

void write_wav(const std::string& path, const Wave& wave) {
    std::string bytes;
    const auto number = [&](std::uint32_t value, int size) {
        for (int i = 0; i < size; ++i) bytes += char(value >> 8 * i & 255);
    };
    const auto size = std::uint32_t(wave.size() * 2);
    // After this number come 36 more bytes of header, then the samples.
    bytes = "RIFF", number(36 + size, 4), bytes += "WAVEfmt ";
    number(16, 4), number(1, 2), number(1, 2), number(RATE, 4), number(RATE * 2, 4), number(2, 2),
        number(16, 2);
    bytes += "data", number(size, 4);
    for (float sample : wave) number(std::uint16_t(to_short(sample)), 2);
    // Flushing here brings out errors that would otherwise be lost when the file closes.
    if (!std::ofstream(path, std::ios::binary).write(bytes.data(), std::streamsize(bytes.size())).flush())
        throw std::runtime_error("cannot write " + path);
}

// `right` needs at least as many samples as `left`, whose size alone is counted.
void write_ogg(const std::string& path, const Wave& left, const Wave& right) {
    static constexpr float QUALITY = 0.3f;
    static constexpr size_t PIECE = 4096;
    std::ofstream file(path, std::ios::binary);
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, RATE, QUALITY) != 0)
        throw std::runtime_error("cannot encode " + path);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);

    ogg_page page;
    // ogg_stream_pageout gives a page only once enough has gathered, ogg_stream_flush also what is
    // left over.
    const auto write = [&](auto next_page) {
        while (next_page(&stream, &page)) {
            file.write(reinterpret_cast<char*>(page.header), page.header_len);
            file.write(reinterpret_cast<char*>(page.body), page.body_len);
        }
    };
    ogg_packet packets[3], packet;
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& header : packets) ogg_stream_packetin(&stream, &header);
    // The sound has to begin on a fresh page after the three headers.
    write(ogg_stream_flush);
    // `count` starts at 1 only to enter the loop. 5000 samples go in as 4096, 904 and 0; after the
    // 0 the encoder hands out what it still holds.
    for (size_t at = 0, count = 1; count > 0; at += count) {
        count = std::min(PIECE, left.size() - at);
        float** channels = vorbis_analysis_buffer(&state, int(PIECE));
        std::copy_n(left.begin() + long(at), count, channels[0]);
        std::copy_n(right.begin() + long(at), count, channels[1]);
        vorbis_analysis_wrote(&state, int(count));  // 0 is the end
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                write(ogg_stream_pageout);
            }
        }
    }
    write(ogg_stream_flush);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    // A failed write above leaves the stream failed, so this one check covers them all.
    if (!file.flush()) throw std::runtime_error("cannot write " + path);
}
