#pragma once
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/world/Object.h"

// Lights the ground around its object. Figures and props keep their own colors, so they stand out everywhere.
//
//     lamp   GroundLight Radius=9
class GroundLight : public Component {
public:
    float Radius = 9;               // in world units; the light fades from the center to here
    ::Color Color{1, .9f, .6f, 0};  // mixed into the ground's colors; alpha = share in the center
    FIELDS(Radius, Color)

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Computes the colors of a lit ground. The light is part of the colors and needs no transparent picture on top, which
// would be expensive without a graphics card.
class Illumination {
public:
    // Considers all lights that reach `area`, a rectangle in world units. `shade` covers places far away from them. If
    // no light reaches the area, all of it is bright.
    Illumination(const Rect& area, Color shade);

    // Returns the color of a surface at a place in the world.
    Color Shine(Color surface, Point place) const;

private:
    struct Lamp {
        Point Center;
        float Radius;
        ::Color Color;
    };
    std::vector<Lamp> lamps;
    Color shade;
};
