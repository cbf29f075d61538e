#include "battle/campaign/BonusStage.h"

#include "battle/campaign/TelePort.h"
#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "battle/map/Arrow.h"
#include "battle/map/SupportPlane.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/analytics/FirebaseManager.h"

void BonusStage::OnWake() {
    Listen(On::BonusStage, &BonusStage::OnBonusStage);
    Listen(On::OpenTeleport, &BonusStage::OnOpenTeleport);
}

Routine BonusStage::Celebrate(bool isWin) {
    co_await Seconds(isWin ? 2 : .1);
    Save::General.SetLastTimeBonus();
    Save::General.Save();
    FirebaseManager::OnLevelBonusStart();
    const GameConfig& t = Tuning();
    SupportPlane::Cargo cargo{.Radius = t.RadiusDropBonusStage,
                              .Delay = t.DelayDropBonusStage,
                              .Speed = t.SpeedArkBonusStage,
                              .IsCollect = true};
    Breakable::Content finds{t.CoinBonusStage, t.PerHpBonusStage, t.DiamondBonusStage, t.RarityDropBonusStage};
    for (int i = 0; i < t.NumberDropBonusStage; i++) cargo.Finds.push_back(finds.Draw());
    Pool::Spawn<SupportPlane>(*supportPlane, *Factory::S()->posEnemy)->Set(cargo);
    co_await Seconds(t.DelayTeleportBonusStage);
    OpenPortal(isWin);
}

// An event's boss leaves no plane, only the way out.
Routine BonusStage::OpenLater(bool isWin) {
    co_await Seconds(Tuning().Halloween_OpenTeleportDelay);
    OpenPortal(isWin);
}

void BonusStage::OpenPortal(bool isWin) {
    auto* portal = Pool::Spawn<TelePort>(*telePort, *Factory::S()->posEnemy);
    portal->Owner().SetWorldPosition(FreePlaceAround(Player::S()->Position(), 4));
    portal->Set(isWin);
    if (Player::S()->arrow) Player::S()->arrow->Follow(portal->Owner());
}

COMPONENT(BonusStage)
