#pragma once
#include "content/battle/Ability.h"
#include "save/Record.h"

// The abilities that a hero has learned in a run, with their levels and evolutions.
class AbilityModel {
public:
    static constexpr int Ultimate = 3;  // the evolution that turns an ability into its ultimate

    std::map<int, int> Ability;                 // levels by ability
    std::map<int, std::vector<int>> Evolution;  // evolutions by ability
    // Additional levels that only affect the strength; cards ignore them, and they are not saved.
    std::map<int, int> HeadStart;
    std::map<int, AbilityEntity> AbilityMerged;  // abilities that were merged into an ultimate

    // Returns the level that cards use: the ability's level plus its number of evolutions. Returns 0 if the hero does
    // not have the ability.
    int GetLevelAbility(int index) const;
    // Returns the level that determines the ability's strength: its own plus its head start, without evolutions.
    int GetEffectiveLevel(int index) const;
    int GetLevelEvolution(int index) const;
    bool HasEvolution(int index, int evolution) const;
    bool CheckAbilityIsAbilityUtilmate(int index) const { return HasEvolution(index, Ultimate); }

    void SetAbility(int index, int level) { Ability[index] = level; }
    void AcceptAbility(int index) { Ability[index]++; }
    // Increases the head start of each ability by its current level.
    void AddHeadStart();
    // Adds an evolution. Does nothing if the ability already has it.
    void AcceptEvolution(int index, int evolution);
    void UnlockUtilmateAbility(int index) { AcceptEvolution(index, Ultimate); }
    // Turns an ability into its ultimate and removes the other ability, which is merged into it.
    void MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged);
};

// The abilities of the current campaign run, which continues after the game was closed.
class AbilitySave : public BaseDataSave, public AbilityModel {
public:
    FIELDS(Ability, Evolution, AbilityMerged)

    void Fix() override;
    void Clear() override { SetData({}); }
    bool IsRunState() const override { return true; }
    // Replaces all abilities by those of a hero.
    void SetData(const AbilityModel& other) { AbilityModel::operator=(other); }
};

namespace Save {
extern AbilitySave Ability;
}
