// Script commands and conditions for all battles outside of the campaign.
#include "battle/abilities/Cards.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "modes/shared/SideBattle.h"

namespace {
SideBattle& GetBattle() {
    if (!SideBattle::GetCurrent()) throw ScriptError{"there is no battle outside of the campaign"};
    return *SideBattle::GetCurrent();
}

const ScriptCommand leave("leave seconds NUMBER", "sets the remaining time of a battle outside of the campaign",
                          [](ScriptWords& words) { GetBattle().GetClock().Start(int(words.ReadNumber())); });

const ScriptCondition seconds("seconds left NUMBER", "the remaining time of a battle outside of the campaign",
                              [](ScriptWords& words) {
                                  return words.ReadComparison()(GetBattle().GetClock().GetSecondsLeft());
                              });

ScriptResult CanOfferCard(ScriptWords& words) {
    std::string name = words.ReadText();
    auto cards = Cards::DrawRandomCards(int(GetBattle().Abilities->size()));
    bool canBeOffered = std::ranges::any_of(cards, [&](auto& card) { return GetEnumName(card.Ability->Type) == name; });
    return {canBeOffered, canBeOffered ? "an offered card" : "a withheld card"};
}
ScriptResult CompareAbilityLevel(ScriptWords& words) {
    const Hero* hero = Hero::GetAll().at(size_t(words.ReadNumber()));
    const bool isWeapon = words.ReadText() == "weapon";
    const int firstAbility = isWeapon ? Constant::WeaponAbilityMin : Constant::HeroAbilityMin;
    auto ability = hero->Picks.Ability.lower_bound(firstAbility);
    bool exists = ability != hero->Picks.Ability.end() && (isWeapon || ability->first < Constant::WeaponAbilityMin);
    return words.ReadComparison()(exists ? hero->Picks.GetLevelWithBonus(ability->first) : 0);
}
const ScriptCondition kit("kit HERO own|weapon NUMBER",
                          "the level at which the ability of a hero or the hero's weapon acts; 0 is the player",
                          CompareAbilityLevel);

const ScriptCondition card("card ABILITY",
                           "the current battle outside of the campaign may offer this card: card Magnet", CanOfferCard);
}  // namespace
