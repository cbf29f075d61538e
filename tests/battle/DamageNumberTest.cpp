#include <gtest/gtest.h>

#include "battle/fight/DamageNumber.h"
#include "engine/Step.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/World.h"
#include "tests/support/Court.h"

namespace {
class DamageNumberTest : public testing::Test {
protected:
    DamageNumberTest() {
        LoadScreens();
        World::ReplaceScene("test");
    }
    static void Hit(int times, bool isPlayer = false) {
        DamageData damage;
        damage.Value = 234;
        for (int i = 0; i < times; i++) DamageNumber::Show({}, damage, isPlayer);
    }
    static void Wait(int steps) {
        for (int i = 0; i < steps; i++) StepWorld();
    }
    // What the numbers cover that are drawn over the fighters.
    static std::vector<Rect> InFront() {
        std::vector<Rect> all;
        for (auto* number : World::GetScene().FindAllInChildren<DamageNumber>()) {
            Object& object = number->Owner();
            if (!number->IsActive() || object.Get<SortingGroup>()->Order < 0) continue;
            all.push_back(
                Rect::FromCenter(object.Position, number->dmgText->GetPreferredSize(1000) * object.Scale.X / 100));
        }
        return all;
    }
};
}  // namespace

TEST_F(DamageNumberTest, AHailOfHitsPrintsNoNumberOverAnother) {
    Hit(30);
    Wait(24);
    std::vector<Rect> numbers = InFront();
    EXPECT_GE(numbers.size(), 5u);
    for (size_t i = 0; i < numbers.size(); i++)
        for (size_t k = 0; k < i; k++) EXPECT_TRUE(numbers[i].Intersection(numbers[k]).IsEmpty()) << i << " and " << k;
}

TEST_F(DamageNumberTest, ThePlayersOwnIsAlwaysInFrontAndRoomComesBack) {
    Hit(30);
    size_t before = InFront().size();
    Hit(3, true);
    EXPECT_EQ(InFront().size(), before + 3);

    Wait(60);
    Hit(1);
    EXPECT_EQ(InFront().size(), 1u);
}

TEST_F(Court, AHealTellsOnceWhatSomebodyHasReallyGained) {
    auto numbers = [] {
        std::string all;
        for (auto* number : World::GetScene().FindAllInChildren<DamageNumber>())
            if (number->IsActive()) all += number->dmgText->GetShownText() + " ";
        return all;
    };
    for (Hero* hero : std::initializer_list<Hero*>{player, rival}) {
        hero->SetHp(hero->MaxHp - 30);
        hero->IncreaseHp(10);
        EXPECT_EQ(numbers(), "") << "what trickles says nothing";
        hero->Loot({LootType::Hp, .9f});
        EXPECT_EQ(numbers(), "+20 ");
        hero->Loot({LootType::Hp, .9f});
        EXPECT_EQ(numbers(), "+20 ") << "he was in full health";
        for (int i = 0; i < 60; i++) StepWorld();
    }
}
