#pragma once
#include "battle/campaign/WaveSpawner.h"
#include "framework/Events.h"

// Runs the levels of a zone: starts the waves, spawns boxes, and checks whether the mission is done.
class ZoneLevels : public Component {
public:
    Object *boxes = nullptr, *barrels = nullptr;  // separate parents, because boxes and barrels have separate limits
    const Template* boxPrbs = nullptr;
    const Template* barrelPrb = nullptr;  // nullptr if the map has no barrels
    int MaxBarrels = 2;
    std::string Land;  // name of the battle music's variant for this map
    FIELDS(boxes, barrels, boxPrbs, barrelPrb, MaxBarrels, Land)

    // Returns nullptr outside of battles.
    static ZoneLevels* GetCurrent();

    // Returns the current level.
    const LevelEntity& GetCurrentLevel() const;
    bool IsLastLevel() const;
    // Whether the mission of the level is complete. Depending on the mission, the player must kill enough enemies, kill
    // the boss, or survive until the time is up and kill all elites.
    bool IsMissionComplete() const;
    // Whether an elite enemy has spawned in this level.
    bool HasSpawnedElite() const { return waves->HasSpawnedElite(); }
    // Stops the clock, the waves and the spawning of boxes.
    void EndLevel();

protected:
    void OnWake() override;
    void OnStart() override;

private:
    // Called at the start of each level.
    void StartLevel();
    void StopPreviousLevel();
    void StartSpawning();
    void OnEnemyDied(const EnemyDieData& death);
    void PlayBattleMusic();
    Routine RunLevelCountdown(int duration);
    // Called when the time is up. If there are elites, the player has to kill them before the level ends.
    void LetPlayerHuntElites();
    // Tells the HUD how many elites are left.
    void AnnounceEliteCount();
    Routine SpawnBoxes();
    static void DropFirstOrbs();

    WaveSpawner* waves = nullptr;
    bool isTimeUp = false, bossDied = false;  // in this level
    RoutineHandle clock, boxSpawning;
};
