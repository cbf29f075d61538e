#include "engine/world/Tween.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
struct Running {
    uint64_t Id;
    Ref<Object> On;
    Motion How;
    std::function<void(float)> Apply;
    std::function<void()> Then;
    double Passed = 0;
    bool Over = false;
    std::function<bool()> Step;  // used instead of Apply if the duration is unknown
};
std::vector<std::unique_ptr<Running>> running;
uint64_t lastId = 0;

Running* Find(uint64_t id) {
    auto at = std::lower_bound(running.begin(), running.end(), id, [](auto& r, uint64_t id) { return r->Id < id; });
    return at != running.end() && (*at)->Id == id && !(*at)->Over ? at->get() : nullptr;
}

void Advance(Running& r) {
    if (r.Step) {
        if (Time::Delta() > 0 && r.Step()) r.Over = true;
        if (r.Over && r.Then) r.Then();
        return;
    }
    const Motion& m = r.How;
    r.Passed += m.RealTime ? Time::Step : Time::Delta();
    double runs = m.Seconds <= 0 ? m.Times : std::max(0., (r.Passed + 1e-6) / m.Seconds);
    bool arrived = m.Times > 0 && runs >= m.Times;
    double whole = arrived ? m.Times - 1 : std::floor(runs);
    float part = arrived ? 1 : float(runs - whole);
    if (m.BackAndForth && std::fmod(whole, 2) == 1) part = 1 - part;
    r.Over = arrived;
    r.Apply(ApplyEase(m.Curve, part));
    if (arrived && r.Then) r.Then();
}

// Advances a tween. An exception is logged and ends only this tween.
void Guard(Running& r) {
    try {
        Advance(r);
    } catch (const std::exception& e) {
        LogException("A motion", e);
        r.Over = true;
    }
}
}  // namespace

float ApplyEase(Ease ease, float t) {
    constexpr float pi = std::numbers::pi_v<float>, back = 1.70158f;
    float left = 1 - t;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InSine:
            return 1 - std::cos(t * pi / 2);
        case Ease::OutSine:
            return std::sin(t * pi / 2);
        case Ease::InOutSine:
            return (1 - std::cos(t * pi)) / 2;
        case Ease::InQuad:
            return t * t;
        case Ease::OutQuad:
            return 1 - left * left;
        case Ease::InOutQuad:
            return t < .5f ? 2 * t * t : 1 - 2 * left * left;
        case Ease::OutCubic:
            return 1 - left * left * left;
        case Ease::InBack:
            return t * t * ((back + 1) * t - back);
        case Ease::OutBack:
            return 1 - left * left * ((back + 1) * left - back);
        case Ease::OutCirc:
            return std::sqrt(1 - left * left);
        case Ease::OutBounce: {
            constexpr struct {
                float End, Middle, Floor;
            } arcs[] = {{.3636f, 0, 0}, {.7273f, .5455f, .75f}, {.9091f, .8182f, .9375f}, {2, .9545f, .984375f}};
            for (auto& arc : arcs)
                if (t < arc.End) return 7.5625f * (t - arc.Middle) * (t - arc.Middle) + arc.Floor;
        }
    }
    return t;
}

bool Tween::IsDone() const { return !Find(id); }
void Tween::Stop() const {
    if (auto* r = Find(id)) r->Over = true;
}
Tween Tween::OnComplete(std::function<void()> callback) const {
    if (auto* r = Find(id)) r->Then = std::move(callback);
    return *this;
}

Tween Animate(Object& object, Motion motion, std::function<void(float)> apply) {
    auto r = std::make_unique<Running>(Running{++lastId, &object, motion, std::move(apply), {}, -double(motion.Delay)});
    if (motion.Delay <= 0) r->Apply(0);
    running.push_back(std::move(r));
    return Tween(lastId);
}

Tween RunEveryStep(Object& object, std::function<bool()> step) {
    auto r = std::make_unique<Running>(Running{.Id = ++lastId, .On = &object, .Step = std::move(step)});
    running.push_back(std::move(r));
    return Tween(lastId);
}

Tween MoveTo(Object& object, Point to, Motion motion) {
    return Animate(object, motion,
                   [&object, from = object.Position, to](float t) { object.Position = Lerp(from, to, t); });
}
Tween MoveToWorld(Object& object, Point to, Motion motion) {
    return Animate(object, motion, [&object, from = object.WorldPosition(), to](float t) {
        object.SetWorldPosition(Lerp(from, to, t));
    });
}
Tween ScaleTo(Object& object, Vec to, Motion motion) {
    return Animate(object, motion, [&object, from = object.Scale, to](float t) { object.Scale = Lerp(from, to, t); });
}
Tween RotateBy(Object& object, float degrees, Motion motion) {
    return Animate(object, motion,
                   [&object, from = object.Rotation, degrees](float t) { object.Rotation = from + degrees * t; });
}
Tween JumpTo(Object& object, Point to, float height, int jumps, Motion motion) {
    return Animate(object, motion, [&object, from = object.Position, to, height, jumps](float t) {
        float arc = std::fmod(t * float(jumps), 1.f);
        object.Position = Lerp(from, to, t) + Vec{0, 4 * height * arc * (1 - arc)};
    });
}
Tween Shake(Object& object, float degrees, Motion motion) {
    motion.Curve = Ease::Linear;
    return Animate(object, motion, [&object, from = object.Rotation, degrees, swings = motion.Seconds * 10](float t) {
        object.Rotation = from + degrees * (1 - t) * std::sin(t * swings * 2 * std::numbers::pi_v<float>);
    });
}

void StopTweens(Object& object) {
    for (auto& r : running)
        if (r->On.Get() == &object) r->Over = true;
}

void Tweens::Update() {
    for (size_t i = 0, count = running.size(); i < count; i++) {
        Running& r = *running[i];
        if (!r.On) r.Over = true;
        if (!r.Over) Guard(r);
    }
    std::erase_if(running, [](auto& r) { return r->Over; });
}
