#include "battle/BonusStage.h"

#include "battle/Breakable.h"
#include "battle/Factory.h"
#include "battle/Pickup.h"
#include "battle/Places.h"
#include "battle/Player.h"
#include "engine/Camera.h"
#include "engine/Pool.h"
#include "engine/Sound.h"
#include "engine/World.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "panels/UIConfirm.h"
#include "save/Tuning.h"
#include "save/player/General.h"

void BonusStage::OnWake() {
    Listen(On::BonusStage, &BonusStage::OnBonusStage);
    Listen(On::OpenTeleport, &BonusStage::OnOpenTeleport);
    Listen(On::RunGame, &BonusStage::OnRunGame);
}

Routine BonusStage::Celebrate(bool isWin) {
    co_await Seconds(isWin ? 2 : .1);
    collecting = Pickups::S()->Coming.Take();
    Save::General.SetLastTimeBonus();
    Save::General.Save();
    Rect seen = Camera::S()->Seen();
    Object& plane = Pool::Spawn(*supportPlane, *Factory::S()->posEnemy);
    plane.SetWorldPosition({seen.X - 3, seen.Center().Y + 3});
    Sound::Play("wave");
    MoveToWorld(plane, {seen.Right() + 3, seen.Center().Y + 3}, {.Seconds = 4, .Curve = Ease::Linear}).Then([&plane] {
        Pool::GiveBack(plane);
    });
    Run(DropCrates());
    co_await Seconds(Tuning().DelayTeleportBonusStage);
    OpenPortal(isWin);
}

Routine BonusStage::DropCrates() {
    const GameConfig& t = Tuning();
    for (int i = 0; i < t.NumberDropBonusStage; i++) {
        Point where = FreePlaceAround(Player::S()->Position(), MathExtension::Random(t.RadiusDropBonusStage));
        auto* box = Pool::Spawn<Breakable>(*crate, *Factory::S()->posEnemy);
        box->Inside = {float(t.CoinBonusStage), t.PerHpBonusStage, float(t.DiamondBonusStage), t.RarityDropBonusStage};
        box->Owner().SetWorldPosition(where + Vec{0, 12});
        MoveToWorld(box->Owner(), where, {.Seconds = .9f, .Curve = Ease::InQuad}).Then([box] { box->OnBreak({}); });
        co_await Seconds(t.DelayDropBonusStage);
    }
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

void TelePort::Set(bool win) {
    isWin = win;
    used = false;
    waiting = Run(GoOnAlone());
}

// Once the hero has come, there is time to answer.
void TelePort::OnTeleEnter(Collider&) {
    waiting.Kill();
    if (auto* confirm = World::Find<UIConfirm>())
        confirm->OnShow(ConfirmType::NoYes, "Title Confirm Teleport", "Des Confirm Teleport", true,
                        [me = Ref<TelePort>(this)] {
                            if (me) me->GoOn();
                        },
                        {});
    else GoOn();
}

Routine TelePort::GoOnAlone() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    GoOn();
}

void TelePort::GoOn() {
    if (std::exchange(used, true)) return;
    Pool::GiveBack(Owner());
    if (isWin) On::WinGame.Post();
    else On::AcceptAbility.Post(ShowAbilityType::ClearWave);
}

COMPONENT(BonusStage)
COMPONENT(TelePort)
