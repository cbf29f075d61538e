#pragma once
#include "engine/world/Object.h"

// Two looks of one switch, of which one is seen.
class UIToggleButton : public Component {
public:
    Object *toggleOn = nullptr, *toggleOff = nullptr;
    FIELDS(toggleOn, toggleOff)

    void SetToggle(bool on);
    bool isOn() const { return toggleOn->IsSelfActive(); }
    // Shows or hides the whole switch.
    void SetActive(bool visible) { Owner().SetActive(visible); }
};
