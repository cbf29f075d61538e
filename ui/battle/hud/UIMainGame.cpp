// The display at the top of a campaign battle: the name of the level, the progress of the run, and the coins.
// MissionHud.cpp shows the mission of the level.
//
// In each level, the battle posts these events:
// 1. On::InitGame, or from the second level on On::NextLevel. The display prepares the name and the mission. Between
//    two levels, the battle also calls ShowRunProgress().
// 2. On::RunGame. The name of the level is visible for two seconds. Then the mission takes its place.
// 3. On::ShowWinGame or On::LoseGame at the end of the run. The display makes room for the result.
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
// Returns the name of the current level. Players know levels as waves, such as "Wave 3-2" for the second level of the
// third zone.
std::string GetLevelName(const ZoneData& run) {
    const std::string levelNumber = std::to_string(run.Level + 1);
    if (run.Zone == Constant::NewHeroModeZoneId) return Tr("Wave") + " " + levelNumber;
    if (Constant::IsEventZone(run.Zone)) return MainGameScene::GetZoneName(run.Zone) + " " + levelNumber;
    return Tr("Wave") + " " + std::to_string(run.Zone + 1) + "-" + levelNumber;
}
}  // namespace

void UIMainGame::OnWake() {
    for (Object* initiallyHidden : {mission, &RunProgressPanel(), &LevelNamePanel()}) initiallyHidden->SetActive(false);
    Listen(On::InitGame, &UIMainGame::OnFirstLevel);
    Listen(On::NextLevel, &UIMainGame::OnNextLevel);
    Listen(On::RunGame, &UIMainGame::OnLevelStarted);
    Listen(On::ShowWinGame, &UIMainGame::OnBattleEnded);
    Listen(On::LoseGame, &UIMainGame::OnBattleEnded);
    ListenToMission();
}

void UIMainGame::OnFirstLevel() { FillLevelNameAndMission(); }

void UIMainGame::OnNextLevel(bool isOnAnotherMap) {
    if (isOnAnotherMap) return;  // the other map has its own HUD
    mission->SetActive(false);
    FillLevelNameAndMission();
}

void UIMainGame::FillLevelNameAndMission() {
    const std::string levelName = GetLevelName(Live::Zone);
    for (auto* strip : Owner().FindComponentsInChildren<UILevelStrip>()) strip->ShowLevels();
    LevelName().SetText(levelName);
    NextLevelName().SetText(levelName);
    ShowCurrentMission();
}

Routine UIMainGame::ShowRunProgress() {
    constexpr double displayDuration = 1.8;  // seconds
    RunProgressPanel().SetActive(true);
    co_await Seconds(displayDuration);
    RunProgressPanel().SetActive(false);
}

void UIMainGame::OnLevelStarted() { Run(ShowLevelNameAndThenMission()); }

Routine UIMainGame::ShowLevelNameAndThenMission() {
    LevelNamePanel().SetActive(true);
    const bool isTimerRunning = GetCurrentMission().Type == MissionType::Time;
    mission->SetActive(isTimerRunning);  // the player must see a running timer at once
    co_await Seconds(LevelNameDuration);
    LevelNamePanel().SetActive(false);
    ShowRemainingKills();  // the label still shows the kills of the previous level
    mission->SetActive(true);
}

void UIMainGame::OnBattleEnded() { Owner().SetActive(false); }

void UIMainGame::Update() { ShowCoins(); }

void UIMainGame::ShowCoins() {
    const uint64_t currentCoins = GetValueOrDefault(Live::Zone.Currency, CurrencyType::Coin);
    if (currentCoins == shownCoins) return;
    shownCoins = currentCoins;
    txtCoin->SetText(MathExtension::Show(double(currentCoins)));
    constexpr float growth = .15f;
    coinAnimation.Stop();
    coinAnimation = Pulse(*txtCoin->Owner().Parent(), growth);
}

void UIMainGame::Pause() { MainGameScene::GetCurrent()->Pause(); }

COMPONENT(UIMainGame);
