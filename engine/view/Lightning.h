#pragma once
#include "engine/view/EffectVisual.h"

// Lightning that strikes the position of its object. It is a thin white line with a glow and two branches, and becomes
// wider from the sky to the ground. After a short flash, an even thinner line remains.
//
//     bolt     Lightning from=.4;6 color=#8F7BFF
class Lightning : public EffectVisual {
public:
    Point From{.4f, 6};
    float Width = .14f;  // width of the white line at the ground
    ::Color Color;       // color of the glow
    float Life = .8f;    // seconds
    FIELDS(From, Width, Color, Life)
    float SizeFactor = 1;  // multiplies `Width`

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
