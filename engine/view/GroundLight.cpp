#include "engine/view/GroundLight.h"

#include <algorithm>

COMPONENT(GroundLight);

namespace {
std::vector<const GroundLight*>& GetEnabledLights() {
    static std::vector<const GroundLight*> lights;
    return lights;
}

// Mixes a color with a fraction `share` of another color. Keeps the alpha of the first color.
Color Mix(Color color, Color other, float share) { return Lerp(color, other.WithAlpha(color.A), share); }
}  // namespace

void GroundLight::OnEnable() { GetEnabledLights().push_back(this); }
void GroundLight::OnDisable() { std::erase(GetEnabledLights(), this); }

Illumination::Illumination(const Rect& area, Color shade) : isDaylight(GetEnabledLights().empty()), shade(shade) {
    for (const GroundLight* light : GetEnabledLights()) {
        Point center = light->Owner().WorldPosition();
        bool reachesArea = Distance(center, area.ClosestPoint(center)) < light->Radius;
        if (reachesArea) lamps.push_back({center, light->Radius, light->Color});
    }
}

Color Illumination::GetLitColor(Color surfaceColor, Point position) const {
    if (isDaylight) return surfaceColor;
    Color litColor = surfaceColor;
    float maxBrightness = 0;
    for (const Lamp& lamp : lamps) {
        float distance = Distance(position, lamp.Center);
        if (distance >= lamp.Radius) continue;
        float brightness = SmoothStep(1 - distance / lamp.Radius);
        maxBrightness = std::max(maxBrightness, brightness);
        // The color of the lamp fades faster with the distance than its brightness.
        float lampColorShare = lamp.Color.A * brightness * brightness;
        litColor = Mix(litColor, lamp.Color, lampColorShare);
    }
    return Mix(litColor, shade, shade.A * (1 - maxBrightness));
}
