#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"

// The HUD of a campaign battle: the mission, the boss's health and the coins of the run.
class UIMainGame : public Component {
public:
    static constexpr float LevelNameDuration = 2;  // seconds for which the name of a level is visible

    Text *txtRemain = nullptr, *txtTimer = nullptr;  // remaining enemies and remaining time of the mission
    Text *txtWave = nullptr, *txtNext = nullptr;     // name of the current level, and of the next level between levels
    Text* txtCoin = nullptr;
    ProgressBar* progressBoss = nullptr;
    Text *txtBossName = nullptr, *txtBoss = nullptr;
    Image* imgBoss = nullptr;
    Object* mission = nullptr;  // contains the next three panels, one for each type of mission
    Object *objKillEnemy = nullptr, *objKillBoss = nullptr, *objTimer = nullptr;
    Object* objSurvive = nullptr;  // label below the timer
    Object* objDelay = nullptr;    // progress of the run, shown between two levels
    Object* objWave = nullptr;     // name of the level, shown before the mission
    FIELDS(txtRemain, txtTimer, txtWave, txtNext, txtCoin, progressBoss, txtBossName, txtBoss, imgBoss, mission,
           objKillEnemy, objKillBoss, objTimer, objSurvive, objDelay, objWave)
    ACTIONS(Pause)

    void Pause();
    // Shows the progress of the run for a moment between two levels.
    Routine ShowRunProgress();
    // Whether the name of the current level has disappeared and the mission is visible.
    bool IsMissionVisible() const { return mission->IsSelfActive() && !objWave->IsSelfActive(); }

protected:
    void OnWake() override;
    void Update() override;

private:
    void OnBattleInitialized() { ShowLevelTitleAndMission(); }
    void OnBattleStarted() { Run(ShowLevelName()); }
    void OnBossSpawned(Enemy& boss);
    void OnNextLevel(bool isOnAnotherMap);
    void OnBattleEnded() { Owner().SetActive(false); }  // makes room for the result panel

    Routine ShowLevelName();
    Routine ShowBossHealth(Ref<Enemy> boss);
    void ShowLevelTitleAndMission();
    void ShowCurrentMission();
    void ShowMissionPanel(Object* panel);
    void ShowBoss(int bossId);
    void ShowHealthValue(float health, float maxHealth);
    void ShowRemainingKills();
    void ShowRemainingTime(int remainingSeconds);
    void ShowRemainingElites(int remainingElites);
    void ShowCoins();

    uint64_t shownCoins = 0;
    Tween coinAnimation;
    RoutineHandle bossHealthRoutine;
};
