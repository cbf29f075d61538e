#pragma once

// How loud the player wants the game, from 0 to 1; 0 is off. It is kept.
namespace AudioManager {

// Makes everything as loud as it was kept.
void ApplySavedVolumes();
void SetMusic(float volume);
void SetSound(float volume);

}  // namespace AudioManager
