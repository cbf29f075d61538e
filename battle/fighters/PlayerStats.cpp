// Loads the stats of the player's hero, including the bonuses of its stars, equipment and artifacts.
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

// Also restores the health and the level from the saved run if the battle has levels (SavedRunState.cpp).
void Player::LoadStats() {
    Hero::LoadStats();
    StatStar.clear();
    for (auto& [type, star] : Utils::StarStat(Save::Hero.Skin)) StatStar[type] = star.Value;
    LoadSavedStats();
    if (BattleRules::GetCurrent().HasLevelUps) RestoreRunState();
}

void Player::LoadSavedStats() {
    DamageUtils::HeroStats stats = DamageUtils::GetHeroStats(*Entity);
    Dmg.Base = stats.Dmg;
    MaxHp = stats.MaxHp;
    Hp = MaxHp;
    RateCrit = stats.RateCrit;
    DmgCrit = stats.DmgCrit;
    SpeedMove.Base = stats.SpeedMove;
    RotateSpeed.Base = stats.RotateSpeed;
    DmgNegate = stats.DmgNegate;
    Luck = stats.Luck;
}

float Player::GetDamageBeforeArmor(const DamageData& hit) const {
    return Hero::GetDamageBeforeArmor(hit) * (1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage));
}
