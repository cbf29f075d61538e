#include "battle/abilities/AbilityRequirements.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
bool HasAbility(const Hero& hero, AbilityType type) { return hero.LearntAbilities.GetLevelAbility(int(type)) > 0; }

// Whether any of the hero's abilities can turn the hero into a giant.
bool CanBecomeGiant(const Hero& hero) {
    constexpr size_t growthTonic = 1, growthSpurt = 2;  // branch indices
    return HasAbility(hero, AbilityType::Giantization) ||
           hero.GetUnlockedEvolutions(int(AbilityType::Provision))[growthTonic] ||
           hero.GetUnlockedEvolutions(int(AbilityType::Heal))[growthSpurt];
}
bool HasLearntBlades(const Hero& hero) {
    return HasAbility(hero, AbilityType::IncreaseNumberKnifeOut) ||
           HasAbility(hero, AbilityType::IncreaseNumberKnifeIn);
}

// Whether one of the hero's attacks needs this ability to become an ultimate.
bool EnablesAnyUltimate(const AbilityEntity& ability, const AbilityModel& learntAbilities) {
    return std::ranges::any_of(ability.SupportSupremeAbility, [&](int attackIndex) {
        const AbilityEntity* attack = BattleRules::GetCurrent().Abilities->Find(attackIndex);
        bool isLearnt = learntAbilities.GetLevelAbility(attackIndex) > 0;
        bool isUltimate = learntAbilities.CheckAbilityIsAbilityUtilmate(attackIndex);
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
            return Player::S()->GetExpBonus() > 0;
        // A hero who has not learnt any blades still has some while being a giant.
        case AbilityNeed::Blades:
            return HasLearntBlades(hero) || CanBecomeGiant(hero);
        case AbilityNeed::Form:
            return !HasLearntBlades(hero) || CanBecomeGiant(hero);
    }
    return false;
}
}  // namespace

bool AbilityRequirements::NeedsSupportAbility(const AbilityEntity& attackAbility) {
    const BattleRules& rules = BattleRules::GetCurrent();
    return attackAbility.MergeSkill ? !rules.MergesAtAnyLevel : rules.UltimateNeedsSupportAbility;
}

bool AbilityRequirements::IsUsefulForHero(const AbilityEntity& ability, const Hero& hero) {
    return IsMet(ability.Need, hero) || EnablesAnyUltimate(ability, hero.LearntAbilities);
}

std::vector<int> AbilityRequirements::GetUsefulBranchIndices(const AbilityEntity& ability, const Hero& hero) {
    constexpr int branchCount = AbilityModel::Ultimate;  // the ultimate follows the branches
    std::vector<int> usefulBranches;
    for (int branch = 0; branch < branchCount; branch++) {
        AbilityNeed need = ability.BranchNeeds.empty() ? AbilityNeed::Nothing : ability.BranchNeeds.at(size_t(branch));
        bool isTaken = hero.LearntAbilities.HasEvolution(ability.Index, branch);
        if (!isTaken && IsMet(need, hero)) usefulBranches.push_back(branch);
    }
    return usefulBranches;
}
