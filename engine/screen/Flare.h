#pragma once
#include "engine/screen/Visual.h"

// Lights up its whole box each time it is shown, and fades. Fingers reach what is below.
//
//     flash   fill Flare
class Flare : public Visual {
public:
    ::Color Color;
    float From = .9f;  // how much of it is seen at first
    float Seconds = .4f;
    FIELDS(Color, From, Seconds)

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    double began = 0;
};
