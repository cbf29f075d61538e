#pragma once
#include <optional>

#include "content/arena/Arena.h"
#include "save/run/Level.h"

// Creates opponents for free-for-all battles.
namespace Lobby {

// Creates an opponent with the strength for these tournament points. Its name and hero differ from the player's and
// from `others`. `heroChance` overrides the probability of a random hero instead of the first one.
HeroPvpData GetHeroData(int rankPlayer, const std::vector<HeroPvpData>& others, std::optional<float> heroChance = {});
}  // namespace Lobby
