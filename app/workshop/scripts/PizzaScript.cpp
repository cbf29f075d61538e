// What scripts say about the pizza battle.
#include "app/workshop/scripts/CountCoins.h"
#include "engine/script/Script.h"
#include "modes/pizza/ZoneBFData.h"

namespace {
const ScriptCondition pizzas("pizzas NUMBER", "so many have been gathered in the last pizza battle",
                             [](ScriptWords& words) { return words.ReadComparison()(Live::ZoneBF.Pizza); });

const ScriptCondition stars("stars NUMBER", "so many stars they are worth",
                            [](ScriptWords& words) { return words.ReadComparison()(Live::ZoneBF.GetStarCount()); });

const ScriptCondition prize("star coins NUMBER", "so many coins those stars bring", [](ScriptWords& words) {
    return words.ReadComparison()(CountCoins(Live::ZoneBF.GetReward()));
});
}  // namespace
