// Small animations for parts of the screen: they slide in, breathe, spin, pulse and count.
#include "engine/screen/Motion.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"

COMPONENT(SlideIn);
COMPONENT(Breathe);
COMPONENT(Spin);

float GetOffscreenDistance(Box& box) {
    constexpr float margin = 60;  // shadows and decorations outside of the box
    return (Screen::Size().X + box.GetLayoutSize().X) / 2 + margin;
}

void SlideIn::OnWake() {
    const float x = GetComponent<Box>()->X;
    const bool isCentered = std::isnan(x);  // the template sets no position
    targetX = isCentered ? 0 : x;
}
void SlideIn::OnEnable() {
    ApplyProgress(0);  // hides the box during the delay
    const Motion motion{.Seconds = Seconds, .Curve = Ease::OutCubic, .Delay = Delay, .RealTime = true};
    animation = Animate(Owner(), motion, [this](float progress) { ApplyProgress(progress); });
}
void SlideIn::ApplyProgress(float progress) {
    Box& box = *GetComponent<Box>();
    const float startX = From == Side::Left ? -GetOffscreenDistance(box) : GetOffscreenDistance(box);
    box.X = Lerp(startX, targetX, progress);
}

void Breathe::OnEnable() {
    Motion motion{
        .Seconds = Seconds, .Curve = Ease::InOutSine, .RealTime = true, .Times = Motion::Endless, .BackAndForth = true};
    animation = Animate(Owner(), motion, [this](float t) { Owner().Scale = normalScale * (1 + By * t); });
}
void Breathe::OnDisable() {
    animation.Stop();
    Owner().Scale = normalScale;
}

// Keeps the angle below 360 degrees, because a large float cannot store small changes.
void Spin::Update() { Owner().Rotation = std::fmod(Owner().Rotation + Speed * GetAnimationTime(Owner()).Delta, 360.f); }

Tween Pulse(Object& object, float growth, float duration) {
    return Animate(object, {.Seconds = duration, .Curve = Ease::Linear, .RealTime = true}, [&object, growth](float t) {
        constexpr float growthDuration = 1 / 3.f;  // fraction of the duration; then the object shrinks again
        const float strength = t < growthDuration ? t / growthDuration : (1 - t) / (1 - growthDuration);
        object.Scale = Vec{1, 1} * (1 + growth * strength);
    });
}

Tween AnimateNumber(Text& text, double from, double to, std::function<std::string(double)> format, float duration) {
    Motion motion{.Seconds = duration, .Curve = Ease::OutQuad, .RealTime = true};
    return Animate(text.Owner(), motion, [&text, from, to, format = std::move(format)](float t) {
        text.SetText(format(from + (to - from) * t));
    });
}
