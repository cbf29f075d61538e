/*
 * Keeps exactly one of the two pictures active, so isOn can read the state back from toggleOn.
 */
#include "panels/UIToggleButton.h"

COMPONENT(UIToggleButton);

void UIToggleButton::SetToggle(bool on) {
    toggleOn->SetActive(on);
    toggleOff->SetActive(!on);
}
