#pragma once
#include "content/battle/Ability.h"
#include "save/Record.h"

// The abilities that were picked in a run, how far they are levelled and what they have become.
class AbilityModel : public BaseDataSave {
public:
    static constexpr int Ultimate = 3;  // the step that makes an ability its ultimate

    std::map<int, int> Ability;                  // the level of each, by its index
    std::map<int, std::vector<int>> Evolution;   // the steps that each has taken
    std::map<int, AbilityEntity> AbilityMerged;  // those that went into an ultimate
    FIELDS(Ability, Evolution, AbilityMerged)

    bool HasAbility(int index) const { return Ability.contains(index); }
    // Its level and its steps together; 0 where it was never picked.
    int GetLevelAbility(int index) const;
    int GetLevelEvolution(int index) const;
    bool HasEvolution(int index, int step) const;
    bool CheckAbilityIsAbilityUtilmate(int index) const { return HasEvolution(index, Ultimate); }

    void SetAbility(int index, int level) { Ability[index] = level; }
    void AcceptAbility(int index) { Ability[index]++; }
    // Each step is taken once.
    void AcceptEvolution(int index, int step);
    void UnlockAbility(int index) { Ability.try_emplace(index, 0); }
    void UnlockUtilmateAbility(int index) { AcceptEvolution(index, Ultimate); }
    // Makes it its ultimate, for which the other ability is given up.
    void MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged);
    void RemoveMergedSkill(const AbilityEntity& merged);

    // Adds what another run has.
    void SetData(const AbilityModel& other);
    // All levels and steps to nothing; what was picked stays known.
    void Reset();
    void Clear() override;
    bool IsRun() const override { return true; }
};

// The campaign's run, which goes on after the game was closed.
class AbilitySave : public AbilityModel {
public:
    // Only the campaign keeps it.
    void Save() override;
    void Fix() override;
};

class AbilityData : public AbilityModel {
public:
    // The levels alone.
    AbilityData Clone() const;
};

namespace Save {
extern AbilitySave Ability;
}
namespace Live {
// Each mode plays with a pair of its own; all that are not named play with the first.
extern AbilityData Ability, AbilityTemp;
extern AbilityData AbilityLiveTour, AbilityLiveTempTour;
extern AbilityData AbilityLiveTitan, AbilityLiveTempTitan;
extern AbilityData AbilityLiveDailyBoss, AbilityLiveTempDailyBoss;
}  // namespace Live
