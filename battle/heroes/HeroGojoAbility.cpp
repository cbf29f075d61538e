#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/Discharge.h"
#include "battle/heroes/settings/HeroGojoSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of Indigo (hero 12, working title Gojo): throws splashes of paint in all directions. An attack has several
// rounds, and each round starts at a different angle. The ultimate merges this ability with another one: splashes then
// either call lightning, or launch rockets from killed enemies.
class HeroGojoAbility : public RepeatingAbility {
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

    // Returns the time between the starts of two attacks, because Activate() does not wait for the throws. The hero's
    // cooldown bonuses do not apply. An ultimate has no cooldown: an attack of three rounds contains two delays between
    // rounds, so the next attack starts together with the last throw, and the splashes never stop.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        const int throwCount = settings.RoundCount() * GetSplashesPerRound(evolutions);
        const float cooldown = evolutions[Ultimate] ? roundDelay : Attributes.Cooldown;
        return settings.ThrowInterval() * float(throwCount) + roundDelay + cooldown;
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
        const Strike strike = CreateSplashStrike(evolutions);
        Bullet& splash = Bullet::Spawn(GetSplashTemplate(evolutions), start, strike, Bullet::UnlimitedHits, GetSize());
        if (evolutions[Ultimate]) AddUltimateEffect(splash);
        splash.Fly(angle, settings.SplashSpeed());
    }

    Strike CreateSplashStrike(const Evolutions& evolutions) const {
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        strike.Burn = evolutions[Burning] ? settings.BurnDamageFactor() : NoBurn;
        return strike;
    }

    const Template& GetSplashTemplate(const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) return settings.NormalSplash();
        return HasMergedLightning() ? settings.LightningSplash() : settings.RocketSplash();
    }

    // Whether the ultimate calls lightning. Otherwise, it launches rockets.
    bool HasMergedLightning() const { return hero->IsMergedIntoUltimate(settings.LightningAbilityIndex()); }

    void AddUltimateEffect(Bullet& splash) {
        if (HasMergedLightning()) {
            const Strike lightning = MakeNonCriticalStrike(GetBaseDmg() * settings.LightningDamageFactor());
            splash.GetComponent<Discharge>()->SetBolt(lightning);
        } else {
            splash.OnHit.Connect(*this, &HeroGojoAbility::LaunchRocketsIfKilled);
        }
    }

    // Called when a splash has hit a target.
    void LaunchRocketsIfKilled(Collider& hitTarget) {
        const auto* enemy = hitTarget.Owner().FindComponentInParents<Enemy>();
        const bool isKilled = enemy && enemy->IsDead();
        if (!isKilled) return;
        for (int i = 0; i < settings.RocketsPerKill(); i++) LaunchRocket(enemy->Position());
    }

    void LaunchRocket(Point start) const {
        const Strike strike = MakeStrike(GetBaseDmg() * settings.RocketDamageFactor());
        Charge& rocket = Charge::Spawn(settings.Rocket(), start, strike);
        rocket.FlyTo(GetFreePositionAround(start, settings.RocketRange()), settings.RocketSpeed());
        Sound::Play("rocket", Owner());
    }

    HeroGojoSettings settings;
};
COMPONENT(HeroGojoAbility);
}  // namespace
