// What scripts say about abilities.
#include "engine/script/Script.h"

#include "battle/BattleRules.h"
#include "battle/Player.h"
#include "battle/abilities/ApplyAbility.h"
#include "framework/Events.h"
#include "save/run/Ability.h"

namespace {
const AbilityEntity& AbilityNamed(const std::string& name) {
    for (auto& row : *BattleRules::S().Abilities)
        if (NameOf(row.Type) == name && ApplyAbility::TemplateOf(row.Type)) return row;
    throw ScriptFault{"nobody can learn " + name};
}

const ScriptCommand learn("learn ABILITY LEVELS [BRANCH…]",
                          "the hero can do it at once: learn Rocket 3 0 2; branch 3 is the ultimate",
                          [](ScriptWords& words) {
                              if (!Player::S()) throw ScriptFault{"there is no battle"};
                              int index = AbilityNamed(words.Text()).Index;
                              int levels = int(words.Number());
                              while (words.More()) Live::Ability.AcceptEvolution(index, int(words.Number()));
                              while (levels-- > 0) On::ApplyAbility.Post({index, true, Player::S()});
                          });
}  // namespace
