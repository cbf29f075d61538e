#pragma once
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/world/Object.h"

// Lights the ground around its object. Figures and props keep their own colors, so they stand out everywhere.
// Example of a line in a template:
//
//     lamp   GroundLight Radius=9
class GroundLight : public Component {
public:
    float Radius = 9;               // distance in world units at which the light has faded out
    ::Color Color{1, .9f, .6f, 0};  // mixed into the ground's colors; alpha is the intensity in the center
    FIELDS(Radius, Color)

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Computes the colors of a lit ground. This is faster than drawing transparent lights on top of the ground if there is
// no graphics card.
class Illumination {
public:
    // `area` is the part of the world to light, in world units. `shade` is mixed into the colors of places that no
    // light reaches. The alpha of `shade` is the intensity. If the scene has no lights at all, all colors stay
    // unchanged.
    Illumination(const Rect& area, Color shade);

    // Applies the lights and the shade at `position` to `surfaceColor`, and returns the result.
    Color GetLitColor(Color surfaceColor, Point position) const;

private:
    struct Lamp {
        Point Center;
        float Radius;
        ::Color Color;
    };
    bool isDaylight;          // whether the scene has no lights
    std::vector<Lamp> lamps;  // the lights that reach the area
    Color shade;
};
