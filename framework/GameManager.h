#pragma once
#include <optional>

#include "engine/base/Fields.h"

ENUM(GameMode, Normal, BattleFood, Pvp, Tournament, Titan, Halloween, Christmas, DailyBoss, NewHeroMode)

// What the menu has to know of the battle that the player comes from. When the game goes to the background,
// On::PauseGame is posted.
namespace GameManager {

inline GameMode LastBattle = GameMode::Normal;  // the menu opens with its tab, and forgets it
inline std::optional<int> JustWonZone;          // of the campaign; until the menu has shown what that has opened
inline bool EndedWell = false;                  // a run or a duel was won, or an arena match has had its time

}  // namespace GameManager
