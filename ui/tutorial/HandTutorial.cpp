// An animated hand that taps on an object to show the player what to press next. The animation runs while the hand is
// visible.
#include "ui/tutorial/HandTutorial.h"

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/world/Template.h"

COMPONENT(HandTutorial);

namespace {
// Distances between the fingertip and its target, in pixels.
constexpr float FarDistance = 220, RaisedDistance = 54, TouchingDistance = 0;

Ref<HandTutorial> currentHand;  // the hand that PointAt() has created

// Returns the draw order of the layer that contains an object.
int GetLayerOrder(const Object& object) {
    for (const Object* parent = &object; parent; parent = parent->Parent()) {
        const Box* box = parent->GetComponent<Box>();
        if (box && box->Order != 0) return box->Order;
    }
    return 0;
}
}  // namespace

void HandTutorial::PointAt(Object& target, std::optional<float> timeout) {
    Remove();
    HandTutorial* hand = Template::Find("HandTutorial")->Instantiate(target).GetComponent<HandTutorial>();
    currentHand = hand;
    // Draws the hand above its neighbours, but below panels that cover the target.
    hand->GetComponent<Box>()->Order = GetLayerOrder(target) + 1;
    constexpr float never = std::numeric_limits<float>::infinity();
    hand->Run(hand->RemoveAfterPressOrTimeout(timeout.value_or(never)), Segment::Real);
}

void HandTutorial::Remove() {
    const Ref<HandTutorial> hand = std::exchange(currentHand, {});
    if (!hand) return;
    hand->Owner().SetActive(false);
    hand->Owner().Destroy();
}

Routine HandTutorial::RemoveAfterPressOrTimeout(float timeout) {
    for (float remainingTime = timeout; remainingTime > 0 && !IsTargetPressed(); remainingTime -= Time::Step)
        co_await NextStep();
    const bool isCurrentHand = currentHand.Get() == this;
    if (isCurrentHand) Remove();
}

bool HandTutorial::IsTargetPressed() const {
    return std::ranges::any_of(Owner().Parent()->FindComponentsInChildren<Button>(), &Button::IsPressed);
}

Routine HandTutorial::PlayTapAnimation() {
    constexpr float arrivalDuration = .3f, loweringDuration = .22f, raisingDuration = .36f;  // seconds
    ripple->Tint.A = 0;
    co_await AnimateDistanceToTarget(FarDistance, RaisedDistance, arrivalDuration);
    while (true) {
        co_await AnimateDistanceToTarget(RaisedDistance, TouchingDistance, loweringDuration);
        co_await PlayRipple();
        co_await AnimateDistanceToTarget(TouchingDistance, RaisedDistance, raisingDuration);
    }
}

// Moves the fingertip between two distances from the target. The hand shrinks as it approaches, and fades in if it
// starts far away.
Tween HandTutorial::AnimateDistanceToTarget(float startDistance, float endDistance, float duration) {
    return Animate(*finger, {.Seconds = duration, .Curve = Ease::InOutSine, .RealTime = true},
                   [this, startDistance, endDistance](float progress) {
                       SetDistanceToTarget(Lerp(startDistance, endDistance, progress));
                   });
}

void HandTutorial::SetDistanceToTarget(float distance) {
    constexpr float touchingScale = .88f, raisedScale = 1;
    Box& fingerBox = *finger->GetComponent<Box>();
    fingerBox.X = distance / 2;
    fingerBox.Y = distance;
    fingerBox.Alpha = std::min(1.f, (FarDistance - distance) / (FarDistance - RaisedDistance));
    // Beyond the raised position, the hand is even larger.
    finger->Scale = Vec{1, 1} * Lerp(touchingScale, raisedScale, distance / RaisedDistance);
}

Tween HandTutorial::PlayRipple() {
    constexpr float duration = .32f;  // seconds
    constexpr float startScale = .2f, endScale = 1;
    return Animate(*finger, {.Seconds = duration, .RealTime = true}, [this](float progress) {
        ripple->Owner().Scale = Vec{1, 1} * Lerp(startScale, endScale, progress);
        ripple->Tint.A = 1 - progress * progress;
    });
}
