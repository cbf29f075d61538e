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

// Whether blades rotate around the hero, at least while the hero is a giant.
bool HasBladesAtTimes(const Hero& hero) { return HasLearntBlades(hero) || CanBecomeGiant(hero); }

// Whether learning to become a giant would cost the hero's permanent blades, because a hero loses all blades at the end
// of each giant form.
bool WouldGiantFormCostBlades(const Hero& hero) { return HasLearntBlades(hero) && !CanBecomeGiant(hero); }

// Only the player gains experience.
bool CanPlayerGainExtraExp() { return GetPlayer()->GetExpBonus() > 0; }

bool IsMet(AbilityNeed need, const Hero& hero) {
    switch (need) {
        case AbilityNeed::Nothing:
            return true;
        case AbilityNeed::Never:
            return false;
        case AbilityNeed::MoreExp:
            return CanPlayerGainExtraExp();
        case AbilityNeed::Blades:
            return HasBladesAtTimes(hero);
        case AbilityNeed::Form:
            return !WouldGiantFormCostBlades(hero);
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
    std::vector<int> usefulBranches;
    for (int branch = 0; branch < BranchCount; branch++) {
        const bool hasBranchNeeds = !ability.BranchNeeds.empty();
        const AbilityNeed need = hasBranchNeeds ? ability.BranchNeeds.at(size_t(branch)) : AbilityNeed::Nothing;
        const bool isTaken = hero.LearntAbilities.HasEvolution(ability.Index, branch);
        if (!isTaken && IsMet(need, hero)) usefulBranches.push_back(branch);
    }
    return usefulBranches;
}
