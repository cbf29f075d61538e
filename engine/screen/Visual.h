#pragma once
#include <optional>

#include "engine/pictures/Renderer.h"
#include "engine/screen/Box.h"

// Base class for the visible content of an object, such as a picture or text.
class Visual : public Component {
public:
    // Returns the size that the content needs if the available width is `availableWidth`.
    virtual Vec GetPreferredSize(float availableWidth) { return {}; }
    // Draws the content into this area.
    virtual void Draw(const Rect& area, bool isGrey) {}
    // Draws the shadow. In the world, the shadows of all objects are drawn before the objects.
    virtual void DrawShadow(const Rect& area) {}
    // Returns a transform for the children of the object, such as the pose of a body. Returns nullopt if there is none.
    virtual std::optional<Transform> GetChildTransform(const Rect& area) const { return {}; }
    // Whether this visual is drawn after the other visuals of its box.
    virtual bool IsDrawnInFront() const { return false; }
    // Whether this visual prevents touches from reaching the boxes behind it.
    virtual bool BlocksTouches() const { return false; }
};

// Returns the color of a disabled or greyed-out element.
inline Color ToGrey(const Color& color) {
    float light = color.Luminance();
    return {light, light, light, color.A};
}
inline Gradient ToGrey(const Gradient& gradient) {
    return {ToGrey(gradient.Top), ToGrey(gradient.Bottom), gradient.Glow};
}
