#include "engine/screen/Flare.h"

#include "engine/base/Time.h"

COMPONENT(Flare)

void Flare::OnEnable() { began = Time::RealNow(); }

void Flare::Draw(const Rect& area, bool) {
    float left = 1 - float(Time::RealNow() - began) / Seconds;
    if (left <= 0) return;
    ::Color now = Color;
    now.A *= From * left * left;
    Renderer::FillRect(area, {now, now});
}
