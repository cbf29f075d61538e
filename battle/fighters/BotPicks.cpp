// Random choice of a bot's abilities and evolutions.
#include "battle/abilities/AbilityRequirements.h"
#include "battle/abilities/Evolutions.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Bot.h"
#include "engine/base/Log.h"
#include "framework/Constant.h"
#include "framework/Draws.h"

namespace {
void LogPick(const std::string& action, const Hero& bot, const std::string& text) {
    Log(action + " => bot: " + bot.Name + ": " + text);
}
}  // namespace

const AbilityEntity* Bot::LearnRandomAbility(std::vector<int> abilityIndices) {
    AbilityTable& table = *BattleRules::GetCurrent().Abilities;
    std::erase_if(abilityIndices, [](int index) { return index >= Constant::HeroAbilityMin; });
    abilityIndices.push_back(Constant::HeroAbilityMin + Skin);
    std::erase_if(abilityIndices, [&](int index) { return !table.Find(index); });
    if (abilityIndices.empty()) return nullptr;
    const AbilityEntity& ability = table[MathExtension::Random(abilityIndices)];
    if (LearnRandomBranch(ability)) return &ability;

    bool canLevelUp = Picks.GetLevelAbility(ability.Index) < ability.Max || ability.Style == AbilityStyle::Defense;
    if (canLevelUp) Picks.AcceptAbility(ability.Index);
    else Picks.UnlockUtilmateAbility(ability.Index);
    if (Picks.GetLevelAbility(ability.Index) == 1) Picks.BonusLevels[ability.Index]++;
    LogPick(canLevelUp ? "level up ability" : "ultimate ability", *this, GetEnumName(ability.Type));
    return &ability;
}

bool Bot::LearnRandomBranch(const AbilityEntity& ability) {
    if (!CanChooseBranch(Picks, ability)) return false;
    std::vector<int> evolutions = AbilityRequirements::GetUsefulBranchIndices(ability, *this);
    if (evolutions.empty()) return false;
    int evolution = MathExtension::Random(evolutions);
    Picks.AcceptEvolution(ability.Index, evolution);
    LogPick("evo", *this, GetEnumName(ability.Type) + " - Id Evo: " + std::to_string(evolution));
    return true;
}
