#pragma once
#include <optional>

#include "engine/pictures/Renderer.h"
#include "engine/screen/Box.h"

// What a box shows: a picture, a text.
class Visual : public Component {
public:
    // How big it would like to be where there is so much room from left to right.
    virtual Vec GetPreferredSize(float availableWidth) { return {}; }
    // Draws it over that area.
    virtual void Draw(const Rect& area, bool isGrey) {}
    // Draws what it throws on the ground, below everything that stands there.
    virtual void DrawShadow(const Rect& area) {}
    // How it moves what hangs below its object along with itself, if it does.
    virtual std::optional<Transform> GetChildTransform(const Rect& area) const { return {}; }
    // Whether it stands before the others of its box.
    virtual bool IsDrawnInFront() const { return false; }
    // Whether it hides from fingers what is below.
    virtual bool BlocksTouches() const { return false; }
};

// How a colour looks on what is greyed out.
inline Color ToGrey(const Color& color) {
    float light = color.Luminance();
    return {light, light, light, color.A};
}
inline Gradient ToGrey(const Gradient& gradient) {
    return {ToGrey(gradient.Top), ToGrey(gradient.Bottom), gradient.Glow};
}
