#include "battle/campaign/BonusStage.h"

#include "battle/campaign/TelePort.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "battle/map/Arrow.h"
#include "battle/map/SupportPlane.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/analytics/FirebaseManager.h"

namespace {
constexpr float portalDistance = 4;  // distance from the hero
constexpr float delayAfterBoss = 2;  // seconds after the boss has died

SupportPlane::CrateDelivery CreateRandomDelivery() {
    const GameConfig& config = Tuning();
    const Breakable::Content possibleLoot{.Coin = config.CoinBonusStage,
                                          .Hp = config.PerHpBonusStage,
                                          .Diamond = config.DiamondBonusStage,
                                          .Weights = config.RarityDropBonusStage};
    SupportPlane::CrateDelivery delivery{.DistanceRange = config.RadiusDropBonusStage,
                                         .CrateInterval = config.DelayDropBonusStage,
                                         .FallSpeed = config.SpeedArkBonusStage,
                                         .CollectsAutomatically = true};
    for (int i = 0; i < config.NumberDropBonusStage; i++)
        delivery.SequentialCrates.push_back(possibleLoot.PickRandomLoot());
    return delivery;
}

// Returns the parent of the objects on the battlefield.
Object& GetBattlefield() { return *Factory::GetCurrent()->posEnemy; }

void ReportStart() {
    Save::General.SetLastTimeBonus();
    Save::MarkRecordsChanged();
    FirebaseManager::OnLevelBonusStart();
}
}  // namespace

Routine BonusStage::DropRewardsAndOpenPortal() {
    co_await Seconds(delayAfterBoss);
    ReportStart();
    const SupportPlane::CrateDelivery rewards = CreateRandomDelivery();
    Pool::Spawn<SupportPlane>(*supportPlane, GetBattlefield())->StartDelivery(rewards);
    co_await OpenPortalAndWait(Tuning().DelayTeleportBonusStage);
    FirebaseManager::OnLevelBonusComplete();
}

Routine BonusStage::OpenPortalAndWait(float delay) {
    co_await Seconds(delay);
    const Ref<TelePort> portal = OpenPortal();
    co_await Until([portal] { return !portal; });  // the portal disappears when it closes
}

TelePort& BonusStage::OpenPortal() {
    const Player& player = *GetPlayer();
    TelePort& portal = *Pool::Spawn<TelePort>(*telePort, GetBattlefield());
    portal.Owner().SetWorldPosition(GetFreePositionAround(player.Position(), portalDistance));
    portal.StartCloseTimeout();
    if (player.arrow) player.arrow->Follow(portal.Owner());
    return portal;
}

COMPONENT(BonusStage);
