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
                          [](ScriptWords& words) { GetBattle().GetClock().Start(int(words.ReadNextNumber())); });

const ScriptCondition seconds("seconds left NUMBER", "the remaining time of a battle outside of the campaign",
                              [](ScriptWords& words) {
                                  return words.ReadComparison().Check(GetBattle().GetClock().GetSecondsLeft());
                              });

ScriptResult CanOfferCard(ScriptWords& words) {
    const std::string abilityName = words.ReadNextText();
    const int abilityCount = int(GetBattle().Abilities->size());
    const auto allCards = Cards::DrawRandomCards(abilityCount);
    const bool canBeOffered =
        std::ranges::any_of(allCards, [&](auto& card) { return GetEnumName(card.Ability->Type) == abilityName; });
    return {canBeOffered, canBeOffered ? "an offered card" : "a withheld card"};
}

// Returns the first ability with an index from `minIndex` to `endIndex` - 1, or nullopt if the hero has none.
std::optional<int> FindAbility(const Hero& hero, int minIndex, int endIndex) {
    const auto ability = hero.LearntAbilities.Ability.lower_bound(minIndex);
    const bool exists = ability != hero.LearntAbilities.Ability.end() && ability->first < endIndex;
    if (!exists) return std::nullopt;
    return ability->first;
}
std::optional<int> FindHeroAbility(const Hero& hero) {
    return FindAbility(hero, Constant::HeroAbilityMin, Constant::WeaponAbilityMin);
}
std::optional<int> FindWeaponAbility(const Hero& hero) {
    return FindAbility(hero, Constant::WeaponAbilityMin, std::numeric_limits<int>::max());
}

ScriptResult CompareAbilityLevel(ScriptWords& words) {
    const Hero& hero = *Hero::GetAll().at(size_t(words.ReadNextNumber()));
    const bool isWeapon = words.ReadNextText() == "weapon";
    const std::optional<int> ability = isWeapon ? FindWeaponAbility(hero) : FindHeroAbility(hero);
    const int level = ability ? hero.LearntAbilities.GetLevelWithBonus(*ability) : 0;
    return words.ReadComparison().Check(level);
}
const ScriptCondition kit("kit HERO own|weapon NUMBER",
                          "the level at which the ability of a hero or the hero's weapon acts; 0 is the player",
                          CompareAbilityLevel);

const ScriptCondition card("card ABILITY",
                           "the current battle outside of the campaign may offer this card: card Magnet", CanOfferCard);
}  // namespace
