#include "battle/abilities/Needs.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"

namespace {
bool HasTaken(const AbilityModel& picks, const AbilityEntity& a, AbilityStep step) {
    if (step == AbilityStep::Plain) return picks.GetLevelAbility(a.Index) > 0;
    return picks.HasEvolution(a.Index, int(step) - int(AbilityStep::First));
}

// Something that he can do takes a while.
bool HasLongTurns(const AbilityModel& picks) {
    return std::ranges::any_of(*BattleRules::S().Abilities, [&](const AbilityEntity& a) {
        return std::ranges::any_of(a.Lasts, [&](AbilityStep step) { return HasTaken(picks, a, step); });
    });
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
    const BattleRules& rules = BattleRules::S();
    bool earnsExp = rules.DropsLoot && !SpecialAbilityZB::AreInUse();
    switch (need) {
        case AbilityNeed::Nothing:
            return true;
        case AbilityNeed::Orbs:
            return earnsExp;
        case AbilityNeed::MoreExp:
            return earnsExp && Player::S()->ExtraExp() > 0;
        case AbilityNeed::Coins:
            return rules.MoneyCounts;
        case AbilityNeed::Swarms:
            return rules.HasSwarms;
        case AbilityNeed::Frost:
            return rules.FrostHolds;
        case AbilityNeed::Walkers:
            return rules.SlowsFoes;
        case AbilityNeed::Blades:
            return rules.KnivesTurnAlways;
        case AbilityNeed::LongTurns:
            return HasLongTurns(hero.Picks);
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
