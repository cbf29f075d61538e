#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the thunder hammer, a main weapon. Drops a hammer on an enemy. For a while, the hammer damages everything
// nearby.
class ThorForceAbility : public RepeatingAbility {
public:
    const Template* bulletPrefab1 = nullptr;
    FIELDS(bulletPrefab1)

private:
    enum Branch { Longer, Twin, Stunning };

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRadius(Tuning().WeaponThorForce_FindRadius);
        if (!targets.empty()) DropHammers(targets.front()->Owner().WorldPosition(), evolutions);
        if (evolutions[Twin]) DropHammers(ChooseTwinPosition(targets), evolutions);
        co_return;
    }

    // Returns the position for the second hammer. The first hammer has already struck the first target. If at least
    // three enemies are in range, returns the position of the second target, otherwise a random position.
    Point ChooseTwinPosition(const std::vector<Ref<Collider>>& targets) const {
        constexpr size_t minCrowdSize = 3;
        const bool isCrowd = targets.size() >= minCrowdSize;
        return isCrowd ? targets[1]->Owner().WorldPosition() : GetRandomPosition();
    }

    Point GetRandomPosition() const {
        Direction direction = GetRandomDirection();
        float distance = MathExtension::Random(0.f, Tuning().WeaponThorForce_HammerCicleRadius);
        return GetProjectileOrigin() + direction * distance;
    }

    // Drops a hammer. With the ultimate, the hammer is larger, and small hammers fall around the large hammer.
    void DropHammers(Point position, const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) {
            DropHammer(position, /*size=*/1, evolutions);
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
        Overlap& hammer = SpawnRepeatingBlast(*bulletPrefab1, position, CreateHammerStrike(evolutions), size,
                                              Tuning().WeaponThorForce_DamageStep);
        Pool::ReleaseAfter(hammer.Owner(), GetLifetime(hammer, evolutions));
        Sound::Play("explosion", Owner(), volume);
    }

    // Returns the time in seconds after which the hammer disappears.
    float GetLifetime(const Overlap& hammer, const Evolutions& evolutions) const {
        constexpr float normalDuration = 1;          // seconds
        constexpr float marginBeforeNextHit = .05f;  // seconds; avoids an additional hit at the end
        const float duration = GetDuration(evolutions[Longer] ? Tuning().WeaponThorForce_LiveDuration : normalDuration);
        return hammer.Delay + duration - marginBeforeNextHit;
    }

    Strike CreateHammerStrike(const Evolutions& evolutions) const {
        Strike strike = MakeStrike(GetBaseDmg() * Tuning().WeaponThorForce_DamageMul);
        strike.Stun = evolutions[Stunning] ? Tuning().WeaponThorForce_StunDuration : 0;
        return strike;
    }
};
COMPONENT(ThorForceAbility);
}  // namespace
