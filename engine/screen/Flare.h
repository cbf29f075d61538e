#pragma once
#include "engine/screen/Visual.h"

// Fills its box with a color that fades out each time it is enabled. It does not block touches.
//
//     flash   fill Flare
class Flare : public Visual {
public:
    ::Color Color;
    float From = .9f;  // initial opacity
    float Seconds = .4f;
    FIELDS(Color, From, Seconds)

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double startTime = 0;
};
