#include "engine/Step.h"
#include "engine/screen/Box.h"
#include "engine/view/Puppet.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "tests/support/ArenaFixture.h"

namespace {
Rect GetBarArea(const Hero& hero) {
    const Vec size = hero.objHp->GetComponent<Box>()->Size.ScaledBy(hero.objHp->WorldScale()) / PixelsPerUnit;
    return Rect::FromCenter(hero.objHp->WorldPosition(), size);
}

void StepUntilLabelsRest() {
    for (int step = 0; step < 30; step++) StepWorld();
}
}  // namespace

TEST_F(ArenaFixture, LabelsOfAllHeroesStayVisibleInAFight) {
    rival->Owner().Position = player->Position() + Vec{.8f, 1};
    for (Hero* hero : Hero::GetAll()) hero->SpeedMove.Base = 0;
    StepUntilLabelsRest();
    for (const Hero* hero : Hero::GetAll()) {
        EXPECT_FALSE(GetBarArea(*hero).IsEmpty());
        EXPECT_NE(hero->nameHero->Owner().WorldScale().X, 0);
        EXPECT_NE(hero->Owner().Find("place")->WorldScale().X, 0);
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

TEST_F(ArenaFixture, NameAndRankStayUntilADeadHeroDisappears) {
    const Object& name = rival->nameHero->Owner();
    const PlaceMedal& medal = *rival->Owner().FindComponentInChildren<PlaceMedal>();
    rival->nameHero->Owner().SetActive(true);
    rival->Top = 3;
    rival->Die(player);
    StepUntilLabelsRest();
    EXPECT_TRUE(name.IsActive() && name.WorldScale().X != 0);
    EXPECT_TRUE(medal.txtRank->IsActive());
    StepUntilLabelsRest();
    EXPECT_FALSE(name.IsActive());
    EXPECT_FALSE(medal.txtRank->IsActive());
}
