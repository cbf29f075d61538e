// Decides which abilities and branches are useful for a hero. The game offers only these.
//
// The ability table lists what each ability and each branch needs to have an effect. For example, faster blades need
// blades. An ability without a direct effect is still useful if one of the hero's attacks needs it to become an
// ultimate.
#include "battle/abilities/AbilityRequirements.h"

#include "battle/abilities/SharedBranches.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
bool HasAbility(const Hero& hero, AbilityType type) { return hero.LearntAbilities.GetLevelAbility(int(type)) > 0; }

bool HasBranch(const Hero& hero, AbilityType type, size_t branch) {
    return hero.GetUnlockedEvolutions(int(type))[branch];
}

// Whether any of the hero's abilities can turn the hero into a giant.
bool CanBecomeGiant(const Hero& hero) {
    return HasAbility(hero, AbilityType::Giantization) ||
           HasBranch(hero, AbilityType::Provision, SupplyPlaneBranch::GrowthTonic) ||
           HasBranch(hero, AbilityType::Heal, HealingBranch::GrowthSpurt);
}

bool HasLearntBlades(const Hero& hero) {
    return HasAbility(hero, AbilityType::IncreaseNumberKnifeOut) ||
           HasAbility(hero, AbilityType::IncreaseNumberKnifeIn);
}

// A giant has blades even if the hero has not learnt any. But at the end of the giant form, all blades disappear, also
// the learnt ones. So a hero who can become a giant always has blades at times, but never permanently.
bool HasBladesAtTimes(const Hero& hero) { return HasLearntBlades(hero) || CanBecomeGiant(hero); }
bool HasPermanentBlades(const Hero& hero) { return HasLearntBlades(hero) && !CanBecomeGiant(hero); }

// Only the player gains experience, so bots have no bonus for it.
bool HasExpBonus(const Hero& hero) {
    const auto* player = dynamic_cast<const Player*>(&hero);
    return player && player->GetExpBonus() > 0;
}

bool IsMet(AbilityNeed need, const Hero& hero) {
    switch (need) {
        case AbilityNeed::Nothing:
            return true;
        case AbilityNeed::Never:
            return false;
        case AbilityNeed::MoreExp:
            return HasExpBonus(hero);
        case AbilityNeed::Blades:
            return HasBladesAtTimes(hero);
        case AbilityNeed::NoPermanentBlades:
            return !HasPermanentBlades(hero);
    }
    return false;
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

AbilityNeed GetBranchNeed(const AbilityEntity& ability, int branch) {
    return ability.BranchNeeds.empty() ? AbilityNeed::Nothing : ability.BranchNeeds.at(size_t(branch));
}
}  // namespace

// Some attacks absorb a second ability when they become an ultimate (`MergeSkill`). Normally, the hero has to learn the
// second ability first. With the rule `MergesAtAnyLevel`, the attack can also absorb an ability that was never learnt.
bool AbilityRequirements::NeedsSupportAbility(const AbilityEntity& attackAbility) {
    const BattleRules& rules = BattleRules::GetCurrent();
    return attackAbility.MergeSkill ? !rules.MergesAtAnyLevel : rules.UltimateNeedsSupportAbility;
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
