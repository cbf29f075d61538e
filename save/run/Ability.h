#pragma once
#include "content/battle/Ability.h"
#include "save/Record.h"

// The abilities that a hero has learned in a run, with their levels and evolutions.
class AbilityModel {
public:
    static constexpr int Ultimate = 3;  // the evolution that turns an ability into its ultimate

    // Levels by ability. An ability has level 0 after it was merged into an ultimate. In saved runs, gifts that have
    // only an instant effect have level 0, too.
    std::map<int, int> Ability;
    std::map<int, std::vector<int>> Evolution;  // evolutions by ability
    // Additional levels by ability. They make an ability stronger, but do not count towards its maximum level, so the
    // player can still upgrade the ability. They are not saved.
    std::map<int, int> BonusLevels;
    std::map<int, AbilityEntity> AbilityMerged;  // abilities that were merged into an ultimate

    // Returns the level of an ability plus its number of evolutions. Returns 0 if the hero does not have the ability.
    int GetLevelAbility(int abilityId) const;
    // Returns the level that determines the strength of an ability: its own level plus the bonus levels in
    // `BonusLevels`.
    int GetLevelWithBonus(int abilityId) const;
    int GetLevelEvolution(int abilityId) const;
    bool HasEvolution(int abilityId, int evolution) const;
    bool CheckAbilityIsAbilityUtilmate(int abilityId) const { return HasEvolution(abilityId, Ultimate); }

    void SetAbility(int abilityId, int level) { Ability[abilityId] = level; }
    void AcceptAbility(int learnedAbilityId) { Ability[learnedAbilityId]++; }
    // Adds the current level of each ability to its bonus levels in `BonusLevels`.
    void AddCurrentLevelsAsBonus();
    // Adds an evolution. Does nothing if the ability already has it.
    void AcceptEvolution(int abilityId, int evolution);
    void UnlockUtilmateAbility(int abilityId) { AcceptEvolution(abilityId, Ultimate); }
    // Turns an ability into its ultimate. Removes the ability `absorbedAbility`, which becomes a part of it.
    void MergeSkillAbilityUtilmateAbility(int ultimateAbilityId, const AbilityEntity& absorbedAbility);

private:
    // Removes the levels and evolutions of an ability that has become a part of an ultimate.
    void DeactivateAbility(int abilityId);
};

// The abilities of the current campaign run, which the player can continue after a restart.
class AbilitySave : public BaseDataSave, public AbilityModel {
public:
    FIELDS(Ability, Evolution, AbilityMerged)

    void BringUpToDate() override;
    void Clear() override { SetData({}); }
    bool RequiresExplicitSave() const override { return true; }
    // Copies all abilities from `abilitiesToCopy`.
    void SetData(const AbilityModel& abilitiesToCopy) { AbilityModel::operator=(abilitiesToCopy); }
};

namespace Save {
extern AbilitySave Ability;
}
