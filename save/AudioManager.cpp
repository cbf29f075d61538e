#include "save/AudioManager.h"

#include "engine/sound/Sound.h"
#include "save/player/General.h"

namespace AudioManager {

void ApplySavedVolumes() {
    Sound::SetVolume(Sound::Group::Music, Save::General.Music);
    Sound::SetVolume(Sound::Group::Effects, Save::General.Sound);
}

void SetMusic(float volume) {
    Save::General.Music = volume;
    Save::MarkRecordsChanged();
    ApplySavedVolumes();
}

void SetSound(float volume) {
    Save::General.Sound = volume;
    Save::MarkRecordsChanged();
    ApplySavedVolumes();
}

}  // namespace AudioManager
