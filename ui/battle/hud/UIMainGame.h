#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"

// What is always seen in a battle: the mission, the boss's health, the coins of the run.
class UIMainGame : public Component {
public:
    static constexpr float LevelNameDuration = 2;  // seconds in which a level's name stands below the fighters

    Text *txtRemain = nullptr, *txtTimer = nullptr, *txtWave = nullptr, *txtNext = nullptr, *txtCoin = nullptr;
    ProgressBar* progressBoss = nullptr;
    Text* txtBoss = nullptr;
    Image* imgBoss = nullptr;
    Object* mission = nullptr;  // holds one panel for each kind of mission
    Object *objKillEnemy = nullptr, *objKillBoss = nullptr, *objTimer = nullptr;
    Object* objSurvive = nullptr;  // the word below the timer
    Object* objDelay = nullptr;    // between two levels
    Object* objWave = nullptr;     // the name of a level
    FIELDS(txtRemain, txtTimer, txtWave, txtNext, txtCoin, progressBoss, txtBoss, imgBoss, mission, objKillEnemy,
           objKillBoss, objTimer, objSurvive, objDelay, objWave)
    ACTIONS(Pause)

    void Pause();
    // How far the run has come.
    Routine AnnounceLevel();
    // A level is on, and its name is gone from the screen.
    bool HasShownLevelName() const { return mission->IsSelfActive() && !objWave->IsSelfActive(); }

protected:
    void OnWake() override;
    void Update() override;

private:
    void OnInitGame() { ShowLevel(); }
    void OnRunGame() { Run(ShowLevelName()); }
    void OnSpawnBoss(Enemy& boss);
    void OnNextLevel(bool isOnAnotherMap);
    void OnZoneSpawnTime(int seconds);
    void OnKillElite(int left);
    void OnOver() { Owner().SetActive(false); }  // the last panel has all the room

    Routine ShowLevelName();
    Routine ShowBoss(Ref<Enemy> boss);
    void ShowLevel();
    void ShowMission();
    void ShowOnly(Object* panel);
    void ShowRemainingKills();
    void ShowCoins();

    uint64_t coins = 0;  // as shown
    Tween coinAnimation;
    RoutineHandle bossHealthRoutine;
};
