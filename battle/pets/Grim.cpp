// The reaper, a pet that teleports to its targets.
#include "battle/attacks/Blasts.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Teleports next to a target and hits everything around it. Used by the reaper and by its shadows.
class GrimShadow : public Component {
public:
    Object* content = nullptr;
    Puppet* sa = nullptr;
    const Template* castAttack = nullptr;  // area of the attack
    FIELDS(content, sa, castAttack)

    Routine Reap(Ref<Collider> target, Strike strike) {
        if (target && target->IsActive()) {
            float side = MathExtension::RandomBool() ? 1 : -1;
            Owner().SetWorldPosition(target->Owner().WorldPosition() + Vec{side, 0});
            content->Scale.X = -side;
        }
        auto cut = sa->Play("Attack");
        co_await cut.WaitForEvent("attack");
        SpawnBlast(*castAttack, Owner().WorldPosition(), strike);
        co_await cut;
    }
    // Performs a single attack and disappears.
    Routine Haunt(Ref<Collider> target, Strike strike) {
        co_await sa->Play("Teleport_Atk");
        co_await Reap(target, strike);
        Pool::Release(Owner());
    }
};
COMPONENT(GrimShadow)

class Grim : public Pet {
public:
    const Template* shadowPrefab = nullptr;
    FIELDS(shadowPrefab)

private:
    // Searches around the hero instead of around the pet, and does not follow the hero during an attack.
    std::vector<Collider*> FindVisibleTargets() const override {
        constexpr size_t most = 5;
        return Around(entity->Range, most);
    }
    void Update() override {
        if (!isReaping || !hero) Pet::Update();
    }

    bool HasSkill() override { return true; }

    Routine Attack() override {
        isReaping = true;
        Ref<Collider> target = MathExtension::Random(FindVisibleTargets());
        co_await sa->Play("Teleport_Atk");
        if (!hero) co_return;
        if (target && target->IsActive()) co_await Get<GrimShadow>()->Reap(target, MakePetStrike());
        else Owner().SetWorldPosition(GetFreePositionAround(hero->Position(), Radius));
        isReaping = false;
        StartAttackCooldown();  // starts the cooldown after the attack instead of before
    }

    // Sends one shadow to each target. The shadows start at random positions around the pet.
    void SkillEvent(Point) override {
        auto& t = Tuning();
        auto found = Around(t.PetGrimReaperFindTargetRadius, size_t(t.PetGrimReaperShadowNumber));
        if (found.empty()) return;
        float radius = float(t.PetGrimReaperShadowNumber) * .5f,
              apart = t.PetGrimReaperFindTargetRadius / float(found.size());
        auto places = GetRandomPositionWithoutOverlapping(Owner().WorldPosition(), radius, apart, int(found.size()));
        Strike strike = MakePetStrike(entity->PerDmgSkill * t.PetGrimReaperShadowDamageMul);
        for (size_t i = 0; i < found.size(); i++) {
            auto& shadow = *Pool::Spawn<GrimShadow>(*shadowPrefab, World::GetScene());
            shadow.Owner().SetWorldPosition(places[i]);
            shadow.Run(shadow.Haunt(found[i], strike));
        }
    }

    std::vector<Collider*> Around(float radius, size_t most) const {
        auto found = FindTargets(Shape::Circle(hero->Position(), radius), hero);
        found.resize(std::min(found.size(), most));
        return found;
    }

    bool isReaping = false;
};
COMPONENT(Grim, Pet)
}  // namespace
