#pragma once
#include "engine/view/EffectVisual.h"

// Lightning that strikes the position of its object. It is a white line with a colored edge, a glow and two branches.
// It appears out of nothing above the object and becomes wider towards the ground. In the second half of its life, it
// breaks up into splinters.
//
//     bolt     Lightning color=#8A5CFF
class Lightning : public EffectVisual {
public:
    Point From{1, 6.3f};  // start above the object, on one of the two sides
    float Width = .24f;   // width of the white line at the ground
    ::Color Color;        // color of the glow
    float Life = .8f;     // seconds
    FIELDS(From, Width, Color, Life)
    float SizeFactor = 1;  // multiplies `Width`

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
