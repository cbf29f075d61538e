#include "engine/screen/Motion.h"

#include "engine/Sound.h"
#include "engine/Time.h"

COMPONENT(PopIn)
COMPONENT(Breathe)
COMPONENT(Spin)

void PopIn::OnEnable() {
    if (!Sound.empty()) ::Sound::Play(Sound);
    Motion m{.Seconds = Seconds, .Curve = Ease::OutBack, .Delay = Delay, .RealTime = true};
    growing = Animate(Owner(), m, [this](float t) {
        Owner().Scale = normal * Lerp(From, 1, t);
        if (Box* box = Get<Box>()) box->Alpha = t == 0 && Delay > 0 ? 0 : std::min(1.f, .2f + 2 * t);
    });
}
void PopIn::OnDisable() {
    growing.Stop();
    Owner().Scale = normal;
}

void Breathe::OnEnable() {
    Motion m{.Seconds = Seconds, .Curve = Ease::InOutSine, .RealTime = true, .Times = 0, .BackAndForth = true};
    breathing = Animate(Owner(), m, [this](float t) { Owner().Scale = normal * (1 + By * t); });
}
void Breathe::OnDisable() {
    breathing.Stop();
    Owner().Scale = normal;
}

void Spin::Update() { Owner().Rotation += Speed * Time::Step; }

Tween CountTo(Text& text, double from, double to, std::function<std::string(double)> write, float seconds) {
    Motion m{.Seconds = seconds, .Curve = Ease::OutQuad, .RealTime = true};
    return Animate(text.Owner(), m,
                   [&text, from, to, write = std::move(write)](float t) { text.Set(write(from + (to - from) * t)); });
}
