#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/MarloSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

namespace {
// Ability of Marlo (hero 13): waves that roll towards an enemy in range. With the ultimate, a giant wave follows after
// several of them.
class MarloAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Farther, Sooner, Larger };  // improvements that the player can choose

    // The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return settings.Cooldown() - (evolutions[Sooner] ? settings.CooldownReduction() : 0);
    }

    Routine Activate(Evolutions evolutions) override {
        for (int waveIndex = 0; waveIndex < Attributes.Number; waveIndex++) {
            SendWave(evolutions);
            if (evolutions[Ultimate]) {
                wavesSinceGiantWave++;
                if (wavesSinceGiantWave >= settings.WavesPerGiantWave()) SendGiantWave();
            }
            co_await Seconds(settings.WaveInterval());
        }
        Sound::Play("SFX/TidalWave", Owner());  // the waves roar once all of them are rolling
    }

    void SendWave(const Evolutions& evolutions) const {
        const float duration = settings.WaveDuration() + (evolutions[Farther] ? settings.AdditionalDuration() : 0);
        const float size = evolutions[Larger] ? settings.LargeWaveSize() : 1;
        const Vec toTarget = ChooseTargetPosition() - hero->Position();
        const Strike strike = MakeStrike(GetDamageWithoutBoosts());
        Bullet& wave = Bullet::Spawn(settings.Wave(), hero->Position(), strike, Bullet::UnlimitedHits, size);
        wave.Fly(toTarget.AngleDegrees(), settings.WaveSpeed());
        ShrinkAndReturnToPool(wave.Owner(), duration);
    }

    // Returns the position of an enemy in range, or a random position if there is none.
    Point ChooseTargetPosition() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(settings.Range());
        return targets.empty() ? GetFreePositionAround(hero->Position(), settings.Range())
                               : targets.front()->Owner().WorldPosition();
    }

    // Sends a wave from below the screen to above it. The wave also moves with the hero, so that it cannot miss the
    // enemies on the screen.
    void SendGiantWave() {
        wavesSinceGiantWave = 0;
        const float duration = settings.GiantWaveDuration();
        Strike strike = MakeStrike(GetDamageWithoutBoosts() * settings.GiantWaveDamageFactor());
        strike.Stun = settings.GiantWaveStunDuration();
        Object& wave = Bullet::Spawn(settings.GiantWave(), hero->Position(), strike, Bullet::UnlimitedHits).Owner();
        wave.SetParent(hero->Owner());
        wave.Position = {0, settings.GiantWaveStartY()};
        MoveTo(wave, {0, settings.GiantWaveEndY()}, {.Seconds = duration, .Curve = Ease::Linear});
        Pool::ReleaseAfter(wave, duration);
        Sound::Play("SFX/Tsunami", Owner());
    }

    MarloSettings settings;
    int wavesSinceGiantWave = 0;
};
using HeroTanjiroAbility = MarloAbility;  // the name in template files
COMPONENT(HeroTanjiroAbility);
}  // namespace
