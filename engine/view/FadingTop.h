#pragma once
#include <optional>

#include "engine/pictures/FadingScope.h"
#include "engine/world/Object.h"

// Makes the upper part of the picture on the same object transparent, so that players see what is behind it.
class FadingTop : public Component {
public:
    // 0 = the picture is opaque, 1 = its top is almost invisible
    float GetStrength() const { return strength; }
    void SetStrength(float newStrength);

protected:
    void OnDisable() override { SetStrength(0); }

private:
    float strength = 0;
};

// Applies the FadingTop of an object, if it has one, to everything that is drawn while this scope exists.
class FadingTopScope {
public:
    // `area` is the area of the picture, and `toDrawing` converts it to the current drawing coordinates.
    FadingTopScope(const Object& owner, const Rect& area, const Transform& toDrawing);

private:
    std::optional<Renderer::FadingScope> scope;
};
