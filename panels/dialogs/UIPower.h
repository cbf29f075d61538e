#pragma once
#include "engine/screen/Text.h"

// A hero's power and how much it has changed.
class UIPower : public Component {
public:
    Text* txtPower = nullptr;
    Object *objBetter = nullptr, *objWorse = nullptr;
    FIELDS(txtPower, objBetter, objWorse)

    // Shows both, at once or, with `isAnim`, counting there from the ones before. The callback runs at once, or `delay`
    // seconds after the last step.
    void Set(int power, int change, bool animated = false, float delay = 0, std::function<void()> callback = {});

private:
    void ShowValues(int newPower, int newChange);
    Routine AnimateTo(int targetPower, int targetChange, float delay, std::function<void()> callback);

    int power = 0, change = 0;  // as remembered
    RoutineHandle handle;
};
