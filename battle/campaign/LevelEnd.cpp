#include "battle/campaign/LevelEnd.h"

#include "battle/abilities/Ability.h"
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/Zone.h"
#include "battle/fight/Factory.h"
#include "engine/base/Time.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "framework/TimingTag.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "save/run/Zone.h"
#include "services/ads/AdPacing.h"

COMPONENT(LevelEnd)

namespace {
Ref<LevelEnd> current;

// The player stands on his feet, and no cards or questions wait for him.
bool IsPlayerReady() {
    const Player& player = *Player::S();
    return !player.IsDead() && player.GetRemainingLevelUp() == 0 && !Time::Stopped();
}
}  // namespace

LevelEnd* LevelEnd::S() { return current; }

void LevelEnd::OnWake() {
    current = this;
    Listen(On::ClearWave, &LevelEnd::OnClearWave);
    Listen(On::BonusStage, &LevelEnd::OnWayOut);
    Listen(On::OpenTeleport, &LevelEnd::OnWayOut);
    Listen(On::AcceptAbility, &LevelEnd::OnAcceptAbility);
    Listen(On::RunGame, &LevelEnd::OnRunGame);
}

void LevelEnd::ClearWave(bool hadElite) { finishing = Run(Finish(hadElite), TimingTag::Zone); }

// A run that is lost meanwhile stays paused, and this with it.
Routine LevelEnd::Finish(bool hadElite) {
    const Zone& zone = *Zone::S();
    bool isLast = zone.IsLastLevel();
    bool isBossLevel = zone.Level().Mission.Type == MissionType::KillBoss;
    if (hadElite && !isLast) co_await Seconds(Tuning().ClearWave_WaitForLuckySpineInEliteWave);  // to get his loot
    co_await Until(IsPlayerReady);
    if (!isLast) On::ClearWave.Post();
    else if (!isBossLevel) On::WinGame.Post();
    else if (Constant::IsEventZone(Live::Zone.Zone)) On::OpenTeleport.Post(true);
    else On::BonusStage.Post(true);
}

void LevelEnd::OnClearWave() { Calm(); }
void LevelEnd::OnWayOut(bool) { Calm(); }

void LevelEnd::Calm() {
    finishing.Kill();
    Zone::S()->End();
    Factory::S()->Clear();
    Factory::S()->StopFreeze();
    Player::S()->StopBeingGiant();
    pause = BattleRules::S().Pause();
    shelter = Player::S()->Shelter();
}

void LevelEnd::Win(const std::vector<LootData>& prizes) {
    if (MainGameManager::S()->IsOver()) return;
    std::vector<LootData> goods;
    for (const LootData& prize : prizes) {
        if (prize.Type == LootType::ExpBonusVIP) wonLevels += int(prize.Number());
        else goods.push_back(prize);
    }
    Utils::Loot(goods, "");
    Keep();
}

void LevelEnd::GoOn() {
    AdPacing::CheckShowAdsFull();
    Player::S()->ForceLevelUp(std::exchange(wonLevels, 0));
    pause.Release();  // cards only come while the battle runs
    Run(ChooseCardsThenGoOn(), TimingTag::Zone);
}

Routine LevelEnd::ChooseCardsThenGoOn() {
    co_await Until(IsPlayerReady);
    NextSpawn();
    On::ShowCwSuccess.Post();
}

// A portal in the middle of a zone leads on without the wheel.
void LevelEnd::OnAcceptAbility(ShowAbilityType why) {
    if (why == ShowAbilityType::ClearWave && !Zone::S()->IsLastLevel()) NextSpawn();
}

void LevelEnd::Keep() {
    Get<Ability>()->Keep();
    if (!MainGameManager::S()->KeepsRun) return;
    ZoneModel next = Live::Zone;
    next.NextLevel();
    Save::Zone.SetData(next);
    Save::Zone.Save();
    Player::S()->Keep(wonLevels);
    MainGameManager::S()->CheckPassLevel();
}

void LevelEnd::NextSpawn() {
    if (MainGameManager::S()->IsOver()) return;
    Keep();
    int map = Zone::S()->Level().Map;
    Live::Zone.NextLevel();
    int nextMap = Zone::S()->Level().Map;
    On::NextLevel.Post(nextMap != map);
    if (nextMap == map) return;
    Scenes::Preload(std::to_string(nextMap));
    Scenes::Activate(1);
}

void LevelEnd::OnRunGame() {
    finishing.Kill();
    pause.Release();
    shelter.Release();
}
