#pragma once
#include "engine/base/Fields.h"

// Stereo samples between -1 and 1.
struct Samples {
    static constexpr int Rate = 44100;
    std::vector<float> Left, Right;

    // In seconds.
    double Length() const { return double(Left.size()) / Rate; }
};

ENUM(Wave, sine, triangle, square, saw, noise)

// The parameters of one tone, as recipes set them. Times are in seconds and frequencies in hertz. Members that are
// vectors hold one or two numbers, or none to switch the effect off.
struct Tone {
    Wave wave = Wave::sine;
    float pitch = 440, length = .2f;

    float vol = 1;               // volume
    float at = 0;                // start time within the sound
    float pan = 0;               // from -1 (left) to 1 (right)
    float attack = .003f;        // fade-in time
    float hold = 0;              // fraction of the length at full volume
    float fall = 2;              // curve of the fade-out after `hold`; higher values are faster
    float tail = 0;              // time that a note of a tune rings longer than written
    float slide = 1;             // factor of the pitch at the end of the tone
    float duty = .5f;            // fraction of a square wave that is high
    float wide = 0;              // detunes left and right by this fraction of the pitch
    std::vector<float> hop;      // time, then the factor of the pitch from that time on
    std::vector<float> vibrato;  // frequency, depth as a fraction of the pitch
    std::vector<float> fm;       // frequency modulation of a sine wave: frequency ratio, depth
    std::vector<float> low;      // cut-off frequency of a low-pass filter at the start, at the end
    std::vector<float> high;     // cut-off frequency of a high-pass filter
    std::vector<float> echo;     // delay, volume factor of each repeat
    FIELDS(vol, at, pan, attack, hold, fall, tail, slide, duty, wide, hop, vibrato, fm, low, high, echo)
};

// Renders the tone with another pitch and length than its own.
Samples RenderTone(const Tone& tone, float pitch, float length);
