// The thunder hammer: falls on an enemy and damages everything around it for a while.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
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

    Routine Activate(Evolutions evolutions) override {
        auto near = FindTargetsInRadius(Tuning().WeaponThorForce_FindRadius);
        if (!near.empty()) Drop(near[0]->Owner().WorldPosition(), evolutions);
        bool isCrowd = near.size() > 2;  // otherwise the second hammer falls at a random position
        if (evolutions[Twin]) Drop(isCrowd ? near[1]->Owner().WorldPosition() : Anywhere(), evolutions);
        co_return;
    }

    Point Anywhere() const {
        Direction way = GetRandomDirection();
        return GetShotOrigin() + way * MathExtension::Random(0.f, Tuning().WeaponThorForce_HammerCicleRadius);
    }

    // Drops a hammer. The ultimate makes it larger and adds small hammers around it.
    void Drop(Point where, const Evolutions& has) const {
        auto& t = Tuning();
        Fall(where, has[Ultimate] ? t.WeaponThorForce_SizeBigHammerMulUltimate : 1, has);
        int around = has[Ultimate] ? t.WeaponThorForce_NumberHammer : 0;
        for (int i = 0; i < around; i++) {
            auto way = GetRingDirection(i, around);
            Fall(where + way * t.WeaponThorForce_MiniHammerRadiusUltimate, t.WeaponThorForce_SizeMiniHammerMulUltimate,
                 has);
        }
    }

    void Fall(Point where, float size, const Evolutions& has) const {
        auto& t = Tuning();
        Strike strike = MakeStrike(GetBaseDmg() * t.WeaponThorForce_DamageMul);
        strike.Stun = has[Stunning] ? t.WeaponThorForce_StunDuration : 0;
        Overlap& hammer = SpawnBlast(*bulletPrefab1, where, strike, size);
        hammer.Every = t.WeaponThorForce_DamageStep;
        float life = GetDuration(has[Longer] ? t.WeaponThorForce_LiveDuration : 1);
        Pool::Release(hammer.Owner(),
                      hammer.Delay + life - .05f);  // slightly shorter, which avoids an additional hit at the end
        Sound::Play("explosion", Owner(), .4f);
    }
};
COMPONENT(ThorForceAbility)
}  // namespace
