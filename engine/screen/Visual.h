#pragma once
#include "engine/Draw.h"
#include "engine/screen/Box.h"

// What a box shows: a picture, a text.
class Visual : public Component {
public:
    // How big it would like to be where there is so much room from left to right.
    virtual Vec Wants(float room) { return {}; }
    // Draws it over that area.
    virtual void Draw(const Rect& area, bool grey) {}
    // Whether it stands before the others of its box.
    virtual bool IsInFront() const { return false; }
    // Whether it hides from fingers what is below.
    virtual bool Covers() const { return false; }
};

// How a colour looks on what is greyed out.
inline Color Greyed(const Color& c) {
    float light = .3f * c.R + .59f * c.G + .11f * c.B;
    return {light, light, light, c.A};
}
inline Ink Greyed(const Ink& ink) { return {Greyed(ink.Top), Greyed(ink.Bottom), ink.Glow}; }
