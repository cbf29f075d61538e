// What scripts say about abilities.
#include "engine/script/Script.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"

namespace {
const AbilityEntity& AbilityNamed(const std::string& name) {
    for (auto& row : *BattleRules::S().Abilities)
        if (NameOf(row.Type) == name) return row;
    throw ScriptFault{"nobody can learn " + name};
}

// In the order in which the choice of an evolution shows them.
int BranchNamed(const std::string& name) {
    constexpr std::array names{"first", "second", "third", "ultimate"};
    for (size_t branch = 0; branch < names.size(); branch++)
        if (name == names[branch]) return int(branch);
    throw ScriptFault{"a branch is first, second, third or ultimate, not " + name};
}

void Learn(ScriptWords& words) {
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    int index = AbilityNamed(words.Text()).Index;
    AbilityModel& picks = Player::S()->Picks;
    picks.Ability[index] += int(words.Number());
    while (words.More()) picks.AcceptEvolution(index, BranchNamed(words.Text()));
    Player::S()->Get<ApplyAbility>()->Follow();
}
const ScriptCommand learn("learn ABILITY LEVELS [BRANCH…]",
                          "the hero can do it at once: learn Rocket 3 first third ultimate", Learn);

ScriptAnswer IsAble(ScriptWords& words) {
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    bool can = Player::S()->Get<ApplyAbility>()->Find(AbilityNamed(words.Text()).Type);
    return {can, can ? "he can" : "he can't"};
}
const ScriptQuestion able("ability ABILITY", "the hero can do it: ability Rocket", IsAble);

ScriptAnswer HasLearnt(ScriptWords& words) {
    auto compare = words.Comparison();
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    int levels = 0;
    for (auto& row : *BattleRules::S().Abilities)
        if (auto* ability = Player::S()->Get<ApplyAbility>()->Find(row.Type)) levels += ability->Attributes.Level;
    return compare(double(levels));
}
const ScriptQuestion learnt("learnt NUMBER", "the levels of all that the hero can do: learnt >= 2", HasLearnt);

void Rise(ScriptWords& words) {
    if (!Player::S()) throw ScriptFault{"nobody fights"};
    Player::S()->ForceLevelUp(int(words.Number()));
}
const ScriptCommand rise("rise LEVELS", "the hero gains so many levels at once", Rise);
}  // namespace
