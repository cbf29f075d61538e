#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the thunder hammer, a main weapon. Drops a hammer on an enemy, which damages everything around it for a
// while.
class ThorForceAbility : public RepeatingAbility {
public:
    const Template* bulletPrefab1 = nullptr;
    FIELDS(bulletPrefab1)

private:
    enum Branch { Longer, Twin, Stunning };

    Routine Activate(Evolutions evolutions) override {
        auto targets = FindTargetsInRadius(Tuning().WeaponThorForce_FindRadius);
        if (!targets.empty()) DropHammers(targets[0]->Owner().WorldPosition(), evolutions);
        bool hasManyTargets = targets.size() > 2;  // with fewer targets, the second hammer falls at a random position
        if (evolutions[Twin])
            DropHammers(hasManyTargets ? targets[1]->Owner().WorldPosition() : GetRandomPosition(), evolutions);
        co_return;
    }

    Point GetRandomPosition() const {
        Direction direction = GetRandomDirection();
        return GetProjectileOrigin() +
               direction * MathExtension::Random(0.f, Tuning().WeaponThorForce_HammerCicleRadius);
    }

    // Drops a hammer. The ultimate makes it larger and adds small hammers around it.
    void DropHammers(Point position, const Evolutions& evolutions) const {
        auto& config = Tuning();
        DropHammer(position, evolutions[Ultimate] ? config.WeaponThorForce_SizeBigHammerMulUltimate : 1, evolutions);
        int smallHammerCount = evolutions[Ultimate] ? config.WeaponThorForce_NumberHammer : 0;
        for (int i = 0; i < smallHammerCount; i++) {
            auto direction = GetEvenlySpacedDirection(i, smallHammerCount);
            DropHammer(position + direction * config.WeaponThorForce_MiniHammerRadiusUltimate,
                       config.WeaponThorForce_SizeMiniHammerMulUltimate, evolutions);
        }
    }

    void DropHammer(Point position, float size, const Evolutions& evolutions) const {
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg() * config.WeaponThorForce_DamageMul);
        strike.Stun = evolutions[Stunning] ? config.WeaponThorForce_StunDuration : 0;
        Overlap& hammer = SpawnBlast(*bulletPrefab1, position, strike, size);
        hammer.Every = config.WeaponThorForce_DamageStep;
        float lifetime = GetDuration(evolutions[Longer] ? config.WeaponThorForce_LiveDuration : 1);
        // Releases the hammer slightly early, which avoids an additional hit at the end.
        Pool::Release(hammer.Owner(), hammer.Delay + lifetime - .05f);
        Sound::Play("explosion", Owner(), .4f);
    }
};
COMPONENT(ThorForceAbility)
}  // namespace
