// Experience and level-ups of the player.
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Vip.h"

namespace {
// Returns the experience that the player needs to get from `startLevel` to `endLevel`.
int GetRequiredExp(int startLevel, int endLevel) {
    int totalExp = 0;
    for (int level = startLevel; level < endLevel; level++) totalExp += Tuning().LevelUp[size_t(level)];
    return totalExp;
}
}  // namespace

int Player::GetExpForNextLevel() const { return Tuning().LevelUp[size_t(Level)]; }

float Player::GetExpBonus() const {
    const float membershipBonus = Save::VipMember.IsActive() ? Tuning().RatioVipExp : 0;
    return membershipBonus + GetStarBonus(StarType::Exp) + Utils::GetArtifactBuff(ArtifactBuffType::Exp);
}

// Gains at most one level, so that a large amount does not open several card panels in a row. The next gain or
// ApplyPendingLevelUps() continues with the remaining experience.
void Player::GainExp(int exp) {
    if (SpecialAbilityZB::AreSpecialItemsEnabled()) return;
    const float bonus = GetExpBonus() * ExpBonus;  // an ability can multiply the bonus
    const float totalExp = (1 + bonus) * float(exp) + fractionalExp;
    Progress += int(totalExp);
    fractionalExp = totalExp - std::floor(totalExp);
    if (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ApplyPendingLevelUps() {
    while (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ForceLevelUp(int levelCount) {
    for (int i = 0; i < levelCount; i++) {
        Progress += GetExpForNextLevel();
        if (HasEnoughExpForLevelUp()) LevelUp();
    }
}

bool Player::HasEnoughExpForLevelUp() const {
    return Progress >= GetExpForNextLevel() && Level + 1 < int(Tuning().LevelUp.size());
}

void Player::LevelUp() {
    Progress -= GetExpForNextLevel();
    Level++;
    if (!IsDead()) Heal(MaxHp * Utils::GetArtifactBuff(ArtifactBuffType::HealOnUpLevel));
    waitingLevelUps++;
}

ScopedHold Player::ShowLevelUpEffect() { return Pool::KeepSpawned(Pool::Spawn(*txtLevelUp, *posEffText)); }

void Player::SaveHeroInCurrentRun(int unclaimedLevelUps) {
    const int levelWithChosenCards = Level - waitingLevelUps;
    const float levelUpsWithoutCards = GetLevelUpProgressSince(levelWithChosenCards, unclaimedLevelUps);
    Save::Hero.SetLevel(levelUpsWithoutCards, levelWithChosenCards);
    Save::Hero.SetPerHp(Hp / MaxHp);
    Save::Hero.LearntHp = BonusMaxHp;
    Save::Hero.Save();
}

// Returns 2.5 if the player has gained 250 experience points since `startLevel`, and the first of these level-ups needs
// 100 points. The saved game stores the experience in this form.
float Player::GetLevelUpProgressSince(int startLevel, int unclaimedLevelUps) const {
    const int maxLevel = int(Tuning().LevelUp.size());
    const int endLevel = std::min(Level + unclaimedLevelUps, maxLevel);
    const int totalExp = Progress + GetRequiredExp(startLevel, endLevel);
    const int expForFirstLevel = GetRequiredExp(startLevel, startLevel + 1);
    return float(totalExp) / float(expForFirstLevel);
}
