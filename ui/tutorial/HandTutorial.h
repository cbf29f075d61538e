#pragma once
#include "engine/screen/Image.h"
#include "engine/world/Tween.h"

// The pointing hand. Its fingertip is where its object stands: it floats in, then taps there for as long as it is on.
class HandTutorial : public Component {
public:
    Object* finger = nullptr;
    Image* ripple = nullptr;  // spreads from each tap
    FIELDS(finger, ripple)

    // Leaves a hand on something, which locks nothing. It goes when a button there is pressed, after so many seconds
    // if any are given, or when the next one comes.
    static void PointAt(Object& target, std::optional<float> timeout = {});
    // Takes that hand away, if there is one.
    static void Remove();

protected:
    void OnEnable() override { RunWhileActive(Play(), Segment::Real); }
    void OnDisable() override { StopTweens(*finger); }

private:
    Routine Play();
    Tween Move(float from, float to, float duration);
    Tween PlayRipple();
    Routine RemoveWhenPressed(float timeout);
};
