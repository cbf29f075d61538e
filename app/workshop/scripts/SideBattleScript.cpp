// Script commands and conditions for all battles outside of the campaign.
#include "battle/abilities/Cards.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "modes/shared/SideBattle.h"

namespace {
SideBattle& TheBattle() {
    if (!SideBattle::S()) throw ScriptError{"there is no battle beside the campaign"};
    return *SideBattle::S();
}

const ScriptCommand leave("leave seconds NUMBER", "sets the remaining time of a battle outside of the campaign",
                          [](ScriptWords& words) { TheBattle().GetClock().Start(int(words.ReadNumber())); });

const ScriptCondition seconds("seconds left NUMBER", "the remaining time of a battle outside of the campaign",
                              [](ScriptWords& words) {
                                  return words.ReadComparison()(TheBattle().GetClock().GetSecondsLeft());
                              });

ScriptResult IsDealt(ScriptWords& words) {
    std::string name = words.ReadText();
    auto cards = Cards::Deal(int(TheBattle().Abilities->size()));
    bool isDealt = std::ranges::any_of(cards, [&](auto& card) { return NameOf(card.Ability->Type) == name; });
    return {isDealt, isDealt ? "it may" : "it will not"};
}
ScriptResult LevelOfKit(ScriptWords& words) {
    const Hero* hero = Hero::GetAll().at(size_t(words.ReadNumber()));
    const bool isWeapon = words.ReadText() == "weapon";
    const int from = isWeapon ? Constant::WeaponAbilityMin : Constant::HeroAbilityMin;
    auto ability = hero->Picks.Ability.lower_bound(from);
    bool isThere = ability != hero->Picks.Ability.end() && (isWeapon || ability->first < Constant::WeaponAbilityMin);
    return words.ReadComparison()(isThere ? hero->Picks.GetEffectiveLevel(ability->first) : 0);
}
const ScriptCondition kit("kit HERO own|weapon NUMBER",
                          "the level at which the ability of a hero or the hero's weapon acts; 0 is the player",
                          LevelOfKit);

const ScriptCondition card("card ABILITY",
                           "the current battle outside of the campaign may offer this card: card Magnet", IsDealt);
}  // namespace
