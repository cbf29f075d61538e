#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Ability of the furnace blades, a main weapon. Throws a fan of blades in the hero's direction. Every third attack has
// additional effects.
class EnergyBladeAbility : public RepeatingAbility {
public:
    // A normal blade, an icy blade, a returning blade, and the same blade on its way back.
    const Template *bulletPrefab3 = nullptr, *bulletPrefab4 = nullptr, *bulletPrefab5 = nullptr,
                   *bulletPrefab6 = nullptr;
    // The phoenix of the ultimate and its trail of fire.
    const Template *bulletPrefab7 = nullptr, *flamePrefab = nullptr;
    float phoenixSpeed = 3, phoenixDmgMul = 1, phoenixDestroyTime = 5;
    float flameFireDistance = 1, flameTimeExit = .5f, flameSize = 1, flameDmgMul = .8f;
    FIELDS(bulletPrefab3, bulletPrefab4, bulletPrefab5, bulletPrefab6, bulletPrefab7, flamePrefab, phoenixSpeed,
           phoenixDmgMul, phoenixDestroyTime, flameFireDistance, flameTimeExit, flameSize, flameDmgMul)

private:
    enum Branch { Icy, FourWays, Returning };

    Routine Activate(Evolutions evolutions) override {
        constexpr int specialAttackInterval = 3;  // every third attack uses the evolutions
        attacks++;
        bool isSpecial = attacks % specialAttackInterval == 0;
        int directionCount = isSpecial && evolutions[FourWays] ? 4 : 1;
        float aimAngle = hero->GetWeaponAngle();
        for (int i = 0; i < directionCount; i++) {
            float angle = aimAngle + 90 * float(i);
            RunAbilityRoutine(ThrowFan(angle, isSpecial && evolutions[Returning]));
            if (isSpecial && evolutions[Icy]) RunAbilityRoutine(ThrowIcyFan(angle));
        }
        if (isSpecial && evolutions[Ultimate]) SendPhoenix();
        co_return;
    }

    Routine ThrowFan(float angle, bool returns) {
        for (int i = 0; i < Attributes.Number; i++) {
            Bullet& blade = ThrowBlade(returns ? *bulletPrefab5 : *bulletPrefab3, angle, i, MakeStrike(GetBaseDmg()));
            if (returns) blade.OnFlightEnded.Connect(*this, &EnergyBladeAbility::ReturnBlade);
            co_await Seconds(BladeInterval);
        }
    }

    Routine ThrowIcyFan(float angle) {
        constexpr float icyFanDelay = .2f;  // seconds after the normal blades
        co_await Seconds(icyFanDelay);
        Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponIronMan_OneMoreDamageMul);
        strike.Freeze = Tuning().WeaponIronMan_IceFreezeTime;
        for (int i = 0; i < Attributes.Number; i++) {
            ThrowBlade(*bulletPrefab4, angle, i, strike);
            co_await Seconds(BladeInterval);
        }
    }

    // Throws one blade of a fan. The first blade flies straight ahead. The others alternate between left and right and
    // deal less damage.
    Bullet& ThrowBlade(const Template& prefab, float angle, int index, Strike strike) const {
        auto& config = Tuning();
        if (index > 0) strike.Damage.Value *= config.WeaponIronMan_SpreadDamageMul;
        bool isOnLeft = index % 2 == 1;
        int offsetSteps = isOnLeft ? (index + 1) / 2 : -index / 2;
        float angleOffset = float(offsetSteps) * config.WeaponIronMan_BulletSpreadAngle;
        Bullet& blade =
            Bullet::Spawn(prefab, GetProjectileOrigin(), strike, config.WeaponIronMan_BulletHitNumber, GetSize());
        blade.Fly(angle + angleOffset, config.WeaponIronMan_BulletSpeed);
        blade.LimitFlightDuration(GetDuration(config.WeaponIronMan_BulletDestroyTime));
        return blade;
    }

    // Replaces a blade at the end of its flight with a blade that returns to the hero.
    void ReturnBlade(Bullet& spent) {
        auto& config = Tuning();
        Strike strike = MakeNonCriticalStrike(spent.Damage.Value * config.WeaponIronMan_ReturnDamageMul);
        Run(FlyToHero(
            Bullet::Spawn(*bulletPrefab6, spent.Owner().WorldPosition(), strike, config.WeaponIronMan_BulletHitNumber)
                .Owner()));
    }

    Routine FlyToHero(Ref<Object> blade) {
        constexpr float returnDelay = .05f;  // seconds
        Hold bladeHold = Pool::KeepSpawned(*blade);
        co_await Seconds(returnDelay);
        if (blade) co_await FlyTowardsObject(*blade, *host->posWisp, Tuning().WeaponIronMan_BulletSpeed);
    }

    void SendPhoenix() const {
        auto targets = FindTargetsInRandomOrder(Tuning().RadiusLighting);
        if (targets.empty()) return;
        Bullet& phoenix = Bullet::Spawn(*bulletPrefab7, GetProjectileOrigin(), MakeStrike(GetBaseDmg() * phoenixDmgMul),
                                        Bullet::UnlimitedHits, GetSize());
        phoenix.Fly((targets[0]->Owner().WorldPosition() - hero->Position()).AngleDegrees(), phoenixSpeed);
        LeaveFlameTrail(phoenix.Owner(), *flamePrefab, MakeStrike(GetBaseDmg() * flameDmgMul), flameFireDistance,
                        flameSize, GetDuration(flameTimeExit));
        Pool::Release(phoenix.Owner(), GetDuration(phoenixDestroyTime));
        Sound::Play("SFX/Phượng hoàng bay ra của energy blade", Owner());
    }

    static constexpr float BladeInterval = .05f;  // seconds between two blades
    int attacks = 0;
};
COMPONENT(EnergyBladeAbility)
}  // namespace
