#pragma once
#include "engine/base/Fields.h"

// Stereo samples between -1 and 1.
struct Samples {
    static constexpr int Rate = 44100;
    std::vector<float> Left, Right;

    // Returns the duration in seconds.
    double GetDurationSeconds() const { return double(Left.size()) / Rate; }
};

ENUM(Wave, sine, triangle, square, saw, noise)

// The parameters of a tone, as written in a recipe. Times are in seconds and frequencies in hertz. Parameters
// with several values are lists. An empty list has no effect.
struct Tone {
    Wave wave = Wave::sine;
    float pitch = 440, length = .2f;

    float vol = 1;               // volume
    float at = 0;                // start time within the sound
    float pan = 0;               // position from -1 (left) to 1 (right)
    float attack = .003f;        // fade-in time
    float hold = 0;              // fraction of the length at full volume
    float fall = 2;              // curve of the fade-out after `hold`; higher values are faster
    float tail = 0;              // additional time for which each note of a tune continues to sound
    float slide = 1;             // factor of the pitch at the end of the tone
    float duty = .5f;            // fraction of a square wave that is high
    float wide = 0;              // detunes the left and right channel by this fraction of the pitch
    std::vector<float> hop;      // time, pitch factor from that time on
    std::vector<float> vibrato;  // frequency, depth as a fraction of the pitch
    std::vector<float> fm;       // frequency modulation of a sine wave: frequency ratio, depth
    std::vector<float> low;      // cut-off frequency of a low-pass filter at the start, at the end
    std::vector<float> high;     // constant cut-off frequency of a high-pass filter
    std::vector<float> echo;     // delay, volume factor of each repeat (below 1)
    FIELDS(vol, at, pan, attack, hold, fall, tail, slide, duty, wide, hop, vibrato, fm, low, high, echo)
};

// Renders the tone. `pitch` and `length` replace the values in `tone`.
Samples RenderTone(const Tone& tone, float pitch, float length);
