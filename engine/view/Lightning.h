#pragma once
#include "engine/view/EffectVisual.h"

// Lightning that strikes the position of its object: a jagged bolt with a white core and a colored edge. It becomes
// wider towards the ground, and thinner as a whole until it disappears.
//
//     bolt     Lightning color=#8A4DFF
class Lightning : public EffectVisual {
public:
    Point From{1, 5.6f};  // start above the object, on one of the two sides
    float Width = .56f;   // width of the bolt at the ground
    ::Color Color;        // color of the edge
    float Life = .6f;     // seconds
    FIELDS(From, Width, Color, Life)
    float SizeFactor = 1;  // multiplies `Width`

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
