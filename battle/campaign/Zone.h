#pragma once
#include "battle/campaign/WaveSpawner.h"
#include "framework/Events.h"

// Plays the levels of a zone: starts each one and sees when its mission is done. LevelEnd takes over from there.
class Zone : public Component {
public:
    Object *boxes = nullptr, *barrels = nullptr;  // they hang here, and are counted apart
    const Template* boxPrbs = nullptr;
    const Template* barrelPrb = nullptr;  // not every map has them
    int MaxBarrels = 2;
    FIELDS(boxes, barrels, boxPrbs, barrelPrb, MaxBarrels)

    // The one of this battle; nothing outside of battles.
    static Zone* S();

    const LevelEntity& Level() const;
    bool IsLastLevel() const;
    // Nothing of this level comes any more, and its mission no longer counts.
    void End();

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void OnRunGame();
    void OnDieEnemy(const EnemyDieData& death);
    void PlayMusic();
    Routine CountDown(int seconds);
    Routine SpawnBoxes();
    bool IsMissionDone() const;
    void CheckMission();

    WaveSpawner* waves = nullptr;
    bool isOn = false;  // from the start of a level until its mission is done
    bool clockEnded = false, bossDied = false;
    RoutineHandle clock, boxing;
};
