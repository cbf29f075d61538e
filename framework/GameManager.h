#pragma once
#include <optional>

#include "engine/base/Fields.h"

ENUM(GameMode, Normal, BattleFood, Pvp, Tournament, Titan, Halloween, Christmas, DailyBoss, NewHeroMode)

// Results of the last battle, which the menu uses.
namespace GameManager {

inline GameMode MenuTabAfterBattle = GameMode::Normal;  // the menu opens this battle's tab and resets the value
inline std::optional<int> JustWonZone;  // set only by the campaign; reset when the menu has shown what the zone unlocks
// Whether the player won the last battle. Also true after a complete arena match.
inline bool WasLastBattleSuccessful = false;

// Clears the result of the last battle, so that the menu reacts to it only once.
inline void ClearBattleResult() {
    JustWonZone.reset();
    WasLastBattleSuccessful = false;
}

}  // namespace GameManager
