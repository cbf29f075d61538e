// What scripts say about the pizza battle.
#include "app/workshop/scripts/CoinsIn.h"
#include "engine/script/Script.h"
#include "modes/pizza/ZoneBFData.h"

namespace {
const ScriptQuestion pizzas("pizzas NUMBER", "so many have been gathered in the last pizza battle",
                            [](ScriptWords& words) { return words.Comparison()(Live::ZoneBF.Pizza); });

const ScriptQuestion stars("stars NUMBER", "so many stars they are worth",
                           [](ScriptWords& words) { return words.Comparison()(Live::ZoneBF.Stars()); });

const ScriptQuestion prize("star coins NUMBER", "so many coins those stars bring",
                           [](ScriptWords& words) { return words.Comparison()(CoinsIn(Live::ZoneBF.Reward())); });
}  // namespace
