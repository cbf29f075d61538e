#include "engine/Step.h"
#include "engine/screen/Box.h"
#include "engine/view/Puppet.h"
#include "tests/support/ArenaFixture.h"

namespace {
Rect GetBarArea(const Hero& hero) {
    const Vec size = hero.objHp->GetComponent<Box>()->Size.ScaledBy(hero.objHp->WorldScale()) / PixelsPerUnit;
    return Rect::FromCenter(hero.objHp->WorldPosition(), size);
}

bool AreOverlapping(const Rect& a, const Rect& b) { return !a.Intersection(b).IsEmpty(); }

void StepUntilLabelsRest() {
    for (int step = 0; step < 30; step++) StepWorld();
}
}  // namespace

TEST_F(ArenaFixture, HealthBarsCoverNeitherEachOtherNorOtherHeads) {
    for (const Vec offset : {Vec{0, 1.7f}, Vec{0, -1.7f}, Vec{.8f, 1}, Vec{-.8f, -1}, Vec{1.4f, 0}}) {
        rival->Owner().Position = player->Position() + offset;
        for (Hero* hero : Hero::GetAll()) hero->SpeedMove.Base = 0;
        StepUntilLabelsRest();
        const Rect playerBar = GetBarArea(*player), rivalBar = GetBarArea(*rival);
        const auto getFace = [](const Hero& hero) { return Rect::FromCenter(hero.Position() + Vec{0, .3f}, {1, .8f}); };
        SCOPED_TRACE("offset of the rival: " + std::to_string(offset.X) + " " + std::to_string(offset.Y));
        EXPECT_FALSE(rivalBar.IsEmpty()) << "there is enough room for both";
        EXPECT_FALSE(AreOverlapping(playerBar, rivalBar));
        EXPECT_FALSE(AreOverlapping(playerBar, getFace(*rival)));
        EXPECT_FALSE(AreOverlapping(rivalBar, getFace(*player)));
    }
}

TEST_F(ArenaFixture, HealthBarStaysAboveAHeroThatHops) {
    rival->Owner().Position = player->Position() + Vec{4, 0};
    const auto getHeight = [this] { return GetBarArea(*rival).Y - rival->Position().Y; };
    StepUntilLabelsRest();
    const float heightWhileWalking = getHeight();

    constexpr int mamaDough = 8;
    rival->SetSkin(mamaDough);
    rival->GetFigure()->PlayLooping("Move");
    StepUntilLabelsRest();
    StepUntilLabelsRest();
    for (int step = 0; step < 60; step++) {
        rival->Owner().Position = player->Position() + Vec{4, 0};
        StepWorld();
        ASSERT_GT(getHeight(), heightWhileWalking + .3f) << "step " << step;
    }
}

TEST_F(ArenaFixture, TitanHasALargeHealthBarAboveTheHead) {
    rival->Owner().Position = player->Position() + Vec{0, 2};
    StepUntilLabelsRest();
    const float normalWidth = GetBarArea(*rival).W;
    rival->BecomeTitan();
    StepUntilLabelsRest();
    const Rect bar = GetBarArea(*rival);
    EXPECT_GT(bar.W, 1.5f * normalWidth);
    EXPECT_GT(bar.Y, rival->Position().Y + rival->Size) << "the titan's head";
}

TEST_F(ArenaFixture, HealthBarStaysCalmWhileARivalMovesBackAndForthBesideIt) {
    const auto isBarAbovePlayer = [this] { return GetBarArea(*player).Y > player->Position().Y; };
    constexpr Vec positionThatCoversTheBar{0, -2.4f}, positionBelowTheBar{0, -3.3f};
    int jumps = 0;
    for (int step = 0; step < 120; step++) {
        const bool wasAbovePlayer = isBarAbovePlayer();
        const bool isRivalClose = step / 8 % 2 == 0;
        rival->Owner().Position = player->Position() + (isRivalClose ? positionThatCoversTheBar : positionBelowTheBar);
        StepWorld();
        jumps += isBarAbovePlayer() != wasAbovePlayer;
    }
    EXPECT_GE(jumps, 1) << "the bar must make room for the rival";
    EXPECT_LE(jumps, 4) << "in two seconds";
}

TEST_F(ArenaFixture, NameDisappearsAtOnceWhenAHeroDies) {
    rival->Owner().Position = player->Position() + Vec{3, 0};
    StepUntilLabelsRest();
    const auto getNameSize = [this] { return rival->nameHero->Owner().WorldScale().X; };
    ASSERT_NE(getNameSize(), 0);
    rival->Die(player);
    StepWorld();
    EXPECT_EQ(getNameSize(), 0);
}
