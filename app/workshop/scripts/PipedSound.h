#pragma once
#include <array>

#include "engine/base/Time.h"
#include "engine/sound/Tone.h"

// A sound device that writes into a pipe, from which the caller reads the sound of each simulated step.
class PipedSound {
public:
    static constexpr uint32_t FrameSize = 4;  // in bytes; two channels with 16 bits per sample
    static constexpr uint32_t BytesPerStep = Samples::Rate / Time::StepsPerSecond * FrameSize;
    static_assert(Samples::Rate % Time::StepsPerSecond == 0, "each step must have the same number of samples");
    using StepSamples = std::array<char, BytesPerStep>;

    // Opens the game's sound device. Throws a ScriptError if there is no free pipe.
    PipedSound();
    ~PipedSound();
    PipedSound(const PipedSound&) = delete;

    // Waits for the sound of one simulation step and returns it.
    StepSamples ReadStep();

private:
    int ends[2];  // file descriptors of the reading and the writing end
};
