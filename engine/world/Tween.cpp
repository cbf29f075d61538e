// Runs animations of objects. Tweens::Update() advances all of them in each step.
#include "engine/world/Tween.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
struct RunningTween {
    uint64_t Id = 0;
    Ref<Object> Target;
    std::function<bool()> Advance;  // called in each step; returns true when the animation is complete
    std::function<void()> OnComplete;
    bool IsOver = false;
};
std::vector<std::unique_ptr<RunningTween>> tweens;  // sorted by ID, because each new tween gets a higher ID
uint64_t lastId = 0;

Tween AddTween(const Ref<Object>& target, std::function<bool()> advance) {
    lastId++;
    tweens.push_back(
        std::make_unique<RunningTween>(RunningTween{.Id = lastId, .Target = target, .Advance = std::move(advance)}));
    return Tween(lastId);
}

// Returns nullptr if the tween is over.
RunningTween* FindRunningTween(uint64_t id) {
    const auto tween = std::ranges::lower_bound(tweens, id, {}, [](const auto& tween) { return tween->Id; });
    const bool exists = tween != tweens.end() && (*tween)->Id == id;
    return exists && !(*tween)->IsOver ? tween->get() : nullptr;
}

// The progress of an animation that repeats a motion.
class MotionProgress {
public:
    explicit MotionProgress(const Motion& motion) : motion(motion), elapsedSeconds(-double(motion.Delay)) {}

    void Advance() {
        const Time::ClockReading clock = motion.RealTime ? Time::GetRealClock() : Time::GetGameClock();
        elapsedSeconds += clock.Delta;
    }
    bool IsComplete() const { return !motion.IsEndless() && GetPlayedRepetitions() >= motion.Times; }

    // Returns the eased progress of the current repetition. It is 0 during the delay.
    float GetEasedProgress() const {
        if (IsComplete()) return ApplyCurve(/*repetition=*/motion.Times - 1, /*progress=*/1);
        const double playedRepetitions = GetPlayedRepetitions();
        const long repetition = long(playedRepetitions);
        return ApplyCurve(repetition, float(playedRepetitions - double(repetition)));
    }

private:
    // `progress` is the linear progress of a repetition. Every second repetition can run backwards.
    float ApplyCurve(long repetition, float progress) const {
        const bool runsBackwards = motion.BackAndForth && repetition % 2 == 1;  // the first repetition is number 0
        return ApplyEase(motion.Curve, runsBackwards ? 1 - progress : progress);
    }

    // Returns how many repetitions have been played, such as 1.5 in the middle of the second one.
    double GetPlayedRepetitions() const {
        constexpr double tolerance = 1e-6;  // seconds; covers rounding errors after many steps
        const double playedSeconds = elapsedSeconds + tolerance;
        if (playedSeconds < 0) return 0;
        return motion.Seconds > 0 ? playedSeconds / motion.Seconds : motion.Times;
    }

    Motion motion;
    double elapsedSeconds;  // negative during the delay
};

// Advances a tween. An exception is logged and ends only this tween.
void AdvanceSafely(RunningTween& tween) {
    try {
        const bool isComplete = tween.Advance();
        const bool wasStopped = tween.IsOver;  // by its own last step
        if (!isComplete || wasStopped) return;
        tween.IsOver = true;
        if (tween.OnComplete) tween.OnComplete();
    } catch (const std::exception& e) {
        LogException("Tween", e);
        tween.IsOver = true;
    }
}
}  // namespace

bool Tween::IsDone() const { return !FindRunningTween(id); }
void Tween::Stop() const {
    if (auto* tween = FindRunningTween(id)) tween->IsOver = true;
}
Tween Tween::OnComplete(std::function<void()> callback) const {
    if (auto* tween = FindRunningTween(id)) tween->OnComplete = std::move(callback);
    return *this;
}

Tween Animate(Object& object, Motion motion, std::function<void(float)> applyProgress) {
    const Ref<Object> target = &object;  // becomes null if the first call destroys the object
    const bool startsImmediately = motion.Delay <= 0;
    if (startsImmediately) applyProgress(0);
    return AddTween(target, [progress = MotionProgress(motion), applyProgress = std::move(applyProgress)]() mutable {
        progress.Advance();
        const bool isComplete = progress.IsComplete();
        applyProgress(progress.GetEasedProgress());
        return isComplete;
    });
}

Tween RunEveryStepUntilTrue(Object& object, std::function<bool()> callback) {
    return AddTween(&object, [callback = std::move(callback)] {
        const bool isTimeRunning = Time::Delta() > 0;
        return isTimeRunning && callback();
    });
}

void StopTweens(Object& object) {
    for (auto& tween : tweens)
        if (tween->Target.Get() == &object) tween->IsOver = true;
}

// Callbacks can add tweens during the loop. These tweens start in the next step, so the loop ends at the old `count`.
void Tweens::Update() {
    for (size_t i = 0, count = tweens.size(); i < count; i++) {
        RunningTween& tween = *tweens[i];
        if (!tween.Target) tween.IsOver = true;
        if (!tween.IsOver) AdvanceSafely(tween);
    }
    std::erase_if(tweens, [](auto& tween) { return tween->IsOver; });
}
