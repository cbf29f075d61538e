// Shows the mission of a campaign level. There are three types, and each of them has its own panel: kill a number of
// enemies, kill a boss, or survive for some time.
#include "battle/campaign/ZoneLevels.h"
#include "battle/enemies/Enemy.h"
#include "engine/base/Format.h"
#include "framework/Texts.h"
#include "save/run/Level.h"
#include "ui/battle/hud/UIMainGame.h"

void UIMainGame::ListenToMission() {
    Listen(On::KillEnemy, &UIMainGame::ShowRemainingKills);
    Listen(On::KillElite, &UIMainGame::ShowRemainingElites);
    Listen(On::SpawnBoss, &UIMainGame::OnBossSpawned);
    Listen(On::ZoneSpawnTime, &UIMainGame::ShowRemainingTime);
}

const MissionEntity& UIMainGame::GetCurrentMission() { return ZoneLevels::GetCurrent()->GetCurrentLevel().Mission; }

// Called before each level.
void UIMainGame::ShowCurrentMission() {
    const MissionEntity& currentMission = GetCurrentMission();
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
            ShowRemainingTime(currentMission.Seconds);
            break;
        default:
            ShowMissionPanel(nullptr);
    }
}

// Shows the boss that the player has to kill. ShowBossHealth() follows when the boss spawns.
void UIMainGame::ShowBoss(int bossId) {
    constexpr float fullHealth = 1;
    imgBoss->SetPicture("AvatarEnemy/" + std::to_string(bossId));
    txtBossName->SetTerm("Enemy_Name/" + std::to_string(bossId));
    txtBoss->SetText("");
    progressBoss->SetValueImmediately(fullHealth);
}

void UIMainGame::ShowMissionPanel(Object* panel) {
    for (auto& child : mission->Children()) child->SetActive(child.get() == panel);
}

void UIMainGame::ShowRemainingKills() {
    const MissionEntity& currentMission = GetCurrentMission();
    if (currentMission.Type != MissionType::Kill) return;
    const int remainingKills = std::max(0, currentMission.Kills - Live::Level.Kill);
    txtRemain->SetText(std::to_string(remainingKills));
}

// Called every second in a timed level.
void UIMainGame::ShowRemainingTime(int remainingSeconds) {
    txtTimer->SetText(MathHelper::FormatMinutesAndSeconds(remainingSeconds));
}

// Called in a timed level when the time is over and elites are still alive, and then after the death of each elite. The
// player must defeat them to complete the level. So the panel for kills replaces the timer, and shows their number.
// After the last death, the timer returns.
void UIMainGame::ShowRemainingElites(int remainingElites) {
    ShowMissionPanel(remainingElites > 0 ? objKillEnemy : objTimer);
    txtRemain->SetText(std::to_string(remainingElites));
}

void UIMainGame::OnBossSpawned(Enemy& boss) { Run(bossHealthRoutine, ShowBossHealth(&boss)); }

// Updates the boss's health bar until the boss's death. The empty bar stays until the next level.
Routine UIMainGame::ShowBossHealth(Ref<Enemy> boss) {
    const float maxHealth = boss->MaxHp;
    auto getHealth = [boss] { return boss ? boss->Hp : 0; };
    float shownHealth = getHealth();
    ShowHealthValue(shownHealth, maxHealth);
    while (shownHealth > 0) {
        co_await Until([=] { return getHealth() != shownHealth; });
        shownHealth = getHealth();
        ShowHealthValue(shownHealth, maxHealth);
    }
}

void UIMainGame::ShowHealthValue(float health, float maxHealth) {
    progressBoss->SetValue(health, maxHealth);
    txtBoss->SetText(Format("{0} / {1}", int64_t(health), int64_t(maxHealth)));
}
