// Script conditions for the pizza battle.
#include "app/workshop/scripts/CountCoins.h"
#include "engine/script/Script.h"
#include "modes/pizza/ZoneBFData.h"

namespace {
const ScriptCondition pizzas("pizzas NUMBER", "the number of pizzas collected in the last pizza battle",
                             [](ScriptWords& words) { return words.ReadComparison().Check(Live::ZoneBF.Pizza); });

const ScriptCondition stars("stars NUMBER", "the number of stars reached in the last pizza battle",
                            [](ScriptWords& words) {
                                return words.ReadComparison().Check(Live::ZoneBF.GetEarnedStarCount());
                            });

const ScriptCondition prize("star coins NUMBER", "the coins for the stars reached in the last pizza battle",
                            [](ScriptWords& words) {
                                return words.ReadComparison().Check(CountCoins(Live::ZoneBF.GetReward()));
                            });
}  // namespace
