// How a bot picks abilities.
#include "battle/abilities/AbilityRequirements.h"
#include "battle/abilities/Evolutions.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "engine/base/Log.h"
#include "framework/Constant.h"
#include "framework/Draws.h"

namespace {
void LogPick(const std::string& kind, const Hero& bot, const std::string& what) {
    Log(kind + " => bot: " + bot.Name + ": " + what);
}
}  // namespace

const AbilityEntity* Bot::PickRandomAbility(std::vector<int> abilityIndices) {
    AbilityTable& table = *BattleRules::S().Abilities;
    std::erase_if(abilityIndices, [](int index) { return index >= Constant::HeroAbilityMin; });
    abilityIndices.push_back(Constant::HeroAbilityMin + Skin);
    std::erase_if(abilityIndices, [&](int index) { return !table.Find(index); });
    if (abilityIndices.empty()) return nullptr;
    const AbilityEntity& ability = table[MathExtension::Random(abilityIndices)];
    if (PickRandomBranch(ability)) return &ability;

    bool canRise = Picks.GetLevelAbility(ability.Index) < ability.Max || ability.Style == AbilityStyle::Defense;
    if (canRise) Picks.AcceptAbility(ability.Index);
    else Picks.UnlockUtilmateAbility(ability.Index);
    if (Picks.GetLevelAbility(ability.Index) == 1) Picks.HeadStart[ability.Index]++;
    LogPick(canRise ? "level up ability" : "ultimate ability", *this, NameOf(ability.Type));
    return &ability;
}

bool Bot::PickRandomBranch(const AbilityEntity& ability) {
    if (!IsBranchDue(Picks, ability)) return false;
    std::vector<int> open = AbilityRequirements::GetUsefulBranches(ability, *this);
    if (open.empty()) return false;
    int branch = MathExtension::Random(open);
    Picks.AcceptEvolution(ability.Index, branch);
    LogPick("evo", *this, NameOf(ability.Type) + " - Id Evo: " + std::to_string(branch));
    return true;
}
