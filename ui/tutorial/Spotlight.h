#pragma once
#include "engine/screen/Visual.h"

// A dark overlay that covers the screen except for a highlighted area. The highlighted area moves smoothly from one
// position to the next, and the overlay fades in and out.
class Spotlight : public Visual {
public:
    Color Dark;
    FIELDS(Dark)

    // Sets the area of the screen to highlight, in pixels. With nullopt, the dark overlay fades out.
    void SetTarget(std::optional<Rect> area) { target = area; }

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void Update() override;

private:
    // Moves the highlighted area closer to `targetArea`. Called in every step, which results in a smooth movement.
    void MoveTowards(const Rect& targetArea);

    std::optional<Rect> target;
    Rect highlightedArea;
    float overlayOpacity = 0;  // from 0 to 1; multiplies the opacity of `Dark`
};
