#pragma once
#include "content/battle/Ability.h"
#include "save/Record.h"

// What a hero has learnt in a run: how far each ability is levelled, and what it has become.
class AbilityModel {
public:
    static constexpr int Ultimate = 3;  // the step that makes an ability its ultimate

    std::map<int, int> Ability;                  // the level of each, by its index
    std::map<int, std::vector<int>> Evolution;   // the steps that each has taken
    std::map<int, int> HeadStart;                // so much higher each acts; no card counts it, and no run keeps it
    std::map<int, AbilityEntity> AbilityMerged;  // those that went into an ultimate

    // What cards count: its level and its steps together; 0 where it was never picked.
    int GetLevelAbility(int index) const;
    // The level at which it acts: its own and its head start, without its steps.
    int GetEffectiveLevel(int index) const;
    int GetLevelEvolution(int index) const;
    bool HasEvolution(int index, int step) const;
    bool CheckAbilityIsAbilityUtilmate(int index) const { return HasEvolution(index, Ultimate); }

    void SetAbility(int index, int level) { Ability[index] = level; }
    void AcceptAbility(int index) { Ability[index]++; }
    // All that he has learnt so far acts higher by as much again.
    void AddHeadStart();
    // Each step is taken once.
    void AcceptEvolution(int index, int step);
    void UnlockUtilmateAbility(int index) { AcceptEvolution(index, Ultimate); }
    // Makes it its ultimate, for which the other ability is given up.
    void MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged);
};

// The campaign's run, which goes on after the game was closed.
class AbilitySave : public BaseDataSave, public AbilityModel {
public:
    FIELDS(Ability, Evolution, AbilityMerged)

    void Fix() override;
    void Clear() override { SetData({}); }
    bool IsRunState() const override { return true; }
    // From now on it is what this hero has learnt.
    void SetData(const AbilityModel& learnt) { AbilityModel::operator=(learnt); }
};

namespace Save {
extern AbilitySave Ability;
}
