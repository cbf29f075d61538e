#include <gtest/gtest.h>

#include "battle/fight/DamageNumber.h"
#include "engine/Step.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/World.h"
#include "tests/support/ArenaFixture.h"

namespace {
class DamageNumberTest : public testing::Test {
protected:
    DamageNumberTest() {
        LoadScreens();
        World::ReplaceScene("test");
    }
    static void ShowNumbers(int count, bool isPlayer = false) {
        DamageData damage;
        damage.Value = 234;
        for (int i = 0; i < count; i++) DamageNumber::Show({}, damage, isPlayer);
    }
    static void Wait(int steps) {
        for (int i = 0; i < steps; i++) StepWorld();
    }
    // Returns the areas of all numbers that are drawn in front of the fighters.
    static std::vector<Rect> GetAreasInFront() {
        std::vector<Rect> areas;
        for (auto* number : World::GetScene().FindComponentsInChildren<DamageNumber>()) {
            Object& object = number->Owner();
            if (!number->IsActive() || object.GetComponent<SortingGroup>()->Order < 0) continue;
            areas.push_back(
                Rect::FromCenter(object.Position, number->dmgText->GetPreferredSize(1000) * object.Scale.X / 100));
        }
        return areas;
    }
};
}  // namespace

TEST_F(DamageNumberTest, ManyNumbersDoNotOverlap) {
    ShowNumbers(30);
    Wait(24);
    std::vector<Rect> numbers = GetAreasInFront();
    EXPECT_GE(numbers.size(), 5u);
    for (size_t i = 0; i < numbers.size(); i++)
        for (size_t k = 0; k < i; k++) EXPECT_TRUE(numbers[i].Intersection(numbers[k]).IsEmpty()) << i << " and " << k;
}

TEST_F(DamageNumberTest, NumbersOfThePlayerAreAlwaysInFront) {
    ShowNumbers(30);
    size_t previousCount = GetAreasInFront().size();
    ShowNumbers(3, true);
    EXPECT_EQ(GetAreasInFront().size(), previousCount + 3);

    Wait(60);
    ShowNumbers(1);
    EXPECT_EQ(GetAreasInFront().size(), 1u);
}

TEST_F(ArenaFixture, ShowsTheRestoredHealthOfAHealOnce) {
    auto numbers = [] {
        std::string areas;
        for (auto* number : World::GetScene().FindComponentsInChildren<DamageNumber>())
            if (number->IsActive()) areas += number->dmgText->GetShownText() + " ";
        return areas;
    };
    for (Hero* hero : std::initializer_list<Hero*>{player, rival}) {
        hero->SetHp(hero->MaxHp - 30);
        hero->IncreaseHp(10);
        EXPECT_EQ(numbers(), "") << "continuous healing shows no number";
        hero->Loot({LootType::Hp, .9f});
        EXPECT_EQ(numbers(), "+20 ");
        hero->Loot({LootType::Hp, .9f});
        EXPECT_EQ(numbers(), "+20 ") << "the hero already had full health";
        for (int i = 0; i < 60; i++) StepWorld();
    }
}
