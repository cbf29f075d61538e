// The thunder hammer: it falls on somebody, stays there for a while and thunders.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/fight/Ways.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class ThorForceAbility : public AbilityCycle {
public:
    const Template* bulletPrefab1 = nullptr;
    FIELDS(bulletPrefab1)

private:
    enum Branch { Longer, Twin, Stunning };

    Routine Act(Evolutions has) override {
        auto near = Near(Tuning().WeaponThorForce_FindRadius);
        if (!near.empty()) Drop(near[0]->Owner().WorldPosition(), has);
        bool isCrowd = near.size() > 2;  // else the twin falls anywhere
        if (has[Twin]) Drop(isCrowd ? near[1]->Owner().WorldPosition() : Anywhere(), has);
        co_return;
    }

    Point Anywhere() const {
        Direction way = AnyWay();
        return Muzzle() + way * MathExtension::Random(0.f, Tuning().WeaponThorForce_HammerCicleRadius);
    }

    // The ultimate's is larger, and small ones fall around it.
    void Drop(Point where, const Evolutions& has) const {
        auto& t = Tuning();
        Fall(where, has[Ultimate] ? t.WeaponThorForce_SizeBigHammerMulUltimate : 1, has);
        int around = has[Ultimate] ? t.WeaponThorForce_NumberHammer : 0;
        for (int i = 0; i < around; i++) {
            auto way = WayInRing(i, around);
            Fall(where + way * t.WeaponThorForce_MiniHammerRadiusUltimate, t.WeaponThorForce_SizeMiniHammerMulUltimate,
                 has);
        }
    }

    void Fall(Point where, float size, const Evolutions& has) const {
        auto& t = Tuning();
        Strike strike = StrikeOf(GetBaseDmg() * t.WeaponThorForce_DamageMul);
        strike.Stun = has[Stunning] ? t.WeaponThorForce_StunDuration : 0;
        Overlap& hammer = Burst(*bulletPrefab1, where, strike, size);
        hammer.Every = t.WeaponThorForce_DamageStep;
        float life = GetDuration(has[Longer] ? t.WeaponThorForce_LiveDuration : 1);
        Pool::Release(hammer.Owner(), hammer.Delay + life - .05f);  // not a last strike as it goes
        Sound::Play("explosion", Owner(), .4f);
    }
};
COMPONENT(ThorForceAbility)
}  // namespace
