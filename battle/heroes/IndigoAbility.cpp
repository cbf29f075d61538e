#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/Discharge.h"
#include "battle/heroes/settings/IndigoSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Indigo (hero 12): throws splashes of paint in all directions. An attack has several rounds, and each round
// starts at a different angle. The ultimate merges this ability with another one: splashes then either call lightning,
// or launch rockets from killed enemies.
class IndigoAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { More, Icy, Burning };       // improvements that the player can choose
    static constexpr float roundDelay = .1f;  // seconds between two rounds

    // Does not wait for the splashes, which continue while the hero's abilities are paused.
    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(ThrowAllSplashes(evolutions));
        co_return;
    }

    // Returns the time between the starts of two attacks. It contains only one of the delays between the rounds, so the
    // pause after an attack is a little shorter than the cooldown. The ultimate has no cooldown: its next attack starts
    // at the last throw of the previous one, so the splashes never stop. The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        const int splashCount = settings.RoundCount() * GetSplashesPerRound(evolutions);
        const float throwingDuration = settings.ThrowInterval() * float(splashCount);
        const float pause = evolutions[Ultimate] ? roundDelay : Attributes.Cooldown;
        return throwingDuration + roundDelay + pause;
    }

    int GetSplashesPerRound(const Evolutions& evolutions) const {
        return Attributes.Number + (evolutions[More] ? settings.AdditionalSplashes() : 0);
    }

    Routine ThrowAllSplashes(Evolutions evolutions) {
        constexpr float upwards = 90;  // degrees
        const int splashCount = GetSplashesPerRound(evolutions);
        const float angleStep = 360.f / float(splashCount);
        for (int round = 0; round < settings.RoundCount(); round++) {
            const float firstAngle = upwards - settings.RotationPerRound() * float(round);
            Sound::Play("SFX/BlueSpace", Owner());
            for (int i = 0; i < splashCount; i++) {
                co_await Seconds(settings.ThrowInterval());
                ThrowSplash(firstAngle - angleStep * float(i), evolutions);
            }
            co_await Seconds(roundDelay);
        }
    }

    void ThrowSplash(float angle, const Evolutions& evolutions) {
        const Point start = GetProjectileOrigin() + Direction::FromDegrees(angle) * settings.StartDistanceFromHero();
        Bullet& splash = evolutions[Ultimate] ? SpawnUltimateSplash(start, evolutions)
                                              : SpawnSplash(settings.NormalSplash(), start, evolutions);
        splash.Fly(angle, settings.SplashSpeed());
    }

    Bullet& SpawnSplash(const Template& splashTemplate, Point start, const Evolutions& evolutions) const {
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetFullDamage());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        strike.Burn = evolutions[Burning] ? settings.BurnDamageFactor() : NoBurn;
        return Bullet::Spawn(splashTemplate, start, strike, Bullet::UnlimitedHits, GetSize());
    }

    // The effect depends on the ability that the ultimate was merged with.
    Bullet& SpawnUltimateSplash(Point start, const Evolutions& evolutions) {
        const bool wasMergedWithLightning = hero->IsMergedIntoUltimate(settings.LightningAbilityIndex());
        return wasMergedWithLightning ? SpawnLightningSplash(start, evolutions) : SpawnRocketSplash(start, evolutions);
    }

    Bullet& SpawnLightningSplash(Point start, const Evolutions& evolutions) const {
        Bullet& splash = SpawnSplash(settings.LightningSplash(), start, evolutions);
        const float damage = GetFullDamage() * settings.LightningDamageFactor();
        splash.GetComponent<Discharge>()->SetBolt(MakeNonCriticalStrike(damage));
        return splash;
    }

    Bullet& SpawnRocketSplash(Point start, const Evolutions& evolutions) {
        Bullet& splash = SpawnSplash(settings.RocketSplash(), start, evolutions);
        splash.OnHit.Connect(*this, &IndigoAbility::LaunchRocketsIfKilled);
        return splash;
    }

    // Called when a splash has hit a target.
    void LaunchRocketsIfKilled(Collider& hitTarget) {
        const auto* enemy = hitTarget.Owner().FindComponentInParents<Enemy>();
        const bool isKilled = enemy && enemy->IsDead();
        if (!isKilled) return;
        for (int i = 0; i < settings.RocketsPerKill(); i++) LaunchRocket(enemy->Position());
    }

    void LaunchRocket(Point start) const {
        const Strike strike = MakeStrike(GetFullDamage() * settings.RocketDamageFactor());
        Charge& rocket = Charge::Spawn(settings.Rocket(), start, strike);
        rocket.FlyTo(GetFreePositionAround(start, settings.RocketRange()), settings.RocketSpeed());
        Sound::Play("rocket", Owner());
    }

    IndigoSettings settings;
};
using HeroGojoAbility = IndigoAbility;  // the name in template files
COMPONENT(HeroGojoAbility);
}  // namespace
