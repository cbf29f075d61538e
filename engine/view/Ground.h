#pragma once
#include <span>

#include "engine/view/GroundTheme.h"
#include "engine/world/Object.h"

// Covers a rectangle around its object with ground. Neighboring rectangles with the same theme form a continuous
// ground. If several rectangles overlap, the last one in the scene is on top.
class Ground : public Component {
public:
    const GroundTheme* Theme = nullptr;
    Vec Size{10.8f, 19.2f};  // size in world units
    FIELDS(StoredAs("ground") = Theme, Size)

    Rect GetArea() const { return Rect::FromCenter(Owner().WorldPosition(), Size); }
};

// Draws the visible part of all grounds. Paints each part only once and then keeps the result on a canvas, so the
// number of layers hardly affects the speed.
void DrawGrounds(std::span<const Ground* const> grounds, const Transform& worldToScreen);
