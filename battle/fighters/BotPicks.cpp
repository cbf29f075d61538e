// How a bot picks abilities.
#include "battle/abilities/Evolutions.h"
#include "battle/abilities/Needs.h"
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

const AbilityEntity* Bot::PickAtRandom(std::vector<int> abilities) {
    AbilityTable& table = *BattleRules::S().Abilities;
    std::erase_if(abilities, [](int index) { return index >= Constant::HeroAbilityMin; });
    abilities.push_back(Constant::HeroAbilityMin + Skin);
    std::erase_if(abilities, [&](int index) { return !table.Find(index); });
    if (abilities.empty()) return nullptr;
    const AbilityEntity& ability = table[MathExtension::Random(abilities)];
    if (TakeBranch(ability)) return &ability;

    bool canRise = Picks.GetLevelAbility(ability.Index) < ability.Max || ability.Style == AbilityStyle::Defense;
    if (canRise) Picks.AcceptAbility(ability.Index);
    else Picks.UnlockUtilmateAbility(ability.Index);
    if (Picks.GetLevelAbility(ability.Index) == 1) Picks.HeadStart[ability.Index]++;
    LogPick(canRise ? "level up ability" : "ultimate ability", *this, NameOf(ability.Type));
    return &ability;
}

bool Bot::TakeBranch(const AbilityEntity& ability) {
    if (!IsBranchDue(Picks, ability)) return false;
    std::vector<int> open = Needs::OpenBranches(ability, *this);
    if (open.empty()) return false;
    int branch = MathExtension::Random(open);
    Picks.AcceptEvolution(ability.Index, branch);
    LogPick("evo", *this, NameOf(ability.Type) + " - Id Evo: " + std::to_string(branch));
    return true;
}
