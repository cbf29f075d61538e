#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the whirling staff, a main weapon. Strikes with a long staff in the direction that the hero faces. Every
// third strike has additional effects.
class StickWukongAbility : public RepeatingAbility {
public:
    // Templates of the strikes: normal, large, normal with the ultimate, and large with the ultimate.
    const Template *stickPrefab = nullptr, *stick2Prefab = nullptr, *stick3Prefab = nullptr, *stick4Prefab = nullptr;
    const Template* stickBulletPrefab = nullptr;  // ice projectile
    const Template *flamePrefab = nullptr, *flameUltimatePrefab = nullptr;
    int numberIceUltimateShot = 6;
    FIELDS(stickPrefab, stick2Prefab, stick3Prefab, stick4Prefab, stickBulletPrefab, flamePrefab, flameUltimatePrefab,
           numberIceUltimateShot)

private:
    enum Branch { BigBlow, Fiery, Icy };

    Routine Activate(Evolutions evolutions) override {
        const bool isSpecialStrike = strikeCount % Tuning().WeaponStickWukong_Count == 0;  // true for the first strike
        strikeCount++;
        const bool isLarge = isSpecialStrike && evolutions[BigBlow];
        const float angle = hero->GetWeaponAngle();
        StrikeWithStaff(angle, isLarge, evolutions);
        if (isSpecialStrike && evolutions[Fiery]) SpawnFire(angle, isLarge, evolutions);
        if (isSpecialStrike && evolutions[Icy]) ThrowIce(angle, evolutions);
        co_return;
    }

    void StrikeWithStaff(float angle, bool isLarge, const Evolutions& evolutions) const {
        const Template& prefab = GetStrikePrefab(evolutions, isLarge);
        Overlap& staff = SpawnBlast(prefab, GetProjectileOrigin(), MakeStrike(GetBaseDmg()), GetSize());
        ExtendInDirection(staff, angle);
        Sound::Play("staff", Owner());
    }

    // Leaves a strip of fire. Unlike other flames, this fire can deal critical hits.
    void SpawnFire(float angle, bool isLarge, const Evolutions& evolutions) const {
        const float interval = 2 * Tuning().CooldownFire;  // strikes half as often as the fire of other attacks
        const Template& prefab = evolutions[Ultimate] ? *flameUltimatePrefab : *flamePrefab;
        const Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponStickWukong_DmgFlame);
        Overlap& fire = SpawnRepeatingBlast(prefab, GetProjectileOrigin(), strike, GetSize(isLarge ? 2 : 1), interval);
        ExtendInDirection(fire, angle);
        Pool::ReleaseAfter(fire.Owner(), GetFireDuration(evolutions));
    }

    // Returns the duration in seconds. The hero's duration bonus does not apply to the fire of the ultimate.
    float GetFireDuration(const Evolutions& evolutions) const {
        const float durationWithoutBonus = Tuning().WeaponStickWukong_ExitFlame;
        return evolutions[Ultimate] ? durationWithoutBonus : GetDuration(durationWithoutBonus);
    }

    // Rotates a rectangular attack. Also moves the rectangle forwards by half its length, so that the attack starts at
    // the hero instead of being centered on the hero.
    static void ExtendInDirection(Overlap& attack, float angle) {
        Object& object = attack.Owner();
        float halfLength = attack.Size.X / 2 * object.Scale.X;
        object.Rotation = angle;
        object.SetWorldPosition(object.WorldPosition() + Direction::FromDegrees(angle) * halfLength);
    }

    void ThrowIce(float aimAngle, const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) ThrowIceInAllDirections(numberIceUltimateShot);
        else ThrowIceFan(aimAngle, evolutions);
    }

    void ThrowIceInAllDirections(int shotCount) const {
        constexpr float fullCircle = 360;  // degrees
        const float randomAngle = MathExtension::Random(0.f, fullCircle);
        ThrowIceShots(randomAngle, fullCircle / float(shotCount), shotCount);
    }

    void ThrowIceFan(float aimAngle, const Evolutions& evolutions) const {
        constexpr float fanAngle = 90;  // degrees
        const int shotsOnEachSide = evolutions[BigBlow] ? 2 : 1;
        const int shotCount = 1 + 2 * shotsOnEachSide;  // the middle shot flies straight ahead
        const float angleStep = fanAngle / float(shotCount);
        ThrowIceShots(aimAngle - angleStep * float(shotsOnEachSide), angleStep, shotCount);
    }

    void ThrowIceShots(float firstAngle, float angleStep, int shotCount) const {
        auto& config = Tuning();
        Strike strike{.Agent = ObjectTag::Hero, .Source = hero, .Freeze = config.WeaponStickWukong_TimeIce};
        for (int i = 0; i < shotCount; i++) {
            Bullet& shot = Bullet::Spawn(*stickBulletPrefab, GetProjectileOrigin(), strike, Bullet::UnlimitedHits);
            shot.Fly(firstAngle + angleStep * float(i), config.WeaponStickWukong_SpeedBullet);
            Pool::ReleaseAfter(shot.Owner(), GetDuration(config.WeaponStickWukong_ExitBullet));
        }
    }

    const Template& GetStrikePrefab(const Evolutions& evolutions, bool isLarge) const {
        if (evolutions[Ultimate]) return isLarge ? *stick4Prefab : *stick3Prefab;
        return isLarge ? *stick2Prefab : *stickPrefab;
    }

    int strikeCount = 0;
};
COMPONENT(StickWukongAbility);
}  // namespace
