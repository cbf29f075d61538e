#include "engine/sound/Tone.h"

#include <cmath>
#include <numbers>

#include "engine/base/RandomStream.h"

namespace {
constexpr float Rate = Samples::Rate;
constexpr float EventPeriod = 2 * std::numbers::pi_v<float>;

float GetSecond(const std::vector<float>& pair, float defaultValue) { return pair.size() > 1 ? pair[1] : defaultValue; }

// Returns the correction that smooths the jump of a square or saw wave (PolyBLEP). Without it, high notes have audible
// aliasing.
float SmoothEdge(float at, float step) {
    if (at < 0) at += 1;
    if (at < step) {
        at /= step;
        return at + at - at * at - 1;
    }
    if (at > 1 - step) {
        at = (at - 1) / step;
        return at * at + at + at + 1;
    }
    return 0;
}

class Renderer {
public:
    Renderer(const Tone& t, float pitch, float length) : t(t), pitch(pitch), length(length) {}

    std::vector<float> Run() {
        std::vector<float> out(size_t(length * Rate));
        for (size_t i = 0; i < out.size(); i++) {
            if (i % Block == 0) UpdateParameters(float(i) / Rate);
            out[i] = Filter(Next()) * loudness * t.vol;
            loudness += loudnessStep;
        }
        return out;
    }

private:
    static constexpr int Block = 32;  // samples between two updates of pitch, volume and filters

    float LoudnessAt(float time) const {
        float fadeOut = std::clamp((time / length - t.hold) / (1 - t.hold), 0.f, 1.f);
        return std::min(1.f, time / t.attack) * std::pow(1 - fadeOut, t.fall);
    }

    void UpdateParameters(float time) {
        loudness = LoudnessAt(time);
        loudnessStep = (LoudnessAt(time + Block / Rate) - loudness) / Block;
        step = pitch * std::pow(t.slide, time / length) / Rate;
        if (!t.hop.empty() && time >= t.hop[0]) step *= GetSecond(t.hop, 1);
        if (!t.vibrato.empty()) step *= 1 + GetSecond(t.vibrato, .01f) * std::sin(EventPeriod * t.vibrato[0] * time);
        if (!t.low.empty()) {
            float cutOff = std::lerp(t.low[0], GetSecond(t.low, t.low[0]), time / length);
            lowPass = 1 - std::exp(-EventPeriod * cutOff / Rate);
        }
        if (!t.high.empty()) highPass = std::exp(-EventPeriod * t.high[0] / Rate);
    }

    float Next() {
        phase += step;
        bool isNewCycle = phase >= 1;
        if (isNewCycle) phase -= 1;
        switch (t.wave) {
            case Wave::triangle:
                return 4 * std::abs(phase - .5f) - 1;
            case Wave::square:
                return (phase < t.duty ? 1.f : -1.f) + SmoothEdge(phase, step) - SmoothEdge(phase - t.duty, step) + 1 -
                       2 * t.duty;
            case Wave::saw:
                return 2 * phase - 1 - SmoothEdge(phase, step);
            case Wave::noise:
                if (isNewCycle) noise = chance.NextFraction() * 2 - 1;
                return noise;
            case Wave::sine:
                break;
        }
        if (t.fm.empty()) return std::sin(EventPeriod * phase);
        fmPhase += step * t.fm[0];
        if (fmPhase >= 1) fmPhase -= 1;
        return std::sin(EventPeriod * phase + GetSecond(t.fm, 1) * loudness * std::sin(EventPeriod * fmPhase));
    }

    float Filter(float v) {
        if (!t.low.empty())
            for (float& stage : low) v = stage += (v - stage) * lowPass;
        if (!t.high.empty()) {
            high = highPass * (high + v - highInput);
            highInput = std::exchange(v, high);
        }
        return v;
    }

    const Tone& t;
    float pitch, length;
    RandomStream chance{1};
    // Parameters of the current block
    float loudness = 0, loudnessStep = 0;  // the volume and its change per sample
    float step = 0;                        // the change of `phase` per sample
    float lowPass = 0, highPass = 0;       // filter coefficients
    // State of the oscillators and filters; phases go from 0 to 1
    float phase = 0, fmPhase = 0, noise = 0, low[2] = {}, high = 0, highInput = 0;
};
}  // namespace

Samples RenderTone(const Tone& tone, float pitch, float length) {
    Samples samples;
    samples.Left = Renderer(tone, pitch * (1 - tone.wide), length).Run();
    samples.Right = tone.wide == 0 ? samples.Left : Renderer(tone, pitch * (1 + tone.wide), length).Run();
    return samples;
}
