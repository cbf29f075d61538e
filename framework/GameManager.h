#pragma once
#include "engine/Fields.h"

ENUM(GameMode, Normal, BattleFood, Pvp, Tournament, Titan, Halloween, Christmas, DailyBoss, NewHeroMode)

// What is being played.
namespace GameManager {

inline GameMode Mode = GameMode::Normal;      // whose rules the battle follows
inline GameMode RealMode = GameMode::Normal;  // what the player has chosen; some events are played by the normal rules

}  // namespace GameManager
