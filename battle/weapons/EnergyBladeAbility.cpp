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
// Ability of the furnace blades, a main weapon. Throws a fan of blades in the direction that the hero faces. Every
// third attack has additional effects. Tuning values call this weapon `WeaponIronMan`.
class EnergyBladeAbility : public RepeatingAbility {
public:
    const Template* bulletPrefab3 = nullptr;  // normal blade
    const Template* bulletPrefab4 = nullptr;  // icy blade
    const Template* bulletPrefab5 = nullptr;  // blade of the branch `Returning` on its way to the enemies
    const Template* bulletPrefab6 = nullptr;  // blade of the branch `Returning` on its way back to the hero
    const Template* bulletPrefab7 = nullptr;  // phoenix of the ultimate
    const Template* flamePrefab = nullptr;    // trail of the phoenix
    float phoenixSpeed = 3, phoenixDmgMul = 1, phoenixDestroyTime = 5;
    float flameFireDistance = 1, flameTimeExit = .5f, flameSize = 1, flameDmgMul = .8f;
    FIELDS(bulletPrefab3, bulletPrefab4, bulletPrefab5, bulletPrefab6, bulletPrefab7, flamePrefab, phoenixSpeed,
           phoenixDmgMul, phoenixDestroyTime, flameFireDistance, flameTimeExit, flameSize, flameDmgMul)

private:
    enum Branch { Icy, FourWays, Returning };

    Routine Activate(Evolutions evolutions) override {
        constexpr int specialAttackInterval = 3;  // every third attack uses the evolutions
        attackCount++;
        const bool isSpecialAttack = attackCount % specialAttackInterval == 0;
        const float aimAngle = hero->GetWeaponAngle();
        if (isSpecialAttack) StartSpecialAttack(aimAngle, evolutions);
        else RunAbilityRoutine(ThrowFan(bulletPrefab3, aimAngle, MakeStrike(GetBaseDmg())));
        co_return;
    }

    void StartSpecialAttack(float aimAngle, const Evolutions& evolutions) {
        constexpr float rightAngle = 90;  // degrees
        const int directionCount = evolutions[FourWays] ? 4 : 1;
        for (int i = 0; i < directionCount; i++) {
            const float angle = aimAngle + rightAngle * float(i);
            const Template* blade = evolutions[Returning] ? bulletPrefab5 : bulletPrefab3;
            RunAbilityRoutine(ThrowFan(blade, angle, MakeStrike(GetBaseDmg())));
            if (evolutions[Icy]) RunAbilityRoutine(ThrowIcyFan(angle));
        }
        if (evolutions[Ultimate]) SendPhoenix();
    }

    Routine ThrowFan(const Template* prefab, float fanAngle, Strike strike) {
        constexpr float bladeInterval = .05f;  // seconds between two blades
        for (int i = 0; i < Attributes.Number; i++) {
            Bullet& blade = ThrowBlade(*prefab, fanAngle, i, strike);
            if (prefab == bulletPrefab5) blade.OnFlightEnded.Connect(*this, &EnergyBladeAbility::ReturnBlade);
            co_await Seconds(bladeInterval);
        }
    }

    Routine ThrowIcyFan(float angle) {
        constexpr float delayAfterNormalFan = .2f;  // seconds; keeps the two fans apart
        co_await Seconds(delayAfterNormalFan);
        Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponIronMan_OneMoreDamageMul);
        strike.Freeze = Tuning().WeaponIronMan_IceFreezeTime;
        co_await ThrowFan(bulletPrefab4, angle, strike);
    }

    // Throws one blade of a fan. The first blade flies straight ahead. The others alternate between left and right and
    // deal less damage.
    Bullet& ThrowBlade(const Template& prefab, float fanAngle, int bladeIndex, Strike strike) const {
        const GameConfig& config = Tuning();
        const bool isCenterBlade = bladeIndex == 0;
        if (!isCenterBlade) strike.Damage.Value *= config.WeaponIronMan_SpreadDamageMul;
        const float angle = fanAngle + float(GetPositionInFan(bladeIndex)) * config.WeaponIronMan_BulletSpreadAngle;
        Bullet& blade =
            Bullet::Spawn(prefab, GetProjectileOrigin(), strike, config.WeaponIronMan_BulletHitNumber, GetSize());
        blade.Fly(angle, config.WeaponIronMan_BulletSpeed);
        blade.LimitFlightDuration(GetDuration(config.WeaponIronMan_BulletDestroyTime));
        return blade;
    }

    // Returns 0 for the blade in the center, positive numbers on the left side, and negative numbers on the right side.
    static int GetPositionInFan(int bladeIndex) {
        const bool isOnLeft = bladeIndex % 2 == 1;
        const int distanceFromCenter = (bladeIndex + 1) / 2;  // 0, 1, 1, 2, 2 and so on
        return isOnLeft ? distanceFromCenter : -distanceFromCenter;
    }

    // Replaces a blade at the end of its flight with a blade that returns to the hero.
    void ReturnBlade(Bullet& spentBlade) {
        Strike strike = MakeNonCriticalStrike(spentBlade.Damage.Value * Tuning().WeaponIronMan_ReturnDamageMul);
        Bullet& newBlade = Bullet::Spawn(*bulletPrefab6, spentBlade.Owner().WorldPosition(), strike,
                                         Tuning().WeaponIronMan_BulletHitNumber);
        Run(FlyToHero(newBlade.Owner()));
    }

    Routine FlyToHero(Ref<Object> blade) {
        constexpr float returnDelay = .05f;  // seconds
        ScopedHold bladeHold = Pool::KeepSpawned(*blade);
        co_await Seconds(returnDelay);
        if (blade) co_await FlyTowardsObject(*blade, *host->posWisp, Tuning().WeaponIronMan_BulletSpeed);
    }

    // Returns nullptr if there is no enemy in range.
    Collider* FindPhoenixTarget() const {
        const float range = Tuning().RadiusLighting;  // lightning bolts have the same range
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(range);
        return targets.empty() ? nullptr : targets.front().Get();
    }

    void SendPhoenix() const {
        const Collider* target = FindPhoenixTarget();
        if (!target) return;
        const Strike strike = MakeStrike(GetBaseDmg() * phoenixDmgMul);
        const Vec toTarget = target->Owner().WorldPosition() - hero->Position();
        Bullet& phoenix =
            Bullet::Spawn(*bulletPrefab7, GetProjectileOrigin(), strike, Bullet::UnlimitedHits, GetSize());
        phoenix.Fly(toTarget.AngleDegrees(), phoenixSpeed);
        LeaveFlames(phoenix.Owner());
        Pool::ReleaseAfter(phoenix.Owner(), GetDuration(phoenixDestroyTime));
        Sound::Play("phoenix", Owner());
    }

    void LeaveFlames(Object& phoenix) const {
        const Strike strike = MakeStrike(GetBaseDmg() * flameDmgMul);
        LeaveFlameTrail(phoenix, *flamePrefab, strike, flameFireDistance, flameSize, GetDuration(flameTimeExit));
    }

    int attackCount = 0;
};
COMPONENT(EnergyBladeAbility);
}  // namespace
