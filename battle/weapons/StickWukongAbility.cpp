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
        auto& config = Tuning();
        bool isSpecial = strikeCount % config.WeaponStickWukong_Count == 0;
        bool isBig = isSpecial && evolutions[BigBlow];
        strikeCount = strikeCount % maxStrikeCount + 1;
        float angle = hero->GetWeaponAngle();
        const Template& prefab = GetStrikePrefab(evolutions, isBig);
        Overlap& strip = SpawnBlast(prefab, GetProjectileOrigin(), MakeStrike(GetBaseDmg()), GetSize());
        PlaceStrip(strip, angle);
        Sound::Play(evolutions[Ultimate] ? "SFX/Gậy ngộ ko" : "SFX/Gậy ngộ ko 2", Owner());
        if (isSpecial && evolutions[Fiery]) SpawnFire(angle, isBig, evolutions);
        if (isSpecial && evolutions[Icy]) ThrowIce(angle, evolutions);
        co_return;
    }

    // Leaves a strip of fire. Unlike other flames, it can deal critical hits.
    void SpawnFire(float angle, bool isBig, const Evolutions& evolutions) const {
        auto& config = Tuning();
        const Template& prefab = evolutions[Ultimate] ? *flameUltimatePrefab : *flamePrefab;
        Strike strike = MakeStrike(GetBaseDmg() * config.WeaponStickWukong_DmgFlame);
        Overlap& strip = SpawnBlast(prefab, GetProjectileOrigin(), strike, GetSize(isBig ? 2 : 1));
        strip.Every = 2 * config.CooldownFire;
        PlaceStrip(strip, angle);
        float duration = config.WeaponStickWukong_ExitFlame;
        Pool::Release(strip.Owner(), evolutions[Ultimate] ? duration : GetDuration(duration));
    }

    // Moves a strip so that it starts at its current position and extends in the direction `angle`.
    static void PlaceStrip(Overlap& strip, float angle) {
        Object& object = strip.Owner();
        object.Rotation = angle;
        object.SetWorldPosition(object.WorldPosition() +
                                Direction::FromDegrees(angle) * (strip.Size.X / 2 * object.Scale.X));
    }

    // Throws ice in a fan, or in all directions with the ultimate.
    void ThrowIce(float angle, const Evolutions& evolutions) const {
        auto& config = Tuning();
        int shotCount = GetIceShotCount(evolutions);
        float angleStep = (evolutions[Ultimate] ? 360.f : 90.f) / float(shotCount);
        float firstAngle =
            evolutions[Ultimate] ? MathExtension::Random(0.f, 360.f) : angle - angleStep * float(shotCount / 2);
        Strike ice{.Agent = ObjectTag::Hero, .Source = hero, .Freeze = config.WeaponStickWukong_TimeIce};
        for (int i = 0; i < shotCount; i++) {
            Bullet& shot = Bullet::Spawn(*stickBulletPrefab, GetProjectileOrigin(), ice, Bullet::UnlimitedHits);
            shot.Fly(firstAngle + angleStep * float(i), config.WeaponStickWukong_SpeedBullet);
            Pool::Release(shot.Owner(), GetDuration(config.WeaponStickWukong_ExitBullet));
        }
    }

    const Template& GetStrikePrefab(const Evolutions& evolutions, bool isBig) const {
        if (evolutions[Ultimate]) return isBig ? *stick4Prefab : *stick3Prefab;
        return isBig ? *stick2Prefab : *stickPrefab;
    }

    int GetIceShotCount(const Evolutions& evolutions) const {
        constexpr int narrowFan = 3, wideFan = 5;
        if (evolutions[Ultimate]) return numberIceUltimateShot;
        return evolutions[BigBlow] ? wideFan : narrowFan;
    }

    static constexpr int maxStrikeCount = 100;
    int strikeCount = 0;  // wraps from `maxStrikeCount` to 1
};
COMPONENT(StickWukongAbility)
}  // namespace
