// The small and the large enemy of the pizza battle. EnemyBattleFood.cpp defines how they cross the map. They differ in
// the number of pizzas that they drop.
#include "framework/Events.h"
#include "modes/pizza/EnemyBattleFood.h"
#include "modes/pizza/ZoneBFData.h"
#include "panels/dialogs/UIWarning.h"

namespace {
// The small enemy.
class EnemySing : public EnemyBattleFood {
    const std::vector<int>& GetPizzaCounts() const override { return Base::PizzaDropConfigTable[0].Drop_Minion; }
};
COMPONENT(EnemySing, Enemy);

// The large enemy. A warning announces its arrival.
class EnemyBone : public EnemyBattleFood {
    const std::vector<int>& GetPizzaCounts() const override { return Base::PizzaDropConfigTable[0].Drop_Boss; }

    void StartNewLife() override {
        EnemyBattleFood::StartNewLife();
        On::WarningEnemy.Post(&Owner());
    }
};
COMPONENT(EnemyBone, Enemy);
}  // namespace
