#include "engine/script/Script.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

// Commands and conditions that test scripts use to learn and check abilities.
namespace {
const AbilityEntity& GetAbilityByName(const std::string& name) {
    for (auto& row : *BattleRules::GetCurrent().Abilities)
        if (GetEnumName(row.Type) == name) return row;
    throw ScriptError{"this battle has no ability " + name};
}

// Returns 0 to 2 for the three branches of an ability, and 3 for the ultimate. Throws a ScriptError if the name is
// unknown.
int GetBranchByName(const std::string& name) {
    constexpr std::array names{"first", "second", "third", "ultimate"};
    for (size_t branch = 0; branch < names.size(); branch++)
        if (name == names[branch]) return int(branch);
    throw ScriptError{"unknown branch " + name + "; expected first, second, third or ultimate"};
}

void Learn(ScriptWords& words) {
    if (!GetPlayer()) throw ScriptError{"there is no player"};
    int index = GetAbilityByName(words.ReadNextText()).Index;
    AbilityModel& picks = GetPlayer()->LearntAbilities;
    picks.Ability[index] += int(words.ReadNextNumber());
    while (words.HasMoreWords()) picks.AcceptEvolution(index, GetBranchByName(words.ReadNextText()));
    GetPlayer()->GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}
const ScriptCommand learn(
    "learn ABILITY LEVELS [BRANCH…]",
    "gives the hero levels of an ability, with its evolutions: learn Rocket 3 first third ultimate", Learn);

ScriptResult HasAbility(ScriptWords& words) {
    if (!GetPlayer()) throw ScriptError{"there is no player"};
    bool hasAbility =
        GetPlayer()->GetComponent<ApplyAbility>()->FindAbility(GetAbilityByName(words.ReadNextText()).Type);
    return {hasAbility, hasAbility ? "the hero has it" : "the hero does not have it"};
}
const ScriptCondition hasAbilityCondition("ability ABILITY", "the hero has the ability: ability Rocket", HasAbility);

ScriptResult HasLearnt(ScriptWords& words) {
    auto comparison = words.ReadComparison();
    if (!GetPlayer()) throw ScriptError{"there is no player"};
    int levels = 0;
    for (auto& row : *BattleRules::GetCurrent().Abilities)
        if (auto* ability = GetPlayer()->GetComponent<ApplyAbility>()->FindAbility(row.Type))
            levels += ability->Attributes.Level;
    return comparison.Check(double(levels));
}
const ScriptCondition learnt("learnt NUMBER", "the sum of the levels of all abilities: learnt >= 2", HasLearnt);

void LevelUpHero(ScriptWords& words) {
    if (!GetPlayer()) throw ScriptError{"there is no player"};
    GetPlayer()->ForceLevelUp(int(words.ReadNextNumber()));
}
const ScriptCommand rise("rise LEVELS", "lets the hero gain levels", LevelUpHero);
}  // namespace
