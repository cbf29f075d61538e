#pragma once
#include <optional>

#include "engine/pictures/FadingScope.h"
#include "engine/world/Object.h"

// A circle around its object in which attacks become transparent, so that the object stands free. Only one component of
// this type has an effect at a time.
//
//     clearing    Clearing radius=1.4
class Clearing : public Component {
public:
    float Radius = 1.4f;
    FIELDS(Radius)

    // Returns nullptr if there is no clearing.
    static const Clearing* GetCurrent();

protected:
    void OnEnable() override;
};

// Applies the current Clearing to everything that is drawn while this object exists. `worldToDrawing`
// converts world coordinates, in pixels, to the current drawing coordinates.
class ClearingScope {
public:
    explicit ClearingScope(bool isApplied, const Transform& worldToDrawing = {});

private:
    std::optional<Renderer::FadingScope> scope;
};
