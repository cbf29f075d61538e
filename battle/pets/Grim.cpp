#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// The reaper, a pet that teleports to its targets. Its special attack sends shadows, which also teleport.
namespace {
// An attack that starts with a teleport. Both the reaper and each of its shadows have this component.
class TeleportingAttack : public Component {
public:
    Object* content = nullptr;
    Puppet* sa = nullptr;
    const Template* castAttack = nullptr;
    FIELDS(content, sa, castAttack)

    // If the target has died, attacks without teleporting.
    Routine TeleportAndAttack(Ref<Collider> target, Strike strike) {
        if (target && target->IsActive()) TeleportBeside(*target);
        AnimationPlayback attack = GetFigure().Play("Attack");
        co_await attack.WaitForEvent("attack");
        SpawnBlast(*castAttack, Owner().WorldPosition(), strike);
        co_await attack;
    }
    // Performs a single attack and disappears.
    Routine AttackOnceAndRelease(Ref<Collider> target, Strike strike) {
        co_await GetFigure().Play("Teleport_Atk");
        co_await TeleportAndAttack(target, strike);
        Pool::Release(Owner());
    }

private:
    Puppet& GetFigure() const { return *sa; }

    // Teleports to the left or right side of the target and turns towards the target.
    void TeleportBeside(const Collider& target) {
        const bool isOnRightSide = MathExtension::RandomBool();
        const float offsetX = isOnRightSide ? 1 : -1;
        Owner().SetWorldPosition(target.Owner().WorldPosition() + Vec{offsetX, 0});
        content->Scale.X = -offsetX;
    }
};
using GrimShadow = TeleportingAttack;  // the name in template files
COMPONENT(GrimShadow);

class Grim : public Pet {
public:
    const Template* shadowPrefab = nullptr;
    FIELDS(shadowPrefab)

private:
    // Searches for targets around the hero instead of around the pet.
    std::vector<Collider*> FindTargetsInRange() const override {
        constexpr size_t maxCount = 5;
        return FindTargetsAroundHero(entity->Range, maxCount);
    }

    std::vector<Collider*> FindTargetsAroundHero(float radius, size_t maxCount) const {
        std::vector<Collider*> targets = FindHostileFighters(Shape::MakeCircle(hero->Position(), radius), hero);
        if (targets.size() > maxCount) targets.resize(maxCount);
        return targets;
    }

    // Does not follow the hero during an attack.
    void Update() override {
        if (!isAttacking || !hero) Pet::Update();
    }

    // Attacks a random target. If the target has died in the meantime, returns to the hero.
    Routine Attack() override {
        ScopedHold attackHold = isAttacking.SetTemporarily();
        const Ref<Collider> target = MathExtension::Random(FindTargetsInRange());
        co_await GetFigure().Play("Teleport_Atk");
        const bool canReachTarget = target && target->IsActive();
        if (hero && canReachTarget)
            co_await GetComponent<TeleportingAttack>()->TeleportAndAttack(target, MakePetStrike());
        else if (hero) Owner().SetWorldPosition(GetFreePositionAround(hero->Position(), Radius));
        attackHold.Release();
        StartAttackCooldown();  // Pet has started the cooldown before the attack, but the reaper's attack takes long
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
