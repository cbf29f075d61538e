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
        On::ClearWave.Post();
        co_await OfferLuckyWheel();
        SaveRun(Live::Zone.Level + 1);
        int map = ZoneLevels::GetCurrent()->GetCurrentLevel().Map;
        Live::Zone.NextLevel();
        bool changesMap = ZoneLevels::GetCurrent()->GetCurrentLevel().Map != map;
        On::NextLevel.Post(changesMap);
        On::ShowCwSuccess.Post();
        if (changesMap) co_await ChangeMap();
    }
    co_await LeaveZone();
    WinRun();
}

Routine MainGameManager::AnnounceLevel() {
    Hold heroPause = PauseRoutinesAndHeroes();
    if (Live::Zone.Level > 0) {
        co_await screens->ShowRunProgress();
        player->ApplyPendingLevelUps();
        co_await OfferPendingChoices();
        co_return;
    }
    if (Live::Zone.Zone > 0) {
        co_await Seconds(.3);  // lets the player see the map first
        Hold gamePause = PauseGameTime();
        co_await screens->ShowFirstCards();
    }
    player->ForceLevelUp(int(player->GetStarBonus(StarType::StartLevel)));
    On::StartingAbility.Post();
}

// Runs a level from its first enemy until its mission is done and the player has answered all pending choices.
Routine MainGameManager::PlayLevel() {
    if (Live::Zone.Level == 0 && usesTrialHero) Run(IntroduceTrialHero());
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
    if (hadElite && !zone->IsLastLevel()) {
        Log("Wait For Elite");
        Factory::GetCurrent()->ClearEnemy(MonsterRarity::Normal);
        co_await ContinueBattleFor(
            Tuning().ClearWave_WaitForLuckySpineInEliteWave);  // time to collect the elite's loot
    } else if (HasPendingChoice()) {
        co_await OfferPendingChoices();
        co_await ContinueBattleFor(1);  // time to see the effect of the last card
    }
}

Routine MainGameManager::ContinueBattleFor(float duration) {
    double end = Time::Now() + duration;
    co_await ContinueBattleUntil([end] { return Time::HasReached(end); });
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

// Revives the hero if the player accepts the offer. Otherwise ends the run as lost.
Routine MainGameManager::OfferRevival() {
    FirebaseManager::OnLevelLose();
    if (!Live::Zone.CanRevive) co_return LoseRun();
    float ownRevival = player->GetStarBonus(StarType::Revival);
    if (Live::Zone.PlayerRevive && ownRevival > 0) {
        constexpr float revivalDelay = 1;  // seconds
        Live::Zone.AcceptPlayerRevive();
        player->Revive(revivalDelay, ownRevival);
    } else {
        Hold gamePause = PauseGameTime();
        co_await screens->OfferRevival();
        if (!screens->HasAcceptedRevival()) co_return LoseRun();
        gamePause.Release();
        FirebaseManager::OnLevelReborn();
        Live::Zone.AcceptRevive();
        player->Revive();
    }
    co_await Until([this] { return !player->IsDead(); });
}

Routine MainGameManager::IntroduceTrialHero() {
    co_await Seconds(1);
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
    if (ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type != MissionType::KillBoss) co_return;
    Live::Zone.IsWon = true;
    SaveRun(Live::Zone.Level);
    if (Constant::IsEventZone(Live::Zone.Zone)) {
        On::OpenTeleport.Post();
        co_await GetComponent<BonusStage>()->OpenPortal(Tuning().Halloween_OpenTeleportDelay);
    } else {
        On::BonusStage.Post();
        co_await GetComponent<BonusStage>()->DropRewardsAndOpenPortal();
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
    player->ForceLevelUp(std::exchange(pendingHeroLevels, 0));
    co_await OfferPendingChoices();
}

void MainGameManager::GrantWheelPrizes(const std::vector<LootData>& prizes) {
    std::vector<LootData> loot;
    for (const LootData& prize : prizes) {
        if (prize.Type == LootType::ExpBonusVIP) pendingHeroLevels += int(prize.GetIdOrAmount());
        else loot.push_back(prize);
    }
    Utils::Loot(loot, "");
}

// Collects the remaining loot, handles the level-ups that result from it, and loads the next map.
Routine MainGameManager::ChangeMap() {
    co_await ContinueBattleFor(1);
    constexpr bool runContinues = true;
    Pickups::GetCurrent()->CollectFlyingPickups(*player, runContinues);
    co_await OfferPendingChoices();
    SaveRun(Live::Zone.Level);
    Scenes::Load(std::to_string(ZoneLevels::GetCurrent()->GetCurrentLevel().Map));
    co_await Until([] { return false; });  // waits until the new scene replaces this one
}

void MainGameManager::SaveRun(int nextLevel) {
    if (!SavesRun) return;
    RunPicks::SaveAbilities(*player);
    ZoneModel run = Live::Zone;
    run.SetLevel(nextLevel);
    Save::Zone.SetData(run);
    Save::Zone.Save();
    player->SaveHeroToRun(pendingHeroLevels);
    UpdateLevelQuests(nextLevel);
}

void MainGameManager::UpdateLevelQuests(int completedLevels) {
    if (!SavesRun) return;
    Save::Quest.UpdatePassLevel(Live::Zone.Zone + 1, completedLevels);
    Save::MarkRecordsChanged();
}
