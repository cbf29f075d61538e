#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the whirling staff, a main weapon. Strikes far in the hero's direction. Every third strike has additional
// effects.
class StickWukongAbility : public RepeatingAbility {
public:
    // A normal and a large strike, followed by both variants for the ultimate.
    const Template *stickPrefab = nullptr, *stick2Prefab = nullptr, *stick3Prefab = nullptr, *stick4Prefab = nullptr;
    const Template* stickBulletPrefab = nullptr;  // ice projectile
    const Template *flamePrefab = nullptr, *flameUltimatePrefab = nullptr;
    int numberIceUltimateShot = 6;
    FIELDS(stickPrefab, stick2Prefab, stick3Prefab, stick4Prefab, stickBulletPrefab, flamePrefab, flameUltimatePrefab,
           numberIceUltimateShot)

private:
    enum Branch { BigBlow, Fiery, Icy };

    Routine Activate(Evolutions evolutions) override {
        const int specialStrikeInterval = Tuning().WeaponStickWukong_Count;
        const bool isSpecialStrike = strikeCount % specialStrikeInterval == 0;  // starts with the first strike
        strikeCount = GetNextStrikeCount(strikeCount);
        const bool isLarge = isSpecialStrike && evolutions[BigBlow];
        const float angle = hero->GetWeaponAngle();
        StrikeWithStaff(angle, isLarge, evolutions);
        if (isSpecialStrike && evolutions[Fiery]) SpawnFire(angle, isLarge, evolutions);
        if (isSpecialStrike && evolutions[Icy]) ThrowIce(angle, evolutions);
        co_return;
    }

    void StrikeWithStaff(float angle, bool isLarge, const Evolutions& evolutions) const {
        constexpr const char *normalSound = "SFX/Gậy ngộ ko 2", *ultimateSound = "SFX/Gậy ngộ ko";
        const Template& prefab = GetStrikePrefab(evolutions, isLarge);
        Overlap& staff = SpawnBlast(prefab, GetProjectileOrigin(), MakeStrike(GetBaseDmg()), GetSize());
        ExtendInDirection(staff, angle);
        Sound::Play(evolutions[Ultimate] ? ultimateSound : normalSound, Owner());
    }

    // Leaves a strip of fire. Unlike other flames, it can deal critical hits.
    void SpawnFire(float angle, bool isLarge, const Evolutions& evolutions) const {
        constexpr float normalSize = 1, largeSize = 2;
        const Template& prefab = evolutions[Ultimate] ? *flameUltimatePrefab : *flamePrefab;
        const Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponStickWukong_DmgFlame);
        Overlap& fire = SpawnBlast(prefab, GetProjectileOrigin(), strike, GetSize(isLarge ? largeSize : normalSize));
        const float intervalOfOtherFlames = Tuning().CooldownFire;
        fire.StrikeInterval = 2 * intervalOfOtherFlames;
        ExtendInDirection(fire, angle);
        Pool::ReleaseAfter(fire.Owner(), GetFireDuration(evolutions));
    }

    // Returns the duration in seconds. The hero's duration bonus does not apply to the fire of the ultimate.
    float GetFireDuration(const Evolutions& evolutions) const {
        const float durationWithoutBonus = Tuning().WeaponStickWukong_ExitFlame;
        return evolutions[Ultimate] ? durationWithoutBonus : GetDuration(durationWithoutBonus);
    }

    // Rotates a rectangular attack and moves it so that it starts at its current position instead of being centered
    // there.
    static void ExtendInDirection(Overlap& attack, float angle) {
        Object& object = attack.Owner();
        float halfLength = attack.Size.X / 2 * object.Scale.X;
        object.Rotation = angle;
        object.SetWorldPosition(object.WorldPosition() + Direction::FromDegrees(angle) * halfLength);
    }

    // Throws ice in a fan, or in all directions with the ultimate.
    void ThrowIce(float aimAngle, const Evolutions& evolutions) const {
        constexpr float fanAngle = 90, fullCircle = 360;  // degrees
        int shotCount = GetIceShotCount(evolutions);
        if (evolutions[Ultimate]) {
            float randomAngle = MathExtension::Random(0.f, fullCircle);
            ThrowIceShots(randomAngle, fullCircle / float(shotCount), shotCount);
        } else {
            float angleStep = fanAngle / float(shotCount);
            ThrowIceShots(aimAngle - angleStep * float(shotCount / 2), angleStep, shotCount);
        }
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

    // Returns the number of strikes after one more strike. The number restarts at 1 after `maxStrikeCount`.
    static int GetNextStrikeCount(int count) { return count % maxStrikeCount + 1; }
    const Template& GetStrikePrefab(const Evolutions& evolutions, bool isLarge) const {
        if (evolutions[Ultimate]) return isLarge ? *stick4Prefab : *stick3Prefab;
        return isLarge ? *stick2Prefab : *stickPrefab;
    }

    int GetIceShotCount(const Evolutions& evolutions) const {
        constexpr int narrowFanCount = 3, wideFanCount = 5;
        if (evolutions[Ultimate]) return numberIceUltimateShot;
        return evolutions[BigBlow] ? wideFanCount : narrowFanCount;
    }

    static constexpr int maxStrikeCount = 100;
    int strikeCount = 0;
};
COMPONENT(StickWukongAbility);
}  // namespace
