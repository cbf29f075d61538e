#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/EnergyBladeSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

namespace {
// Ability of the furnace blades, a main weapon. Throws a fan of blades in the direction that the hero faces. The
// branches and the ultimate only change every third attack.
class EnergyBladeAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, FourWays, Returning };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        constexpr int specialAttackInterval = 3;
        attackCount++;
        const bool isSpecialAttack = attackCount % specialAttackInterval == 0;
        if (isSpecialAttack) StartSpecialAttack(evolutions);
        else RunAbilityRoutine(ThrowFan(&settings.NormalBlade(), hero->GetWeaponAngle(), MakeStrike(GetFullDamage())));
        co_return;
    }

    void StartSpecialAttack(const Evolutions& evolutions) {
        constexpr float rightAngle = 90;  // degrees
        const float aimAngle = hero->GetWeaponAngle();
        const int directionCount = evolutions[FourWays] ? 4 : 1;
        const Template& blade = evolutions[Returning] ? settings.OutgoingBlade() : settings.NormalBlade();
        for (int i = 0; i < directionCount; i++) {
            const float angle = aimAngle + rightAngle * float(i);
            RunAbilityRoutine(
                ThrowFan(&blade, angle, MakeStrike(GetFullDamage()), /*bladesReturn=*/evolutions[Returning]));
            if (evolutions[Icy]) RunAbilityRoutine(ThrowIcyFan(angle));
        }
        if (evolutions[Ultimate]) SendPhoenix();
    }

    Routine ThrowIcyFan(float angle) {
        constexpr float delayAfterNormalFan = .2f;  // seconds; keeps the two fans apart
        co_await Seconds(delayAfterNormalFan);
        Strike strike = MakeStrike(GetFullDamage() * settings.IcyDamageFactor());
        strike.Freeze = settings.FreezeDuration();
        co_await ThrowFan(&settings.IcyBlade(), angle, strike);
    }

    // Throws the blades one after the other. The first blade flies straight ahead. The others alternate between left
    // and right and deal less damage. The template is a pointer, because routines cannot take references.
    Routine ThrowFan(const Template* bladeTemplate, float fanAngle, Strike strike, bool bladesReturn = false) {
        constexpr float bladeInterval = .05f;  // seconds
        for (int bladeIndex = 0; bladeIndex < Attributes.Number; bladeIndex++) {
            const float angle = fanAngle + float(GetPositionInFan(bladeIndex)) * settings.SpreadAngle();
            Strike bladeStrike = strike;
            if (bladeIndex > 0) bladeStrike.Damage.Value *= settings.OuterDamageFactor();
            Bullet& blade =
                Bullet::Spawn(*bladeTemplate, GetProjectileOrigin(), bladeStrike, settings.HitsPerBlade(), GetSize());
            blade.Fly(angle, settings.BladeSpeed());
            blade.LimitFlightDuration(GetDuration(settings.BladeDuration()));
            if (bladesReturn) blade.OnFlightEnded.Connect(*this, &EnergyBladeAbility::ReturnBlade);
            co_await Seconds(bladeInterval);
        }
    }

    // Returns 0 for the blade in the center, positive numbers on the left side, and negative numbers on the right side.
    static int GetPositionInFan(int bladeIndex) {
        const bool isOnLeft = bladeIndex % 2 == 1;
        const int distanceFromCenter = (bladeIndex + 1) / 2;  // 0, 1, 1, 2, 2 and so on
        return isOnLeft ? distanceFromCenter : -distanceFromCenter;
    }

    // Replaces a blade at the end of its flight with a blade that returns to the hero.
    void ReturnBlade(Bullet& spentBlade) {
        const Strike strike = MakeNonCriticalStrike(spentBlade.Damage.Value * settings.ReturnDamageFactor());
        Bullet& newBlade = Bullet::Spawn(settings.ReturningBlade(), spentBlade.Owner().WorldPosition(), strike,
                                         settings.HitsPerBlade());
        Run(FlyToHero(newBlade.Owner()));
    }

    Routine FlyToHero(Ref<Object> blade) {
        constexpr float returnDelay = .05f;  // seconds
        ScopedHold bladeHold = Pool::KeepSpawned(*blade);
        co_await Seconds(returnDelay);
        const bool canStillHit = bool(blade);  // disappears after its last hit
        if (canStillHit) co_await FlyTowardsObject(*blade, *host->posWisp, settings.BladeSpeed());
    }

    // Sends a phoenix towards a random enemy in range. It flies slowly and leaves flames behind.
    void SendPhoenix() const {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.PhoenixRange());
        if (targets.empty()) return;
        const Vec toTarget = targets.front()->Owner().WorldPosition() - hero->Position();
        const Strike strike = MakeStrike(GetFullDamage() * settings.PhoenixDamageFactor());
        const Strike flameStrike = MakeStrike(GetFullDamage() * settings.FlameDamageFactor());
        Bullet& phoenix =
            Bullet::Spawn(settings.Phoenix(), GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize());
        phoenix.Fly(toTarget.AngleDegrees(), settings.PhoenixSpeed());
        LeaveFlameTrail(phoenix.Owner(), settings.Flame(), flameStrike,
                        {.Spacing = settings.FlameSpacing(),
                         .Flame = {.Size = settings.FlameSize(), .Duration = GetDuration(settings.FlameDuration())}});
        Pool::ReleaseAfter(phoenix.Owner(), GetDuration(settings.PhoenixDuration()));
        Sound::Play("phoenix", Owner());
    }

    EnergyBladeSettings settings;
    int attackCount = 0;
};
COMPONENT(EnergyBladeAbility);
}  // namespace
