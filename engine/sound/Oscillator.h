#pragma once
#include <cmath>
#include <numbers>

#include "engine/base/RandomStream.h"
#include "engine/sound/Tone.h"

// Returns the second value of a list in a recipe, or `defaultValue` if the list is shorter.
inline float GetSecondValue(const std::vector<float>& values, float defaultValue) {
    return values.size() > 1 ? values[1] : defaultValue;
}

// Generates the wave of a tone, such as a square or a sine. Header-only, because it runs for each sample.
class Oscillator {
public:
    explicit Oscillator(const Tone& tone) : tone(tone) {}

    // Returns the next sample, from -1 to 1. `phaseStep` is the fraction of a cycle per sample. The frequency
    // modulation of a sine wave is stronger while the tone is loud.
    float GenerateSample(float newPhaseStep, float loudness) {
        phaseStep = newPhaseStep;
        phase += phaseStep;
        bool isNewCycle = phase >= 1;
        if (isNewCycle) phase -= 1;
        switch (tone.wave) {
            case Wave::triangle:
                return 4 * std::abs(phase - .5f) - 1;
            case Wave::square:
                return GetSquareWave();
            case Wave::saw:
                return 2 * phase - 1 - GetEdgeCorrection(phase, phaseStep);
            case Wave::noise:
                if (isNewCycle) noise = random.NextFraction() * 2 - 1;
                return noise;
            case Wave::sine:
                return GenerateSineWave(loudness);
        }
        return 0;
    }

private:
    float GetSquareWave() const {
        float wave = phase < tone.duty ? 1 : -1;
        float risingEdge = GetEdgeCorrection(phase, phaseStep);
        float fallingEdge = GetEdgeCorrection(phase - tone.duty, phaseStep);
        return wave + risingEdge - fallingEdge + 1 - 2 * tone.duty;  // the last terms move the average to 0
    }

    float GenerateSineWave(float loudness) {
        constexpr float twoPi = 2 * std::numbers::pi_v<float>;
        if (tone.fm.empty()) return std::sin(twoPi * phase);
        const float frequencyRatio = tone.fm[0], maxDepth = GetSecondValue(tone.fm, 1);
        modulationPhase += phaseStep * frequencyRatio;
        if (modulationPhase >= 1) modulationPhase -= 1;
        const float depth = maxDepth * loudness;
        return std::sin(twoPi * phase + depth * std::sin(twoPi * modulationPhase));
    }

    // An edge is a sudden jump in a square or saw wave. These functions return the corrections that smooth an edge, by
    // the PolyBLEP algorithm. `samples` is the time since the edge, as a fraction of the interval between two samples.
    // The time is negative before the edge.
    static float GetCorrectionAfterEdge(float samples) { return samples + samples - samples * samples - 1; }
    static float GetCorrectionBeforeEdge(float samples) { return samples * samples + samples + samples + 1; }

    // Returns the correction that smooths an edge of a square or saw wave, to avoid audible aliasing of high notes.
    // `phaseSinceEdge` is negative if the current cycle has not reached the edge yet.
    static float GetEdgeCorrection(float phaseSinceEdge, float phaseStep) {
        const bool isBeforeEdgeOfCycle = phaseSinceEdge < 0;
        const float phaseSinceLastEdge = isBeforeEdgeOfCycle ? phaseSinceEdge + 1 : phaseSinceEdge;
        const bool isFirstSampleAfterEdge = phaseSinceLastEdge < phaseStep;
        const bool isLastSampleBeforeEdge = phaseSinceLastEdge > 1 - phaseStep;
        if (isFirstSampleAfterEdge) return GetCorrectionAfterEdge(phaseSinceLastEdge / phaseStep);
        if (isLastSampleBeforeEdge) return GetCorrectionBeforeEdge((phaseSinceLastEdge - 1) / phaseStep);
        return 0;
    }

    const Tone& tone;
    RandomStream random{1};
    float phaseStep = 0;
    float phase = 0, modulationPhase = 0;  // from 0 to 1
    float noise = 0;
};
