// Small animations for parts of the screen: they appear, disappear, slide in, breathe and spin.
#include "engine/screen/Motion.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"

COMPONENT(PopIn);
COMPONENT(PopOut);
COMPONENT(SlideIn);
COMPONENT(Breathe);
COMPONENT(Spin);

void PopIn::OnEnable() {
    if (!Sound.empty()) ::Sound::Play(Sound);
    animation = Animate(Owner(), {.Seconds = Seconds, .Curve = Ease::OutBack, .Delay = Delay, .RealTime = true},
                        [this](float t) { ApplyProgress(t); });
}
void PopIn::ApplyProgress(float progress) {
    Owner().Scale = normalScale * Lerp(From, 1, progress);
    Box* box = GetComponent<Box>();
    if (!box) return;
    bool isWaiting = progress == 0 && Delay > 0;
    box->Alpha = isWaiting ? 0 : std::min(1.f, .2f + 2 * progress);
}
void PopIn::OnDisable() {
    animation.Stop();
    Owner().Scale = normalScale;
}

// Shrinks and fades only visible parts, because the layout of a part that was never shown may not be up to date.
void PopOut::ShrinkAndFade(float progress) {
    for (auto* popIn : Owner().FindComponentsInChildren<PopIn>()) {
        Box* box = popIn->GetComponent<Box>();
        bool isVisible = popIn->IsActive() && (!box || box->Alpha > 0);  // false while the part waits for its delay
        if (isVisible) popIn->ApplyProgress(1 - progress);
    }
    GetComponent<Box>()->Alpha = 1 - progress;
}

void PopOut::HideWithAnimation() {
    const bool isHiddenWithParent = !IsActive();
    if (isHiddenWithParent) {
        Owner().SetActive(false);
        return;
    }
    Box& box = *GetComponent<Box>();
    if (box.IsClosing) return;
    box.IsClosing = true;
    SetTemporaryDrawingOrder(box);
    StopOpeningAnimations();
    animation = Animate(Owner(), {.Seconds = Seconds, .Curve = Ease::InQuad, .RealTime = true},
                        [this](float progress) { ShrinkAndFade(progress); });
    animation.OnComplete([this] { Owner().SetActive(false); });
}

void PopOut::SetTemporaryDrawingOrder(Box& box) {
    previousDrawingOrder = box.Order;
    const bool hasOwnOrder = Order != 0;
    if (hasOwnOrder) box.Order = Order;
}

// Stops animations that are still running, because ApplyProgress() changes the same scales.
void PopOut::StopOpeningAnimations() {
    for (auto* popIn : Owner().FindComponentsInChildren<PopIn>()) popIn->animation.Stop();
}

void PopOut::OnDisable() {
    animation.Stop();
    Box& box = *GetComponent<Box>();
    if (box.IsClosing) box.Order = previousDrawingOrder;
    box.IsClosing = false;
    box.Alpha = 1;
}

float GetOffscreenDistance(Box& box) {
    constexpr float margin = 60;  // shadows and decorations outside of the box
    return (Screen::Size().X + box.GetLayoutSize().X) / 2 + margin;
}

void SlideIn::OnWake() {
    float x = GetComponent<Box>()->X;
    targetX = std::isnan(x) ? 0 : x;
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
        float scale = 1 + growth * std::min(t * 3, (1 - t) * 1.5f);  // grows in a third of the time, then shrinks
        object.Scale = {scale, scale};
    });
}

Tween AnimateNumber(Text& text, double from, double to, std::function<std::string(double)> format, float duration) {
    Motion motion{.Seconds = duration, .Curve = Ease::OutQuad, .RealTime = true};
    return Animate(text.Owner(), motion, [&text, from, to, format = std::move(format)](float t) {
        text.SetText(format(from + (to - from) * t));
    });
}
