// A plane that crosses the screen and drops crates with supplies, first one after the other, and then several at once.
#include "battle/map/SupportPlane.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

COMPONENT(SupportPlane);

namespace {
// Whether the player has to kill a boss in the current level. The bonus stage after the boss belongs to the same level.
bool IsBossLevelOrBonusStage() {
    const ZoneLevels* levels = ZoneLevels::GetCurrent();
    return levels && levels->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
}
}  // namespace

Routine SupportPlane::FlyAndDropCrates(CrateDelivery delivery) {
    Sound::Play("plane", Owner());
    constexpr float heightAboveCenter = 2.2f;
    constexpr float flightDuration = 3.2f;  // seconds
    constexpr float timeToHero = 1;         // after this part of the flight, the plane is above the hero
    Tween flight = FlyAcrossScreen(Owner(), heightAboveCenter, flightDuration);
    co_await Seconds(timeToHero);
    co_await DropAllCrates(delivery);
    co_await flight;
    Pool::Release(Owner());
}

Routine SupportPlane::DropAllCrates(CrateDelivery delivery) {
    using Landing = Crate::LandingResult;
    const bool opensSequentialCrates = delivery.OpensCratesInBossLevels && IsBossLevelOrBonusStage();
    const Landing sequentialCrateLanding = opensSequentialCrates ? Landing::BreaksOpen : Landing::StaysClosed;
    for (const LootData& loot : delivery.SequentialCrates) {
        DropCrate(loot, delivery, sequentialCrateLanding);
        co_await Seconds(delivery.CrateInterval);
    }
    for (const LootData& loot : delivery.SimultaneousCrates) DropCrate(loot, delivery, Landing::StaysClosed);
}

void SupportPlane::DropCrate(const LootData& loot, const CrateDelivery& delivery, Crate::LandingResult landing) {
    const Human* recipient = delivery.Recipient ? delivery.Recipient.Get() : GetPlayer();
    if (!recipient) return;
    auto& crate = *Pool::Spawn<Crate>(CrateTemplate(), *Owner().Parent());
    crate.HiddenLoot = loot;
    crate.CollectsAutomatically = delivery.CollectsAutomatically;
    const Point landingPosition = GetFreePositionAround(recipient->Position(), delivery.DistanceRange);
    crate.FallTo(landingPosition, delivery.FallSpeed, landing);
}
