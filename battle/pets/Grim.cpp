#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "battle/pets/TeleportingAttack.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// The reaper, a pet that teleports to its targets. Its special attack sends shadows, which also teleport. It looks for
// targets around the hero instead of around itself, because it can be far away from the hero after an attack.
class Grim : public Pet {
public:
    const Template* shadowPrefab = nullptr;
    FIELDS(shadowPrefab)

private:
    std::vector<Collider*> FindTargetsInRange() const override {
        constexpr size_t maxCount = 5;
        return FindTargetsAroundHero(entity->Range, maxCount);
    }

    std::vector<Collider*> FindTargetsAroundHero(float radius, size_t maxCount) const {
        std::vector<Collider*> targets = FindHostileFighters(Shape::MakeCircle(hero->Position(), radius), hero);
        if (targets.size() > maxCount) targets.resize(maxCount);
        return targets;
    }

    // Does not follow the hero during an attack. Pet::Update() also removes the pet of a hero that no longer exists.
    void Update() override {
        if (!isAttacking || !hero) Pet::Update();
    }

    // Attacks a random target. If the target dies while the reaper disappears, the reaper returns to the hero instead.
    // Pets only start an attack if there is a target in range.
    Routine Attack() override {
        ScopedHold attackHold = isAttacking.SetTemporarily();
        const Ref<Collider> target = MathExtension::Random(FindTargetsInRange());
        co_await GetFigure().Play("Teleport_Atk");
        if (!hero) co_return;  // the pet disappears together with its hero
        const bool isTargetAlive = target && target->IsActive();
        if (isTargetAlive) co_await GetComponent<TeleportingAttack>()->TeleportAndAttack(target, MakePetStrike());
        else Owner().SetWorldPosition(GetFreePositionAround(hero->Position(), Radius));
        attackHold.Release();
        StartAttackCooldown();  // restarts the cooldown that has begun before the attack, because the attack takes long
    }

    bool HasSkill() override { return true; }

    // Sends one shadow to each target. The shadows start at random positions around the pet.
    void UseSkill(Point) override {
        const size_t maxShadowCount = size_t(Tuning().PetGrimReaperShadowNumber);
        const std::vector<Collider*> targets =
            FindTargetsAroundHero(Tuning().PetGrimReaperFindTargetRadius, maxShadowCount);
        if (targets.empty()) return;
        const std::vector<Point> startPositions = ChooseShadowPositions(int(targets.size()));
        for (size_t i = 0; i < targets.size(); i++) SendShadow(startPositions[i], targets[i]);
    }

    // Returns positions on a circle around the pet. A reaper that can send more shadows has a larger circle.
    std::vector<Point> ChooseShadowPositions(int shadowCount) const {
        constexpr float radiusPerShadow = .5f;
        constexpr float totalSpacing = 6;  // divided among the shadows
        const float radius = float(Tuning().PetGrimReaperShadowNumber) * radiusPerShadow;
        const float minSpacing = totalSpacing / float(shadowCount);
        return GetRandomPositionWithoutOverlapping(Owner().WorldPosition(), radius, minSpacing, shadowCount);
    }

    void SendShadow(Point startPosition, Collider* target) const {
        const Strike strike = MakePetStrike(entity->PerDmgSkill * Tuning().PetGrimReaperShadowDamageMul);
        auto& shadow = *Pool::Spawn<TeleportingAttack>(*shadowPrefab, World::GetScene());
        shadow.Owner().SetWorldPosition(startPosition);
        shadow.Run(shadow.AttackOnceAndRelease(target, strike));
    }

    HeldFlag isAttacking;
};
COMPONENT(Grim, Pet);
}  // namespace
