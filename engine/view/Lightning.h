#pragma once
#include "engine/view/EffectVisual.h"

// Lightning that strikes the position of its object. It is a white line with a colored edge, a glow and two branches.
// It becomes wider from the sky, which is above the screen, to the ground. It keeps its width while it fades.
//
//     bolt     Lightning color=#8F7BFF
class Lightning : public EffectVisual {
public:
    Point From{1.1f, 20};  // start in the sky, on one of the two sides
    float Width = .12f;    // width of the white line at the ground
    ::Color Color;         // color of the glow
    float Life = .8f;      // seconds
    FIELDS(From, Width, Color, Life)
    float SizeFactor = 1;  // multiplies `Width`

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
