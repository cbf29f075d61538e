// Computes the samples of a tone from its recipe: a wave with a changing pitch and loudness, and filters.
#include "engine/sound/Tone.h"

#include <cmath>
#include <numbers>

#include "engine/base/RandomStream.h"

namespace {
constexpr float Rate = Samples::Rate;
constexpr float TwoPi = 2 * std::numbers::pi_v<float>;

// Returns the second value of a list, or `defaultValue` if the list is shorter.
float GetSecondValue(const std::vector<float>& values, float defaultValue) {
    return values.size() > 1 ? values[1] : defaultValue;
}

// An edge is a sudden jump in a square or saw wave. These functions return the corrections that smooth an edge, by the
// PolyBLEP algorithm. `samples` is the time since the edge, as a fraction of the interval between two samples. The time
// is negative before the edge.
float GetCorrectionAfterEdge(float samples) { return samples + samples - samples * samples - 1; }
float GetCorrectionBeforeEdge(float samples) { return samples * samples + samples + samples + 1; }

// Returns the correction that smooths an edge of a square or saw wave, to avoid audible aliasing of high notes.
// `phaseSinceEdge` is negative if the current cycle has not reached the edge yet.
float GetEdgeCorrection(float phaseSinceEdge, float phaseStep) {
    const bool isBeforeEdgeOfCycle = phaseSinceEdge < 0;
    const float phaseSinceLastEdge = isBeforeEdgeOfCycle ? phaseSinceEdge + 1 : phaseSinceEdge;
    const bool isFirstSampleAfterEdge = phaseSinceLastEdge < phaseStep;
    const bool isLastSampleBeforeEdge = phaseSinceLastEdge > 1 - phaseStep;
    if (isFirstSampleAfterEdge) return GetCorrectionAfterEdge(phaseSinceLastEdge / phaseStep);
    if (isLastSampleBeforeEdge) return GetCorrectionBeforeEdge((phaseSinceLastEdge - 1) / phaseStep);
    return 0;
}

float GetLowPassCoefficient(float cutOffFrequency) { return 1 - std::exp(-TwoPi * cutOffFrequency / Rate); }
float GetHighPassCoefficient(float cutOffFrequency) { return std::exp(-TwoPi * cutOffFrequency / Rate); }

class ToneRenderer {
public:
    ToneRenderer(const Tone& tone, float pitch, float length) : tone(tone), pitch(pitch), length(length) {}

    std::vector<float> Render() {
        std::vector<float> samples(size_t(length * Rate));
        for (size_t i = 0; i < samples.size(); i++) {
            if (i % BlockSize == 0) UpdateParameters(float(i) / Rate);
            samples[i] = ApplyFilters(GenerateSample()) * loudness * tone.vol;
            loudness += loudnessStep;
        }
        return samples;
    }

private:
    static constexpr int BlockSize = 32;  // number of samples between two calls of UpdateParameters()

    float GetLoudness(float time) const {
        float fadeOut = std::clamp((time / length - tone.hold) / (1 - tone.hold), 0.f, 1.f);
        return std::min(1.f, time / tone.attack) * std::pow(1 - fadeOut, tone.fall);
    }

    // Updates everything that changes slowly during the tone.
    void UpdateParameters(float time) {
        loudness = GetLoudness(time);
        loudnessStep = (GetLoudness(time + BlockSize / Rate) - loudness) / BlockSize;
        phaseStep = pitch * std::pow(tone.slide, time / length) / Rate * GetHopFactor(time) * GetVibratoFactor(time);
        if (!tone.low.empty()) lowPassCoefficient = GetLowPassCoefficient(GetLowPassFrequency(time));
        if (!tone.high.empty()) highPassCoefficient = GetHighPassCoefficient(tone.high[0]);
    }

    // Returns the factor by which `tone.hop` changes the pitch: 1 before the hop, and the factor in the recipe after
    // the hop.
    float GetHopFactor(float time) const {
        if (tone.hop.empty()) return 1;
        const float hopTime = tone.hop[0], pitchFactor = GetSecondValue(tone.hop, 1);
        return time >= hopTime ? pitchFactor : 1;
    }

    float GetVibratoFactor(float time) const {
        if (tone.vibrato.empty()) return 1;
        const float frequency = tone.vibrato[0], depth = GetSecondValue(tone.vibrato, .01f);
        return 1 + depth * std::sin(TwoPi * frequency * time);
    }

    float GetLowPassFrequency(float time) const {
        const float startFrequency = tone.low[0], endFrequency = GetSecondValue(tone.low, startFrequency);
        return std::lerp(startFrequency, endFrequency, time / length);
    }

    float GenerateSample() {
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
                return GenerateSineWave();
        }
        return 0;
    }

    float GetSquareWave() const {
        float wave = phase < tone.duty ? 1 : -1;
        float risingEdge = GetEdgeCorrection(phase, phaseStep);
        float fallingEdge = GetEdgeCorrection(phase - tone.duty, phaseStep);
        return wave + risingEdge - fallingEdge + 1 - 2 * tone.duty;  // the last terms move the average to 0
    }

    float GenerateSineWave() {
        if (tone.fm.empty()) return std::sin(TwoPi * phase);
        const float frequencyRatio = tone.fm[0], maxDepth = GetSecondValue(tone.fm, 1);
        modulationPhase += phaseStep * frequencyRatio;
        if (modulationPhase >= 1) modulationPhase -= 1;
        const float depth = maxDepth * loudness;
        return std::sin(TwoPi * phase + depth * std::sin(TwoPi * modulationPhase));
    }

    float ApplyFilters(float sample) {
        if (!tone.low.empty()) sample = ApplyLowPass(sample);
        if (!tone.high.empty()) sample = ApplyHighPass(sample);
        return sample;
    }

    float ApplyLowPass(float sample) {
        for (float& stage : lowPassStages) {
            stage += (sample - stage) * lowPassCoefficient;
            sample = stage;
        }
        return sample;
    }

    float ApplyHighPass(float sample) {
        highPassOutput = highPassCoefficient * (highPassOutput + sample - highPassInput);
        highPassInput = sample;
        return highPassOutput;
    }

    const Tone& tone;
    float pitch, length;
    RandomStream random{1};
    // Parameters, updated once per block.
    float loudness = 0, loudnessStep = 0;  // volume, and its change per sample
    float phaseStep = 0;                   // change of `phase` per sample
    float lowPassCoefficient = 0, highPassCoefficient = 0;
    // State of the oscillators and filters. Phases go from 0 to 1.
    float phase = 0, modulationPhase = 0, noise = 0;
    float lowPassStages[2] = {}, highPassInput = 0, highPassOutput = 0;
};
}  // namespace

Samples RenderTone(const Tone& tone, float pitch, float length) {
    Samples samples;
    samples.Left = ToneRenderer(tone, pitch * (1 - tone.wide), length).Render();
    samples.Right = tone.wide == 0 ? samples.Left : ToneRenderer(tone, pitch * (1 + tone.wide), length).Render();
    return samples;
}
