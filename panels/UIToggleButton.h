#pragma once
#include "engine/world/Object.h"

// A switch with one picture for "on" and one for "off".
class UIToggleButton : public Component {
public:
    Object *toggleOn = nullptr, *toggleOff = nullptr;
    FIELDS(toggleOn, toggleOff)

    void SetToggle(bool on);
    bool isOn() const { return toggleOn->IsSelfActive(); }
    // Shows or hides the whole switch.
    void SetActive(bool isButtonVisible) { Owner().SetActive(isButtonVisible); }
};
