// What the player gets for kills and collected items.
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"

// Kills grant neither experience nor health in battles without level-ups.
void Player::OnKillEnemy(const EnemyDieData& death) {
    if (death.Agent != this || !BattleRules::GetCurrent().HasLevelUps) return;
    TryDropHealthPickup(death.Position);
    GainExp(death.Exp);
}

void Player::Loot(const LootData& loot) {
    Hero::Loot(loot);
    if (gain) gain->Play();
    BattleRules::GetCurrent().OnLootCollected(*this, loot);
}

CurrencyData Player::AddLuckBonus(CurrencyData currency) const {
    if (currency.Type != CurrencyType::Coin) return currency;
    float extraCoins = std::max(0.f, Luck) * float(currency.Value) / 100;
    currency.Value += uint64_t(std::nearbyint(extraCoins));
    return currency;
}
