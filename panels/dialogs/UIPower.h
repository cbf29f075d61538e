#pragma once
#include "engine/screen/Text.h"

// Displays a hero's power and how much it has changed.
class UIPower : public Component {
public:
    Text* txtPower = nullptr;
    Object *objBetter = nullptr, *objWorse = nullptr;
    FIELDS(txtPower, objBetter, objWorse)

    // Shows the hero's new power, and by how much it has changed. If `isAnimated` is true, counts from the previous
    // values to the new values, waits for `finalPause` seconds, and then calls `onFinished`. Otherwise, calls
    // `onFinished` immediately.
    void Set(int newPower, int powerChange, bool isAnimated = false, float finalPause = 0,
             std::function<void()> onFinished = {});

private:
    void ShowPower(int power, int powerChange);
    Routine AnimateToPower(int newPower, int powerChange, float finalPause, std::function<void()> onFinished);
    void StorePowerAndNotify(int newPower, int powerChange, const std::function<void()>& onFinished);

    int previousPower = 0, previousChange = 0;  // start values of the next animation
    RoutineHandle animation;
};
