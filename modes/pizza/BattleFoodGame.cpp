#include "modes/pizza/BattleFoodGame.h"

#include "battle/campaign/RunRewards.h"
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
    Init(GameMode::BattleFood, Base::AbilityBattleFood);
    KnivesAlwaysSpin = true;
    Live::ZoneBF.Clear();
    Listen(On::LootPizza, &BattleFoodGame::OnLootPizza);
    Listen(On::WarningEnemy, &BattleFoodGame::OnWarningEnemy);
}

float BattleFoodGame::GetDamageTaken(const Hero&, const DamageData& damage) {
    return damage.Value * Tuning().BattleFoodBonusKnifeDamageMul;
}

void BattleFoodGame::ApplyNuclearHit(DamageData damage) { Factory::S()->ApplyNuclearHit(damage); }

// The lanes go on beyond the edges, where the player cannot follow.
void BattleFoodGame::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    constexpr float roomToHop = 1;
    SideBattle::DropLoot(loot, MapEdges::ClampInside(origin, roomToHop), motion);
}

Routine BattleFoodGame::PlayBattle() {
    SpawnPlayer(GetStartPosition(0));
    GetClock().Set(Tuning().CountdownTimeBF);

    On::BattleFoodShowAbilityBattle.Post(Tuning().BattleFood_NumberAbilitySelect);
    co_await OfferCards(Tuning().BattleFood_NumberAbilitySelect);
    On::BattleFoodEndChooseAbilityBattle.Post();

    On::RunGame.Post();
    Save::General.StartBattleFood();
    co_await CountDownToStart();
    GetClock().Start(GetClock().GetSecondsLeft());

    co_await PlayUntilTimeUp();
    if (Player::S()->IsDead()) {
        co_await OfferRevival();
        co_await PlayUntilTimeUp();
    }
    if (Player::S()->IsDead()) co_return EndGame();
    co_await ShowTimeUp();
}

Routine BattleFoodGame::CountDownToStart() {
    auto* hud = World::Find<UICDTimeBF>();
    for (const char* count : {"2", "1"}) {
        hud->ShowMessage(count);
        co_await Seconds(1);
    }
    hud->ShowMessage(Tr("Start"));
    On::SpawnEnemyBattleFood.Post();
    co_await Seconds(1);
}

void BattleFoodGame::OnLootPizza(int count) {
    if (!IsOver()) Live::ZoneBF.Pizza += count;
}

void BattleFoodGame::OnWarningEnemy(Object* enemy) {
    if (!enemy) return;
    Point enters = MapEdges::ClampInside(enemy->WorldPosition(), 0);
    Camera::S()->FlyToAndBack(enters, cameraFlight, cameraFlight, Tuning().TimeStayCamera);
    Run(ShowWarning());
}

// Nobody new comes while the camera is away. Those who are there walk on, but cannot hurt whom one does not see.
Routine BattleFoodGame::ShowWarning() {
    Hold safe = Player::S()->Immune.Acquire();
    Hold lanes = Routines::Pause(TimingTag::BattleFood);
    co_await Seconds(Tuning().TimeStayCamera + 2 * cameraFlight);
    On::EndWarningEnemy.Post();
}

Routine BattleFoodGame::PlayUntilTimeUp() {
    co_await Until([this] { return GetClock().HasEnded() || Player::S()->IsDead(); });
}

// He stands up again and has more time, or the battle is lost.
Routine BattleFoodGame::OfferRevival() {
    Hold still = PauseGameTime();
    co_await GetPanel<UIRevive>().OfferRevival();
    if (!GetPanel<UIRevive>().HasAccepted()) co_return EndGame();
    still.Release();
    Player::S()->Revive(0, 1);
    GetClock().Start(GetClock().GetSecondsLeft() + Tuning().TimeIncreaseReviveBF);
    co_await Until([] { return !Player::S()->IsDead(); });
}

// Nobody comes any more, but what lies there can still be gathered while "Time Up" is shown. It is too late to give up.
Routine BattleFoodGame::ShowTimeUp() {
    constexpr float timeUpStays = 2;
    CanPause = false;
    SideScene::S()->CloseOpenDialogs();  // he may have asked for a pause in this very step
    Hold shelter = Player::S()->Protect();
    Get<ZoneBattleFood>()->EndGame();
    On::EndCDTime.Post();
    co_await Seconds(timeUpStays);
    EndGame();
}

// The pizzas, the kills and what the stars bring are kept in one write, before anything is shown.
void BattleFoodGame::EndGame() {
    Pickups::S()->CollectFlying(*Player::S());
    if (!TryEndBattle()) return;
    PauseForGood();
    bool isWon = !Player::S()->IsDead() && Live::ZoneBF.GetStarCount() > 0;
    GameManager::EndedWell = isWon;
    Save::BattleFood.IncreasePizza(Live::ZoneBF.Pizza);
    if (isWon) Utils::Loot(Live::ZoneBF.GetReward(), "Win Battle Food");
    Save::MarkChanged();
    MissionManager::SaveDefeatEnemyMission();
    if (isWon) On::WinGame.Post();
    else On::LoseGame.Post({});
}
