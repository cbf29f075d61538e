#include "engine/screen/Motion.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"

COMPONENT(PopIn)
COMPONENT(PopOut)
COMPONENT(SlideIn)
COMPONENT(Breathe)
COMPONENT(Spin)

void PopIn::OnEnable() {
    if (!Sound.empty()) ::Sound::Play(Sound);
    growing = Animate(Owner(), {.Seconds = Seconds, .Curve = Ease::OutBack, .Delay = Delay, .RealTime = true},
                      [this](float t) { ApplyProgress(t); });
}
void PopIn::ApplyProgress(float progress) {
    Owner().Scale = normal * Lerp(From, 1, progress);
    if (Box* box = Get<Box>()) box->Alpha = progress == 0 && Delay > 0 ? 0 : std::min(1.f, .2f + 2 * progress);
}
void PopIn::OnDisable() {
    growing.Stop();
    Owner().Scale = normal;
}

// Only what is seen goes: what has never been shown does not know yet how big it is.
void PopOut::ApplyProgress(float progress) {
    for (auto* popIn : Owner().FindAllInChildren<PopIn>()) {
        Box* box = popIn->Get<Box>();
        bool isSeen = popIn->IsActive() && (!box || box->Alpha > 0);  // or it still waits for its delay
        if (isSeen) popIn->ApplyProgress(1 - progress);
    }
    Get<Box>()->Alpha = 1 - progress;
}

void PopOut::HideAnimated() {
    if (!IsActive()) return Owner().SetActive(false);
    if (std::exchange(Get<Box>()->IsClosing, true)) return;
    orderBefore = Get<Box>()->Order;
    if (Order) Get<Box>()->Order = Order;
    for (auto* part : Owner().FindAllInChildren<PopIn>()) part->growing.Stop();
    going = Animate(Owner(), {.Seconds = Seconds, .Curve = Ease::InQuad, .RealTime = true},
                    [this](float t) { ApplyProgress(t); });
    going.OnComplete([this] { Owner().SetActive(false); });
}
void PopOut::OnDisable() {
    going.Stop();
    if (std::exchange(Get<Box>()->IsClosing, false)) Get<Box>()->Order = orderBefore;
    Get<Box>()->Alpha = 1;
}

float GetOffscreenDistance(Box& box) {
    constexpr float hangsOver = 60;  // shadows, and what stands out of it
    return (Screen::Size().X + box.GetLayoutSize().X) / 2 + hangsOver;
}

void SlideIn::OnWake() {
    float x = Get<Box>()->X;
    place = std::isnan(x) ? 0 : x;
}
void SlideIn::OnEnable() {
    auto move = [this](float t) {
        Box& box = *Get<Box>();
        float outside = From == Side::Left ? -GetOffscreenDistance(box) : GetOffscreenDistance(box);
        box.X = Lerp(outside, place, t);
    };
    move(0);  // also while it waits
    Motion m{.Seconds = Seconds, .Curve = Ease::OutCubic, .Delay = Delay, .RealTime = true};
    sliding = Animate(Owner(), m, move);
}

void Breathe::OnEnable() {
    Motion m{.Seconds = Seconds, .Curve = Ease::InOutSine, .RealTime = true, .Times = 0, .BackAndForth = true};
    breathing = Animate(Owner(), m, [this](float t) { Owner().Scale = normal * (1 + By * t); });
}
void Breathe::OnDisable() {
    breathing.Stop();
    Owner().Scale = normal;
}

// Within one turn: after some days the steps would be lost beside so great an angle.
void Spin::Update() { Owner().Rotation = std::fmod(Owner().Rotation + Speed * GetClockFor(Owner()).Delta, 360.f); }

Tween Pulse(Object& object, float growth, float duration) {
    return Animate(object, {.Seconds = duration, .Curve = Ease::Linear, .RealTime = true}, [&object, growth](float t) {
        float now = 1 + growth * std::min(t * 3, (1 - t) * 1.5f);  // up in a third of the time, then back
        object.Scale = {now, now};
    });
}

Tween AnimateNumber(Text& text, double from, double to, std::function<std::string(double)> format, float duration) {
    Motion m{.Seconds = duration, .Curve = Ease::OutQuad, .RealTime = true};
    return Animate(text.Owner(), m, [&text, from, to, write = std::move(format)](float t) {
        text.SetText(write(from + (to - from) * t));
    });
}
