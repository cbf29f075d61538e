#pragma once
#include <deque>

#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

// Sees to it that a hero can do what he has picked. Nobody tells it: in each step it compares his picks with what he
// can.
class ApplyAbility : public Component {
public:
    Object* posWisp = nullptr;        // where he shoots from
    Object* posEffAbility = nullptr;  // the picture of what he learns rises from here
    Object* posEffText = nullptr;     // and what some of them say beside it
    const Template* effAbility = nullptr;
    FIELDS(posWisp, posEffAbility, posEffText, effAbility)

    // What some abilities add to all others.
    float SizeBonus = 0;          // the largest one counts
    float CooldownReduction = 0;  // as a fraction; the largest one counts
    float DurationFactor = 1;

    // He picks his own ability, with the levels that his stars add, and that of a main weapon (none for -1). What he
    // has already, or the mode of battle does not know, is left out.
    void ApplySkill(int weapon);

    // For whoever cannot wait for the next step. A fallen hero learns once he stands. Returns what he has learnt.
    std::vector<const AbilityEntity*> LearnNewPicks();
    // What he can do of that kind; nothing if he has not learnt it.
    AbstractAbility* Find(AbilityType type) const;
    // One level more.
    void AddLevel(const AbilityEntity& ability);

protected:
    void OnWake() override { hero = Get<Hero>(); }
    void Update() override;

private:
    void AddPick(int abilityIndex, int level);
    void RemoveAbility(const AbilityEntity& ability);
    Routine Show();

    Hero* hero = nullptr;
    std::map<AbilityType, AbstractAbility*> abilities;
    std::deque<const AbilityEntity*> abilitiesToShow;  // that he has not been seen to learn yet
    RoutineHandle showing;
    Hold shownEffect;  // of what he has learnt last; it goes when the next one comes
};
