#include "battle/fight/BattleRules.h"
#include "engine/sound/Sound.h"

namespace {
// Repeats a sound at the position of its object, for example a beam. The sound is muted while the battle is paused.
//
// Usage in a template:
//
//     source   Hum Sound=beam
class Hum : public AudioSource {
public:
    std::string Sound;
    FIELDS(Sound)

private:
    void OnEnable() override { Play(Sound, true, GetLoudness()); }
    void Update() override {
        AudioSource::Update();
        SetVolume(GetLoudness());
    }
    float GetLoudness() const { return BattleRules::IsPaused() ? 0 : ::Sound::GetLoudnessAt(Owner().WorldPosition()); }
};
COMPONENT(Hum, AudioSource);
}  // namespace
