// The display at the top of a campaign battle: the name of the level, the progress of the run, and the coins.
// MissionHud.cpp shows the mission of the level.
//
// On::InitGame announces the first level, and On::NextLevel all others. On::RunGame then starts the level. Its name is
// visible for two seconds, until the mission takes its place.
#include "ui/battle/hud/UIMainGame.h"

#include "battle/campaign/ZoneLevels.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Constant.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/Search.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"
#include "ui/battle/MainGameScene.h"
#include "ui/battle/hud/UILevelStrip.h"

namespace {
// Returns the name of the current level, such as "Wave 3-2" for the second level of the third zone.
std::string GetLevelName(const ZoneData& run) {
    const std::string levelNumber = std::to_string(run.Level + 1);
    if (Constant::IsEventZone(run.Zone)) return MainGameScene::GetZoneName(run.Zone) + " " + levelNumber;
    return Tr("Wave") + " " + std::to_string(run.Zone + 1) + "-" + levelNumber;
}
}  // namespace

void UIMainGame::OnWake() {
    for (Object* initiallyHidden : {mission, objDelay, objWave}) initiallyHidden->SetActive(false);
    Listen(On::InitGame, &UIMainGame::OnBattleInitialized);
    Listen(On::RunGame, &UIMainGame::OnBattleStarted);
    Listen(On::NextLevel, &UIMainGame::OnNextLevel);
    Listen(On::KillEnemy, &UIMainGame::ShowRemainingKills);
    Listen(On::KillElite, &UIMainGame::ShowRemainingElites);
    Listen(On::SpawnBoss, &UIMainGame::OnBossSpawned);
    Listen(On::ZoneSpawnTime, &UIMainGame::ShowRemainingTime);
    Listen(On::ShowWinGame, &UIMainGame::OnBattleEnded);
    Listen(On::LoseGame, &UIMainGame::OnBattleEnded);
}

void UIMainGame::OnNextLevel(bool isOnAnotherMap) {
    if (isOnAnotherMap) return;  // the other map has its own HUD
    mission->SetActive(false);
    ShowLevelTitleAndMission();
}

Routine UIMainGame::ShowRunProgress() {
    constexpr double displayDuration = 1.8;  // seconds
    objDelay->SetActive(true);
    co_await Seconds(displayDuration);
    objDelay->SetActive(false);
}

Routine UIMainGame::ShowLevelName() {
    objWave->SetActive(true);
    // Shows the timer of a timed mission at once, because it is already running.
    const bool isTimedMission = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::Time;
    mission->SetActive(isTimedMission);
    co_await Seconds(LevelNameDuration);
    ShowRemainingKills();  // not earlier, because the rules have to reset the kills of the previous level first
    mission->SetActive(true);
    objWave->SetActive(false);
}

void UIMainGame::ShowLevelTitleAndMission() {
    for (auto* strip : Owner().FindComponentsInChildren<UILevelStrip>()) strip->ShowLevels();
    txtWave->SetText(GetLevelName(Live::Zone));
    txtNext->SetText(GetLevelName(Live::Zone));
    ShowCurrentMission();
}

void UIMainGame::ShowCoins() {
    const uint64_t currentCoins = GetValueOrDefault(Live::Zone.Currency, CurrencyType::Coin);
    if (currentCoins == shownCoins) return;
    shownCoins = currentCoins;
    txtCoin->SetText(MathExtension::Show(double(currentCoins)));
    constexpr float growth = .15f;
    coinAnimation.Stop();
    coinAnimation = Pulse(*txtCoin->Owner().Parent(), growth);
}

void UIMainGame::Update() { ShowCoins(); }

void UIMainGame::Pause() { MainGameScene::GetCurrent()->Pause(); }

COMPONENT(UIMainGame);
