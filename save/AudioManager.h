#pragma once

// Stores and applies the player's volume settings. Volumes go from 0 (off) to 1.
namespace AudioManager {

// Sets the volumes of music and sounds to the saved values.
void ApplySavedVolumes();
void SetMusic(float volume);
void SetSound(float volume);

}  // namespace AudioManager
