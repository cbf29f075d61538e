// The whirling staff: long strikes in the hero's direction. Each third strike has additional effects.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class StickWukongAbility : public AbilityCycle {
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
        auto& t = Tuning();
        bool isThird = count % t.WeaponStickWukong_Count == 0;
        bool isBig = isThird && evolutions[BigBlow];
        count = count % 100 + 1;
        float way = hero->GetWeaponAngle();
        Reach(SpawnBlast(BlowOf(evolutions, isBig), GetShotOrigin(), MakeStrike(GetBaseDmg()), GetSize(1)), way);
        Sound::Play(evolutions[Ultimate] ? "SFX/Gậy ngộ ko" : "SFX/Gậy ngộ ko 2", Owner());
        if (isThird && evolutions[Fiery]) LayFire(way, isBig, evolutions);
        if (isThird && evolutions[Icy]) ThrowIce(way, evolutions);
        co_return;
    }

    // Leaves a strip of fire. Unlike other flames, it can deal critical hits.
    void LayFire(float way, bool isBig, const Evolutions& has) const {
        auto& t = Tuning();
        Overlap& strip = SpawnBlast(has[Ultimate] ? *flameUltimatePrefab : *flamePrefab, GetShotOrigin(),
                                    MakeStrike(GetBaseDmg() * t.WeaponStickWukong_DmgFlame), GetSize(isBig ? 2 : 1));
        strip.Every = 2 * t.CooldownFire;
        Reach(strip, way);
        Pool::Release(strip.Owner(),
                      has[Ultimate] ? t.WeaponStickWukong_ExitFlame : GetDuration(t.WeaponStickWukong_ExitFlame));
    }

    // Places a strip so that it starts at its current position and extends in a direction.
    static void Reach(Overlap& strip, float way) {
        Object& o = strip.Owner();
        o.Rotation = way;
        o.SetWorldPosition(o.WorldPosition() + Direction::FromDegrees(way) * (strip.Size.X / 2 * o.Scale.X));
    }

    // Throws ice in a fan, or in all directions with the ultimate.
    void ThrowIce(float way, const Evolutions& has) const {
        auto& t = Tuning();
        int number = IceShotsOf(has);
        float step = (has[Ultimate] ? 360.f : 90.f) / float(number);
        float first = has[Ultimate] ? MathExtension::Random(0.f, 360.f) : way - step * float(number / 2);
        Strike ice{.Agent = ObjectTag::Hero, .Source = hero, .Freeze = t.WeaponStickWukong_TimeIce};
        for (int i = 0; i < number; i++) {
            Bullet& shot = Bullet::Spawn(*stickBulletPrefab, GetShotOrigin(), ice, Bullet::UnlimitedHits);
            shot.Fly(first + step * float(i), t.WeaponStickWukong_SpeedBullet);
            Pool::Release(shot.Owner(), GetDuration(t.WeaponStickWukong_ExitBullet));
        }
    }

    const Template& BlowOf(const Evolutions& has, bool isBig) const {
        if (has[Ultimate]) return isBig ? *stick4Prefab : *stick3Prefab;
        return isBig ? *stick2Prefab : *stickPrefab;
    }

    int IceShotsOf(const Evolutions& has) const {
        constexpr int narrowFan = 3, wideFan = 5;
        if (has[Ultimate]) return numberIceUltimateShot;
        return has[BigBlow] ? wideFan : narrowFan;
    }

    int count = 0;  // strikes; returns to 1 after 100
};
COMPONENT(StickWukongAbility)
}  // namespace
