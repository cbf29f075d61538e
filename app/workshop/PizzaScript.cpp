// What scripts say about the pizza battle.
#include "engine/script/Script.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/shared/SideBattle.h"

namespace {
const ScriptQuestion pizzas("pizzas NUMBER", "so many have been gathered in the last pizza battle",
                            [](ScriptWords& words) { return words.Comparison()(Live::ZoneBF.Pizza); });

const ScriptQuestion stars("stars NUMBER", "so many stars they are worth",
                           [](ScriptWords& words) { return words.Comparison()(Live::ZoneBF.Stars()); });

const ScriptQuestion prize("star coins NUMBER", "so many coins those stars bring", [](ScriptWords& words) {
    double coins = 0;
    for (const LootData& loot : Live::ZoneBF.Reward())
        if (loot.Currency() && loot.Currency()->Type == CurrencyType::Coin) coins += double(loot.Currency()->Value);
    return words.Comparison()(coins);
});

const ScriptQuestion seconds("seconds left NUMBER", "on the clock of a battle beside the campaign",
                             [](ScriptWords& words) {
                                 if (!SideBattle::S()) throw ScriptFault{"there is no battle with a clock"};
                                 return words.Comparison()(SideBattle::S()->Clock().Left());
                             });
}  // namespace
