#include "engine/view/GroundLight.h"

#include <algorithm>

COMPONENT(GroundLight)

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

Illumination::Illumination(const Rect& area, Color shade) : shade(shade) {
    for (const GroundLight* light : GetEnabledLights()) {
        Point center = light->Owner().WorldPosition();
        if ((center - area.ClosestPoint(center)).Length() < light->Radius)
            lamps.push_back({center, light->Radius, light->Color});
    }
}

Color Illumination::GetLitColor(Color surfaceColor, Point position) const {
    float brightest = lamps.empty() ? 1 : 0;
    for (const Lamp& lamp : lamps) {
        float distance = (position - lamp.Center).Length();
        if (distance >= lamp.Radius) continue;
        float light = SmoothStep(1 - distance / lamp.Radius);
        brightest = std::max(brightest, light);
        surfaceColor = Mix(surfaceColor, lamp.Color, lamp.Color.A * light * light);
    }
    return Mix(surfaceColor, shade, shade.A * (1 - brightest));
}
