#include "engine/view/GroundLight.h"

#include <algorithm>

COMPONENT(GroundLight)

namespace {
std::vector<const GroundLight*>& EnabledLights() {
    static std::vector<const GroundLight*> lights;
    return lights;
}

// Mixes `share` of another color into a color and keeps its alpha.
Color Mix(Color color, Color other, float share) { return Lerp(color, other.WithAlpha(color.A), share); }
}  // namespace

void GroundLight::OnEnable() { EnabledLights().push_back(this); }
void GroundLight::OnDisable() { std::erase(EnabledLights(), this); }

Illumination::Illumination(const Rect& area, Color shade) : shade(shade) {
    for (const GroundLight* light : EnabledLights()) {
        Point center = light->Owner().WorldPosition();
        if ((center - area.ClosestPoint(center)).Length() < light->Radius)
            lamps.push_back({center, light->Radius, light->Color});
    }
}

Color Illumination::Shine(Color surface, Point place) const {
    float brightest = lamps.empty() ? 1 : 0;
    for (const Lamp& lamp : lamps) {
        float distance = (place - lamp.Center).Length();
        if (distance >= lamp.Radius) continue;
        float light = SmoothStep(1 - distance / lamp.Radius);
        brightest = std::max(brightest, light);
        surface = Mix(surface, lamp.Color, lamp.Color.A * light * light);
    }
    return Mix(surface, shade, shade.A * (1 - brightest));
}
