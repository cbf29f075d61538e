#pragma once
#include "battle/campaign/WaveSpawner.h"
#include "framework/Events.h"

// One level of a zone after the other: who comes in it, and whether its mission is done.
class ZoneLevels : public Component {
public:
    Object *boxes = nullptr, *barrels = nullptr;  // they hang here, and are counted apart
    const Template* boxPrbs = nullptr;
    const Template* barrelPrb = nullptr;  // not every map has them
    int MaxBarrels = 2;
    std::string Land;  // each has its own way to play the battle's tune
    FIELDS(boxes, barrels, boxPrbs, barrelPrb, MaxBarrels, Land)

    // The one of this battle; nothing outside of battles.
    static ZoneLevels* S();

    // The level that is on, and whether none comes after it.
    const LevelEntity& GetLevel() const;
    bool IsLastLevel() const;
    // Whether enough have fallen, or the boss, or the clock has run out and no elite is left.
    bool IsMissionDone() const;
    // Whether one has appeared in this level.
    bool HasElite() const { return waves->HasElite(); }
    // Nothing of this level comes any more.
    void EndLevel();

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void OnRunGame();
    void OnDieEnemy(const EnemyDieData& death);
    void PlayMusic();
    Routine CountDown(int seconds);
    Routine SpawnBoxes();

    WaveSpawner* waves = nullptr;
    bool isTimeUp = false, bossDied = false;
    RoutineHandle clock, boxSpawning;
};
