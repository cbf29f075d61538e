#include "save/AudioManager.h"

#include "engine/sound/Sound.h"
#include "framework/Timer.h"
#include "save/player/General.h"

namespace AudioManager {

void Begin() {
    Sound::SetVolume(Sound::Group::Music, Save::General.Music);
    Sound::SetVolume(Sound::Group::Effects, Save::General.Sound);
}

void SetMusic(float volume) {
    Save::General.Music = volume;
    Save::General.Save();
    Begin();
}

void SetSound(float volume) {
    Save::General.Sound = volume;
    Save::General.Save();
    Begin();
}

void PlayAlone(const std::string& name) {
    static InvokeKey silence;
    Sound::Play(name);
    Sound::SetEnabled(Sound::Group::Music, false);
    silence.Register([] { Sound::SetEnabled(Sound::Group::Music, true); }, float(Sound::Length(name)));
}

}  // namespace AudioManager
