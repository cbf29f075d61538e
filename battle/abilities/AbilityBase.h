#pragma once
#include <map>

#include "battle/fighters/Hero.h"
#include "framework/Events.h"

// Sees to it that one hero can do what he has picked: whenever anybody has chosen, he learns each new level once.
class AbilityBase : public Component {
public:
    // From now on it is about this hero, who begins with nothing.
    void Set(Hero& hero);
    // His own ability, with the levels that his stars add, and that of a main weapon (none for -1). Nobody has to pick
    // them; what he has already, or the mode of battle does not know, is left out.
    void ApplySkill(int weapon);
    // One level, branch or ultimate by chance, of these abilities or of his own: how a bot picks.
    void PickAtRandom(std::vector<int> abilities);
    // He learns all that he has not been taught yet: at once and silently, or one by one with their pictures.
    void Teach(bool silently);
    // From now on that ability acts so many levels higher than its cards show.
    void PutAhead(int index, int levels) { ahead[index] = levels; }
    // All that he has brought along counts twice.
    void GiveHeadStart();

protected:
    void OnWake() override;
    virtual void OnAcceptAbility(ShowAbilityType) { Teach(true); }

    Ref<Hero> hero;

private:
    void OnMerge(const AbilityEntity& merged);
    void AddOwn(int index, int level);
    // Takes a branch that is due, any of those that are left. False: none is due.
    bool CanEvolutionAbility(const AbilityEntity& ability);

    std::map<int, int> taught, ahead;  // levels, by ability
};
