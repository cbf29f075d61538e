#pragma once
#include "content/battle/Ability.h"

// The rules for the abilities that the player can learn, and for the cards that offer them at a level-up. All functions
// refer to the player's hero in the current battle. Each card improves an ability by one step. Most steps raise its
// level, some unlock a branch that the player chooses, and the last step unlocks the ultimate.
namespace Cards {
// An offered ability.
struct Card {
    const AbilityEntity* Ability = nullptr;
    const AbilityEntity* MergedAbility = nullptr;  // the ability that is merged into the ultimate; nullptr = none
};

// Returns up to `count` different cards. If the player has nothing left to learn, returns `count` cards with small
// gifts, which can repeat.
std::vector<Card> DrawRandomCards(int count);
// Whether the player can still take a dealt card. An earlier card may have made it useless, or may have used up the
// ability that this card would merge.
bool CanApplyCard(const Card& card);
// Applies the next step of the card's ability: a level, a branch, or the ultimate. If a branch and the ultimate are
// due, applies both. If a branch is due and `branchIndex` is empty, chooses a random branch.
void ApplyCard(const Card& card, std::optional<int> branchIndex = {});

// Returns how many steps of the ability the player has learnt, including branches and the ultimate. 0 = not learnt.
int GetAbilityLevel(const AbilityEntity& ability);
// Returns the learnt abilities of a style, in the order of the ability table.
std::vector<const AbilityEntity*> GetLearntAbilities(AbilityStyle style);
// Whether the player has taken a branch (0 to 2) or the ultimate (AbilityModel::Ultimate).
bool HasLearntBranch(const AbilityEntity& ability, int branchIndex);

// Whether the next step of the ability is its ultimate.
bool DoesNextUpgradeUnlockUltimate(const AbilityEntity& ability);
// Whether the next step of the ability is a branch. The player chooses one of GetAvailableUpgradeBranches().
bool DoesNextUpgradeUnlockBranch(const AbilityEntity& ability);
// Returns the branches that the player has not taken and that are useful in this battle.
std::vector<int> GetAvailableUpgradeBranches(const AbilityEntity& ability);
// Returns what the next level improves, or nullptr if the ability is new or its levels improve no value.
const AbilityUpData* FindNextLevelBonus(const AbilityEntity& ability);

// Returns the attacks that need this ability for their ultimate. Excludes the attacks of other heroes and weapons.
std::vector<const AbilityEntity*> GetAttacksSupportedBy(const AbilityEntity& supportAbility);
// Returns the ability that was merged into `ultimateAbility` when it became an ultimate, or nullptr.
const AbilityEntity* FindAbilityMergedInto(const AbilityEntity& ultimateAbility);
}  // namespace Cards
