#pragma once
#include "engine/world/Tween.h"
#include "panels/UIView.h"

// A message band that slides in from the left, stops in the center, and slides out to the right.
class SlidingBanner : public UIView {
public:
    float PauseDuration = 1.5f;  // seconds for which the band stops in the center
    FIELDS_AFTER(UIView, PauseDuration)

protected:
    // Starts the animation from the beginning.
    void PlaySlideAnimation();

private:
    Routine SlideInAndOut();
    // Moves the band horizontally. -1 is outside of the screen on the left, 0 is the center, and 1 is outside on the
    // right.
    Tween SlideHorizontally(float fromX, float toX, Ease ease);

    RoutineHandle sliding;
};
