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
        for (int i = 0; i < count; i++) DamageNumber::Show({.Damage = damage, .IsOnPlayer = isPlayer});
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
    ShowNumbers(10);
    Wait(24);
    std::vector<Rect> numbers = GetAreasInFront();
    EXPECT_GE(numbers.size(), 5u);
    for (size_t i = 0; i < numbers.size(); i++)
        for (size_t k = 0; k < i; k++) EXPECT_TRUE(numbers[i].Intersection(numbers[k]).IsEmpty()) << i << " and " << k;
}

TEST_F(DamageNumberTest, OnlyStrongerHitsAreBrightCloseToABrightNumber) {
    const struct {
        DamageData Damage;
        float Distance;
        bool IsBright;
    } hits[] = {{{.Value = 20}, 0, true},
                {{.Value = 20}, 0, false},
                {{.Value = 10}, 1, false},
                {{.Value = 30}, 0, true},
                {{.Value = 10, .IsCrit = true}, 0, true},
                {{.Value = -10}, 0, true},
                {{.Value = 10}, 9, true}};
    for (const auto& hit : hits) {
        DamageNumber::Show({.Position = {hit.Distance, 0}, .Damage = hit.Damage});
        const DamageNumber* number = World::GetScene().FindComponentsInChildren<DamageNumber>().back();
        EXPECT_EQ(number->dmgText->Tint.A == 1, hit.IsBright) << &hit - hits;
    }
}

TEST_F(DamageNumberTest, NumbersAreLargeWhileTheyAreVisible) {
    constexpr float normalScale = 1.3f;
    ShowNumbers(1);
    const Object& number = World::GetScene().FindComponentsInChildren<DamageNumber>()[0]->Owner();
    int stepCount = 0;
    for (StepWorld(); number.Scale.X != 0; StepWorld()) {
        EXPECT_GT(number.Scale.X, normalScale / 2) << stepCount;
        stepCount++;
    }
    EXPECT_GT(stepCount, 40);
}

TEST_F(DamageNumberTest, NumbersStayBesideTheHeadOfABoss) {
    const Rect figure{-3, -1, 6, 5}, head = Rect::FromCenter({0, 2.5f}, {2, 2});
    for (int i = 0; i < 4; i++) DamageNumber::Show({.Damage = {.Value = 234}, .HugeFigure = figure});
    const size_t numberCount = GetAreasInFront().size();
    EXPECT_GE(numberCount, 3u);
    for (int step = 0; step < 24; step++) {
        for (const Rect& number : GetAreasInFront()) EXPECT_TRUE(number.Intersection(head).IsEmpty()) << step;
        Wait(1);
    }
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

static std::string GetVisibleNumbers() {
    std::string numbers;
    for (auto* number : World::GetScene().FindComponentsInChildren<DamageNumber>())
        if (number->IsActive()) numbers += number->dmgText->GetShownText() + " ";
    return numbers;
}

TEST_F(ArenaFixture, EachHitHasItsOwnNumberUntilTheLimitForEnemies) {
    const auto countNumbers = [] { return std::ranges::count(GetVisibleNumbers(), ' '); };
    Human& enemy = World::GetScene().AddChild("enemy").AddComponent<Human>();
    const DamageData hit{.Agent = ObjectTag::Hero, .Value = 12.5f, .Source = player};
    for (int i = 0; i < 3; i++) enemy.Hit(hit);
    EXPECT_EQ(GetVisibleNumbers(), "12.5 12.5 12.5 ");
    for (int i = 0; i < 110; i++) enemy.Hit(hit);
    EXPECT_EQ(countNumbers(), 100);
    rival->Hit(hit);
    EXPECT_EQ(countNumbers(), 101) << "hits on heroes are always shown";
}

TEST_F(ArenaFixture, NumbersCoverNeitherTheHealthBarNorTheNameOfARival) {
    rival->Owner().SetWorldPosition(player->Position() + Vec{4, 0});
    for (int i = 0; i < 30; i++) StepWorld();
    const Point bar = rival->objHp->WorldPosition(), name = rival->nameHero->Owner().WorldPosition();
    for (const Point label : {bar, name}) {
        constexpr Vec offsetFromPreferredPosition{0, -.9f};
        DamageNumber::Show({.Position = label + offsetFromPreferredPosition, .Damage = {.Value = 234}});
    }
    for (int i = 0; i < 20; i++) StepWorld();
    const auto numbers = World::GetScene().FindComponentsInChildren<DamageNumber>();
    EXPECT_EQ(GetVisibleNumbers(), "234 234 ");
    for (const DamageNumber* number : numbers) {
        const Rect area = Rect::FromCenter(number->Owner().WorldPosition(), {.6f, .3f});
        EXPECT_FALSE(area.Contains(bar) || area.Contains(name));
    }
}

TEST_F(ArenaFixture, ShowsTheRestoredHealthOfAHealOnce) {
    auto numbers = GetVisibleNumbers;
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
