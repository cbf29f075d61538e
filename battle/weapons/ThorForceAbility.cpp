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
        std::vector<Ref<Collider>> targets = FindTargetsInRadius(Tuning().WeaponThorForce_FindRadius);
        if (!targets.empty()) DropHammers(targets.front()->Owner().WorldPosition(), evolutions);
        if (evolutions[Twin]) {
            constexpr size_t minTargetCount = 3;  // with fewer targets, the second hammer falls at a random position
            bool isAimed = targets.size() >= minTargetCount;
            DropHammers(isAimed ? targets[1]->Owner().WorldPosition() : GetRandomPosition(), evolutions);
        }
        co_return;
    }

    Point GetRandomPosition() const {
        Direction direction = GetRandomDirection();
        float distance = MathExtension::Random(0.f, Tuning().WeaponThorForce_HammerCicleRadius);
        return GetProjectileOrigin() + direction * distance;
    }

    // Drops a hammer. The ultimate makes it larger and adds small hammers around it.
    void DropHammers(Point position, const Evolutions& evolutions) const {
        constexpr float normalSize = 1;
        if (!evolutions[Ultimate]) {
            DropHammer(position, normalSize, evolutions);
            return;
        }
        auto& config = Tuning();
        DropHammer(position, config.WeaponThorForce_SizeBigHammerMulUltimate, evolutions);
        for (int i = 0; i < config.WeaponThorForce_NumberHammer; i++) {
            Direction direction = GetEvenlySpacedDirection(i, config.WeaponThorForce_NumberHammer);
            Point smallHammerPosition = position + direction * config.WeaponThorForce_MiniHammerRadiusUltimate;
            DropHammer(smallHammerPosition, config.WeaponThorForce_SizeMiniHammerMulUltimate, evolutions);
        }
    }

    void DropHammer(Point position, float size, const Evolutions& evolutions) const {
        constexpr float volume = .4f;
        constexpr float earlyRelease = .05f;  // seconds; avoids an additional hit at the end
        auto& config = Tuning();
        Strike strike = MakeStrike(GetBaseDmg() * config.WeaponThorForce_DamageMul);
        strike.Stun = evolutions[Stunning] ? config.WeaponThorForce_StunDuration : 0;
        Overlap& hammer = SpawnBlast(*bulletPrefab1, position, strike, size);
        hammer.StrikeInterval = config.WeaponThorForce_DamageStep;
        float duration = GetDuration(evolutions[Longer] ? config.WeaponThorForce_LiveDuration : 1);
        Pool::ReleaseAfter(hammer.Owner(), hammer.Delay + duration - earlyRelease);
        Sound::Play("explosion", Owner(), volume);
    }
};
COMPONENT(ThorForceAbility);
}  // namespace
