#pragma once
#include "engine/screen/Visual.h"

// Darkens the screen except for one area. The light moves smoothly from one area to the next, and the darkness fades in
// and out.
class Spotlight : public Visual {
public:
    Color Dark;
    FIELDS(Dark)

    // Sets the area of the screen to highlight, in pixels. With nullopt, the darkness fades out.
    void SetTarget(std::optional<Rect> area) { target = area; }

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void Update() override;

private:
    // Moves the light a part of the way to an area.
    void MoveTowards(const Rect& targetArea);

    std::optional<Rect> target;
    Rect litArea;
    float darkness = 0;  // current darkness around the light, from 0 to 1
};
