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
const AbilityEntity& GetAbility(AbilityType type) { return Base::Ability[int(type)]; }

// Uses the first hero in the first zone, without any learned ability.
class CardsTest : public testing::Test {
protected:
    CardsTest() {
        for (auto& error : LoadContent("assets/tables")) ADD_FAILURE() << error.ToText();
        for (auto& error : LoadTuning(AbTestVariant::B)) ADD_FAILURE() << error.ToText();
        World::ReplaceScene("test");
        Live::Zone.Zone = 0;
        Save::User.UnlockedZone(0);
        rules = &World::GetScene().AddChild("rules").AddComponent<BattleRules>();
        hero = &World::GetScene().AddChild("player").AddComponent<Player>();
        hero->Skin = 0;
    }
    ~CardsTest() override { World::ReplaceScene("test"); }

    static std::vector<Cards::Card> DealAllCards() { return Cards::DrawRandomCards(int(Base::Ability.size())); }
    static std::vector<const AbilityEntity*> GetOffered() {
        std::vector<const AbilityEntity*> abilities;
        for (auto& card : DealAllCards()) abilities.push_back(card.Ability);
        return abilities;
    }
    bool IsOffered(AbilityType type) const { return Contains(GetOffered(), rules->Abilities->Find(int(type))); }

    BattleRules* rules = nullptr;
    Player* hero = nullptr;
};
}  // namespace

TEST_F(CardsTest, OffersOnlyLearnableAbilitiesAndEachOnce) {
    auto offered = GetOffered();
    EXPECT_EQ(std::set(offered.begin(), offered.end()).size(), offered.size());
    EXPECT_TRUE(IsOffered(AbilityType::MaxEnergyBullet));
    EXPECT_FALSE(IsOffered(AbilityType::ThorLightingRing)) << "belongs to another hero";
    EXPECT_FALSE(IsOffered(AbilityType::BlackHole)) << "belongs to a later zone";
    EXPECT_FALSE(IsOffered(AbilityType::ClaimCoin));
    EXPECT_FALSE(IsOffered(AbilityType::Ice)) << "belongs to a later zone of the campaign";
    rules->Abilities = &Base::AbilityTournament;
    EXPECT_TRUE(IsOffered(AbilityType::Ice)) << "is part of the first duels";
}

TEST_F(CardsTest, OffersExtraExperienceOnlyToAHeroWhoAlreadyGetsSome) {
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    EXPECT_FALSE(IsOffered(AbilityType::IncreaseExp));
    hero->StatStar[StarType::Exp] = .1f;
    EXPECT_TRUE(IsOffered(AbilityType::IncreaseExp));
}

TEST_F(CardsTest, OffersOnlyAbilitiesThatAreUsefulInTheBattle) {
    using enum AbilityType;
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    const struct {
        std::string Battle;
        AbilityTable* Cards;
        std::set<AbilityType> Offered;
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
            EXPECT_EQ(IsOffered(card), row.Offered.contains(card)) << row.Battle << ": " << GetEnumName(card);
    }
    rules->Abilities = &Base::Ability;
    EXPECT_FALSE(IsOffered(Growth));
    hero->LearntAbilities.SetAbility(int(Giantization), 1);
    EXPECT_TRUE(IsOffered(Growth)) << "gives a giant's blades more reach";
}

// In the tournament and the daily boss battle, a hero loses all blades when it stops being a giant.
TEST_F(CardsTest, DoesNotOfferGiantFormsThatWouldMakeTheHeroLoseBlades) {
    using enum AbilityType;
    Save::User.UnlockedZone(9);
    auto getOffered = [&] {
        std::set<AbilityType> cards;
        for (AbilityType card : {IncreaseNumberKnifeIn, IncreaseSpeedKnife, Giantization})
            if (IsOffered(card)) cards.insert(card);
        return cards;
    };
    for (AbilityTable* table : {&Base::AbilityTournament, &Base::AbilityDailyBoss}) {
        rules->Abilities = table;
        const AbilityEntity& heal = (*table)[int(Heal)];
        hero->LearntAbilities = {};
        hero->LearntAbilities.SetAbility(int(IncreaseNumberKnifeOut), 1);
        EXPECT_EQ(getOffered(), (std::set{IncreaseNumberKnifeIn, IncreaseSpeedKnife}));
        EXPECT_EQ(Cards::GetAvailableUpgradeBranches(heal), (std::vector{0, 1}));
        hero->LearntAbilities.SetAbility(int(Giantization), 1);
        EXPECT_EQ(getOffered(), (std::set{IncreaseNumberKnifeIn, IncreaseSpeedKnife, Giantization}));
        EXPECT_EQ(Cards::GetAvailableUpgradeBranches(heal), (std::vector{0, 1, 2}))
            << "the hero already has a giant form";
    }
}

TEST_F(CardsTest, OffersAnOtherwiseUselessAbilityIfAnUltimateNeedsIt) {
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    rules->Abilities = &Base::AbilityDailyBoss;
    hero->LearntAbilities.SetAbility(int(AbilityType::BlackHole), 1);
    EXPECT_TRUE(IsOffered(AbilityType::Magnet));
    hero->LearntAbilities.UnlockUtilmateAbility(int(AbilityType::BlackHole));
    EXPECT_FALSE(IsOffered(AbilityType::Magnet)) << "the attack is already an ultimate";
    hero->LearntAbilities = {};
    hero->LearntAbilities.SetAbility(int(AbilityType::BlackHole), 1);
    rules->UltimateNeedsSupportAbility = false;
    EXPECT_FALSE(IsOffered(AbilityType::Magnet)) << "ultimates need no other ability";
}

TEST_F(CardsTest, OpensOnlyUsefulBranches) {
    for (AbilityTable* table : {&Base::AbilityDailyBoss, &Base::Ability}) {
        hero->LearntAbilities = {};
        const AbilityEntity& charm = (*table)[int(AbilityType::Amulet)];
        EXPECT_EQ(Cards::GetAvailableUpgradeBranches(charm), (std::vector{0, 1})) << "the third branch needs blades";
        hero->LearntAbilities.SetAbility(int(AbilityType::Giantization), 1);
        hero->LearntAbilities.AcceptEvolution(int(AbilityType::Amulet), 1);
        EXPECT_EQ(Cards::GetAvailableUpgradeBranches(charm), (std::vector{0, 2}));
    }
}

// A supporting ability alone would leave the hero of a new player too weak for the first waves.
TEST_F(CardsTest, OffersOnlyAttacksInTheFirstZone) {
    for (const AbilityEntity* ability : GetOffered()) EXPECT_EQ(ability->Style, AbilityStyle::Attack) << ability->Index;
    Save::User.UnlockedZone(Live::Zone.Zone = 1);
    EXPECT_TRUE(IsOffered(AbilityType::IncreaseDmgHero));
}

TEST_F(CardsTest, TheFirstCardPrefersALearntAttack) {
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    hero->LearntAbilities.SetAbility(int(AbilityType::Rocket), 1);
    constexpr int draws = 4000;
    int attacks = 0, rockets = 0;
    for (int i = 0; i < draws; i++) {
        const AbilityEntity& first = *Cards::DrawRandomCards(3).front().Ability;
        attacks += first.Style == AbilityStyle::Attack;
        rockets += first.Type == AbilityType::Rocket;
    }
    double bonus = Base::PickAbility[1].BonusSlot1;
    double kinds = double(std::ranges::count(GetOffered(), AbilityStyle::Attack, &AbilityEntity::Style));
    EXPECT_NEAR(double(attacks) / draws, Tuning().RateAttackAbility.at(1), .04);
    EXPECT_NEAR(double(rockets) / attacks, bonus + (1 - bonus) / kinds, .05);
}

TEST_F(CardsTest, OffersAnUltimateWithoutItsSupportAbilityOnlyIfTheRulesAllowIt) {
    hero->LearntAbilities.SetAbility(int(AbilityType::Rocket), GetAbility(AbilityType::Rocket).Max);
    EXPECT_FALSE(IsOffered(AbilityType::Rocket));
    rules->UltimateNeedsSupportAbility = false;
    EXPECT_TRUE(IsOffered(AbilityType::Rocket));
    rules->UltimateNeedsSupportAbility = true;
    hero->LearntAbilities.SetAbility(int(AbilityType::IncreaseDmgHero), 1);
    EXPECT_TRUE(IsOffered(AbilityType::Rocket));
    hero->LearntAbilities.UnlockUtilmateAbility(int(AbilityType::Rocket));
    EXPECT_FALSE(IsOffered(AbilityType::Rocket));
}

TEST_F(CardsTest, OffersAMergedAbilityAgainOnlyIfTheBattleAllowsIt) {
    hero->LearntAbilities.MergeSkillAbilityUtilmateAbility(int(AbilityType::ExplodeSword),
                                                           GetAbility(AbilityType::ThrowKnife));
    EXPECT_FALSE(IsOffered(AbilityType::ThrowKnife));
    rules->OffersAbilitiesOfUltimates = true;
    EXPECT_TRUE(IsOffered(AbilityType::ThrowKnife));
}

TEST_F(CardsTest, TakingACardAddsALevelOrEvolution) {
    constexpr int none = -1;
    const struct {
        std::string Name;
        int Level;                  // level of the ability, not counting evolutions
        std::vector<int> Branches;  // evolutions that were chosen before
        int Chosen;                 // evolution on the card
        int NewLevel;
        std::vector<int> NewBranches;
    } rows[] = {
        {"a new ability", 0, {}, none, 1, {}},
        {"a level", 1, {}, none, 2, {}},
        {"the first branch", 2, {}, 2, 2, {2}},
        {"a level after a branch", 2, {2}, none, 3, {2}},
        {"the second branch", 3, {2}, 0, 3, {2, 0}},
        {"the ultimate", 3, {2, 0}, none, 3, {2, 0, Ultimate}},
        {"the ultimate and a branch", 5, {}, 1, 5, {Ultimate, 1}},
        {"a chosen branch that is not due", 1, {}, 1, 2, {}},
    };
    const int rocket = int(AbilityType::Rocket);
    for (auto& row : rows) {
        hero->LearntAbilities = {};
        hero->LearntAbilities.SetAbility(int(AbilityType::IncreaseDmgHero), 1);  // the ultimate of Rocket needs it
        hero->LearntAbilities.SetAbility(rocket, row.Level);
        for (int branch : row.Branches) hero->LearntAbilities.AcceptEvolution(rocket, branch);
        Cards::ApplyCard({&GetAbility(AbilityType::Rocket)},
                         row.Chosen == none ? std::nullopt : std::optional(row.Chosen));
        EXPECT_EQ(hero->LearntAbilities.Ability[rocket], row.NewLevel) << row.Name;
        EXPECT_EQ(hero->LearntAbilities.Evolution[rocket], row.NewBranches) << row.Name;
    }
}

TEST_F(CardsTest, TakesARandomOpenBranchIfThePlayerHasChosenNone) {
    const AbilityEntity& charm = Base::AbilityDailyBoss[int(AbilityType::Amulet)];
    std::set<int> taken;
    for (int i = 0; i < 100; i++) {
        hero->LearntAbilities = {};
        hero->LearntAbilities.SetAbility(charm.Index, charm.Evolution[0]);
        Cards::ApplyCard({&charm});
        ASSERT_EQ(hero->LearntAbilities.Evolution[charm.Index].size(), 1u);
        taken.insert(hero->LearntAbilities.Evolution[charm.Index][0]);
    }
    EXPECT_EQ(taken, (std::set{0, 1})) << "the third branch needs blades";
}

TEST_F(CardsTest, AMergingUltimateConsumesTheAbilityOnItsCard) {
    using enum AbilityType;
    Save::User.UnlockedZone(Live::Zone.Zone = 9);
    auto learnSwords = [this] {
        hero->LearntAbilities = {};
        for (AbilityType sword : {ExplodeSword, ThrowKnife})
            hero->LearntAbilities.SetAbility(int(sword), GetAbility(sword).Max);
    };
    auto findCard = [](AbilityType type) {
        auto cards = DealAllCards();
        auto card = std::ranges::find(cards, &GetAbility(type), &Cards::Card::Ability);
        return card == cards.end() ? Cards::Card() : *card;
    };
    learnSwords();
    for (auto& card : DealAllCards())
        EXPECT_EQ(card.MergedAbility, card.Ability->Type == ExplodeSword ? &GetAbility(ThrowKnife) : nullptr);
    Cards::Card bloom = findCard(ExplodeSword);
    ASSERT_TRUE(bloom.MergedAbility);
    Cards::ApplyCard(bloom, 0);
    EXPECT_TRUE(Cards::HasLearntBranch(GetAbility(ExplodeSword), Ultimate));
    EXPECT_EQ(Cards::GetAbilityLevel(GetAbility(ThrowKnife)), 0);
    EXPECT_EQ(Cards::FindAbilityMergedInto(GetAbility(ExplodeSword)), &GetAbility(ThrowKnife));
    EXPECT_FALSE(Cards::CanApplyCard(bloom));

    learnSwords();
    EXPECT_TRUE(Cards::CanApplyCard(bloom));
    hero->LearntAbilities.UnlockUtilmateAbility(int(ThrowKnife));
    EXPECT_FALSE(Cards::CanApplyCard(bloom)) << "an ultimate cannot be consumed";
}

TEST_F(CardsTest, ACardCannotBeTakenAfterAnotherOneHasMadeItUseless) {
    using enum AbilityType;
    rules->Abilities = &Base::AbilityDailyBoss;
    Cards::Card giant{&Base::AbilityDailyBoss[int(Giantization)]};
    EXPECT_TRUE(Cards::CanApplyCard(giant));
    Cards::ApplyCard({&Base::AbilityDailyBoss[int(IncreaseNumberKnifeIn)]});
    EXPECT_FALSE(Cards::CanApplyCard(giant)) << "the hero would lose the blades";
}

TEST_F(CardsTest, DealsSmallGiftsIfNothingIsLeftToLearn) {
    for (auto& ability : Base::Ability) hero->LearntAbilities.UnlockUtilmateAbility(ability.Index);
    auto cards = Cards::DrawRandomCards(3);
    ASSERT_EQ(cards.size(), 3u);
    for (auto& card : cards) EXPECT_TRUE(card.Ability->HasOnlyInstantEffect());
}
