#include "battle/fight/BattleRules.h"
#include "engine/sound/Sound.h"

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
    void OnEnable() override { Play(Sound, true, Loudness()); }
    void Update() override {
        AudioSource::Update();
        SetVolume(Loudness());
    }
    float Loudness() const { return BattleRules::IsPaused() ? 0 : ::Sound::GetLoudnessAt(Owner().WorldPosition()); }
};
COMPONENT(Hum, AudioSource)
}  // namespace
