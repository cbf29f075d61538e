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
    ShowNumbers(30);
    Wait(24);
    std::vector<Rect> numbers = GetAreasInFront();
    EXPECT_GE(numbers.size(), 5u);
    for (size_t i = 0; i < numbers.size(); i++)
        for (size_t k = 0; k < i; k++) EXPECT_TRUE(numbers[i].Intersection(numbers[k]).IsEmpty()) << i << " and " << k;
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

TEST_F(ArenaFixture, AddsUpHitsThatFollowEachOtherQuickly) {
    DamageData damage;
    damage.Value = 20;
    auto hit = [&](Hero* hero) {
        DamageNumber::Show(
            {.Position = hero->Position(), .Damage = damage, .IsOnPlayer = hero->IsPlayer, .Target = hero});
    };
    hit(rival);
    hit(player);
    hit(rival);
    EXPECT_EQ(GetVisibleNumbers(), "40 20 ");
    for (int i = 0; i < 30; i++) StepWorld();
    hit(player);
    EXPECT_EQ(GetVisibleNumbers(), "40 20 20 ") << "a later hit has its own number";
}

TEST_F(ArenaFixture, ShowsFewNumbersWhenAnAttackHitsASwarm) {
    auto hitEnemyAt = [](float x, Hero* attacker) {
        const Human& enemy = World::GetScene().AddChild("enemy").AddComponent<Human>();
        DamageNumber::Show({.Position = {x, 0}, .Damage = {.Value = 20, .Source = attacker}, .Target = &enemy});
    };
    hitEnemyAt(20, player);
    hitEnemyAt(20.5f, player);
    hitEnemyAt(20.5f, rival);
    hitEnemyAt(30, player);
    EXPECT_EQ(GetVisibleNumbers(), "40 20 20 ") << "adds up hits of the same attacker on close enemies";
    for (int i = 0; i < 20; i++) hitEnemyAt(40 + 10 * float(i), player);
    EXPECT_EQ(GetVisibleNumbers(), "40 20 20 20 20 ");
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
    rival->Owner().SetWorldPosition(player->Position() + Vec{4, 0});  // numbers behind the player are hidden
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
