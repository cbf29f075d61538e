// The display at the top of a campaign battle: the current level, its mission, the boss's health and the collected
// coins.
#include "ui/battle/hud/UIMainGame.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/enemies/Enemy.h"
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
std::string GetWaveTitle(const ZoneData& run) {
    std::string level = std::to_string(run.Level + 1);
    if (Constant::IsEventZone(run.Zone)) return MainGameScene::GetZoneName(run.Zone) + " " + level;
    return Tr("Wave") + " " + std::to_string(run.Zone + 1) + "-" + level;
}
}  // namespace

void UIMainGame::OnWake() {
    for (Object* initiallyHidden : {mission, objDelay, objWave}) initiallyHidden->SetActive(false);
    Listen(On::InitGame, &UIMainGame::OnBattleInitialized);
    Listen(On::RunGame, &UIMainGame::OnBattleStarted);
    Listen(On::NextLevel, &UIMainGame::OnNextLevel);
    Listen(On::KillEnemy, &UIMainGame::ShowRemainingKills);
    Listen(On::KillElite, &UIMainGame::OnRemainingElitesChanged);
    Listen(On::SpawnBoss, &UIMainGame::OnBossSpawned);
    Listen(On::ZoneSpawnTime, &UIMainGame::OnRemainingTimeChanged);
    Listen(On::ShowWinGame, &UIMainGame::OnBattleEnded);
    Listen(On::LoseGame, &UIMainGame::OnBattleEnded);
}

// Called before the rules start the next level. They then call ShowLevelName().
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
    ShowRemainingKills();  // only now, because the rules have reset the kills of the previous level in the meantime
    mission->SetActive(true);
    objWave->SetActive(false);
}

void UIMainGame::ShowLevelTitleAndMission() {
    for (auto* strip : Owner().FindComponentsInChildren<UILevelStrip>()) strip->ShowLevels();
    txtWave->SetText(GetWaveTitle(Live::Zone));
    txtNext->SetText(GetWaveTitle(Live::Zone));
    ShowCurrentMission();
}

void UIMainGame::ShowCurrentMission() {
    const MissionEntity& currentMission = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission;
    switch (currentMission.Type) {
        case MissionType::Kill:
            ShowMissionPanel(objKillEnemy);
            break;
        case MissionType::KillBoss:
            ShowMissionPanel(objKillBoss);
            ShowBoss(currentMission.Boss);
            break;
        case MissionType::Time:
            ShowMissionPanel(objTimer);
            OnRemainingTimeChanged(currentMission.Seconds);
            break;
        default:
            ShowMissionPanel(nullptr);
    }
}

void UIMainGame::ShowBoss(int bossId) {
    imgBoss->SetPicture("AvatarEnemy/" + std::to_string(bossId));
    txtBossName->SetTerm("Enemy_Name/" + std::to_string(bossId));
    txtBoss->SetText("");
    constexpr float fullHealth = 1;
    progressBoss->SetValueImmediately(fullHealth);
}

void UIMainGame::ShowMissionPanel(Object* panel) {
    for (auto& child : mission->Children()) child->SetActive(child.get() == panel);
}

void UIMainGame::ShowRemainingKills() {
    const MissionEntity& currentMission = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission;
    if (currentMission.Type != MissionType::Kill) return;
    const int remainingKills = std::max(0, currentMission.Kills - Live::Level.Kill);
    txtRemain->SetText(std::to_string(remainingKills));
}

// Updates the timer. Hides it when the time is over, because 00:00 would look as if the game had frozen.
void UIMainGame::OnRemainingTimeChanged(int remainingSeconds) {
    txtTimer->SetText(remainingSeconds > 0 ? MathHelper::FormatMinutesAndSeconds(remainingSeconds) : "");
    objSurvive->SetActive(remainingSeconds > 0);
}

// Called in a timed level when the time is over and elites are still alive, and then after the death of each elite. The
// player must defeat them to complete the level. So their number replaces the timer until no elites remain.
void UIMainGame::OnRemainingElitesChanged(int remainingElites) {
    ShowMissionPanel(remainingElites > 0 ? objKillEnemy : objTimer);
    txtRemain->SetText(std::to_string(remainingElites));
}

void UIMainGame::OnBossSpawned(Enemy& boss) {
    objWave->SetActive(false);
    Run(bossHealthRoutine, ShowBossHealth(&boss));
}

// Updates the boss's health bar until a moment after the boss's death.
Routine UIMainGame::ShowBossHealth(Ref<Enemy> boss) {
    constexpr double displayDurationAfterDeath = 1;  // seconds
    const float maxHealth = boss->MaxHp;
    auto getHealth = [boss] { return boss ? boss->Hp : 0; };
    float shownHealth = getHealth();
    ShowHealthValue(shownHealth, maxHealth);
    while (shownHealth > 0) {
        co_await Until([=] { return getHealth() != shownHealth; });
        shownHealth = getHealth();
        ShowHealthValue(shownHealth, maxHealth);
    }
    co_await Seconds(displayDurationAfterDeath);
    objKillBoss->SetActive(false);
}

void UIMainGame::ShowHealthValue(float health, float maxHealth) {
    progressBoss->SetValue(health, maxHealth);
    txtBoss->SetText(Format("{0} / {1}", int64_t(health), int64_t(maxHealth)));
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
