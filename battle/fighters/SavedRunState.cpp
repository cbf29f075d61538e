// Saves and restores the health and the level of the player's hero, so that the player can continue the run later.
//
// The saved level is the one up to which the player has chosen cards. The experience since then is saved as a multiple
// of the experience for the next level. Example: 2.5 if the next level needs 100 points and the hero has gained 250. So
// the player chooses the missing cards after the run was resumed.
#include "battle/fighters/Player.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"

void Player::RestoreRunState() {
    const int maxLevel = int(Tuning().LevelUp.size()) - 1;
    Hp *= Save::Hero.PerHp;
    Level = std::min(Save::Hero.Level, maxLevel);
    Progress = int(std::nearbyint(Save::Hero.PerLevel * float(GetExpForNextLevel())));
}

void Player::SaveHeroInCurrentRun(int levelUpsFromWheel) {
    const int levelWithChosenCards = Level - levelUpsWithoutCard;
    const int expSinceThen = GetExpSince(levelWithChosenCards, levelUpsFromWheel);
    const int expForNextLevel = Tuning().LevelUp[size_t(levelWithChosenCards)];
    Save::Hero.SetLevel(float(expSinceThen) / float(expForNextLevel), levelWithChosenCards);
    Save::Hero.SetPerHp(Hp / MaxHp);
    Save::Hero.LearntHp = BonusMaxHp;
    Save::Hero.Save();
}

int Player::GetExpSince(int startLevel, int additionalLevelUps) const {
    const int maxLevel = int(Tuning().LevelUp.size());
    const int endLevel = std::min(Level + additionalLevelUps, maxLevel);
    int exp = Progress;  // since the last level-up
    for (int level = startLevel; level < endLevel; level++) exp += Tuning().LevelUp[size_t(level)];
    return exp;
}
