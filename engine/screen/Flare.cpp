#include "engine/screen/Flare.h"

#include "engine/base/Time.h"

COMPONENT(Flare);

void Flare::OnEnable() { startTime = Time::RealTimeNow(); }

void Flare::Draw(const Rect& area, bool) {
    float remaining = 1 - float(Time::RealTimeNow() - startTime) / Seconds;
    if (remaining <= 0) return;
    ::Color color = Color;
    color.A *= From * remaining * remaining;
    Renderer::FillRect(area, {color, color});
}
