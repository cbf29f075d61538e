#pragma once
#include "engine/screen/Text.h"

// Displays a hero's power and how much it has changed.
class UIPower : public Component {
public:
    Text* txtPower = nullptr;
    Object *objBetter = nullptr, *objWorse = nullptr;
    FIELDS(txtPower, objBetter, objWorse)

    // Shows new values. If `isAnimated` is true, counts from the previous values to the new values, waits for
    // `readingTime` seconds, and then calls `callback`. Otherwise, calls `callback` immediately.
    void Set(int newPower, int newChange, bool isAnimated = false, float readingTime = 0,
             std::function<void()> callback = {});

private:
    void ShowPowerAndChange(int newPower, int newChange);
    Routine AnimatePowerTo(int targetPower, int targetChange, float readingTime, std::function<void()> callback);

    int power = 0, change = 0;  // start values of the next animation
    RoutineHandle animation;
};
