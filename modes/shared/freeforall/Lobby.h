#pragma once
#include <optional>

#include "content/arena/Arena.h"
#include "save/run/Level.h"

// Generates opponents for free-for-all battles.
namespace Lobby {

// Generates an opponent whose strength matches `rankPlayer` tournament points. The name differs from the player's name
// and the names in `others`. `heroChance` overrides the probability that the opponent uses a random hero instead of the
// default hero.
HeroPvpData GetHeroData(int rankPlayer, const std::vector<HeroPvpData>& others, std::optional<float> heroChance = {});
}  // namespace Lobby
