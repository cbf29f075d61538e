#pragma once
#include "engine/base/Fields.h"

ENUM(GameMode, Normal, BattleFood, Pvp, Tournament, Titan, Halloween, Christmas, DailyBoss, NewHeroMode)
ENUM(GameStatus, None = -1, Lose, Win)

// What is being played. When the game goes to the background, On::PauseGame is posted.
namespace GameManager {

inline GameMode Mode = GameMode::Normal;      // whose rules the battle follows
inline GameMode RealMode = GameMode::Normal;  // what the player has chosen; some events are played by the normal rules
inline GameStatus Status = GameStatus::None;  // how the last battle ended
inline bool IsJustOpenApp = true;             // the menu has not yet greeted the player

}  // namespace GameManager
