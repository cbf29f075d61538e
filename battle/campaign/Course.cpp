// What happens in the campaign, from the moment a map opens to its last level.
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

Routine MainGameManager::Course() {
    Hold rest = Pause();
    On::InitGame.Post();
    while (!Live::Zone.IsWon) {
        co_await Announce();
        rest.Release();
        co_await Fight();
        rest = Pause();
        ClearField();
        if (ZoneLevels::S()->IsLastLevel()) break;
        On::ClearWave.Post();
        co_await Spin();
        Keep(Live::Zone.Level + 1);
        int map = ZoneLevels::S()->Level().Map;
        Live::Zone.NextLevel();
        bool isElsewhere = ZoneLevels::S()->Level().Map != map;
        On::NextLevel.Post(isElsewhere);
        On::ShowCwSuccess.Post();
        if (isElsewhere) co_await Travel();
    }
    co_await WayOut();
    Win();
}

Routine MainGameManager::Announce() {
    Hold stands = Suspend();
    if (Live::Zone.Level > 0) {
        co_await screens->ShowLevel();
        player->TakeDueLevels();
        co_await Answer();
        co_return;
    }
    if (Live::Zone.Zone > 0) {
        co_await Seconds(.3);  // first he sees where he is
        Hold still = PauseWithClock();
        co_await screens->ChooseFirstCards();
    }
    player->ForceLevelUp(int(player->StarBonus(StarType::StartLevel)));
    On::StartingAbility.Post();
}

// From the first enemy to the end of the mission, and to the moment when the player has time for what follows.
Routine MainGameManager::Fight() {
    if (Live::Zone.Level == 0 && isLent) Run(Introduce());
    On::RunGame.Post();
    ZoneLevels* zone = ZoneLevels::S();
    co_await PlayUntil([zone] { return zone->IsMissionDone(); });

    Hold shelter = player->Shelter();            // what is done can't be undone
    if (player->IsDead()) player->Revive(0, 1);  // they have felled each other: the level is his
    co_await Until([this] { return !player->IsDead(); });
    bool hadElite = zone->HasElite();
    zone->End();
    FirebaseManager::OnLevelComplete();
    if (hadElite && !zone->IsLastLevel()) {
        Log("Wait For Elite");
        Factory::S()->ClearEnemy(MonsterRarity::Normal);
        co_await PlayOn(Tuning().ClearWave_WaitForLuckySpineInEliteWave);  // to get his loot
    } else if (HasToAnswer()) {
        co_await Answer();
        co_await PlayOn(1);  // to see what his last card does
    }
}

Routine MainGameManager::PlayOn(float seconds) {
    double end = Time::Now() + seconds;
    co_await PlayUntil([end] { return Time::HasReached(end); });
    co_await Answer();
}

Routine MainGameManager::PlayUntil(std::function<bool()> isReached) {
    while (!isReached()) {
        co_await Until([this, isReached] { return isReached() || HasToAnswer(); });
        if (!isReached()) co_await Answer();
    }
}

Routine MainGameManager::Answer() {
    while (HasToAnswer()) {
        if (player->IsDead()) co_await AskToRevive();
        else co_await ChooseCards();
    }
}

Routine MainGameManager::ChooseCards() {
    Hold still = PauseWithClock();
    player->TakeLevelUp();
    co_await screens->ChooseCards();
}

// He stands up again, or the run is lost.
Routine MainGameManager::AskToRevive() {
    FirebaseManager::OnLevelLose();
    if (!Live::Zone.CanRevive) co_return Lose();
    float ownRevival = player->StarBonus(StarType::Revival);
    if (Live::Zone.PlayerRevive && ownRevival > 0) {
        Live::Zone.AcceptPlayerRevive();
        player->Revive(1, ownRevival);
    } else {
        Hold still = PauseWithClock();
        co_await screens->OfferRevival();
        if (!screens->IsRevived()) co_return Lose();
        still.Release();
        FirebaseManager::OnLevelReborn();
        Live::Zone.AcceptRevive();
        player->Revive(0, 1);
    }
    co_await Until([this] { return !player->IsDead(); });
}

Routine MainGameManager::Introduce() {
    co_await Seconds(1);
    On::ShowIntroHero.Post(HeroType(player->Skin));
}

void MainGameManager::ClearField() {
    Factory::S()->Clear();
    Factory::S()->StopFreeze();
    player->StopBeingGiant();
    MissionManager::SaveDefeatEnemyMission();
}

// Who falls at the end of a zone has guarded something, and need not be fought again if the game ends meanwhile.
// Without a boss the zone is simply won.
Routine MainGameManager::WayOut() {
    NotePassed(Live::Zone.Level + 1);  // whoever still gives up at the portal
    if (ZoneLevels::S()->Level().Mission.Type != MissionType::KillBoss) co_return;
    Live::Zone.IsWon = true;
    Keep(Live::Zone.Level);
    if (Constant::IsEventZone(Live::Zone.Zone)) {
        On::OpenTeleport.Post();
        co_await Get<BonusStage>()->OpenPortal(Tuning().Halloween_OpenTeleportDelay);
    } else {
        On::BonusStage.Post();
        co_await Get<BonusStage>()->Celebrate();
    }
}

// The prizes are the player's as the wheel begins to turn, and the level is done for good: a game that ends from then
// on costs him nothing, and gives no other spin.
Routine MainGameManager::Spin() {
    co_await screens->OfferSpin();
    Bank(screens->Prizes());
    Keep(Live::Zone.Level + 1);
    co_await screens->ShowPrizes();
    AdPacing::CheckShowAdsFull();
    player->ForceLevelUp(std::exchange(wonLevels, 0));
    co_await Answer();
}

void MainGameManager::Bank(const std::vector<LootData>& prizes) {
    std::vector<LootData> goods;
    for (const LootData& prize : prizes) {
        if (prize.Type == LootType::ExpBonusVIP) wonLevels += int(prize.Number());
        else goods.push_back(prize);
    }
    Utils::Loot(goods, "");
}

// He has a moment to look around, and may even rise a level in it; he arrives as he leaves.
Routine MainGameManager::Travel() {
    co_await PlayOn(1);
    Pickups::S()->Deliver(*player, true);
    co_await Answer();
    Keep(Live::Zone.Level);
    Scenes::Load(std::to_string(ZoneLevels::S()->Level().Map));
    co_await Until([] { return false; });  // this map ends with the step
}

void MainGameManager::Keep(int level) {
    if (!KeepsRun) return;
    RunPicks::Keep(*player);
    ZoneModel run = Live::Zone;
    run.SetLevel(level);
    Save::Zone.SetData(run);
    Save::Zone.Save();
    player->Keep(wonLevels);
    NotePassed(level);
}

void MainGameManager::NotePassed(int levels) {
    if (!KeepsRun) return;
    Save::Quest.UpdatePassLevel(Live::Zone.Zone + 1, levels);
    Save::MarkChanged();
}
