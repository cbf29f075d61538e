#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "save/Tuning.h"

namespace {
// Ability of Marlo (hero 13, working title Tanjiro): waves that roll towards an enemy in range. With the ultimate, a
// giant wave follows after several of them.
class HeroTanjiroAbility : public RepeatingAbility {
public:
    const Template *tidalWaves = nullptr, *bigTidalWave = nullptr;
    float BigWaveFrom = -15, BigWaveTo = 50;  // start and end, relative to the hero
    FIELDS(tidalWaves, bigTidalWave, BigWaveFrom, BigWaveTo)

private:
    enum Branch { Farther, Sooner, Larger };

    // The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        return Tuning().DelaySkillTidalWave - (evolutions[Sooner] ? Tuning().ValueSubtractCoolDownWave : 0);
    }

    Routine Activate(Evolutions evolutions) override {
        for (int waveIndex = 0; waveIndex < Attributes.Number; waveIndex++) {
            SendWave(evolutions);
            if (evolutions[Ultimate]) wavesSinceGiantWave++;
            const bool isGiantWaveDue = wavesSinceGiantWave >= Tuning().ValueCanSpawnBigWave;
            if (isGiantWaveDue) {
                SendGiantWave();
                wavesSinceGiantWave = 0;
            }
            co_await Seconds(Tuning().DelaySpawnPerWave);
        }
        Sound::Play("SFX/TidalWave", Owner());  // the waves roar once all of them are rolling
    }

    void SendWave(const Evolutions& evolutions) const {
        const GameConfig& config = Tuning();
        const float duration = config.TimeExists + (evolutions[Farther] ? config.ValuePlusRange : 0);  // seconds
        const float size = evolutions[Larger] ? config.ScaleSizeWave : 1;
        const Vec toTarget = ChooseTargetPosition() - hero->Position();
        const Strike strike = MakeStrike(GetAbilityDamage());
        Bullet& wave = Bullet::Spawn(*tidalWaves, hero->Position(), strike, Bullet::UnlimitedHits, size);
        wave.Fly(toTarget.AngleDegrees(), config.MoveSpeedWave);
        ShrinkAndReturnToPool(wave.Owner(), duration);
    }

    // Returns the position of an enemy in range, or a random position if there is none.
    Point ChooseTargetPosition() const {
        float range = Tuning().RadiusTidelWaves;
        std::vector<Ref<Collider>> targets = FindTargetsInRadius(range);
        return targets.empty() ? GetFreePositionAround(hero->Position(), range)
                               : targets.front()->Owner().WorldPosition();
    }

    void SendGiantWave() {
        Strike strike = MakeStrike(GetAbilityDamage() * Tuning().DamageBigTidalWave);
        strike.Stun = Tuning().StunTidalWave;
        Object& wave = Bullet::Spawn(*bigTidalWave, hero->Position(), strike, Bullet::UnlimitedHits).Owner();
        MoveUpAcrossScreen(wave);
        Sound::Play("SFX/Tsunami", Owner());
    }

    // Moves the giant wave from below the screen to above it, relative to the hero.
    void MoveUpAcrossScreen(Object& wave) {
        const float duration = Tuning().TimeMoveBigTidalWave;
        wave.SetParent(hero->Owner());
        wave.Position = {0, BigWaveFrom};
        MoveTo(wave, {0, BigWaveTo}, {.Seconds = duration, .Curve = Ease::Linear});
        Pool::ReleaseAfter(wave, duration);
    }

    int wavesSinceGiantWave = 0;
};
COMPONENT(HeroTanjiroAbility);
}  // namespace
