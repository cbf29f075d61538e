// Experience and level-ups of the player. After each level-up, the player chooses a card. Until then, the level-up
// counts as `levelUpsWithoutCard`.
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Vip.h"

int Player::GetExpForNextLevel() const { return Tuning().LevelUp[size_t(Level)]; }

float Player::GetExpBonus() const {
    const float membershipBonus = Save::VipMember.IsActive() ? Tuning().RatioVipExp : 0;
    return membershipBonus + GetStarBonus(StarType::Exp) + Utils::GetArtifactBuff(ArtifactBuffType::Exp);
}

// Gains at most one level, so that a large amount does not open several card panels in a row. The next gain or
// ApplyPendingLevelUps() continues with the remaining experience.
void Player::GainExp(int exp) {
    if (SpecialAbilityZB::AreSpecialItemsEnabled()) return;  // these items replace the experience
    const float bonus = GetExpBonus() * ExpBonus;            // an ability can multiply the bonus
    const float totalExp = (1 + bonus) * float(exp) + fractionalExp;
    Progress += int(totalExp);
    fractionalExp = totalExp - std::floor(totalExp);
    if (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ApplyPendingLevelUps() {
    while (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ForceLevelUp(int levelCount) {
    for (int i = 0; i < levelCount && !HasMaxLevel(); i++) {
        Progress += GetExpForNextLevel();
        LevelUp();
    }
}

bool Player::HasMaxLevel() const { return Level + 1 >= int(Tuning().LevelUp.size()); }
bool Player::HasEnoughExpForLevelUp() const { return !HasMaxLevel() && Progress >= GetExpForNextLevel(); }

void Player::LevelUp() {
    Progress -= GetExpForNextLevel();
    Level++;
    if (!IsDead()) Heal(MaxHp * Utils::GetArtifactBuff(ArtifactBuffType::HealOnUpLevel));
    levelUpsWithoutCard++;
}

ScopedHold Player::ShowLevelUpEffect() { return Pool::KeepSpawned(Pool::Spawn(*txtLevelUp, *posEffText)); }

// The saved game stores the level up to which the player has chosen cards, and the experience since then as a multiple
// of the experience for the next level. Example: 2.5 if this level-up needs 100 points and the hero has gained 250.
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
    int exp = Progress;
    for (int level = startLevel; level < endLevel; level++) exp += Tuning().LevelUp[size_t(level)];
    return exp;
}
