#include "battle/map/SupportPlane.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Ark, Breakable)
COMPONENT(SupportPlane)

void Ark::DropContent(Point position) {
    if (CollectsAutomatically) Drops::SpawnAutoCollectedLoot(HiddenLoot, position);
    else BattleRules::GetCurrent().DropLoot(HiddenLoot, position, {.Offset = DropMotion::NoOffset});
}

Routine Ark::FallAndLand(Point position, float speed, bool breaksOnLanding) {
    constexpr float spawnMargin = 1.5f;  // distance above the visible area
    Point start{position.X, Camera::GetCurrent()->GetVisibleArea().MaxY() + spawnMargin};
    Owner().SetWorldPosition(start);
    SetLanded(false);
    chute->SetActive(true);
    co_await MoveToWorld(Owner(), position, {.Seconds = Distance(start, position) / speed, .Curve = Ease::Linear});
    chute->SetActive(false);
    SetLanded(true);
    if (breaksOnLanding) Break();
}

Routine SupportPlane::FlyAndDropCrates(Cargo cargo) {
    Sound::Play("plane", Owner());
    constexpr float height = 2.2f, seconds = 3.2f;
    Tween crossing = FlyAcrossScreen(Owner(), height, seconds);
    co_await Seconds(1);  // until the plane is above the hero
    bool isBossLevel =
        ZoneLevels::GetCurrent() && ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
    for (auto& loot : cargo.SingleDrops) {
        DropCrate(loot, cargo, isBossLevel);
        co_await Seconds(cargo.Delay);
    }
    for (auto& loot : cargo.FinalDrops) DropCrate(loot, cargo, false);
    co_await crossing;
    Pool::Release(Owner());
}

void SupportPlane::DropCrate(const LootData& loot, const Cargo& cargo, bool breaksOnLanding) {
    Human* recipient = cargo.Recipient ? cargo.Recipient.Get() : Player::S();
    if (!recipient) return;
    auto& crate = *Pool::Spawn<Ark>(*ark, *Owner().Parent());
    crate.HiddenLoot = loot;
    crate.CollectsAutomatically = cargo.CollectsAutomatically;
    crate.FallTo(GetFreePositionAround(recipient->Position(), cargo.DistanceRange), cargo.Speed, breaksOnLanding);
}
