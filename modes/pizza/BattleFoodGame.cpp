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
constexpr float cameraFlightDuration = 1;  // seconds from the player to a large enemy, and again for the way back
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

// Drops loot inside the map. Enemies can die beyond the edges of the map.
void BattleFoodGame::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    constexpr float edgeMargin = 1;
    SideBattle::DropLoot(loot, MapEdges::ClampInside(origin, edgeMargin), motion);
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
    Point entryPosition = MapEdges::ClampInside(enemy->WorldPosition(), 0);
    Camera::S()->FlyToAndBack(entryPosition, cameraFlightDuration, cameraFlightDuration, Tuning().TimeStayCamera);
    Run(ShowWarning());
}

// Protects the player and pauses spawning while the camera shows an enemy.
Routine BattleFoodGame::ShowWarning() {
    Hold immunity = Player::S()->Immune.Acquire();
    Hold spawnPause = Routines::Pause(TimingTag::BattleFood);
    co_await Seconds(Tuning().TimeStayCamera + 2 * cameraFlightDuration);
    On::EndWarningEnemy.Post();
}

Routine BattleFoodGame::PlayUntilTimeUp() {
    co_await Until([this] { return GetClock().HasEnded() || Player::S()->IsDead(); });
}

// Offers to revive the player. If the player accepts, adds time to the clock. Otherwise, ends the battle.
Routine BattleFoodGame::OfferRevival() {
    Hold pause = PauseGameTime();
    co_await GetPanel<UIRevive>().OfferRevival();
    if (!GetPanel<UIRevive>().HasAccepted()) co_return EndGame();
    pause.Release();
    Player::S()->Revive(0, 1);
    GetClock().Start(GetClock().GetSecondsLeft() + Tuning().TimeIncreaseReviveBF);
    co_await Until([] { return !Player::S()->IsDead(); });
}

// Shows that the time is up and removes all enemies. The player can still collect loot, but cannot give up.
Routine BattleFoodGame::ShowTimeUp() {
    constexpr float messageDuration = 2;
    CanPause = false;
    SideScene::S()->CloseOpenDialogs();  // the player may have just opened a dialog
    Hold protection = Player::S()->Protect();
    Get<ZoneBattleFood>()->EndGame();
    On::EndCDTime.Post();
    co_await Seconds(messageDuration);
    EndGame();
}

// Ends the battle. Saves the collected pizzas and the rewards before the result is shown.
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
