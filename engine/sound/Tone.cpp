// Computes the samples of a tone from its recipe: the wave of an Oscillator with a changing pitch and loudness, and
// filters.
#include "engine/sound/Tone.h"

#include <cmath>
#include <numbers>

#include "engine/sound/Oscillator.h"

namespace {
constexpr float Rate = Samples::Rate;
constexpr float TwoPi = 2 * std::numbers::pi_v<float>;

// Makes frequencies above the cut-off frequency quieter. Each of two stages returns a moving average of its samples, so
// that fast changes disappear.
class LowPassFilter {
public:
    void SetCutOff(float frequency) { weightOfNewSample = 1 - std::exp(-TwoPi * frequency / Rate); }
    float Apply(float sample) {
        for (float& average : averages) {
            average += (sample - average) * weightOfNewSample;
            sample = average;
        }
        return sample;
    }

private:
    float weightOfNewSample = 0, averages[2] = {};
};

// Makes frequencies below the cut-off frequency quieter. Only the changes between samples pass, and then fade away.
class HighPassFilter {
public:
    void SetCutOff(float frequency) { remainingShare = std::exp(-TwoPi * frequency / Rate); }
    float Apply(float sample) {
        output = remainingShare * (output + sample - previousSample);
        previousSample = sample;
        return output;
    }

private:
    float remainingShare = 0, output = 0, previousSample = 0;
};

class ToneRenderer {
public:
    ToneRenderer(const Tone& tone, float pitch, float length)
        : tone(tone), pitch(pitch), length(length), oscillator(tone) {}

    std::vector<float> Render() {
        std::vector<float> samples(size_t(length * Rate));
        for (size_t i = 0; i < samples.size(); i++) {
            if (i % BlockSize == 0) UpdateParameters(float(i) / Rate);
            // The oscillator uses the loudness only for its frequency modulation, so its samples are always loud.
            const float sample = oscillator.GenerateSample(phaseStep, loudness);
            samples[i] = ApplyFilters(sample) * loudness * tone.vol;
            loudness += loudnessStep;
        }
        return samples;
    }

private:
    static constexpr int BlockSize = 32;  // number of samples between two calls of UpdateParameters()

    // Rises to 1 during `attack`. Falls to 0 between the end of `hold` and the end of the tone.
    float GetLoudness(float time) const {
        const float fadeIn = std::min(1.f, time / tone.attack);
        const float fadeOutProgress = std::clamp((time / length - tone.hold) / (1 - tone.hold), 0.f, 1.f);
        return fadeIn * std::pow(1 - fadeOutProgress, tone.fall);
    }

    // Updates everything that changes slowly during the tone.
    void UpdateParameters(float time) {
        loudness = GetLoudness(time);
        loudnessStep = (GetLoudness(time + BlockSize / Rate) - loudness) / BlockSize;
        phaseStep = pitch * std::pow(tone.slide, time / length) / Rate * GetHopFactor(time) * GetVibratoFactor(time);
        if (!tone.low.empty()) lowPass.SetCutOff(GetLowPassFrequency(time));
        if (!tone.high.empty()) highPass.SetCutOff(tone.high[0]);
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

    float ApplyFilters(float sample) {
        if (!tone.low.empty()) sample = lowPass.Apply(sample);
        if (!tone.high.empty()) sample = highPass.Apply(sample);
        return sample;
    }

    const Tone& tone;
    float pitch, length;
    Oscillator oscillator;
    // Parameters, updated once per block.
    float loudness = 0, loudnessStep = 0;  // volume, and its change per sample
    float phaseStep = 0;                   // fraction of a cycle per sample
    LowPassFilter lowPass;
    HighPassFilter highPass;
};
}  // namespace

Samples RenderTone(const Tone& tone, float pitch, float length) {
    Samples samples;
    samples.Left = ToneRenderer(tone, pitch * (1 - tone.wide), length).Render();
    samples.Right = tone.wide == 0 ? samples.Left : ToneRenderer(tone, pitch * (1 + tone.wide), length).Render();
    return samples;
}
