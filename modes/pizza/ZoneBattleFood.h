#pragma once
#include "content/seasonal/Pizza.h"
#include "engine/world/Template.h"

struct EnemyDieData;

// Sends the streams of enemies across the field and the planes over it, and lets kills leave power-ups. All that it
// sends waits while TimingTag::BattleFood is paused.
class ZoneBattleFood : public Component {
public:
    Object *posLeft = nullptr, *posRight = nullptr;  // where enemies come and go
    Object *posTop = nullptr, *posBottom = nullptr;  // their lanes lie between these
    const Template* supportPlane = nullptr;
    FIELDS(posLeft, posRight, posTop, posBottom, supportPlane)

    // Nobody comes any more, and those who are there go without leaving anything.
    void EndGame();

protected:
    void OnWake() override;

private:
    void StartGame();
    Routine SpawnEnemies(ZoneBattleFoodEntity row);
    void SpawnEnemy(int enemyId);
    Routine SendPlanes();
    void SendPlane();
    void OnDieEnemy(const EnemyDieData& death);
};
