#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"

namespace {
// What something sounds like for as long as it is there, such as a beam. It is heard from where it is, and not while
// the battle stands still.
//
//     source   Hum Sound=beam
class Hum : public AudioSource {
public:
    std::string Sound;
    FIELDS(Sound)

private:
    void OnWake() override {
        Listen(On::PauseAudioGame, &Hum::Hush);
        Listen(On::ShowWinGame, &Hum::Hush);
        Listen(On::LoseGame, &Hum::Hush);
        Listen(On::ResumeAudioGame, &Hum::GoOn);
    }
    void OnEnable() override {
        isHushed = false;
        Play(Sound, true, Loudness());
    }
    void Update() override { SetVolume(Loudness()); }

    void Hush() { isHushed = true; }
    void GoOn() { isHushed = false; }
    float Loudness() const { return isHushed || Time::Stopped() ? 0 : ::Sound::LoudnessAt(Owner().WorldPosition()); }

    bool isHushed = false;
};
COMPONENT(Hum, AudioSource)
}  // namespace
