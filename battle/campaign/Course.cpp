#include "battle/campaign/BonusStage.h"
#include "battle/campaign/CampaignScreens.h"
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/RunPicks.h"
#include "battle/campaign/RunRewards.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/quests/Quest.h"
#include "save/run/Zone.h"
#include "services/ads/AdPacing.h"
#include "services/analytics/FirebaseManager.h"

namespace {
int GetCurrentMap() { return ZoneLevels::GetCurrent()->GetCurrentLevel().Map; }

void MarkFreeRevivalAsUsed() { Live::Zone.AcceptPlayerRevive(); }
void MarkRevivalForAdAsUsed() { Live::Zone.AcceptRevive(); }

void CountLevelForAds() { AdPacing::CheckShowAdsFull(); }

void AnnounceCompletedLevel() { On::ClearWave.Post(); }

void AnnounceNextLevel(bool isMapChanging) {
    On::NextLevel.Post(isMapChanging);
    On::ShowCwSuccess.Post();
}
}  // namespace

// Plays the run from the current level to the victory.
Routine MainGameManager::PlayLevelsUntilVictory() {
    ScopedHold wavesAndAbilitiesPause = PauseRoutines();
    On::InitGame.Post();
    const bool wasWonBeforeRestart = Live::Zone.IsWon;  // the game was closed after the death of the final boss
    bool hasNextLevel = !wasWonBeforeRestart;
    while (hasNextLevel) {
        co_await PrepareLevel();
        wavesAndAbilitiesPause.Release();
        co_await PlayLevel();
        wavesAndAbilitiesPause = PauseRoutines();
        RemoveEnemiesAndLoot();
        hasNextLevel = !ZoneLevels::GetCurrent()->IsLastLevel();
        if (hasNextLevel) co_await MoveToNextLevel();
    }
    co_await CompleteFinalLevel();
    WinRun();
}

Routine MainGameManager::MoveToNextLevel() {
    AnnounceCompletedLevel();
    co_await OfferLuckyWheel();
    const int previousMap = GetCurrentMap();
    Live::Zone.NextLevel();
    SaveRunAndQuests(Live::Zone.Level);
    const bool isMapChanging = GetCurrentMap() != previousMap;
    AnnounceNextLevel(isMapChanging);
    if (isMapChanging) co_await LoadNextMap();
}

Routine MainGameManager::PrepareLevel() {
    const bool isFirstLevel = Live::Zone.Level == 0;
    return isFirstLevel ? PrepareFirstLevel() : PrepareLevelAfterFirst();
}

Routine MainGameManager::PrepareFirstLevel() {
    ScopedHold heroPause = PauseRoutinesAndHeroes();
    const bool isFirstZone = Live::Zone.Zone == 0;
    if (!isFirstZone) co_await OfferFirstCards();
    const int levelsFromStars = int(player->GetStarBonus(StarType::StartLevel));
    player->ForceLevelUp(levelsFromStars);
    On::StartingAbility.Post();
    heroPause.Release();
    const bool followsPanel = !isFirstZone && !HasPendingChoice();
    if (followsPanel) co_await WaitForPlayer();
}

Routine MainGameManager::PrepareLevelAfterFirst() {
    ScopedHold heroPause = PauseRoutinesAndHeroes();
    co_await screens->ShowRunProgress();
    player->ApplyPendingLevelUps();
    heroPause.Release();
    co_await OfferRevivalAndCards();
}

Routine MainGameManager::OfferFirstCards() {
    constexpr double delay = .3;  // seconds; lets the player see the map first
    co_await Seconds(delay);
    ScopedHold gamePause = PauseGameTime();
    co_await screens->ShowFirstCards();
}

// Runs a level from its first enemy until its mission is done and the player has answered all pending choices.
Routine MainGameManager::PlayLevel() {
    const bool isFirstLevel = Live::Zone.Level == 0;
    if (isFirstLevel && trialHero) Run(IntroduceTrialHero());
    On::RunGame.Post();
    ZoneLevels* zone = ZoneLevels::GetCurrent();
    co_await ContinueBattleUntil([zone] { return zone->IsMissionComplete(); });

    ScopedHold protection = player->MakeInvulnerable();  // prevents a defeat after the mission is done
    co_await ReviveHeroAfterMission();
    const bool canDropEliteLoot = zone->HasSpawnedElite() && !zone->IsLastLevel();
    zone->EndLevel();
    FirebaseManager::OnLevelComplete();
    if (canDropEliteLoot) co_await CollectEliteLootAndOfferCards();
    else if (HasPendingChoice()) co_await OfferLastCardsOfLevel();
}

// The hero and the last enemy may have died at the same time, which counts as a win.
Routine MainGameManager::ReviveHeroAfterMission() {
    if (player->IsDead()) player->Revive();
    co_await Until([this] { return !player->IsDead(); });
}

// Gives the player time to collect the loot of an elite, and then offers the cards of all level-ups.
Routine MainGameManager::CollectEliteLootAndOfferCards() {
    Log("Wait For Elite");
    Factory::GetCurrent()->ClearEnemy(MonsterRarity::Normal);
    co_await ContinueBattleFor(Tuning().ClearWave_WaitForLuckySpineInEliteWave);
}

Routine MainGameManager::OfferLastCardsOfLevel() {
    constexpr float effectDuration = 1;  // seconds; lets the player see the effect of the last card
    co_await OfferRevivalAndCards();
    co_await ContinueBattleFor(effectDuration);
}

Routine MainGameManager::ContinueBattleFor(float duration) {
    double endTime = Time::Now() + duration;
    co_await ContinueBattleUntil([endTime] { return Time::HasReached(endTime); });
    co_await OfferRevivalAndCards();
}

Routine MainGameManager::ContinueBattleUntil(std::function<bool()> condition) {
    while (!condition()) {
        co_await Until([this, condition] { return condition() || HasPendingChoice(); });
        if (!condition()) co_await OfferRevivalAndCards();
    }
}

Routine MainGameManager::OfferRevivalAndCards() {
    while (HasPendingChoice()) {
        if (player->IsDead()) co_await ReviveHeroOrLoseRun();
        else co_await OfferLevelUpCards();
    }
}

Routine MainGameManager::OfferLevelUpCards() {
    ScopedHold gamePause = PauseGameTime();
    co_await CelebrateLevelUp();
    while (player->GetRemainingLevelUp() > 0) {
        player->ConsumePendingLevelUp();
        co_await screens->ShowLevelUpCards();
    }
    co_await WaitForPlayer();
}

// Shows the effect above the hero before the cards cover it.
Routine MainGameManager::CelebrateLevelUp() {
    constexpr double duration = .4;  // real seconds, because game time is paused
    const double endTime = Time::RealTimeNow() + duration;
    ScopedHold effect = player->ShowLevelUpEffect();
    co_await Until([endTime] { return Time::RealTimeNow() >= endTime; });
}

// Revives the hero if the stars of the hero grant a free revival or if the player watches an ad for it. Otherwise ends
// the run as lost.
Routine MainGameManager::ReviveHeroOrLoseRun() {
    FirebaseManager::OnLevelLose();
    const bool isRevivalLeft = Live::Zone.CanRevive;
    if (isRevivalLeft) co_await (HasFreeRevival() ? ReviveForFree() : OfferRevivalForAd());
    if (player->IsDead()) LoseRun();
}

bool MainGameManager::HasFreeRevival() const {
    const bool isUnused = Live::Zone.PlayerRevive;
    return isUnused && player->GetStarBonus(StarType::Revival) > 0;
}

Routine MainGameManager::ReviveForFree() {
    constexpr float delay = 1;  // seconds
    const float healthFraction = player->GetStarBonus(StarType::Revival);
    MarkFreeRevivalAsUsed();
    co_await ReviveHero(delay, healthFraction);
}

Routine MainGameManager::OfferRevivalForAd() {
    ScopedHold gamePause = PauseGameTime();
    co_await screens->OfferRevival();
    gamePause.Release();
    if (screens->HasAcceptedRevival()) co_await ReviveForAd();
}

Routine MainGameManager::ReviveForAd() {
    constexpr float noDelay = 0, fullHealth = 1;
    FirebaseManager::OnLevelReborn();
    MarkRevivalForAdAsUsed();
    co_await ReviveHero(noDelay, fullHealth);
}

Routine MainGameManager::ReviveHero(float delay, float healthFraction) {
    player->Revive(delay, healthFraction);
    co_await Until([this] { return !player->IsDead(); });
    co_await WaitForPlayer();
}

Routine MainGameManager::IntroduceTrialHero() {
    constexpr double delay = 1;  // seconds after the start of the level
    co_await Seconds(delay);
    On::ShowIntroHero.Post(HeroType(player->Skin));
}

void MainGameManager::RemoveEnemiesAndLoot() {
    Factory::GetCurrent()->Clear();
    Factory::GetCurrent()->UnfreezeEnemies();
    player->EndGiantForm();
    MissionManager::SaveDefeatEnemyMission();
}

Routine MainGameManager::CompleteFinalLevel() {
    const int completedLevelCount = Live::Zone.Level + 1;
    UpdateLevelQuests(completedLevelCount);  // counts even if the player gives up at the portal
    const bool hasPortal = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
    if (hasPortal) co_await LeaveThroughPortal();
}

void MainGameManager::SaveVictory() {
    Live::Zone.IsWon = true;
    const int finalLevel = Live::Zone.Level;
    SaveRunAndQuests(finalLevel);
}

// Saves the victory before the portal opens. So the player does not have to repeat the boss fight if the game closes.
Routine MainGameManager::LeaveThroughPortal() {
    SaveVictory();
    const bool isSeasonalEvent = Constant::IsEventZone(Live::Zone.Zone);
    if (isSeasonalEvent) co_await OpenEventPortalAndWait();
    else co_await RunBonusStage();
}

Routine MainGameManager::OpenEventPortalAndWait() {
    const float delay = Tuning().Halloween_OpenTeleportDelay;  // used by all seasonal events, despite its name
    On::OpenTeleport.Post();
    co_await GetComponent<BonusStage>()->OpenPortalAndWait(delay);
}

Routine MainGameManager::RunBonusStage() {
    On::BonusStage.Post();
    co_await GetComponent<BonusStage>()->DropRewardsAndOpenPortal();
}

Routine MainGameManager::OfferLuckyWheel() {
    co_await screens->PlayLuckyWheel(
        [this](const std::vector<LootData>& prizes) { GrantAndSavePrizesBeforeSpin(prizes); });
    CountLevelForAds();
    player->ForceLevelUp(pendingHeroLevels);
    pendingHeroLevels = 0;
    co_await OfferRevivalAndCards();
}

// Closing the game during the spin must neither lose the prizes nor allow a second spin.
void MainGameManager::GrantAndSavePrizesBeforeSpin(const std::vector<LootData>& prizes) {
    const int nextLevel = Live::Zone.Level + 1;
    GrantWheelPrizes(prizes);
    SaveRunAndQuests(nextLevel);
}

void MainGameManager::GrantWheelPrizes(const std::vector<LootData>& prizes) {
    constexpr LootType heroLevels = LootType::ExpBonusVIP;
    std::vector<LootData> loot;
    for (const LootData& prize : prizes) {
        if (prize.Type == heroLevels) pendingHeroLevels += int(prize.GetIdOrAmount());
        else loot.push_back(prize);
    }
    RunRewards::GrantLootWithoutStatistics(loot);
}

Routine MainGameManager::LoadNextMap() {
    co_await CollectRemainingLoot();
    SaveRunAndQuests(Live::Zone.Level);
    Scenes::Load(std::to_string(GetCurrentMap()));
    co_await WaitUntilSceneIsReplaced();
}

Routine MainGameManager::WaitUntilSceneIsReplaced() {
    co_await Until([] { return false; });  // the new scene destroys this object
}

// Collects the remaining loot, and offers the cards of the level-ups that result from it.
Routine MainGameManager::CollectRemainingLoot() {
    constexpr float collectionDuration = 1;  // seconds
    co_await ContinueBattleFor(collectionDuration);
    Pickups::GetCurrent()->CollectPickupsBeforeMapChange(*player);
    co_await OfferRevivalAndCards();
}

void MainGameManager::SaveRunAndQuests(int nextLevel) {
    if (!SavesRun) return;
    RunPicks::SaveAbilities(*player);
    ZoneModel savedRun = Live::Zone;
    savedRun.SetLevel(nextLevel);
    Save::Zone.SetData(savedRun);
    Save::Zone.Save();
    player->SaveHeroInCurrentRun(pendingHeroLevels);
    UpdateLevelQuests(nextLevel);
}

void MainGameManager::UpdateLevelQuests(int completedLevelCount) {
    if (!SavesRun) return;
    Save::Quest.UpdatePassLevel(Live::Zone.Zone + 1, completedLevelCount);
    Save::MarkRecordsChanged();
}
