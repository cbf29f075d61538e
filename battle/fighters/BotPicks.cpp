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
    const AbilityEntity* ability = ChooseRandomAbility(std::move(abilityIndices));
    if (!ability) return nullptr;
    // A branch takes precedence over a level, so one call makes a single kind of progress.
    bool hasLearntBranch = LearnRandomBranch(*ability);
    if (!hasLearntBranch) LearnNextLevel(*ability);
    return ability;
}

const AbilityEntity* Bot::ChooseRandomAbility(std::vector<int> abilityIndices) const {
    const AbilityTable& abilities = *BattleRules::GetCurrent().Abilities;
    // Removes the abilities of all heroes, including the bot's own, so that the next line adds
    // exactly one back and the bot cannot learn another hero's ability.
    std::erase_if(abilityIndices, [](int index) { return index >= Constant::HeroAbilityMin; });
    abilityIndices.push_back(Constant::HeroAbilityMin + Skin);
    // Has to follow the insertion, because the table of the current mode may also lack the hero's
    // own ability. The final lookup therefore finds an entry.
    std::erase_if(abilityIndices, [&](int index) { return !abilities.Find(index); });
    if (abilityIndices.empty()) return nullptr;
    return abilities.Find(MathExtension::Random(abilityIndices));
}

void Bot::LearnNextLevel(const AbilityEntity& ability) {
    // Decided before the level changes, because the log text below needs the same answer. Defense
    // abilities keep leveling even at `Max` and never reach the ultimate.
    bool canLevelUp =
        LearntAbilities.GetLevelAbility(ability.Index) < ability.Max || ability.Style == AbilityStyle::Defense;
    if (canLevelUp) LearntAbilities.AcceptAbility(ability.Index);
    else LearntAbilities.UnlockUtilmateAbility(ability.Index);
    // Read after AcceptAbility(), which raises an unknown ability from 0 to 1.
    bool isNew = LearntAbilities.GetLevelAbility(ability.Index) == 1;
    if (isNew) LearntAbilities.BonusLevels[ability.Index]++;  // new abilities of bots start at level 2
    LogPick(canLevelUp ? "level up ability" : "ultimate ability", *this, GetEnumName(ability.Type));
}

bool Bot::LearnRandomBranch(const AbilityEntity& ability) {
    // Both early exits leave the learnt abilities unchanged, so the caller can raise the level
    // instead.
    if (!CanUnlockNextBranch(LearntAbilities, ability)) return false;
    std::vector<int> usefulBranches = AbilityRequirements::GetLearnableBranchIndices(ability, *this);
    if (usefulBranches.empty()) return false;
    int branch = MathExtension::Random(usefulBranches);
    LearntAbilities.AcceptEvolution(ability.Index, branch);
    LogPick("evo", *this, GetEnumName(ability.Type) + " - Id Evo: " + std::to_string(branch));
    return true;
}
