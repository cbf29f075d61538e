#pragma once
#include <optional>

#include "content/arena/Arena.h"
#include "save/run/Level.h"

// Makes up the opponents of a free-for-all.
namespace Lobby {

// One more opponent, as strong as that bracket says. He neither is called nor looks like the player or one of the
// others. `heroChance` takes the place of the bracket's chance that he is any hero, and not the first.
HeroPvpData GetHeroData(int rankPlayer, const std::vector<HeroPvpData>& others, std::optional<float> heroChance = {});
}  // namespace Lobby
