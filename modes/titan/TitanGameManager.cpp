// The course of a titan battle:
// 1. PlayBattle() lets the player pick abilities, introduces the first titan, and starts the clock.
// 2. The heroes fight. ChangingTitan.cpp contains the rules for the titan.
// 3. OnTimeUp() ends the battle. The player can also end it earlier, with Surrender().
//
// The posted events tell the screens of this battle what to show.
#include "modes/titan/TitanGameManager.h"

#include "battle/fight/RandomPositions.h"
#include "battle/map/MapEdges.h"
#include "engine/view/Camera.h"
#include "framework/Draws.h"
#include "modes/titan/screens/UITitanPickTitanHUD.h"
#include "panels/SceneRoot.h"
#include "save/Loot.h"
#include "save/MissionManager.h"

COMPONENT(TitanGameManager, SideBattle);

namespace {
constexpr int AbilityTimeLimit = 30;  // seconds for all picks together
}  // namespace

TitanGameManager* TitanGameManager::GetCurrent() { return dynamic_cast<TitanGameManager*>(SideBattle::GetCurrent()); }

void TitanGameManager::OnWake() {
    InitBattle(GameMode::Titan, Base::AbilityTitan);
    DisablesFriendlyFire = true;
    GetClock().OnTick.Connect(*this, &TitanGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TitanGameManager::OnTimeUp);
    Listen(On::TitanReviveSuccess, &TitanGameManager::OnHeroRevived);
}

Routine TitanGameManager::PlayBattle() {
    SpawnHeroes();
    co_await PrepareBattle();
    ProtectLivingHeroes();  // again, because the protection by SetTitan() has partly run out during the introduction
    GetClock().Start(Base::TitanConfig().BattleTime);
}

Routine TitanGameManager::PrepareBattle() {
    const ScopedHold pause = PauseRoutinesAndHeroes();
    GetClock().SetSecondsLeft(Base::TitanConfig().BattleTime);
    On::RunGame.Post();
    co_await OfferAbilitiesToPlayer();
    co_await IntroduceFirstTitan();
}

Routine TitanGameManager::OfferAbilitiesToPlayer() {
    const int pickCount = Base::TitanConfig().AmountAbilities;
    On::TitanShowAbility.Post(pickCount);
    co_await OfferAbilityCards(pickCount, AbilityTimeLimit);
    co_await SimulateSlowerOpponents();
}

Routine TitanGameManager::SimulateSlowerOpponents() {
    constexpr float minSecondsLeftAfterQuickPick = .4f * AbilityTimeLimit;
    const bool hasPickedQuickly = GetPanel<UIPickBatch>().GetTimeLeft() > minSecondsLeftAfterQuickPick;
    const bool areOpponentsSlower = hasPickedQuickly && MathExtension::RandomBool();
    On::TitanEndChooseAbility.Post(areOpponentsSlower);
    On::TitanWaitOppotunity.Post(areOpponentsSlower);  // the name means "wait for opponents"
    if (areOpponentsSlower) co_await GetPanel<UITitanPickTitanHUD>().ShowWaitingMessage();
}

Routine TitanGameManager::IntroduceFirstTitan() {
    Hero* firstTitan = MathExtension::Random(GetHeroes());
    On::TitanShowPickBoss.Post();
    co_await GetPanel<UITitanPickTitanHUD>().RevealTitan(firstTitan);
    On::TitanStartBattle.Post(*firstTitan);
    SetTitan(*firstTitan);
    co_await FocusCameraOnTitan(firstTitan);
}

// Shows the first titan to the player before the battle starts.
Routine TitanGameManager::FocusCameraOnTitan(Ref<Hero> titan) {
    constexpr double duration = 1.2f;  // seconds
    const ScopedHold cameraHold = Camera::GetCurrent()->FollowTemporarily(titan->Owner());
    co_await Seconds(duration);
}

void TitanGameManager::OnTimeUp() {
    if (IsOver()) return;
    EndBattle(/*playerRank=*/GetPlayer()->Top);
    On::TitanTimeOut.Post();  // shows the ranking, and then the rewards
}

void TitanGameManager::Surrender() {
    if (IsOver()) return;
    const int lastRank = GetStartPositionCount() - 1;
    EndBattle(lastRank);
    On::TitanShowEndGameHUD.Post();  // shows only the rewards
}

// Grants the rewards before the game shows them, so that they are not lost if the player closes the game.
void TitanGameManager::EndBattle(int playerRank) {
    StopFight();
    rewardedRank = playerRank;
    const bool isFirst = playerRank == 0;
    if (isFirst) MissionManager::AddReachedTitanTopOne();
    Utils::Loot(Base::TitanEndGameReward[size_t(playerRank)].Reward, "Titan end game reward");
}

void TitanGameManager::ApplyNuclearExplosion(DamageData damage) {
    if (Hero* titan = GetTitan()) titan->Hit(damage);
}

Point TitanGameManager::GetRespawnPosition(const Hero& hero) const {
    const Hero* titan = GetTitan();
    if (!titan) return hero.Position();
    constexpr float edgeDistance = 1;
    const Point positionNearTitan =
        GetFreePositionAround(titan->Position(), Base::TitanConfig().ReviveDistanceFromTitan);
    return MapEdges::ClampToMap(positionNearTitan, edgeDistance);
}
