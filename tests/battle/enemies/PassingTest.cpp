/*
 * Checks that two kinds of passing enemies keep their course near the hero while a decoy stands 60
 * units along the X axis.
 */
#include "tests/battle/enemies/Sparring.h"

TEST_F(Sparring, PassingEnemiesIgnoreDecoys) {
    constexpr int reindeerId = 45, racerId = 71;
    Object& decoy = World::GetScene().AddChild("decoy");
    decoy.Position = {60, 0};
    hero->GetComponent<Player>()->AddDecoy(decoy);
    for (int id : {reindeerId, racerId}) {
        Enemy& enemy = Spawn(id, {0, 0});
        Pass(1);
        EXPECT_TRUE(enemy.IsFighting()) << id;
        EXPECT_LT(Distance(enemy.Position(), hero->Position), 20) << id;
    }
}
