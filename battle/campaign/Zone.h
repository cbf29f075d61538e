#pragma once
#include "battle/campaign/WaveSpawner.h"
#include "framework/Events.h"

// Plays the levels of a zone: starts each one, sees when its mission is done, and moves the run on.
class Zone : public Component {
public:
    Object* boxes = nullptr;               // the breakable ones hang here
    std::vector<const Template*> boxPrbs;  // any of them
    FIELDS(boxes, boxPrbs)

    // The one of this battle; nothing outside of battles.
    static Zone* S();

    const LevelEntity& Level() const;
    bool IsLastLevel() const;
    // After the lucky wheel: the next level, on this map or on another.
    void NextSpawn();
    // The run is over: nothing of this level comes any more.
    void End();

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void OnRunGame();
    void OnDieEnemy(const EnemyDieData& death);
    void OnAcceptAbility(ShowAbilityType why);
    void OnWinGame();
    Routine CountDown(int seconds);
    Routine SpawnBoxes();
    Routine Finish();
    void CheckMission();
    bool Advance();

    WaveSpawner* waves = nullptr;
    bool clockEnded = false, bossDied = false;
    RoutineHandle clock, boxing, finishing;
};
