#include "battle/abilities/Needs.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
bool Knows(const Hero& hero, AbilityType type) { return hero.Picks.GetLevelAbility(int(type)) > 0; }

// He brings his own blades, and takes all away when he is himself again.
bool IsGiantNowAndThen(const Hero& hero) {
    constexpr size_t growthTonic = 1, growthSpurt = 2;  // branches
    return Knows(hero, AbilityType::Giantization) || hero.EvolutionsOf(int(AbilityType::Provision))[growthTonic] ||
           hero.EvolutionsOf(int(AbilityType::Heal))[growthSpurt];
}
bool HasLearntBlades(const Hero& hero) {
    return Knows(hero, AbilityType::IncreaseNumberKnifeOut) || Knows(hero, AbilityType::IncreaseNumberKnifeIn);
}

// He has an attack that has yet to become its ultimate, and cannot without it.
bool LiftsAny(const AbilityEntity& a, const AbilityModel& picks) {
    return std::ranges::any_of(a.SupportSupremeAbility, [&](int index) {
        auto* attack = BattleRules::S().Abilities->Find(index);
        bool isDue = picks.GetLevelAbility(index) > 0 && !picks.HasEvolution(index, AbilityModel::Ultimate);
        return attack && isDue && Needs::NeedsSupporter(*attack);
    });
}

bool IsThere(AbilityNeed need, const Hero& hero) {
    switch (need) {
        case AbilityNeed::Nothing:
            return true;
        case AbilityNeed::Never:
            return false;
        case AbilityNeed::MoreExp:
            return Player::S()->ExtraExp() > 0;
        case AbilityNeed::Blades:
            return HasLearntBlades(hero) || IsGiantNowAndThen(hero);
        case AbilityNeed::Form:
            return !HasLearntBlades(hero) || IsGiantNowAndThen(hero);
    }
    return false;
}
}  // namespace

bool Needs::NeedsSupporter(const AbilityEntity& attack) {
    const BattleRules& rules = BattleRules::S();
    return attack.MergeSkill ? !rules.MergesWithAnyone : rules.UltimateNeedsSupporter;
}

bool Needs::IsOfUse(const AbilityEntity& a, const Hero& hero) {
    return IsThere(a.Need, hero) || LiftsAny(a, hero.Picks);
}

std::vector<int> Needs::OpenBranches(const AbilityEntity& a, const Hero& hero) {
    std::vector<int> open;
    for (int branch = 0; branch < AbilityModel::Ultimate; branch++) {
        AbilityNeed need = a.BranchNeeds.empty() ? AbilityNeed::Nothing : a.BranchNeeds.at(size_t(branch));
        if (!hero.Picks.HasEvolution(a.Index, branch) && IsThere(need, hero)) open.push_back(branch);
    }
    return open;
}
