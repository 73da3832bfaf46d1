#pragma once
#include <string>
#include <vector>

inline constexpr int RATE = 48000;  // what phones play without converting

// One channel, samples from -1 to 1.
using Wave = std::vector<float>;

inline size_t to_samples(double seconds) { return size_t(seconds * RATE + 0.5); }

// From the loudest to the quietest of a recording: 0 dB is 1, -6 dB half of it.
double to_factor(double decibels);
double to_decibels(double factor);

// Adds a part, from a place on; what reaches beyond the end makes the wave longer.
void mix(Wave& into, const Wave& part, size_t at, double factor = 1);

// Only what lies between the two frequencies stays; 0 leaves that side open. A glide moves both, up to so
// many times as high at the end.
void band_pass(Wave& wave, double low, double high, double glide = 1);

float peak(const Wave& wave);

// How loud it is to an ear in its loudest so many seconds, in decibels. (Levels after ITU-R BS.1770.)
double loudness(const Wave& wave, double window);

// Files for the game: one channel as WAV, two as Ogg Vorbis. They throw std::runtime_error.
void write_wav(const std::string& path, const Wave& wave);
void write_ogg(const std::string& path, const Wave& left, const Wave& right);
