#include "battle/fight/StrikingAttack.h"

#include <gtest/gtest.h>

#include "engine/screen/Image.h"
#include "engine/world/World.h"

TEST(StrikingAttackTest, KillsHaveTheColorOfTheInnermostAttackButAreNeverRed) {
    World::ReplaceScene("attacks");
    const auto addAttack = [](const char* picture) -> const Object& {
        Object& attack = World::GetScene().AddChild("attack");
        attack.AddChild("look").AddComponent<Image>().SetPicture(picture);
        return attack;
    };
    const auto getPictureName = [] { return GetPictureOfStrikingAttack().Name(); };
    const std::string gold = getPictureName();
    const StrikingAttackScope shot(addAttack("Shot/Needle"));
    EXPECT_EQ(getPictureName(), "Shot/Needle");
    {
        const StrikingAttackScope blast(addAttack("Boom/Frost"));
        EXPECT_EQ(getPictureName(), "Boom/Frost");
        const StrikingAttackScope redBlast(addAttack("Boom/Red"));
        EXPECT_EQ(getPictureName(), gold);
    }
    EXPECT_EQ(getPictureName(), "Shot/Needle");
}
