#include "battle/abilities/Cards.h"

#include <gtest/gtest.h>

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/Content.h"
#include "content/battle/AbilityChoice.h"
#include "engine/world/World.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
const AbilityEntity& Row(AbilityType type) { return Base::Ability[int(type)]; }

// The first hero in the first zone, who has learnt nothing.
class CardsTest : public testing::Test {
protected:
    CardsTest() {
        for (auto& f : LoadContent("assets/tables")) ADD_FAILURE() << f.ToText();
        for (auto& f : LoadTuning(ContentVariant::B)) ADD_FAILURE() << f.ToText();
        World::ReplaceScene("test");
        Live::Zone.Zone = 0;
        Save::User.UnlockedZone(0);
        rules = &World::Scene().AddChild("rules").Add<BattleRules>();
        hero = &World::Scene().AddChild("player").Add<Player>();
        hero->Skin = 0;
    }
    ~CardsTest() override { World::ReplaceScene("test"); }

    static std::vector<const AbilityEntity*> All() { return Cards::Draw(int(Base::Ability.size())); }
    bool MayCome(AbilityType type) const { return Holds(All(), rules->Abilities->Find(int(type))); }

    BattleRules* rules = nullptr;
    Player* hero = nullptr;
};
}  // namespace

TEST_F(CardsTest, OnlyWhatThisHeroCanLearnHereIsDealtAndNothingTwice) {
    auto all = All();
    EXPECT_EQ(std::set(all.begin(), all.end()).size(), all.size());
    EXPECT_TRUE(MayCome(AbilityType::MaxEnergyBullet));
    EXPECT_FALSE(MayCome(AbilityType::ThorLightingRing)) << "another hero's";
    EXPECT_FALSE(MayCome(AbilityType::BlackHole)) << "of a later zone";
    EXPECT_FALSE(MayCome(AbilityType::ClaimCoin));
}

TEST_F(CardsTest, MoreOfTheExtraExperienceIsOnlyDealtToWhoeverGetsSome) {
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    EXPECT_FALSE(MayCome(AbilityType::IncreaseExp));
    hero->StatStar[StarType::Exp] = .1f;
    EXPECT_TRUE(MayCome(AbilityType::IncreaseExp));
}

TEST_F(CardsTest, EachBattleDealsWhatIsOfUseInIt) {
    using enum AbilityType;
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    const struct {
        std::string Battle;
        AbilityTable* Cards;
        std::set<AbilityType> Dealt;
    } rows[] = {
        {"campaign", &Base::Ability, {Magnet, Coin, Dead, Giantization}},
        {"duel", &Base::AbilityTournament, {Giantization, IncreaseNumberKnifeIn}},
        {"titan hunt", &Base::AbilityTitan, {Giantization, IncreaseNumberKnifeIn, IncreaseSpeedKnife}},
        {"boss hunt", &Base::AbilityDailyBoss, {Dead, Giantization, IncreaseNumberKnifeIn}},
        {"arena", &Base::AbilityPvp, {Coin, Dead, Giantization, IncreaseNumberKnifeIn, IncreaseSpeedKnife}},
        {"pizza rush", &Base::AbilityBattleFood, {Dead, Giantization, IncreaseNumberKnifeIn, IncreaseSpeedKnife}},
    };
    for (auto& row : rows) {
        rules->Abilities = row.Cards;
        for (AbilityType card : {Magnet, Coin, Dead, Giantization, IncreaseNumberKnifeIn, IncreaseSpeedKnife})
            EXPECT_EQ(MayCome(card), row.Dealt.contains(card)) << row.Battle << ": " << NameOf(card);
    }
    rules->Abilities = &Base::Ability;
    EXPECT_FALSE(MayCome(Growth));
    hero->Picks.SetAbility(int(Giantization), 1);
    EXPECT_TRUE(MayCome(Growth)) << "he reaches farther with a giant's blades";
}

// Where blades turn for giants alone, the end of a giant form takes away all that there are.
TEST_F(CardsTest, NobodyIsDealtACardThatTakesHisBlades) {
    using enum AbilityType;
    Save::User.UnlockedZone(9);
    auto dealt = [&] {
        std::set<AbilityType> cards;
        for (AbilityType card : {IncreaseNumberKnifeIn, IncreaseSpeedKnife, Giantization})
            if (MayCome(card)) cards.insert(card);
        return cards;
    };
    for (AbilityTable* table : {&Base::AbilityTournament, &Base::AbilityDailyBoss}) {
        rules->Abilities = table;
        const AbilityEntity& heal = (*table)[int(Heal)];
        hero->Picks = {};
        hero->Picks.SetAbility(int(IncreaseNumberKnifeOut), 1);
        EXPECT_EQ(dealt(), (std::set{IncreaseNumberKnifeIn, IncreaseSpeedKnife}));
        EXPECT_EQ(Cards::OpenBranches(heal), (std::vector{0, 1}));
        hero->Picks.SetAbility(int(Giantization), 1);
        EXPECT_EQ(dealt(), (std::set{IncreaseNumberKnifeIn, IncreaseSpeedKnife, Giantization}));
        EXPECT_EQ(Cards::OpenBranches(heal), (std::vector{0, 1, 2})) << "he is one now and then, whatever he learns";
    }
}

TEST_F(CardsTest, WhatLiftsAnAttackToItsUltimateIsOfUseForThatAlone) {
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    rules->Abilities = &Base::AbilityDailyBoss;
    hero->Picks.SetAbility(int(AbilityType::BlackHole), 1);
    EXPECT_TRUE(MayCome(AbilityType::Magnet));
    hero->Picks.UnlockUtilmateAbility(int(AbilityType::BlackHole));
    EXPECT_FALSE(MayCome(AbilityType::Magnet)) << "it is there already";
    hero->Picks = {};
    hero->Picks.SetAbility(int(AbilityType::BlackHole), 1);
    rules->UltimateNeedsSupporter = false;
    EXPECT_FALSE(MayCome(AbilityType::Magnet)) << "any attack gets there alone";
}

TEST_F(CardsTest, AnAbilityEvolvesOnlyInWaysThatAreOfUse) {
    const AbilityEntity& charm = Base::AbilityDailyBoss[int(AbilityType::Amulet)];
    EXPECT_EQ(Cards::OpenBranches(charm), (std::vector{0, 1})) << "he has no blades";
    hero->Picks.SetAbility(int(AbilityType::Giantization), 1);
    hero->Picks.AcceptEvolution(int(AbilityType::Amulet), 1);
    EXPECT_EQ(Cards::OpenBranches(charm), (std::vector{0, 2}));
}

TEST_F(CardsTest, TheFirstCardFavoursAnAttackThatHeHasAlready) {
    hero->Picks.SetAbility(int(AbilityType::Rocket), 1);
    constexpr int draws = 4000;
    int attacks = 0, rockets = 0;
    for (int i = 0; i < draws; i++) {
        const AbilityEntity& first = *Cards::Draw(3).front();
        attacks += first.Style == AbilityStyle::Attack;
        rockets += first.Type == AbilityType::Rocket;
    }
    double bonus = Base::PickAbility[1].BonusSlot1;
    double kinds = double(std::ranges::count(All(), AbilityStyle::Attack, &AbilityEntity::Style));
    EXPECT_NEAR(double(attacks) / draws, Tuning().RateAttackAbility.at(1), .04);
    EXPECT_NEAR(double(rockets) / attacks, bonus + (1 - bonus) / kinds, .05);
}

TEST_F(CardsTest, AnUltimateWaitsForItsSupporterWhereTheModeAsksForOne) {
    hero->Picks.SetAbility(int(AbilityType::Rocket), Row(AbilityType::Rocket).Max);
    EXPECT_FALSE(MayCome(AbilityType::Rocket));
    rules->UltimateNeedsSupporter = false;
    EXPECT_TRUE(MayCome(AbilityType::Rocket));
    rules->UltimateNeedsSupporter = true;
    hero->Picks.SetAbility(int(AbilityType::IncreaseDmgHero), 1);
    EXPECT_TRUE(MayCome(AbilityType::Rocket));
    hero->Picks.UnlockUtilmateAbility(int(AbilityType::Rocket));
    EXPECT_FALSE(MayCome(AbilityType::Rocket));
}

TEST_F(CardsTest, WhatWasGivenUpComesAgainOnlyWhereTheModeAllowsIt) {
    hero->Picks.MergeSkillAbilityUtilmateAbility(int(AbilityType::ExplodeSword), Row(AbilityType::ThrowKnife));
    EXPECT_FALSE(MayCome(AbilityType::ThrowKnife));
    rules->DealsMergedAgain = true;
    EXPECT_TRUE(MayCome(AbilityType::ThrowKnife));
}
