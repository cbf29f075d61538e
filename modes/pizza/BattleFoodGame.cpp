#include "modes/pizza/BattleFoodGame.h"

#include "battle/campaign/RunPay.h"
#include "battle/fight/Factory.h"
#include "battle/map/MapEdges.h"
#include "battle/map/Pickup.h"
#include "engine/device/Language.h"
#include "engine/view/Camera.h"
#include "engine/world/World.h"
#include "framework/TimingTag.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/pizza/ZoneBattleFood.h"
#include "modes/pizza/screens/UICDTimeBF.h"
#include "modes/shared/SideScene.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/events/Pizza.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "ui/battle/end/UIRevive.h"

COMPONENT(BattleFoodGame, SideBattle)

namespace {
constexpr float cameraFlight = 1;  // seconds to a big enemy, and as many back
}  // namespace

void BattleFoodGame::OnWake() {
    Wake(GameMode::BattleFood, Base::AbilityBattleFood);
    KnivesTurnAlways = true;
    Live::ZoneBF.Clear();
    Listen(On::LootPizza, &BattleFoodGame::OnLootPizza);
    Listen(On::WarningEnemy, &BattleFoodGame::OnWarningEnemy);
}

float BattleFoodGame::DamageTaken(const Hero&, const DamageData& damage) {
    return damage.Value * Tuning().BattleFoodBonusKnifeDamageMul;
}

void BattleFoodGame::HitByNuclear(DamageData damage) { Factory::S()->HitByNuclear(damage); }

// The lanes go on beyond the edges, where the player cannot follow.
void BattleFoodGame::Drop(const LootData& loot, Point from, const Hop& hop) {
    constexpr float roomToHop = 1;
    SideBattle::Drop(loot, MapEdges::Within(from, roomToHop), hop);
}

Routine BattleFoodGame::Course() {
    SpawnPlayer(PlaceOf(0));
    Clock().Set(Tuning().CountdownTimeBF);

    On::BattleFoodShowAbilityBattle.Post(Tuning().BattleFood_NumberAbilitySelect);
    co_await Pick(Tuning().BattleFood_NumberAbilitySelect);
    On::BattleFoodEndChooseAbilityBattle.Post();

    On::RunGame.Post();
    Save::General.StartBattleFood();
    co_await CountIn();
    Clock().Start(Clock().Left());

    co_await Gather();
    if (Player::S()->IsDead()) {
        co_await AskToRevive();
        co_await Gather();
    }
    if (Player::S()->IsDead()) co_return EndGame();
    co_await TimeUp();
}

Routine BattleFoodGame::CountIn() {
    auto* hud = World::Find<UICDTimeBF>();
    for (const char* count : {"2", "1"}) {
        hud->Announce(count);
        co_await Seconds(1);
    }
    hud->Announce(Tr("Start"));
    On::SpawnEnemyBattleFood.Post();
    co_await Seconds(1);
}

void BattleFoodGame::OnLootPizza(int count) {
    if (!IsOver()) Live::ZoneBF.Pizza += count;
}

void BattleFoodGame::OnWarningEnemy(Object* enemy) {
    if (!enemy) return;
    Point enters = MapEdges::Within(enemy->WorldPosition(), 0);
    Camera::S()->FlyToAndBack(enters, cameraFlight, cameraFlight, Tuning().TimeStayCamera);
    Run(Warning());
}

// Nobody new comes while the camera is away. Those who are there walk on, but cannot hurt whom one does not see.
Routine BattleFoodGame::Warning() {
    Hold safe = Player::S()->Immune.Acquire();
    Hold lanes = Routines::Pause(TimingTag::BattleFood);
    co_await Seconds(Tuning().TimeStayCamera + 2 * cameraFlight);
    On::EndWarningEnemy.Post();
}

Routine BattleFoodGame::Gather() {
    co_await Until([this] { return Clock().HasEnded() || Player::S()->IsDead(); });
}

// He stands up again and has more time, or the battle is lost.
Routine BattleFoodGame::AskToRevive() {
    Hold still = PauseWithClock();
    co_await Panel<UIRevive>().Offer();
    if (!Panel<UIRevive>().IsAccepted()) co_return EndGame();
    still.Release();
    Player::S()->Revive(0, 1);
    Clock().Start(Clock().Left() + Tuning().TimeIncreaseReviveBF);
    co_await Until([] { return !Player::S()->IsDead(); });
}

// Nobody comes any more, but what lies there can still be gathered while "Time Up" is shown. It is too late to give up.
Routine BattleFoodGame::TimeUp() {
    constexpr float timeUpStays = 2;
    CanPause = false;
    SideScene::S()->CloseQuestions();  // he may have asked for a pause in this very step
    Hold shelter = Player::S()->Shelter();
    Get<ZoneBattleFood>()->EndGame();
    On::EndCDTime.Post();
    co_await Seconds(timeUpStays);
    EndGame();
}

// The pizzas, the kills and what the stars bring are kept in one write, before anything is shown.
void BattleFoodGame::EndGame() {
    Pickups::S()->Deliver(*Player::S());
    if (!Decide()) return;
    StandStill();
    bool isWon = !Player::S()->IsDead() && Live::ZoneBF.Stars() > 0;
    GameManager::EndedWell = isWon;
    Save::BattleFood.IncreasePizza(Live::ZoneBF.Pizza);
    if (isWon) Utils::Loot(Live::ZoneBF.Reward(), "Win Battle Food");
    Save::MarkChanged();
    MissionManager::SaveDefeatEnemyMission();
    if (isWon) On::WinGame.Post();
    else On::LoseGame.Post({});
}
