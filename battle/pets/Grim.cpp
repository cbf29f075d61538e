#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// The reaper, a pet that teleports to its targets. Its special attack sends shadows, which also teleport.
namespace {
// The teleporting attack of the reaper and of its shadows. The reaper has this component, too.
class GrimShadow : public Component {
public:
    Object* content = nullptr;
    Puppet* sa = nullptr;
    const Template* castAttack = nullptr;  // area of the attack
    FIELDS(content, sa, castAttack)

    // If the target has died, attacks without teleporting.
    Routine TeleportAndAttack(Ref<Collider> target, Strike strike) {
        if (target && target->IsActive()) TeleportBeside(*target);
        AnimationPlayback attack = sa->Play("Attack");
        co_await attack.WaitForEvent("attack");
        SpawnBlast(*castAttack, Owner().WorldPosition(), strike);
        co_await attack;
    }
    // Performs a single attack and disappears.
    Routine AttackOnceAndRelease(Ref<Collider> target, Strike strike) {
        co_await sa->Play("Teleport_Atk");
        co_await TeleportAndAttack(target, strike);
        Pool::Release(Owner());
    }

private:
    // Teleports to the left or right side of the target and turns towards the target.
    void TeleportBeside(const Collider& target) {
        const bool isOnRightSide = MathExtension::RandomBool();
        const float offsetX = isOnRightSide ? 1 : -1;
        Owner().SetWorldPosition(target.Owner().WorldPosition() + Vec{offsetX, 0});
        content->Scale.X = -offsetX;
    }
};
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
    // Does not follow the hero during an attack.
    void Update() override {
        if (!isAttacking || !hero) Pet::Update();
    }

    bool HasSkill() override { return true; }

    Routine Attack() override {
        isAttacking = true;
        const Ref<Collider> target = MathExtension::Random(FindTargetsInRange());
        co_await sa->Play("Teleport_Atk");
        if (hero) co_await AttackTargetOrReturnToHero(target);
        isAttacking = false;
        StartAttackCooldown();  // Pet has started the cooldown before the attack, but the reaper's attack takes long
    }

    Routine AttackTargetOrReturnToHero(Ref<Collider> target) {
        const bool canReachTarget = target && target->IsActive();
        if (canReachTarget) co_await GetComponent<GrimShadow>()->TeleportAndAttack(target, MakePetStrike());
        else Owner().SetWorldPosition(GetFreePositionAround(hero->Position(), Radius));
    }

    // Sends one shadow to each target. The shadows start at random positions around the pet.
    void UseSkill(Point) override {
        const size_t maxShadowCount = size_t(Tuning().PetGrimReaperShadowNumber);
        const std::vector<Collider*> targets =
            FindTargetsAroundHero(Tuning().PetGrimReaperFindTargetRadius, maxShadowCount);
        if (targets.empty()) return;
        const std::vector<Point> startPositions = ChooseShadowPositions(int(targets.size()));
        for (size_t i = 0; i < targets.size(); i++) SendShadow(startPositions[i], targets[i]);
    }

    // Returns `shadowCount` positions on a circle around the pet. A reaper with more shadows needs a larger circle. The
    // tuning value is the radius of the search for targets, and happens to be a good total for the spacing, too.
    std::vector<Point> ChooseShadowPositions(int shadowCount) const {
        constexpr float radiusPerShadow = .5f;
        const float radius = float(Tuning().PetGrimReaperShadowNumber) * radiusPerShadow;
        const float minSpacing = Tuning().PetGrimReaperFindTargetRadius / float(shadowCount);
        return GetRandomPositionWithoutOverlapping(Owner().WorldPosition(), radius, minSpacing, shadowCount);
    }

    void SendShadow(Point startPosition, Collider* target) const {
        Strike strike = MakePetStrike(entity->PerDmgSkill * Tuning().PetGrimReaperShadowDamageMul);
        auto& shadow = *Pool::Spawn<GrimShadow>(*shadowPrefab, World::GetScene());
        shadow.Owner().SetWorldPosition(startPosition);
        shadow.Run(shadow.AttackOnceAndRelease(target, strike));
    }

    std::vector<Collider*> FindTargetsAroundHero(float radius, size_t maxCount) const {
        std::vector<Collider*> targets = FindHostileFighters(Shape::MakeCircle(hero->Position(), radius), hero);
        if (targets.size() > maxCount) targets.resize(maxCount);
        return targets;
    }

    bool isAttacking = false;
};
COMPONENT(Grim, Pet);
}  // namespace
