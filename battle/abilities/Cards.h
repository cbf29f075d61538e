#pragma once
#include "content/battle/Ability.h"

// What the player can still learn. The level of an ability counts the branches that it has taken.
namespace Cards {
constexpr int PerStyle = 6;  // so many attacks fit into a run, and so many others

// 0 for what he has not learnt.
int LevelOf(const AbilityEntity& a);
// Whether it has taken that branch, or with AbilityModel::Ultimate the last step.
bool HasBranch(const AbilityEntity& a, int branch);
// What he has learnt, in the order of the table.
std::vector<const AbilityEntity*> Learnt(AbilityStyle style);

// Whether a level, a branch or the ultimate is left for him to take, and is of use to him. What has gone into the
// ultimate of another one can be learnt again in some battles.
bool MayTake(const AbilityEntity& a);
// What comes next is a branch, and he chooses which.
bool IsBranchDue(const AbilityEntity& a);
// Those among which he chooses.
std::vector<int> OpenBranches(const AbilityEntity& a);
// What comes next is the ultimate.
bool IsUltimateDue(const AbilityEntity& a);
// What one more level raises; nothing for an ability that would be new.
const AbilityUpData* NextStep(const AbilityEntity& a);
// The attacks that need it for their ultimate in this battle, of those that this player can learn.
std::vector<const AbilityEntity*> LiftedBy(const AbilityEntity& a);
// What was given up for the ultimate of an ability, if anything.
const AbilityEntity* GivenUpFor(const AbilityEntity& a);
// Those that could be given up for the ultimate of an ability that merges.
std::vector<const AbilityEntity*> MergeableInto(const AbilityEntity& a);

// What is offered at a level-up: different ones, fewer if there is nothing else left.
std::vector<const AbilityEntity*> Draw(int count);
}  // namespace Cards
