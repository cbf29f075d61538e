#include "tests/battle/enemies/Sparring.h"

TEST_F(Sparring, DecoysMisleadNobodyWhoOnlyRunsPastTheHero) {
    constexpr int reindeer = 45, racer = 71;
    Object& decoy = World::GetScene().AddChild("decoy");
    decoy.Position = {60, 0};
    hero->Get<Player>()->AddDecoy(decoy);
    for (int id : {reindeer, racer}) {
        Enemy& runner = Spawn(id, {0, 0});
        Pass(1);
        EXPECT_TRUE(runner.IsFighting()) << id;
        EXPECT_LT(Distance(runner.Position(), hero->Position), 20) << id;
    }
}
