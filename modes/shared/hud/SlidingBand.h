#pragma once
#include "engine/world/Tween.h"
#include "panels/UIView.h"

// News of a battle: a band slides in from the left, rests in the middle, and leaves to the right.
class SlidingBand : public UIView {
public:
    float Rests = 1.5f;  // seconds
    FIELDS_AFTER(UIView, Rests)

protected:
    // From the beginning, wherever it was.
    void SlideAcross();

private:
    Routine SlideInAndOut();
    // From one side of the screen, -1 or 1, or its middle to another.
    Tween SlideBetween(float from, float to, Ease ease);

    RoutineHandle sliding;
};
