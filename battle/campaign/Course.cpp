#include "battle/campaign/BonusStage.h"
#include "battle/campaign/CampaignScreens.h"
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/RunPicks.h"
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
#include "services/ads/AdPacing.h"
#include "services/analytics/FirebaseManager.h"

// Plays a campaign run on one map, from the start to the last level.
Routine MainGameManager::PlayRun() {
    Hold routinePause = PauseRoutines();
    On::InitGame.Post();
    while (!Live::Zone.IsWon) {
        co_await AnnounceLevel();
        routinePause.Release();
        co_await PlayLevel();
        routinePause = PauseRoutines();
        RemoveEnemiesAndLoot();
        if (ZoneLevels::GetCurrent()->IsLastLevel()) break;
        co_await MoveToNextLevel();
    }
    co_await LeaveZone();
    WinRun();
}

Routine MainGameManager::MoveToNextLevel() {
    On::ClearWave.Post();
    co_await OfferLuckyWheel();
    SaveRun(Live::Zone.Level + 1);
    int previousMap = ZoneLevels::GetCurrent()->GetCurrentLevel().Map;
    Live::Zone.NextLevel();
    bool isMapChanging = ZoneLevels::GetCurrent()->GetCurrentLevel().Map != previousMap;
    On::NextLevel.Post(isMapChanging);
    On::ShowCwSuccess.Post();
    if (isMapChanging) co_await ChangeMap();
}

Routine MainGameManager::AnnounceLevel() {
    Hold heroPause = PauseRoutinesAndHeroes();
    bool isFirstLevel = Live::Zone.Level == 0;
    if (isFirstLevel) {
        bool isFirstZone = Live::Zone.Zone == 0;
        if (!isFirstZone) co_await OfferFirstCards();
        player->ForceLevelUp(int(player->GetStarBonus(StarType::StartLevel)));
        On::StartingAbility.Post();
    } else {
        co_await screens->ShowRunProgress();
        player->ApplyPendingLevelUps();
        co_await OfferPendingChoices();
    }
}

Routine MainGameManager::OfferFirstCards() {
    constexpr double delay = .3;  // seconds; lets the player see the map first
    co_await Seconds(delay);
    Hold gamePause = PauseGameTime();
    co_await screens->ShowFirstCards();
}

// Runs a level from its first enemy until its mission is done and the player has answered all pending choices.
Routine MainGameManager::PlayLevel() {
    bool isFirstLevel = Live::Zone.Level == 0;
    if (isFirstLevel && usesTrialHero) Run(IntroduceTrialHero());
    On::RunGame.Post();
    ZoneLevels* zone = ZoneLevels::GetCurrent();
    co_await ContinueBattleUntil([zone] { return zone->IsMissionComplete(); });

    Hold protection = player->Protect();  // prevents a defeat after the mission is done
    // The hero and the last enemy may have died at the same time, which counts as a win.
    if (player->IsDead()) player->Revive();
    co_await Until([this] { return !player->IsDead(); });
    bool hadElite = zone->HasSpawnedElite();
    zone->EndLevel();
    FirebaseManager::OnLevelComplete();
    if (hadElite && !zone->IsLastLevel()) co_await WaitForEliteLoot();
    else if (HasPendingChoice()) co_await OfferLastCardsOfLevel();
}

// Gives the player time to collect the loot of an elite.
Routine MainGameManager::WaitForEliteLoot() {
    Log("Wait For Elite");
    Factory::GetCurrent()->ClearEnemy(MonsterRarity::Normal);
    co_await ContinueBattleFor(Tuning().ClearWave_WaitForLuckySpineInEliteWave);
}

Routine MainGameManager::OfferLastCardsOfLevel() {
    constexpr float effectDuration = 1;  // seconds; lets the player see the effect of the last card
    co_await OfferPendingChoices();
    co_await ContinueBattleFor(effectDuration);
}

Routine MainGameManager::ContinueBattleFor(float duration) {
    double endTime = Time::Now() + duration;
    co_await ContinueBattleUntil([endTime] { return Time::HasReached(endTime); });
    co_await OfferPendingChoices();
}

Routine MainGameManager::ContinueBattleUntil(std::function<bool()> condition) {
    while (!condition()) {
        co_await Until([this, condition] { return condition() || HasPendingChoice(); });
        if (!condition()) co_await OfferPendingChoices();
    }
}

Routine MainGameManager::OfferPendingChoices() {
    while (HasPendingChoice()) {
        if (player->IsDead()) co_await OfferRevival();
        else co_await OfferLevelUpCards();
    }
}

Routine MainGameManager::OfferLevelUpCards() {
    Hold gamePause = PauseGameTime();
    player->ConsumePendingLevelUp();
    co_await screens->ShowLevelUpCards();
}

// Revives the hero if the hero's stars or the player allow it. Otherwise ends the run as lost.
Routine MainGameManager::OfferRevival() {
    FirebaseManager::OnLevelLose();
    if (!Live::Zone.CanRevive) {
        LoseRun();
        co_return;
    }
    float healthAfterFreeRevival = player->GetStarBonus(StarType::Revival);  // fraction; 0 = no free revival
    bool hasFreeRevival = Live::Zone.PlayerRevive && healthAfterFreeRevival > 0;
    if (hasFreeRevival) {
        constexpr float revivalDelay = 1;  // seconds
        Live::Zone.AcceptPlayerRevive();
        player->Revive(revivalDelay, healthAfterFreeRevival);
    } else {
        co_await OfferRevivalForAd();
    }
    co_await Until([this] { return !player->IsDead(); });
}

Routine MainGameManager::OfferRevivalForAd() {
    Hold gamePause = PauseGameTime();
    co_await screens->OfferRevival();
    if (!screens->HasAcceptedRevival()) {
        LoseRun();  // also ends this routine and its caller
        co_return;
    }
    gamePause.Release();
    FirebaseManager::OnLevelReborn();
    Live::Zone.AcceptRevive();
    player->Revive();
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

// Saves the victory as soon as the final boss is dead, so that the player does not have to repeat the fight if the game
// closes. Zones without a boss have no portal.
Routine MainGameManager::LeaveZone() {
    UpdateLevelQuests(Live::Zone.Level + 1);  // counts even if the player gives up at the portal
    bool hasBoss = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::KillBoss;
    if (!hasBoss) co_return;
    Live::Zone.IsWon = true;
    SaveRun(Live::Zone.Level);
    auto* bonusStage = GetComponent<BonusStage>();
    if (Constant::IsEventZone(Live::Zone.Zone)) {
        On::OpenTeleport.Post();
        co_await bonusStage->OpenPortal(Tuning().Halloween_OpenTeleportDelay);
    } else {
        On::BonusStage.Post();
        co_await bonusStage->DropRewardsAndOpenPortal();
    }
}

// Grants the prizes and saves the next level before the wheel turns. Closing the game during the animation neither
// loses the prizes nor allows a second spin.
Routine MainGameManager::OfferLuckyWheel() {
    co_await screens->ShowLuckyWheel();
    GrantWheelPrizes(screens->GetWheelPrizes());
    SaveRun(Live::Zone.Level + 1);
    co_await screens->PlayWheelSpin();
    AdPacing::CheckShowAdsFull();
    player->ForceLevelUp(pendingHeroLevels);
    pendingHeroLevels = 0;
    co_await OfferPendingChoices();
}

void MainGameManager::GrantWheelPrizes(const std::vector<LootData>& prizes) {
    const std::string notInStatistics;
    std::vector<LootData> loot;
    for (const LootData& prize : prizes) {
        bool isHeroLevel = prize.Type == LootType::ExpBonusVIP;
        if (isHeroLevel) pendingHeroLevels += int(prize.GetIdOrAmount());
        else loot.push_back(prize);
    }
    Utils::Loot(loot, notInStatistics);
}

// Collects the remaining loot, handles the level-ups that result from it, and loads the next map.
Routine MainGameManager::ChangeMap() {
    constexpr float collectionDuration = 1;  // seconds
    constexpr bool appliesHeroEffects = true;
    co_await ContinueBattleFor(collectionDuration);
    Pickups::GetCurrent()->CollectFlyingPickups(*player, appliesHeroEffects);
    co_await OfferPendingChoices();
    SaveRun(Live::Zone.Level);
    Scenes::Load(std::to_string(ZoneLevels::GetCurrent()->GetCurrentLevel().Map));
    co_await Until([] { return false; });  // waits until the new scene replaces this one
}

void MainGameManager::SaveRun(int nextLevel) {
    if (!SavesRun) return;
    RunPicks::SaveAbilities(*player);
    ZoneModel savedRun = Live::Zone;
    savedRun.SetLevel(nextLevel);
    Save::Zone.SetData(savedRun);
    Save::Zone.Save();
    player->SaveHeroToRun(pendingHeroLevels);
    UpdateLevelQuests(nextLevel);
}

void MainGameManager::UpdateLevelQuests(int completedLevels) {
    if (!SavesRun) return;
    Save::Quest.UpdatePassLevel(Live::Zone.Zone + 1, completedLevels);
    Save::MarkRecordsChanged();
}
