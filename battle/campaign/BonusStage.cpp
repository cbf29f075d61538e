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

SupportPlane::Delivery CreateRandomDelivery() {
    const GameConfig& config = Tuning();
    SupportPlane::Delivery delivery{.DistanceRange = config.RadiusDropBonusStage,
                                    .CrateInterval = config.DelayDropBonusStage,
                                    .FallSpeed = config.SpeedArkBonusStage,
                                    .CollectsAutomatically = true};
    Breakable::Content possibleLoot{.Coin = config.CoinBonusStage,
                                    .Hp = config.PerHpBonusStage,
                                    .Diamond = config.DiamondBonusStage,
                                    .Weights = config.RarityDropBonusStage};
    for (int i = 0; i < config.NumberDropBonusStage; i++)
        delivery.SequentialCrates.push_back(possibleLoot.PickRandomLoot());
    return delivery;
}
}  // namespace

Routine BonusStage::DropRewardsAndOpenPortal() {
    co_await Seconds(delayAfterBoss);
    Save::General.SetLastTimeBonus();
    Save::MarkRecordsChanged();
    FirebaseManager::OnLevelBonusStart();
    SupportPlane::Delivery delivery = CreateRandomDelivery();
    Pool::Spawn<SupportPlane>(*supportPlane, *Factory::GetCurrent()->posEnemy)->Set(delivery);
    co_await OpenPortal(Tuning().DelayTeleportBonusStage);
    FirebaseManager::OnLevelBonusComplete();
}

Routine BonusStage::OpenPortal(float delay) {
    co_await Seconds(delay);
    Ref<TelePort> portal = Pool::Spawn<TelePort>(*telePort, *Factory::GetCurrent()->posEnemy);
    portal->Owner().SetWorldPosition(GetFreePositionAround(Player::S()->Position(), portalDistance));
    portal->StartCloseTimeout();
    if (Player::S()->arrow) Player::S()->arrow->Follow(portal->Owner());
    co_await Until([portal] { return !portal; });
}

COMPONENT(BonusStage);
