#pragma once
#include "engine/screen/Image.h"
#include "engine/world/Tween.h"

// Shows a fraction as a horizontal bar.
//
//     pgLevel     ProgressBar size=540x46 fill=#4A3470 r=23
//       progress  fill=#FFE05A,#FFA51F r=20 left=4 right=4 top=4 bottom=4
class ProgressBar : public Component {
public:
    Image* progress = nullptr;  // the part whose width shows the value
    float Seconds = .3f;        // duration of the animation
    FIELDS(progress, Seconds)

    // Shows `value / maximum`, or 0 if the maximum is 0. The first value is never animated.
    void SetValue(float value, float maximum = 1, bool animated = true);
    void SetValueImmediately(float newValue, float maximum = 1) { SetValue(newValue, maximum, false); }
    // Returns the displayed fraction, from 0 to 1. During an animation, returns its final value.
    float Value() const { return value; }

private:
    float value = 0;
    bool hasValue = false;
    Tween animation;
};
