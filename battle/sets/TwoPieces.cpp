#include "battle/attacks/Blasts.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "framework/Events.h"

// A hero who wears two items of the same set gets one of these bonuses. Each bonus improves one ability.
namespace {
// Improves the values of an ability as soon as the hero has learnt the ability. Does this again if the hero loses the
// ability and learns it once more.
template <AbilityType Kind>
class ImprovedAbility : public AbstractSetEquipmentAbility {
    virtual void Improve(AbilityAtrData& ability) const = 0;

    void Apply() override { RunAbilityRoutine(ImproveWheneverLearnt()); }
    Routine ImproveWheneverLearnt() {
        Ref<AbstractAbility> improvedAbility;
        for (;;) {
            AbstractAbility* activeAbility = host->FindAbility(Kind);
            const bool isNewlyLearnt = activeAbility && activeAbility != improvedAbility;
            if (isNewlyLearnt) {
                Improve(activeAbility->Attributes);
                improvedAbility = activeAbility;
            }
            co_await NextStep();
        }
    }
};

class Iron2Ability : public ImprovedAbility<AbilityType::Rocket> {
    void Improve(AbilityAtrData& rockets) const override { rockets.FixCritRate = 100; }
};
COMPONENT(Iron2Ability);

class Super2Ability : public ImprovedAbility<AbilityType::Xray> {
public:
    float burnMul = 1;
    FIELDS(burnMul)

private:
    void Improve(AbilityAtrData& rays) const override { rays.BurnDmgMul = burnMul; }
};
COMPONENT(Super2Ability);

class Captain2Ability : public ImprovedAbility<AbilityType::Wisp> {
public:
    float force = 5;
    FIELDS(force)

private:
    void Improve(AbilityAtrData& fireflies) const override { fireflies.ForceValue = force; }
};
COMPONENT(Captain2Ability);

class Thor2Ability : public ImprovedAbility<AbilityType::Lighting> {
    void Improve(AbilityAtrData& bolts) const override { bolts.Number += Tuning().Thor2_IncreaseLightingTarget; }
};
COMPONENT(Thor2Ability);

class Bat2Ability : public ImprovedAbility<AbilityType::Meteorite> {
    void Improve(AbilityAtrData& stars) const override { stars.Number += Tuning().Bat2_IncreaseMeteorite; }
};
COMPONENT(Bat2Ability);

// Adds an explosion where a thrown sword disappears.
class Wukong2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireExplode = nullptr;
    float sizeFireExplodeMul = .6f, explodeDmgMul = .6f;
    FIELDS(fireExplode, sizeFireExplodeMul, explodeDmgMul)

private:
    void OnWake() override { Listen(On::SetWukong2Ability, &Wukong2Ability::OnSetWukong2Ability); }
    void OnSetWukong2Ability(const HeroActionData& disappearedSword) {
        if (disappearedSword.Source != hero) return;
        Strike strike = MakeNonCriticalStrike(*hero, hero->Dmg * (1 + explodeDmgMul));
        SpawnBlast(*fireExplode, disappearedSword.Position, strike, sizeFireExplodeMul);
    }
};
COMPONENT(Wukong2Ability);

// Adds fire where the bombs of a plane hit.
class Swat2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireFlame = nullptr;
    float timeExit = 3, dmgMul = .4f, sizeMul = 1.2f;
    FIELDS(fireFlame, timeExit, dmgMul, sizeMul)

private:
    void OnWake() override { Listen(On::AirBombEvent, &Swat2Ability::OnAirBombEvent); }
    void OnAirBombEvent(const HeroActionData& bomb) {
        if (bomb.Source != hero) return;
        SpawnFlames(*fireFlame, bomb.Position, MakeStrike(*hero, hero->Dmg * dmgMul), sizeMul, timeExit);
    }
};
COMPONENT(Swat2Ability);
}  // namespace
