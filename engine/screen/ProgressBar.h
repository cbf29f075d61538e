#pragma once
#include "engine/screen/Image.h"
#include "engine/world/Tween.h"

// Shows how much there is of something.
//
//     pgLevel     ProgressBar size=540x46 fill=#4A3470 r=23
//       progress  fill=#FFE05A,#FFA51F r=20 left=4 right=4 top=4 bottom=4
class ProgressBar : public Component {
public:
    Image* progress = nullptr;  // what gets longer
    float Seconds = .3f;        // that it takes to move
    FIELDS(progress, Seconds)

    // So much of a whole; nothing of nothing is nothing. It moves there from where it was, but begins where it is first
    // set.
    void SetValue(float value, float maximum = 1, bool animated = true);
    // Where it is or moves to, from 0 to 1.
    float Value() const { return value; }

private:
    float value = 0;
    bool isSet = false;
    Tween moving;
};
