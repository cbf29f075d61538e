// Animations of objects, such as moving and scaling. Tweens::Update() advances all of them in each step.
#include "engine/world/Tween.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
struct RunningTween {
    uint64_t Id = 0;
    Ref<Object> Target;
    ::Motion Motion;
    std::function<void(float)> Apply;
    std::function<void()> OnComplete;
    double Elapsed = 0;
    bool IsOver = false;
    // Called in each step until it returns true. Replaces `Motion` and `Apply` if the duration is unknown.
    std::function<bool()> Step;
};
std::vector<std::unique_ptr<RunningTween>> tweens;  // sorted by ID, because each new tween gets a higher ID
uint64_t lastId = 0;

Tween AddTween(RunningTween tween) {
    lastId++;
    tween.Id = lastId;
    tweens.push_back(std::make_unique<RunningTween>(std::move(tween)));
    return Tween(lastId);
}

RunningTween* Find(uint64_t id) {
    auto position =
        std::lower_bound(tweens.begin(), tweens.end(), id, [](auto& tween, uint64_t id) { return tween->Id < id; });
    return position != tweens.end() && (*position)->Id == id && !(*position)->IsOver ? position->get() : nullptr;
}

// Calls the callback that was passed to RunEveryStepUntilTrue(). Returns true if the tween has ended.
bool AdvanceStep(RunningTween& tween) {
    const bool isTimeRunning = Time::Delta() > 0;
    if (isTimeRunning && tween.Step()) tween.IsOver = true;
    return tween.IsOver;
}

// Returns how many repetitions have been played, such as 1.5 in the middle of the second one. Returns 0 during the
// delay.
double GetPlayedRepetitions(const Motion& motion, double elapsedSeconds) {
    constexpr double tolerance = 1e-6;  // seconds; covers rounding errors after many steps
    if (motion.Seconds <= 0) return motion.Times;
    return std::max(0., (elapsedSeconds + tolerance) / motion.Seconds);
}

// Returns the eased progress for a point in a repetition. `repetition` is counted from 0.
float GetEasedProgress(const Motion& motion, double repetition, float progressInRepetition) {
    const bool runsBackwards = motion.BackAndForth && std::fmod(repetition, 2) == 1;
    return ApplyEase(motion.Curve, runsBackwards ? 1 - progressInRepetition : progressInRepetition);
}

// Applies the current progress of the animation. Returns true if the animation is complete.
bool AdvanceMotion(RunningTween& tween) {
    const Motion& motion = tween.Motion;
    const Time::ClockReading clock = motion.RealTime ? Time::GetRealClock() : Time::GetGameClock();
    tween.Elapsed += clock.Delta;
    const double playedRepetitions = GetPlayedRepetitions(motion, tween.Elapsed);
    const bool isComplete = !motion.IsEndless() && playedRepetitions >= motion.Times;
    tween.IsOver = isComplete;
    if (isComplete) {
        const int lastRepetition = motion.Times - 1;
        tween.Apply(GetEasedProgress(motion, lastRepetition, 1));
    } else {
        const double currentRepetition = std::floor(playedRepetitions);
        tween.Apply(GetEasedProgress(motion, currentRepetition, float(playedRepetitions - currentRepetition)));
    }
    return isComplete;
}

void Advance(RunningTween& tween) {
    const bool isComplete = tween.Step ? AdvanceStep(tween) : AdvanceMotion(tween);
    if (isComplete && tween.OnComplete) tween.OnComplete();
}

// Advances a tween. An exception is logged and ends only this tween.
void AdvanceSafely(RunningTween& tween) {
    try {
        Advance(tween);
    } catch (const std::exception& e) {
        LogException("Tween", e);
        tween.IsOver = true;
    }
}
}  // namespace

bool Tween::IsDone() const { return !Find(id); }
void Tween::Stop() const {
    if (auto* tween = Find(id)) tween->IsOver = true;
}
Tween Tween::OnComplete(std::function<void()> callback) const {
    if (auto* tween = Find(id)) tween->OnComplete = std::move(callback);
    return *this;
}

Tween Animate(Object& object, Motion motion, std::function<void(float)> applyProgress) {
    const Ref<Object> target = &object;  // becomes null if the first call destroys the object
    const bool startsImmediately = motion.Delay <= 0;
    if (startsImmediately) applyProgress(0);
    return AddTween(
        {.Target = target, .Motion = motion, .Apply = std::move(applyProgress), .Elapsed = -double(motion.Delay)});
}

Tween RunEveryStepUntilTrue(Object& object, std::function<bool()> callback) {
    return AddTween({.Target = &object, .Step = std::move(callback)});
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
Tween Shake(Object& object, float maxDegrees, Motion motion) {
    motion.Curve = Ease::Linear;
    return Animate(
        object, motion, [&object, from = object.Rotation, maxDegrees, swings = motion.Seconds * 10](float t) {
            object.Rotation = from + maxDegrees * (1 - t) * std::sin(t * swings * 2 * std::numbers::pi_v<float>);
        });
}

void StopTweens(Object& object) {
    for (auto& tween : tweens)
        if (tween->Target.Get() == &object) tween->IsOver = true;
}

void Tweens::Update() {
    for (size_t i = 0, count = tweens.size(); i < count; i++) {
        RunningTween& tween = *tweens[i];
        if (!tween.Target) tween.IsOver = true;
        if (!tween.IsOver) AdvanceSafely(tween);
    }
    std::erase_if(tweens, [](auto& tween) { return tween->IsOver; });
}
