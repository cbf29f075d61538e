#include <algorithm>

#include "content/battle/Hero.h"
#include "content/progression/Artifact.h"
#include "content/progression/Rarity.h"
#include "content/progression/Upgrade.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Artifact.h"
#include "save/player/Chests.h"
#include "save/player/Fusion.h"
#include "save/player/Hero.h"
#include "save/player/HeroChest.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "tests/support/Profile.h"

class Gear : public Profile {
protected:
    // Adds a hat with the given power.
    EquipmentSave& AddHat(int power) {
        EquipmentSave& hat = Save::Equipment.Open(2, RarityEquipment::Rare, 0);
        hat.Power = power;
        return hat;
    }
};

TEST_F(Gear, QuickEquipSelectsTheFirstOfTheStrongestPieces) {
    int worn = AddHat(500).Id, first = AddHat(500).Id;
    AddHat(500);
    EXPECT_EQ(Save::Hero.FindBetterEquipmentIds().at(EquipmentType::Hat), worn)
        << "any piece is better than an empty slot";
    Save::Hero.Equip(EquipmentType::Hat, worn);
    EXPECT_TRUE(Save::Hero.FindBetterEquipmentIds().empty()) << "no piece is stronger than the worn one";
    Save::Equipment.FindEquipment(worn)->Power = 400;
    EXPECT_EQ(Save::Hero.FindBetterEquipmentIds().at(EquipmentType::Hat), first);
}

TEST_F(Gear, LevelsCostCoinsAndFragments) {
    EquipmentSave& hat = AddHat(0);
    const RarityEntity& rare = Base::Rarity[RarityEquipment::Rare];
    Save::User.SetCurrency(CurrencyType::Coin, rare.Upgrade[0]);
    EXPECT_FALSE(hat.CanUpgrade()) << "there are no fragments";
    Save::User.IncreaseFragment(EquipmentType::Hat, rare.Fragment[0]);
    EXPECT_TRUE(hat.CanUpgrade()) << "the player has exactly enough";

    for (int i = 0; i < 3; i++) hat.Upgrade();
    EXPECT_EQ(hat.GetTotalUpgradeCost().Coins, uint64_t(rare.Upgrade[0] + rare.Upgrade[1] + rare.Upgrade[2]));
    EXPECT_EQ(hat.GetTotalUpgradeCost().Fragments, rare.Fragment[0] + rare.Fragment[1] + rare.Fragment[2]);
    hat.Level = hat.MaxLevel();
    Save::User.SetCurrency(CurrencyType::Coin, 1'000'000'000);
    EXPECT_FALSE(hat.CanUpgrade()) << "the piece has its maximum level";
}

TEST_F(Gear, EachRarityRequiresItsOwnMaterials) {
    using enum RarityEquipment;
    struct {
        RarityEquipment Source, Material;
        int Count;
        bool NeedsSameItem;
    } recipes[] = {{Common, Common, 2, true},    {Uncommon, Uncommon, 2, true}, {Rare, Rare, 2, true},
                   {Epic, Epic, 1, false},       {Epic1, Epic1, 1, false},      {Epic2, Epic2, 1, true},
                   {Ancient, Ancient, 1, false}, {Ancient1, Ancient, 1, false}, {Ancient2, Ancient, 1, false},
                   {Ancient3, Ancient, 2, true}};
    for (auto& recipe : recipes) {
        EquipmentSave source{.Id = 1, .Index = 2, .Rarity = recipe.Source};
        EquipmentSave sameItem{.Id = 2, .Index = 2, .Rarity = recipe.Material};
        EquipmentSave otherHat{.Id = 3, .Index = 7, .Rarity = recipe.Material};
        EquipmentSave ring{.Id = 4, .Index = 3, .Rarity = recipe.Material};
        EXPECT_EQ(Fusion::GetRequiredMaterialCount(source), recipe.Count) << GetEnumName(recipe.Source);
        EXPECT_TRUE(sameItem.IsReadyEvolve(source)) << GetEnumName(recipe.Source);
        EXPECT_EQ(otherHat.IsReadyEvolve(source), !recipe.NeedsSameItem) << GetEnumName(recipe.Source);
        EXPECT_FALSE(ring.IsReadyEvolve(source)) << GetEnumName(recipe.Source);
    }
    EXPECT_EQ(Fusion::GetRequiredMaterialCount({.Rarity = Legendary}), 0);
}

TEST_F(Gear, FusingAllKeepsTheHighestLevelOfEachGroup) {
    for (int level : {3, 7, 7, 9}) AddHat(0).Level = level;
    Save::Equipment.Open(2, RarityEquipment::Epic, 0);
    int worn = AddHat(0).Id;
    Save::Hero.Equip(EquipmentType::Hat, worn);

    auto groups = Fusion::FindFusionGroups();
    ASSERT_EQ(groups.size(), 1u) << "must contain three of the four hats, but not the worn one or the epic one";
    EXPECT_EQ(groups[0], (std::vector<int>{1, 2, 0}));
    std::vector<EquipmentSave> results = Fusion::FuseAllEquipment();
    ASSERT_EQ(results.size(), 1u);
    EXPECT_EQ(results[0].Rarity, RarityEquipment::Epic);
    EXPECT_EQ(results[0].Level, 7);
    EXPECT_EQ(Save::Equipment.Dictionary.size(), 4u);
}

TEST_F(Gear, FusionCandidatesMatchTheRulesForMaterials) {
    constexpr int hat = 2, otherHat = 7, ring = 3;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>())
        for (int row : {hat, hat, hat, otherHat, ring}) Save::Equipment.Open(row, rarity, 0);
    Fusion::FusionCandidates candidates;
    for (auto& [id, source] : Save::Equipment.Dictionary) {
        auto isMaterial = [&source](auto& other) {
            return other.first != source.Id && other.second.IsReadyEvolve(source);
        };
        int materialCount = int(std::ranges::count_if(Save::Equipment.Dictionary, isMaterial));
        bool canFuse =
            source.Rarity != RarityEquipment::Legendary && materialCount >= Fusion::GetRequiredMaterialCount(source);
        EXPECT_EQ(candidates.CanFuse(source), canFuse) << source.Index << " " << GetEnumName(source.Rarity);
    }
}

TEST_F(Gear, FusionKeepsSpecialPiecesAndAbilityBonuses) {
    // New pieces have random bonus stats. Among 20 pieces, some have an ability bonus.
    int kept = 0;
    for (int i = 0; i < 20; i++) {
        int ring = Save::Equipment.Open(36, RarityEquipment::Epic, 0, true).Id;
        int other = Save::Equipment.Open(3, RarityEquipment::Epic, 0).Id;
        int ability = Base::Equipment[36].Bonus3[0].Value[1];
        Save::Equipment.FindEquipment(ring)->SetBonusStat(2, {Stat::Ability, float(ability)});
        EquipmentSave& result = Fusion::FuseEquipment({ring, other});
        EXPECT_TRUE(result.Super);
        if (result.GetBonusStat(2)->Type != Stat::Ability) continue;
        kept++;
        EXPECT_EQ(result.GetBonusStat(2)->Value, float(ability));
    }
    EXPECT_GT(kept, 0);
}

TEST_F(Gear, RoyalChestGivesTheGuaranteedEpicPiece) {
    int promised = 0;
    for (int i = 0; i < 200; i++) {
        bool isGuaranteed = Save::Chest.GetOpeningsUntilSpecialChest(ChestType::Royal) == 1;
        bool isEpic = Save::Chest.OpenChest(ChestType::Royal).Rarity >= RarityEquipment::Epic;
        promised += isGuaranteed;
        EXPECT_TRUE(isEpic || !isGuaranteed) << "opening " << i;
        EXPECT_EQ(Save::Chest.GetOpeningsUntilSpecialChest(ChestType::Royal) == 10, isEpic)
            << "an epic piece must reset the count";
    }
    EXPECT_GT(promised, 5);
}

TEST_F(Gear, HeroChestKeepsItsGuaranteesAfterAnyNumberOfOpenings) {
    for (int openingsAtOnce : {1, 10})
        for (int count = 0; count <= 50; count++) {
            Save::HeroChest.Count = count;
            size_t epic = Save::HeroChest.GetOpeningsUntilGuaranteedEpic(),
                   hero = Save::HeroChest.GetOpeningsUntilGuaranteedHero();
            std::vector<LootData> drawn;
            while (drawn.size() < hero)
                for (auto& reward : Save::HeroChest.Open(openingsAtOnce)) drawn.push_back(reward);
            auto* piece = drawn[epic - 1].AsEquipment();
            EXPECT_TRUE(!piece || piece->Rarity == RarityEquipment::Epic) << count;
            EXPECT_EQ(drawn[hero - 1].Type, LootType::Hero) << count;
            Save::Equipment.Dictionary.clear();
            Save::Skin = {};  // otherwise, the player would soon have all stars of all heroes
        }
    EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::OwnEquipment].Current, 0u);
}

TEST_F(Gear, HeroChestFavorsTheBannerHero) {
    std::map<int, int> times;
    for (int round = 0; round < 200; round++) {
        Save::HeroChest.Count = 50;
        times[int(Save::HeroChest.Open(1).front().GetIdOrAmount())]++;
        Save::Skin = {};
    }
    int featured = times[Save::RemoteConfig.HeroBannerS()];
    for (auto [hero, count] : times) EXPECT_LE(count, featured) << hero;
    EXPECT_GT(featured, 200 * .4);
}

TEST_F(Gear, HeroChestContainsOnlyUsefulHeroes) {
    EXPECT_EQ(HeroChestSave::GetObtainableHeroes().front(), Save::RemoteConfig.HeroBannerS());
    for (auto& hero : Base::Hero) EXPECT_TRUE(Contains(HeroChestSave::GetObtainableHeroes(), hero.Id)) << hero.Id;
    const int unknown = 99;  // ID from a newer version, which a cloud save can contain
    Save::Skin.Open(unknown, true);
    EXPECT_FALSE(Contains(HeroChestSave::GetObtainableHeroes(), unknown));
    EXPECT_EQ(Save::Skin.GetOwnedHeroIds(), std::vector{0});
    for (std::vector<int> obtainable = HeroChestSave::GetObtainableHeroes(); !obtainable.empty();
         obtainable = HeroChestSave::GetObtainableHeroes()) {
        SkinSave& hero = Save::Skin.Open(obtainable.front(), true);
        hero.Star = Base::UpgradeHero.size();
        Save::HeroChest.Count = 50;
        LootData drawn = Save::HeroChest.Open(1).front();
        EXPECT_NE(drawn, LootData(LootType::Hero, hero.Id));
        EXPECT_EQ(drawn.Type, obtainable.size() > 1 ? LootType::Hero : LootType::Currency)
            << "must be a key if no other hero is left";
    }
}

TEST_F(Gear, AchievementCountsHeroesWithoutCopies) {
    uint64_t& owned = Save::Achievement.DicDataAchievement[AchievementType::OwnHero].Current;
    for (int hero : {3, 3, 4, 3, 0}) Utils::Loot({LootData(LootType::Hero, hero)}, "");
    EXPECT_EQ(owned, 3u);
    owned = 8;  // an invalid count
    Save::Achievement.Fix();
    EXPECT_EQ(owned, 3u);
}

TEST_F(Gear, ReplacesUselessHeroCopiesByKeys) {
    const LootData copy(LootType::Hero, 0);
    int copies = 1;  // each player starts with one copy of the first hero
    for (; !Utils::IsDuplicateReward(copy); copies++) Utils::Loot({copy}, "");
    EXPECT_EQ(copies, 8);
    SkinSave& hero = *Save::Skin.FindHero(0);
    hero.Current--;
    EXPECT_EQ(Utils::ReplaceDuplicatesWithResources(std::vector{copy, copy}).front(), copy);
    EXPECT_NE(Utils::ReplaceDuplicatesWithResources(std::vector{copy, copy}).back(), copy)
        << "only one of the two copies is needed";
    hero.Current++;
    for (auto& star : Base::UpgradeHero) {
        EXPECT_GE(hero.Current, star.Fragment);
        hero.Upgrade();
    }
    uint64_t keys = Save::User.Currency[CurrencyType::SuperKey];
    Utils::Loot({copy}, "");
    EXPECT_EQ(hero.Current, 0);
    EXPECT_EQ(Save::User.Currency[CurrencyType::SuperKey], keys + 1);
}

TEST_F(Gear, EveryTenthRollRaisesAnEpicArtifact) {
    for (int round = 0; round < 3; round++) {
        for (int left = 10; left > 1; left--) {
            EXPECT_EQ(Save::Artifact.GetRollsUntilGuaranteedEpic(), left);
            Save::Artifact.RollArtifact();
        }
        EXPECT_EQ(Base::Artifact[Save::Artifact.RollArtifact().value()].Rarity, RarityEquipment::Epic);
    }
}

TEST_F(Gear, PriceOfArtifactsStopsAtTheLastPriceInCoins) {
    const_cast<GameConfig&>(Tuning()).CostCoinArtifact.resize(2);
    for (int i = 0; i < 3; i++) Save::Artifact.RollArtifact();
    EXPECT_EQ(Save::Artifact.GetRollPriceInRunes().Value, uint64_t(Tuning().CostRuneArtifact.at(1)));
}

TEST_F(Gear, HeroChestGrantsEverythingThatItDraws) {
    Save::HeroChest.LastOpenTime = DateTime(9000, 1, 1);
    std::vector<LootData> drawn;
    for (int i = 0; i < 6; i++) {
        auto ten = Save::HeroChest.Open(10);
        ASSERT_EQ(ten.size(), 10u) << "all draws must be granted at once, so that closing the game loses none";
        drawn.insert(drawn.end(), ten.begin(), ten.end());
    }
    for (int sure : {10, 20, 30, 40})
        if (auto* piece = drawn[sure].AsEquipment()) EXPECT_EQ(piece->Rarity, RarityEquipment::Epic) << sure;
    EXPECT_EQ(drawn[50].Type, LootType::Hero);
    EXPECT_EQ(Save::HeroChest.Count, 9) << "a round must have 51 openings";
    for (auto& reward : drawn)
        if (reward.Type == LootType::Hero) EXPECT_TRUE(Save::Skin.FindHero(int(reward.GetIdOrAmount())));
}
