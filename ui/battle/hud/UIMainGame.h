#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"

struct MissionEntity;

// The HUD of a campaign battle: the mission, the boss's health and the coins of the run.
class UIMainGame : public Component {
public:
    static constexpr float LevelNameDuration = 2;  // seconds for which the name of a level is visible

    Text *txtRemain = nullptr, *txtTimer = nullptr;  // remaining enemies and remaining time of the mission
    Text *txtWave = nullptr, *txtNext = nullptr;
    Text* txtCoin = nullptr;
    ProgressBar* progressBoss = nullptr;
    Text *txtBossName = nullptr, *txtBoss = nullptr;
    Image* imgBoss = nullptr;
    Object* mission = nullptr;  // contains the next three panels, one for each type of mission
    Object *objKillEnemy = nullptr, *objKillBoss = nullptr, *objTimer = nullptr;
    Object *objDelay = nullptr, *objWave = nullptr;
    FIELDS(txtRemain, txtTimer, txtWave, txtNext, txtCoin, progressBoss, txtBossName, txtBoss, imgBoss, mission,
           objKillEnemy, objKillBoss, objTimer, objDelay, objWave)
    ACTIONS(Pause)

    void Pause();
    // Shows the progress of the run for a moment between two levels.
    Routine ShowRunProgress();
    // Whether the name of the current level has disappeared and the mission is visible.
    bool IsMissionVisible() const { return mission->IsSelfActive() && !LevelNamePanel().IsSelfActive(); }

protected:
    void OnWake() override;
    void Update() override;

private:
    // The panel with the name of the level, which is visible before the mission.
    Object& LevelNamePanel() const { return *objWave; }
    Text& LevelName() const { return *txtWave; }
    // The panel with the progress of the run, which is visible between two levels. It also contains the level's name.
    Object& RunProgressPanel() const { return *objDelay; }
    Text& NextLevelName() const { return *txtNext; }

    void OnFirstLevel();
    void OnNextLevel(bool isOnAnotherMap);
    void OnLevelStarted();
    void OnBattleEnded();

    Routine ShowLevelNameAndThenMission();
    void FillLevelNameAndMission();

    // The following functions show the mission, see MissionHud.cpp.
    void ListenToMission();
    static const MissionEntity& GetCurrentMission();
    void ShowCurrentMission();
    void ShowMissionPanel(Object* panel);
    void ShowBoss(int bossId);
    void OnBossSpawned(Enemy& boss);
    Routine ShowBossHealth(Ref<Enemy> boss);
    void ShowHealthValue(float health, float maxHealth);
    void ShowRemainingKills();
    void ShowRemainingTime(int remainingSeconds);
    void ShowRemainingElites(int remainingElites);

    void ShowCoins();

    uint64_t shownCoins = 0;
    Tween coinAnimation;
    RoutineHandle bossHealthRoutine;
};
