// Health that enemies drop when the player needs it.
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Loot.h"
#include "content/battle/Zone.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"

namespace {
// Returns the probability that a kill drops health. The less health the player has, the higher the probability. Returns
// nullopt if the player has enough health.
std::optional<double> FindHealthDropChance(const ZoneEntity& zone, float healthFraction) {
    // `LimitDrop` contains health fractions in descending order, and `RateDrop` a probability for each of them.
    std::optional<double> chance;
    for (size_t i = 0; i < zone.LimitDrop.size() && healthFraction <= zone.LimitDrop[i]; i++) chance = zone.RateDrop[i];
    return chance;
}
}  // namespace

// Drops health at random after a kill. A cooldown and a maximum for each run limit the number of drops.
void Player::TryDropHealthPickup(Point position) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    const bool isLimitReached = Live::Zone.DropHp >= zone.MaxDrop;
    if (isLimitReached || healthDropCooldown.IsRunning()) return;
    const std::optional<double> dropChance = FindHealthDropChance(zone, Hp / MaxHp);
    const bool dropsHealth = dropChance && MathExtension::RollChance(*dropChance);
    if (dropsHealth) DropHealthPickup(position);
}

void Player::DropHealthPickup(Point position) {
    Live::Zone.DropHpSuccess();  // counts the pickup
    BattleRules::GetCurrent().DropLoot({LootType::Hp, Tuning().PerHpDropKillEnemy}, position,
                                       {.Offset = DropMotion::NoOffset, .Lifetime = Tuning().ExitTimeHp});
    Run(healthDropCooldown, WaitForHealthPickupCooldown());
}

Routine Player::WaitForHealthPickupCooldown() { co_await Seconds(Tuning().CooldownDropHpKillEnemy); }
