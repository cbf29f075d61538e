// Decides which abilities and branches are useful for a hero. The game offers only these.
//
// - The ability table lists what each ability and each branch needs to have an effect. For example, faster blades need
//   blades.
// - An attack can need a second ability, its support, to become an ultimate. So a support ability is useful even if it
//   has no other effect.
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

// When a hero has blades, which the ability types call knives. A giant always has blades. At the end of the giant form,
// all blades disappear, also the learnt ones.
enum class BladePeriod { Never, AsGiant, Always };

BladePeriod GetBladePeriod(const Hero& hero) {
    if (CanBecomeGiant(hero)) return BladePeriod::AsGiant;
    const bool hasLearntBlades =
        HasAbility(hero, AbilityType::IncreaseNumberKnifeOut) || HasAbility(hero, AbilityType::IncreaseNumberKnifeIn);
    return hasLearntBlades ? BladePeriod::Always : BladePeriod::Never;
}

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
            return GetBladePeriod(hero) != BladePeriod::Never;
        case AbilityNeed::NoPermanentBlades:
            return GetBladePeriod(hero) != BladePeriod::Always;
    }
    return false;
}

// Whether the hero has an attack that can only become an ultimate if the hero also learns `support`.
bool IsNeededForUltimate(const AbilityEntity& support, const AbilityModel& learntAbilities) {
    for (int attackIndex : support.SupportSupremeAbility) {
        const AbilityEntity* attack = BattleRules::GetCurrent().Abilities->Find(attackIndex);
        const bool isLearnt = learntAbilities.GetLevelAbility(attackIndex) > 0;
        const bool isUltimate = learntAbilities.HasEvolution(attackIndex, Ultimate);
        if (attack && isLearnt && !isUltimate && AbilityRequirements::NeedsSupportAbility(*attack)) return true;
    }
    return false;
}

AbilityNeed GetBranchNeed(const AbilityEntity& ability, int branch) {
    return ability.BranchNeeds.empty() ? AbilityNeed::Nothing : ability.BranchNeeds.at(size_t(branch));
}
}  // namespace

// When an attack becomes an ultimate, it either absorbs the support ability (`MergeSkill`) or leaves it to the hero.
// Each battle has a rule for both kinds of attacks.
bool AbilityRequirements::NeedsSupportAbility(const AbilityEntity& attackAbility) {
    const BattleRules& rules = BattleRules::GetCurrent();
    const bool absorbsSupport = attackAbility.MergeSkill;
    if (absorbsSupport) return !rules.MergesAtAnyLevel;  // the rule includes level 0, an ability that was never learnt
    return rules.UltimateNeedsSupportAbility;
}

bool AbilityRequirements::IsUsefulForHero(const AbilityEntity& ability, const Hero& hero) {
    return IsMet(ability.Need, hero) || IsNeededForUltimate(ability, hero.LearntAbilities);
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
