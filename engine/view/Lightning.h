#pragma once
#include "engine/view/EffectVisual.h"

// Lightning that strikes the position of its object. It consists of wedges, has a white core, and branches off to both
// sides. During its life, it flashes twice.
//
//     bolt     Lightning from=.4;4.8 width=.6 color=#A45AFF
class Lightning : public EffectVisual {
public:
    Point From{.4f, 4.8f};
    float Width = .6f;
    ::Color Color;
    float Life = .42f;  // seconds
    FIELDS(From, Width, Color, Life)
    float SizeFactor = 1;  // multiplies `Width`

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
