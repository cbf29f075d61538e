#pragma once
#include "engine/screen/Visual.h"

// Darkens the whole screen but for one place. The light glides from one place to the next, and the dark comes and goes
// softly.
class Spotlight : public Visual {
public:
    Color Dark;
    FIELDS(Dark)

    // Shines on that part of the screen, in pixels; on nothing, and the dark lifts.
    void SetTarget(std::optional<Rect> area) { target = area; }

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void Update() override;

private:
    std::optional<Rect> target;
    Rect litArea;
    float darkness = 0;  // from 0 to 1
};
