#pragma once
#include "content/battle/Ability.h"

// The rules for the abilities that the player can learn, and for the cards that offer them at a level-up. All functions
// are about the player's hero in the current battle. A hero learns an ability in steps: levels, branches that the
// player chooses, and at last its ultimate. The level of an ability includes the branches taken.
namespace Cards {
// An offered ability.
struct Card {
    const AbilityEntity* Ability = nullptr;
    const AbilityEntity* Merged = nullptr;  // the ability that the ultimate consumes; nullptr = none
};

// Returns up to `count` different cards. If the player has nothing left to learn, returns `count` small gifts, which
// may be the same.
std::vector<Card> Deal(int count);
// Whether the player can take a dealt card. Taking another card can make it useless or consume its `Merged` ability.
bool CanTake(const Card& card);
// Gives the player the next step of the card's ability: a level, a branch, or its ultimate. If a branch is still due
// with the ultimate, gives both. Chooses a random branch if one is due and `branch` is empty.
void Take(const Card& card, std::optional<int> branch = {});

// Returns 0 if the player has not learnt the ability.
int GetLevel(const AbilityEntity& ability);
// Returns the learnt abilities of a style, in the order of the table.
std::vector<const AbilityEntity*> GetLearnt(AbilityStyle style);
// Whether the player has taken a branch (0 to 2) or the ultimate (AbilityModel::Ultimate).
bool HasBranch(const AbilityEntity& ability, int branch);

// Whether the next step is the ultimate.
bool IsUltimateDue(const AbilityEntity& ability);
// Whether the next step is a branch. The player chooses one of GetOpenBranches().
bool IsBranchDue(const AbilityEntity& ability);
// Returns the branches that the player has not taken and that are useful in this battle.
std::vector<int> GetOpenBranches(const AbilityEntity& ability);
// Returns what the next level improves, or nullptr if the ability is new or its levels improve no value.
const AbilityUpData* FindNextImprovement(const AbilityEntity& ability);

// Returns the attacks that need this ability for their ultimate, without those of other heroes and weapons.
std::vector<const AbilityEntity*> GetSupportedAttacks(const AbilityEntity& ability);
// Returns the ability that the ultimate of this one has consumed, or nullptr.
const AbilityEntity* FindMerged(const AbilityEntity& ability);
}  // namespace Cards
