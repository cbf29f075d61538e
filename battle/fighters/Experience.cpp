// Experience and level-ups of the player. After each level-up, the player chooses a card. Until then, the level-up
// counts as `levelUpsWithoutCard`. `Progress` is the experience since the last level-up.
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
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
    const float abilityFactor = ExpBonus;                    // multiplies all other bonuses
    const float bonus = GetExpBonus() * abilityFactor;
    const float totalExp = (1 + bonus) * float(exp) + fractionalExp;
    Progress += int(totalExp);
    fractionalExp = totalExp - std::floor(totalExp);
    if (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ApplyPendingLevelUps() {
    while (HasEnoughExpForLevelUp()) LevelUp();
}

// Grants the missing experience, so that the player keeps the experience since the last level-up.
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
