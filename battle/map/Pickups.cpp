// All pickups of a battle.
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"

namespace {
Ref<Pickups> current;
}

Pickups* Pickups::GetCurrent() { return current; }

void Pickups::OnWake() { current = this; }

void Pickups::Update() {
    for (Hero* hero : Hero::GetAll())
        if (!hero->IsDead()) CollectInRange(*hero);
}

// Makes pickups in range fly to the hero. Bots cannot collect experience orbs.
void Pickups::CollectInRange(Hero& hero) {
    for (Pickup* pickup : pickups) {
        if (!pickup->CanBeCollectedBy(hero)) continue;
        const bool isInRange = (pickup->IsCollectedAutomatically() && hero.IsPlayer) ||
                               pickup->IsWithinRange(hero.Position(), hero.OrbRangeFactor);
        if (isInRange) pickup->Run(pickup->FlyToHero(hero));
    }
}

void Pickups::AttractAllExpOrbs(Hero& hero) {
    using State = Pickup::State;
    for (Pickup* pickup : pickups) {
        const bool isAvailable = pickup->state == State::Jumping || pickup->state == State::Lying;
        if (pickup->IsExpOrb() && isAvailable) pickup->Run(pickup->FlyToHero(hero));
    }
}

void Pickups::CollectPickupsBeforeMapChange(Player& player) {
    for (Pickup* pickup : std::vector(pickups)) {  // a copy, because released pickups remove themselves from `pickups`
        if (!pickup->WillReach(player)) continue;
        player.Loot(pickup->loot);
        Pool::Release(pickup->Owner());
    }
}

void Pickups::CollectFlyingPickups(Player& player) {
    for (Pickup* pickup : std::vector(pickups)) {
        if (pickup->IsExpOrb() || !pickup->WillReach(player)) continue;
        GrantLootWithoutHeroEffects(player, pickup->loot);
        Pool::Release(pickup->Owner());
    }
}

void Pickups::GrantLootWithoutHeroEffects(Player& player, const LootData& loot) {
    player.ReportCollectedLoot(loot);
    BattleRules::GetCurrent().OnLootCollected(player, loot);
}

void Pickups::AttractExpOrbViaWaypoint(Hero& hero, Point waypoint, float searchRadius) {
    auto isOrbNearWaypoint = [&](const Pickup* pickup) {
        const bool isWaitingOrb = pickup->IsExpOrb() && pickup->state == Pickup::State::Lying;
        return isWaitingOrb && Distance(pickup->Owner().WorldPosition(), waypoint) < searchRadius;
    };
    auto orb = std::ranges::find_if(pickups, isOrbNearWaypoint);
    if (orb != pickups.end()) (*orb)->Run((*orb)->FlyToHeroViaWaypoint(waypoint, &hero));
}

COMPONENT(Pickups);
