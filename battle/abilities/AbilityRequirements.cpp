// Decides which abilities and branches are useful for a hero. The game offers only these.
//
// An ability has three branches, which improve it, and an ultimate, which changes it most. An attack can need a second
// ability for its ultimate (its support ability), or merge with the second ability.
#include "battle/abilities/AbilityRequirements.h"

#include "battle/abilities/SharedBranches.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
bool HasAbility(const Hero& hero, AbilityType type) { return hero.LearntAbilities.GetLevelAbility(int(type)) > 0; }

// Whether any of the hero's abilities can turn the hero into a giant.
bool CanBecomeGiant(const Hero& hero) {
    return HasAbility(hero, AbilityType::Giantization) ||
           hero.GetUnlockedEvolutions(int(AbilityType::Provision))[SupplyPlaneBranch::GrowthTonic] ||
           hero.GetUnlockedEvolutions(int(AbilityType::Heal))[HealingBranch::GrowthSpurt];
}

bool HasLearntBlades(const Hero& hero) {
    return HasAbility(hero, AbilityType::IncreaseNumberKnifeOut) ||
           HasAbility(hero, AbilityType::IncreaseNumberKnifeIn);
}

// Whether the hero has an attack that can only become an ultimate if the hero also learns `ability`.
bool EnablesAnyUltimate(const AbilityEntity& ability, const AbilityModel& learntAbilities) {
    return std::ranges::any_of(ability.SupportSupremeAbility, [&](int attackIndex) {
        const AbilityEntity* attack = BattleRules::GetCurrent().Abilities->Find(attackIndex);
        const bool isLearnt = learntAbilities.GetLevelAbility(attackIndex) > 0;
        const bool isUltimate = learntAbilities.HasEvolution(attackIndex, Ultimate);
        return attack && isLearnt && !isUltimate && AbilityRequirements::NeedsSupportAbility(*attack);
    });
}

bool IsMet(AbilityNeed need, const Hero& hero) {
    switch (need) {
        case AbilityNeed::Nothing:
            return true;
        case AbilityNeed::Never:
            return false;
        case AbilityNeed::MoreExp:
            return GetPlayer()->GetExpBonus() > 0;  // only the player gains experience
        case AbilityNeed::Blades:
            return HasLearntBlades(hero) || CanBecomeGiant(hero);  // giants always have rotating blades
        case AbilityNeed::NoPermanentBlades:
            return !HasLearntBlades(hero) || CanBecomeGiant(hero);  // all blades disappear at the end of a giant form
    }
    return false;
}

AbilityNeed GetBranchNeed(const AbilityEntity& ability, int branch) {
    return ability.BranchNeeds.empty() ? AbilityNeed::Nothing : ability.BranchNeeds.at(size_t(branch));
}
}  // namespace

bool AbilityRequirements::NeedsSupportAbility(const AbilityEntity& attackAbility) {
    const BattleRules& rules = BattleRules::GetCurrent();
    const bool mergesWithSecondAbility = attackAbility.MergeSkill;
    if (mergesWithSecondAbility) return !rules.MergesAtAnyLevel;
    return rules.UltimateNeedsSupportAbility;
}

bool AbilityRequirements::IsUsefulForHero(const AbilityEntity& ability, const Hero& hero) {
    return IsMet(ability.Need, hero) || EnablesAnyUltimate(ability, hero.LearntAbilities);
}

std::vector<int> AbilityRequirements::GetLearnableBranchIndices(const AbilityEntity& ability, const Hero& hero) {
    std::vector<int> usefulBranches;
    for (int branch = 0; branch < BranchCount; branch++) {
        const bool isTaken = hero.LearntAbilities.HasEvolution(ability.Index, branch);
        const bool hasEffect = IsMet(GetBranchNeed(ability, branch), hero);
        if (!isTaken && hasEffect) usefulBranches.push_back(branch);
    }
    return usefulBranches;
}
