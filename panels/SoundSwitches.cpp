/*
 * Flips music and sound between 0 and 1, then redraws both switches from the saved settings. Any
 * value above 0 counts as on.
 */
#include "panels/SoundSwitches.h"

#include "save/AudioManager.h"
#include "save/player/General.h"

void SoundSwitches::RefreshButtons() {
    btnMusic->SetToggle(Save::General.Music > 0);
    btnSound->SetToggle(Save::General.Sound > 0);
}

void SoundSwitches::ToggleMusic() {
    AudioManager::SetMusic(Save::General.Music > 0 ? 0 : 1);
    RefreshButtons();
}

void SoundSwitches::ToggleSound() {
    AudioManager::SetSound(Save::General.Sound > 0 ? 0 : 1);
    RefreshButtons();
}

COMPONENT(SoundSwitches);
