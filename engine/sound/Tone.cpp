#include "engine/sound/Tone.h"

#include <cmath>
#include <numbers>

#include "engine/base/RandomStream.h"

namespace {
constexpr float Rate = Samples::Rate;
constexpr float TwoPi = 2 * std::numbers::pi_v<float>;

float GetSecond(const std::vector<float>& pair, float defaultValue) { return pair.size() > 1 ? pair[1] : defaultValue; }

// Returns a correction that smooths the edges of a square or saw wave (PolyBLEP), to avoid audible aliasing of high
// notes. `phase` is the phase since the edge, and can be negative.
float GetEdgeCorrection(float phase, float phaseStep) {
    if (phase < 0) phase += 1;
    bool isAfterEdge = phase < phaseStep;
    bool isBeforeNextEdge = phase > 1 - phaseStep;
    if (isAfterEdge) {
        float distance = phase / phaseStep;
        return distance + distance - distance * distance - 1;
    }
    if (isBeforeNextEdge) {
        float distance = (phase - 1) / phaseStep;
        return distance * distance + distance + distance + 1;
    }
    return 0;
}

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

    void UpdateParameters(float time) {
        loudness = GetLoudness(time);
        loudnessStep = (GetLoudness(time + BlockSize / Rate) - loudness) / BlockSize;
        phaseStep = ComputePhaseStep(time);
        if (!tone.low.empty()) {
            float endFrequency = GetSecond(tone.low, tone.low[0]);
            float cutOffFrequency = std::lerp(tone.low[0], endFrequency, time / length);
            lowPass = 1 - std::exp(-TwoPi * cutOffFrequency / Rate);
        }
        if (!tone.high.empty()) highPass = std::exp(-TwoPi * tone.high[0] / Rate);
    }

    float ComputePhaseStep(float time) const {
        float step = pitch * std::pow(tone.slide, time / length) / Rate;
        bool hasHopped = !tone.hop.empty() && time >= tone.hop[0];
        if (hasHopped) step *= GetSecond(tone.hop, 1);
        if (!tone.vibrato.empty()) {
            float depth = GetSecond(tone.vibrato, .01f);
            step *= 1 + depth * std::sin(TwoPi * tone.vibrato[0] * time);
        }
        return step;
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
        fmPhase += phaseStep * tone.fm[0];
        if (fmPhase >= 1) fmPhase -= 1;
        float fmDepth = GetSecond(tone.fm, 1) * loudness;
        return std::sin(TwoPi * phase + fmDepth * std::sin(TwoPi * fmPhase));
    }

    float ApplyFilters(float sample) {
        if (!tone.low.empty()) sample = ApplyLowPass(sample);
        if (!tone.high.empty()) sample = ApplyHighPass(sample);
        return sample;
    }

    float ApplyLowPass(float sample) {
        for (float& stage : lowPassStages) {
            stage += (sample - stage) * lowPass;
            sample = stage;
        }
        return sample;
    }

    float ApplyHighPass(float sample) {
        highPassOutput = highPass * (highPassOutput + sample - highPassInput);
        highPassInput = sample;
        return highPassOutput;
    }

    const Tone& tone;
    float pitch, length;
    RandomStream random{1};
    // Parameters, updated once per block.
    float loudness = 0, loudnessStep = 0;  // volume, and its change per sample
    float phaseStep = 0;                   // change of `phase` per sample
    float lowPass = 0, highPass = 0;       // filter coefficients
    // State of the oscillators and filters. Phases go from 0 to 1.
    float phase = 0, fmPhase = 0, noise = 0;
    float lowPassStages[2] = {}, highPassInput = 0, highPassOutput = 0;
};
}  // namespace

Samples RenderTone(const Tone& tone, float pitch, float length) {
    Samples samples;
    samples.Left = ToneRenderer(tone, pitch * (1 - tone.wide), length).Render();
    samples.Right = tone.wide == 0 ? samples.Left : ToneRenderer(tone, pitch * (1 + tone.wide), length).Render();
    return samples;
}
