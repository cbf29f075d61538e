#include "engine/view/FadingTop.h"

#include <algorithm>
#include <vector>

COMPONENT(FadingTop);

static std::vector<const FadingTop*> visibleTops;  // those with a strength above 0

void FadingTop::SetStrength(float newStrength) {
    const bool wasVisible = strength > 0, isVisible = newStrength > 0;
    strength = newStrength;
    if (isVisible && !wasVisible) visibleTops.push_back(this);
    if (!isVisible && wasVisible) std::erase(visibleTops, this);
}

// The top is inside a large circle whose center is above the picture. The picture is opaque outside of the circle.
FadingTopScope::FadingTopScope(const Object& owner, const Rect& area, const Transform& toDrawing) {
    const auto top = std::ranges::find(visibleTops, &owner, [](const FadingTop* top) { return &top->Owner(); });
    if (top == visibleTops.end()) return;
    constexpr float centerHeight = 1.33f, maxRadius = 2.3f;  // as multiples of the picture's height
    const Point center{area.Center().X, area.Y - centerHeight * area.H};
    const float radius = Lerp(centerHeight, maxRadius, (*top)->GetStrength()) * area.H;
    scope.emplace(toDrawing.Apply(center), radius * toDrawing.GetAverageScale());
}
