// An enemy that the player has left far behind teleports close to the player, so that nobody can run away from a wave.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "save/Tuning.h"

// Enemies that cannot teleport are never too far away.
bool Enemy::IsTooFarFromPlayer() const {
    const Player* player = GetPlayer();
    if (!player || !CanTeleport()) return false;
    const bool hasSmallField = BattleRules::GetCurrent().HasSmallBattlefield;
    const float maxDistance = hasSmallField ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    return Distance(Position(), player->Position()) > maxDistance;
}

void Enemy::TeleportCloseToPlayer() {
    const Player& player = *GetPlayer();
    TelePort(GetFreePositionAround(player.Position(), GetMinMaxTeleportDistance()));
}

Vec Enemy::GetMinMaxTeleportDistance() const {
    return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyPvp
                                                         : Tuning().RadiusSpawnEnemyWhenTeleport;
}

void Enemy::TelePort(Point position) {
    ClearStatusEffects();
    Owner().SetWorldPosition(position);
    StartSpawnAnimation();
}
