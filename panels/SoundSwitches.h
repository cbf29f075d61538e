/*
 * Both switches must be assigned before the component is enabled, because enabling it redraws them
 * to match the saved settings.
 */
#pragma once
#include "panels/UIToggleButton.h"

// The switches for music and sound effects.
class SoundSwitches : public Component {
public:
    UIToggleButton *btnMusic = nullptr, *btnSound = nullptr;
    FIELDS(btnMusic, btnSound)
    ACTIONS(ToggleMusic, ToggleSound)

    void ToggleMusic();
    void ToggleSound();

protected:
    void OnEnable() override { RefreshButtons(); }

private:
    void RefreshButtons();
};
