#pragma once
#include "engine/base/Fields.h"

// What leaves the speakers: left and right, each between -1 and 1.
struct Samples {
    static constexpr int Rate = 44100;
    std::vector<float> Left, Right;

    double Length() const { return double(Left.size()) / Rate; }
};

ENUM(Wave, sine, triangle, square, saw, noise)

// How one tone sounds. Pairs are "from,to" or "when,how much"; times are in seconds, pitches in hertz.
struct Tone {
    Wave wave = Wave::sine;
    float pitch = 440, length = .2f;

    float vol = 1, at = 0, pan = 0;            // at: when it begins; pan: -1 is left, 1 is right
    float attack = .003f, hold = 0, fall = 2;  // rises, stays for a part of its length, then falls, faster with more
    float tail = 0;                            // how long a note of a tune rings on
    float slide = 1;                           // the pitch at its end, as a factor
    float duty = .5f;                          // how much of a square wave is up
    float wide = 0;                            // how far left and right are out of tune
    std::vector<float> hop, vibrato;           // a factor of the pitch after a time; speed and depth
    std::vector<float> fm;                     // bends a sine like a bell: ratio and depth
    std::vector<float> low, high;              // only what is below, from,to; only what is above
    std::vector<float> echo;                   // after which time, and how loud
    FIELDS(vol, at, pan, attack, hold, fall, tail, slide, duty, wide, hop, vibrato, fm, low, high, echo)
};

// The tone at any pitch and length.
Samples Render(const Tone& tone, float pitch, float length);
