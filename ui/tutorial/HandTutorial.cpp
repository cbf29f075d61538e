#include "ui/tutorial/HandTutorial.h"

#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/world/Template.h"

COMPONENT(HandTutorial)

namespace {
// Distances between the fingertip and its target, in pixels.
constexpr float Away = 220, Raised = 54, Touching = 0;

Ref<HandTutorial> currentHand;  // the hand that PointAt() has created

// Returns the draw order of the layer that contains an object.
int GetLayerOrder(const Object* o) {
    for (; o; o = o->Parent())
        if (Box* box = o->GetComponent<Box>(); box && box->Order) return box->Order;
    return 0;
}
}  // namespace

void HandTutorial::PointAt(Object& target, std::optional<float> timeout) {
    Remove();
    currentHand = Template::Find("HandTutorial")->Instantiate(target).GetComponent<HandTutorial>();
    currentHand->GetComponent<Box>()->Order =
        GetLayerOrder(&target) + 1;  // above its neighbours, but below panels that cover the target
    currentHand->Run(currentHand->RemoveWhenPressed(timeout.value_or(std::numeric_limits<float>::infinity())), {},
                     Segment::Real);
}

void HandTutorial::Remove() {
    HandTutorial* hand = std::exchange(currentHand, {});
    if (!hand) return;
    hand->Owner().SetActive(false);
    hand->Owner().Destroy();
}

Routine HandTutorial::RemoveWhenPressed(float timeout) {
    auto isPressed = [this] {
        return std::ranges::any_of(Owner().Parent()->FindComponentsInChildren<Button>(), &Button::IsPressed);
    };
    while (timeout > 0 && !isPressed()) {
        co_await NextStep();
        timeout -= Time::Step;
    }
    if (currentHand.Get() == this) Remove();
}

Routine HandTutorial::PlayTapAnimation() {
    ripple->Tint.A = 0;
    co_await MoveFinger(Away, Raised, .3f);
    while (true) {
        co_await MoveFinger(Raised, Touching, .22f);
        co_await PlayRipple();
        co_await MoveFinger(Touching, Raised, .36f);
    }
}

// Moves the fingertip between two distances from the target. The hand shrinks as it approaches, and fades in if it
// starts far away.
Tween HandTutorial::MoveFinger(float from, float to, float duration) {
    return Animate(*finger, {.Seconds = duration, .Curve = Ease::InOutSine, .RealTime = true}, [=, this](float t) {
        float distance = Lerp(from, to, t);
        Box& box = *finger->GetComponent<Box>();
        box.X = distance / 2;
        box.Y = distance;
        box.Alpha = std::min(1.f, (Away - distance) / (Away - Raised));
        finger->Scale = Vec{1, 1} * Lerp(.88f, 1, distance / Raised);
    });
}

Tween HandTutorial::PlayRipple() {
    return Animate(*finger, {.Seconds = .32f, .RealTime = true}, [this](float t) {
        ripple->Owner().Scale = Vec{1, 1} * Lerp(.2f, 1, t);
        ripple->Tint.A = 1 - t * t;
    });
}
