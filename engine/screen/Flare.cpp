#include "engine/screen/Flare.h"

#include "engine/base/Time.h"

COMPONENT(Flare)

void Flare::OnEnable() { began = Time::Real(); }

void Flare::Draw(const Rect& area, bool) {
    float left = 1 - float(Time::Real() - began) / Seconds;
    if (left <= 0) return;
    ::Color now = Color;
    now.A *= From * left * left;
    Draw::Fill(area, {now, now});
}
