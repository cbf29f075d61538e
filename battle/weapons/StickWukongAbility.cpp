// The whirling staff: long blows where the hero walks. With every third one it does all that it has learnt.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Burst.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class StickWukongAbility : public AbilityCycle {
public:
    // A blow and a big one; both of the ultimate.
    const Template *stickPrefab = nullptr, *stick2Prefab = nullptr, *stick3Prefab = nullptr, *stick4Prefab = nullptr;
    const Template* stickBulletPrefab = nullptr;  // ice
    const Template *flamePrefab = nullptr, *flameUltimatePrefab = nullptr;
    int numberIceUltimateShot = 6;
    FIELDS(stickPrefab, stick2Prefab, stick3Prefab, stick4Prefab, stickBulletPrefab, flamePrefab, flameUltimatePrefab,
           numberIceUltimateShot)

private:
    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        bool isThird = count++ % t.WeaponStickWukong_Count == 0, isBig = isThird && has[0];
        float way = hero->Heading.Degrees();
        const Template* blow = has[3] ? (isBig ? stick4Prefab : stick3Prefab) : isBig ? stick2Prefab : stickPrefab;
        Reach(Burst(*blow, Muzzle(), StrikeOf(GetBaseDmg()), GetSize(1)), way);
        Sound::Play(has[3] ? "SFX/Gậy ngộ ko" : "SFX/Gậy ngộ ko 2");
        if (isThird && has[1])
            Reach(Ignite(has[3] ? *flameUltimatePrefab : *flamePrefab, Muzzle(),
                         StrikeOf(GetBaseDmg() * t.WeaponStickWukong_DmgFlame), GetSize(isBig ? 2 : 1),
                         has[3] ? t.WeaponStickWukong_ExitFlame : GetDuration(t.WeaponStickWukong_ExitFlame)),
                  way);
        if (isThird && has[2]) ThrowIce(way, has);
        co_return;
    }

    // Lays it before him.
    static void Reach(Overlap& strip, float way) {
        Object& o = strip.Owner();
        o.Rotation = way;
        o.SetWorldPosition(o.WorldPosition() + Direction::FromDegrees(way) * (strip.Size.X / 2 * o.Scale.X));
    }

    // A fan, or all around him.
    void ThrowIce(float way, const Evolutions& has) const {
        auto& t = Tuning();
        int number = has[3] ? numberIceUltimateShot : has[0] ? 5 : 3;
        float step = (has[3] ? 360.f : 90.f) / float(number);
        float first = has[3] ? MathExtension::Random(0.f, 360.f) : way - step * float(number / 2);
        Strike ice{.Agent = ObjectTag::Hero, .Source = hero, .Freeze = t.WeaponStickWukong_TimeIce};
        for (int i = 0; i < number; i++) {
            Bullet& shot = Bullet::Load(*stickBulletPrefab, Muzzle(), ice, Bullet::Everybody);
            shot.Fly(first + step * float(i), t.WeaponStickWukong_SpeedBullet);
            Pool::GiveBack(shot.Owner(), GetDuration(t.WeaponStickWukong_ExitBullet));
        }
    }

    int count = 0;
};
COMPONENT(StickWukongAbility)
}  // namespace
