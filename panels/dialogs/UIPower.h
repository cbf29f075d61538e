#pragma once
#include "engine/screen/Text.h"

// A hero's power and how much it has changed.
class UIPower : public Component {
public:
    Text* txtPower = nullptr;
    Object *objBetter = nullptr, *objWorse = nullptr;
    FIELDS(txtPower, objBetter, objWorse)

    // Shows both at once, without remembering them.
    void Set(int power, int than);
    // Shows and remembers both; `isAnim` counts there from the ones before. The callback runs `delay` seconds after all
    // is shown.
    void Set(int power, int than, bool isAnim, float delay, std::function<void()> callback);

private:
    Routine Animate(int toPower, int toThan, float delay, std::function<void()> callback);

    int power = 0, than = 0;
    RoutineHandle handle;
};
