#pragma once
#include <optional>

#include "engine/pictures/Draw.h"
#include "engine/screen/Box.h"

// What a box shows: a picture, a text.
class Visual : public Component {
public:
    // How big it would like to be where there is so much room from left to right.
    virtual Vec Wants(float room) { return {}; }
    // Draws it over that area.
    virtual void Draw(const Rect& area, bool grey) {}
    // Draws what it throws on the ground, below everything that stands there.
    virtual void DrawShadow(const Rect& area) {}
    // How it moves what hangs below its object along with itself, if it does.
    virtual std::optional<Space> Posed(const Rect& area) const { return {}; }
    // Whether it stands before the others of its box.
    virtual bool IsInFront() const { return false; }
    // Whether it hides from fingers what is below.
    virtual bool Covers() const { return false; }
};

// How a colour looks on what is greyed out.
inline Color Greyed(const Color& c) {
    float light = c.Light();
    return {light, light, light, c.A};
}
inline Ink Greyed(const Ink& ink) { return {Greyed(ink.Top), Greyed(ink.Bottom), ink.Glow}; }
