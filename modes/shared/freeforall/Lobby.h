#pragma once
#include <optional>

#include "content/arena/Arena.h"
#include "save/run/Level.h"

// Generates opponents for free-for-all battles.
namespace Lobby {

// Generates an opponent with the strength for `rankPlayer` tournament points. Its name and hero differ from the
// player's and from `others`. `heroChance` overrides the probability that the opponent has a random hero instead of the
// first hero.
HeroPvpData GetHeroData(int rankPlayer, const std::vector<HeroPvpData>& others, std::optional<float> heroChance = {});
}  // namespace Lobby
