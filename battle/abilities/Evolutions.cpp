#include "battle/abilities/Evolutions.h"

#include "battle/fight/BattleRules.h"

Evolutions EvolutionsOf(int index) {
    auto& rules = BattleRules::S();
    Evolutions has{};
    for (int step = 0; step < int(has.size()); step++)
        has[size_t(step)] = rules.Picked->HasEvolution(index, step) || rules.PickedNow->HasEvolution(index, step);
    return has;
}
