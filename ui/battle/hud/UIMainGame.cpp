#include "ui/battle/hud/UIMainGame.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Constant.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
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
    for (Object* hidden : {mission, objDelay, objWave}) hidden->SetActive(false);
    Listen(On::InitGame, &UIMainGame::OnBattleInitialized);
    Listen(On::KillEnemy, &UIMainGame::ShowRemainingKills);
    Listen(On::SpawnBoss, &UIMainGame::OnBossSpawned);
    Listen(On::NextLevel, &UIMainGame::OnNextLevel);
    Listen(On::RunGame, &UIMainGame::OnBattleStarted);
    Listen(On::ZoneSpawnTime, &UIMainGame::OnRemainingTimeChanged);
    Listen(On::KillElite, &UIMainGame::OnEliteKilled);
    Listen(On::ShowWinGame, &UIMainGame::OnBattleEnded);
    Listen(On::LoseGame, &UIMainGame::OnBattleEnded);
}

void UIMainGame::OnNextLevel(bool isOnAnotherMap) {
    if (isOnAnotherMap) return;  // the other map has its own HUD
    mission->SetActive(false);
    ShowLevel();
}

Routine UIMainGame::ShowRunProgress() {
    objDelay->SetActive(true);
    co_await Seconds(1.8);
    objDelay->SetActive(false);
}

Routine UIMainGame::ShowLevelName() {
    objWave->SetActive(true);
    // For a timed mission, shows the timer at once, because it is already running.
    mission->SetActive(ZoneLevels::GetCurrent()->GetCurrentLevel().Mission.Type == MissionType::Time);
    co_await Seconds(LevelNameDuration);
    ShowRemainingKills();  // the kills of the previous level have been reset by this time
    mission->SetActive(true);
    objWave->SetActive(false);
}

void UIMainGame::ShowLevel() {
    for (auto* strip : Owner().FindComponentsInChildren<UILevelStrip>()) strip->ShowLevels();
    txtWave->SetText(GetWaveTitle(Live::Zone));
    txtNext->SetText(GetWaveTitle(Live::Zone));
    ShowMission();
}

void UIMainGame::ShowMission() {
    const MissionEntity& missionEntity = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission;
    switch (missionEntity.Type) {
        case MissionType::Kill:
            ShowMissionPanel(objKillEnemy);
            break;
        case MissionType::KillBoss:
            ShowMissionPanel(objKillBoss);
            imgBoss->SetPicture("AvatarEnemy/" + std::to_string(missionEntity.Boss));
            progressBoss->SetValue(1, 1, false);
            txtBoss->SetTerm("Enemy_Name/" + std::to_string(missionEntity.Boss));
            break;
        case MissionType::Time:
            ShowMissionPanel(objTimer);
            OnRemainingTimeChanged(missionEntity.Seconds);
            break;
        default:
            ShowMissionPanel(nullptr);
    }
}

void UIMainGame::ShowMissionPanel(Object* panel) {
    for (auto& child : mission->Children()) child->SetActive(child.get() == panel);
}

void UIMainGame::ShowRemainingKills() {
    const MissionEntity& missionEntity = ZoneLevels::GetCurrent()->GetCurrentLevel().Mission;
    if (missionEntity.Type == MissionType::Kill)
        txtRemain->SetText(std::to_string(std::max(0, missionEntity.Kills - Live::Level.Kill)));
}

// Updates the timer. Hides it when the time is over, because 00:00 would look as if the game had frozen.
void UIMainGame::OnRemainingTimeChanged(int remainingSeconds) {
    txtTimer->SetText(remainingSeconds > 0 ? MathHelper::FormatMinutesAndSeconds(remainingSeconds) : "");
    objSurvive->SetActive(remainingSeconds > 0);
}

// Shows the number of remaining elite enemies, or the timer if there are none. When the time is over, the player must
// defeat the remaining elites to complete the level.
void UIMainGame::OnEliteKilled(int remainingElites) {
    ShowMissionPanel(remainingElites > 0 ? objKillEnemy : objTimer);
    txtRemain->SetText(std::to_string(remainingElites));
}

void UIMainGame::OnBossSpawned(Enemy& boss) {
    objWave->SetActive(false);
    Run(bossHealthRoutine, ShowBossHealth(&boss));
}

// Updates the boss's health bar until one second after the boss's death.
Routine UIMainGame::ShowBossHealth(Ref<Enemy> boss) {
    float maxHealth = boss->MaxHp;
    auto getHealth = [boss] { return boss ? boss->Hp : 0; };
    while (true) {
        float shownHealth = getHealth();
        progressBoss->SetValue(shownHealth, maxHealth);
        txtBoss->SetText(Format("{0} / {1}", int64_t(shownHealth), int64_t(maxHealth)));
        if (shownHealth <= 0) break;
        co_await Until([=] { return getHealth() != shownHealth; });
    }
    co_await Seconds(1);
    objKillBoss->SetActive(false);
}

void UIMainGame::ShowCoins() {
    auto entry = Live::Zone.Currency.find(CurrencyType::Coin);
    uint64_t currentCoins = entry == Live::Zone.Currency.end() ? 0 : entry->second;
    if (coins == currentCoins) return;
    coins = currentCoins;
    txtCoin->SetText(MathExtension::Show(double(currentCoins)));
    coinAnimation.Stop();
    coinAnimation = Pulse(*txtCoin->Owner().Parent(), .15f);
}

void UIMainGame::Update() { ShowCoins(); }

void UIMainGame::Pause() { MainGameScene::GetCurrent()->Pause(); }

COMPONENT(UIMainGame)
