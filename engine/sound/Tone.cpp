#include "engine/sound/Tone.h"

#include <cmath>
#include <numbers>

#include "engine/base/Chance.h"

namespace {
constexpr float Rate = Samples::Rate;
constexpr float Turn = 2 * std::numbers::pi_v<float>;

float Second(const std::vector<float>& pair, float otherwise) { return pair.size() > 1 ? pair[1] : otherwise; }

// The edges of square and saw are rounded over one sample, or high notes would whistle.
float Edge(float at, float step) {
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
            if (i % Block == 0) Steer(float(i) / Rate);
            out[i] = Filter(Next()) * loudness * t.vol;
            loudness += louder;
        }
        return out;
    }

private:
    static constexpr int Block = 32;  // samples between which everything changes in straight lines

    float LoudnessAt(float time) const {
        float fallen = std::clamp((time / length - t.hold) / (1 - t.hold), 0.f, 1.f);
        return std::min(1.f, time / t.attack) * std::pow(1 - fallen, t.fall);
    }

    void Steer(float time) {
        loudness = LoudnessAt(time);
        louder = (LoudnessAt(time + Block / Rate) - loudness) / Block;
        step = pitch * std::pow(t.slide, time / length) / Rate;
        if (!t.hop.empty() && time >= t.hop[0]) step *= Second(t.hop, 1);
        if (!t.vibrato.empty()) step *= 1 + Second(t.vibrato, .01f) * std::sin(Turn * t.vibrato[0] * time);
        if (!t.low.empty()) {
            float height = std::lerp(t.low[0], Second(t.low, t.low[0]), time / length);
            lowPass = 1 - std::exp(-Turn * height / Rate);
        }
        if (!t.high.empty()) highPass = std::exp(-Turn * t.high[0] / Rate);
    }

    float Next() {
        phase += step;
        bool isNewTurn = phase >= 1;
        if (isNewTurn) phase -= 1;
        switch (t.wave) {
            case Wave::triangle:
                return 4 * std::abs(phase - .5f) - 1;
            case Wave::square:
                return (phase < t.duty ? 1.f : -1.f) + Edge(phase, step) - Edge(phase - t.duty, step) + 1 - 2 * t.duty;
            case Wave::saw:
                return 2 * phase - 1 - Edge(phase, step);
            case Wave::noise:
                if (isNewTurn) noise = chance.Fraction() * 2 - 1;
                return noise;
            case Wave::sine:
                break;
        }
        if (t.fm.empty()) return std::sin(Turn * phase);
        bend += step * t.fm[0];
        if (bend >= 1) bend -= 1;
        return std::sin(Turn * phase + Second(t.fm, 1) * loudness * std::sin(Turn * bend));
    }

    float Filter(float v) {
        if (!t.low.empty())
            for (float& stage : low) v = stage += (v - stage) * lowPass;
        if (!t.high.empty()) {
            high = highPass * (high + v - before);
            before = std::exchange(v, high);
        }
        return v;
    }

    const Tone& t;
    float pitch, length;
    Chance chance{1};
    float loudness = 0, louder = 0, step = 0, lowPass = 0, highPass = 0;
    float phase = 0, bend = 0, noise = 0, low[2] = {}, high = 0, before = 0;
};
}  // namespace

Samples Render(const Tone& tone, float pitch, float length) {
    Samples made;
    made.Left = Renderer(tone, pitch * (1 - tone.wide), length).Run();
    made.Right = tone.wide == 0 ? made.Left : Renderer(tone, pitch * (1 + tone.wide), length).Run();
    return made;
}
