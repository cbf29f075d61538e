#include "battle/abilities/AbilityRequirements.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
bool HasAbility(const Hero& hero, AbilityType type) { return hero.Picks.GetLevelAbility(int(type)) > 0; }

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
bool EnablesAnyUltimate(const AbilityEntity& ability, const AbilityModel& picks) {
    return std::ranges::any_of(ability.SupportSupremeAbility, [&](int index) {
        auto* attack = BattleRules::GetCurrent().Abilities->Find(index);
        bool canBecomeUltimate = picks.GetLevelAbility(index) > 0 && !picks.HasEvolution(index, AbilityModel::Ultimate);
        return attack && canBecomeUltimate && AbilityRequirements::NeedsSupportAbility(*attack);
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
    return IsMet(ability.Need, hero) || EnablesAnyUltimate(ability, hero.Picks);
}

std::vector<int> AbilityRequirements::GetUsefulBranchIndices(const AbilityEntity& ability, const Hero& hero) {
    std::vector<int> useful;
    for (int branch = 0; branch < AbilityModel::Ultimate; branch++) {
        AbilityNeed need = ability.BranchNeeds.empty() ? AbilityNeed::Nothing : ability.BranchNeeds.at(size_t(branch));
        if (!hero.Picks.HasEvolution(ability.Index, branch) && IsMet(need, hero)) useful.push_back(branch);
    }
    return useful;
}
