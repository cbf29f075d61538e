#pragma once
#include "content/battle/Ability.h"
#include "save/Record.h"

// The abilities that a hero has learned in a run, with their levels and evolutions.
class AbilityModel {
public:
    static constexpr int Ultimate = 3;  // the evolution that turns an ability into its ultimate

    std::map<int, int> Ability;                 // levels by ability
    std::map<int, std::vector<int>> Evolution;  // evolutions by ability
    // Bonus levels by ability. They make the ability stronger, but do not count for the choice of cards. They are not
    // saved.
    std::map<int, int> HeadStart;
    std::map<int, AbilityEntity> AbilityMerged;  // abilities that were merged into an ultimate

    // Returns the level of an ability plus its number of evolutions. Returns 0 if the hero does not have the ability.
    int GetLevelAbility(int index) const;
    // Returns the level that determines the strength of an ability: its own level plus the bonus levels in `HeadStart`.
    int GetEffectiveLevel(int index) const;
    int GetLevelEvolution(int index) const;
    bool HasEvolution(int index, int evolution) const;
    bool CheckAbilityIsAbilityUtilmate(int index) const { return HasEvolution(index, Ultimate); }

    void SetAbility(int index, int level) { Ability[index] = level; }
    void AcceptAbility(int index) { Ability[index]++; }
    // Adds the current level of each ability to its bonus levels in `HeadStart`.
    void AddHeadStart();
    // Adds an evolution. Does nothing if the ability already has it.
    void AcceptEvolution(int index, int evolution);
    void UnlockUtilmateAbility(int index) { AcceptEvolution(index, Ultimate); }
    // Turns an ability into its ultimate. Removes the ability `merged`, which becomes a part of it.
    void MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged);
};

// The abilities of the current campaign run, which the player can continue after a restart.
class AbilitySave : public BaseDataSave, public AbilityModel {
public:
    FIELDS(Ability, Evolution, AbilityMerged)

    void Fix() override;
    void Clear() override { SetData({}); }
    bool IsRunState() const override { return true; }
    // Copies all abilities from `other`.
    void SetData(const AbilityModel& other) { AbilityModel::operator=(other); }
};

namespace Save {
extern AbilitySave Ability;
}
