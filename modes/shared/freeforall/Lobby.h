#pragma once
#include <optional>

#include "content/arena/Arena.h"
#include "save/run/Level.h"

// Generates opponents for free-for-all battles.
namespace Lobby {

// Generates an opponent whose strength matches `playerPoints` tournament points. The name differs from the player's
// name and the names in `existingOpponents`. `chanceOfRandomHero` overrides the probability that the opponent uses a
// random hero instead of the default hero.
HeroPvpData GetHeroData(int playerPoints, const std::vector<HeroPvpData>& existingOpponents,
                        std::optional<float> chanceOfRandomHero = {});
}  // namespace Lobby
