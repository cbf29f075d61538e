#include "save/RunLoot.h"

#include "battle/campaign/MainGameManager.h"
#include "battle/map/Drops.h"
#include "battle/map/Pickup.h"
#include "content/battle/Zone.h"
#include "content/seasonal/Halloween.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "save/events/Halloween.h"
#include "save/run/Zone.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

namespace {
uint64_t CountCoins(const std::vector<LootData>& loot) {
    for (const LootData& reward : loot)
        if (auto* currency = reward.AsCurrency(); currency && currency->Type == CurrencyType::Coin)
            return currency->Value;
    return 0;
}
}  // namespace

TEST_F(Profile, RunLootContainsLevelRewardsAndCollectedItems) {
    ZoneData run;
    run.Level = 2;
    run.IncreaseCurrency(CurrencyType::Coin, 120);
    run.AddEquipment(EquipmentData{20, RarityEquipment::Epic});
    run.AddEquipment(EquipmentData{20, RarityEquipment::Epic});
    run.AddPumpkin(7);
    run.SetDifficulty(Difficulty::Hard);

    Save::Halloween.HalloweenEnable = false;
    uint64_t levelCoins = 0;
    for (int level = 0; level < 2; level++) levelCoins += CountCoins(Base::Zone[0].Level[level].Reward);
    std::vector<LootData> loot = Utils::DrawRunRewards(run, run.Level);
    EXPECT_EQ(CountCoins(loot), levelCoins + 120);
    EXPECT_EQ(loot.size(), 3u)
        << "must contain one entry for coins, two pieces of gear, and no pumpkins outside of the event";

    uint64_t lastLevel = CountCoins(Base::Zone[0].Level[2].Reward);
    EXPECT_EQ(CountCoins(Utils::DrawRunRewards(run, run.Level + 1)), levelCoins + 120 + lastLevel);

    Save::Halloween.HalloweenEnable = true;
    LootData pumpkins = Utils::DrawRunRewards(run, 0).back();
    EXPECT_EQ(pumpkins, LootData(LootType::Pumpkin, 7 * Base::HalloweenMode[Difficulty::Hard].DropMul));
}

TEST_F(Profile, HarderTrialGrantsAPrizeAfterAWin) {
    ZoneData run;
    run.Zone = Constant::NewHeroModeZoneId;
    int levels = int(Base::Zone[run.Zone].Level.size());
    auto coins = [&](Difficulty difficulty, int cleared) {
        run.SetDifficulty(difficulty);
        return CountCoins(Utils::DrawRunRewards(run, cleared));
    };
    EXPECT_GT(coins(Difficulty::Medium, levels), coins(Difficulty::Easy, levels));
    EXPECT_GT(coins(Difficulty::Hard, levels), coins(Difficulty::Medium, levels));
    EXPECT_EQ(coins(Difficulty::Hard, levels - 1), coins(Difficulty::Easy, levels - 1))
        << "a lost run must not grant the prize";
}

TEST_F(Profile, LuckIncreasesCollectedCoins) {
    Live::Zone.Clear();
    auto& rules = World::GetScene().AddChild("rules").AddComponent<MainGameManager>();
    auto& player = World::GetScene().AddChild("hero").AddComponent<Player>();
    player.Luck = 50;
    rules.OnLootCollected(player, CurrencyData{CurrencyType::Coin, 10});
    EXPECT_EQ(Live::Zone.Currency[CurrencyType::Coin], 15u);
    World::ReplaceScene("next");
}

TEST_F(Profile, FlyingPickupsDoNotHealADeadHero) {
    Live::Zone.Clear();
    LoadBattleTemplates();
    Object& battle = World::GetScene().AddChild("battle");
    battle.AddComponent<MainGameManager>();
    auto& pickups = battle.AddComponent<Pickups>();
    auto& player = World::GetScene().AddChild("hero").AddComponent<Player>();
    player.MaxHp = 100;
    Drops::SpawnAutoCollectedLoot({LootType::Hp, .5f}, {});
    Drops::SpawnAutoCollectedLoot(CurrencyData{CurrencyType::Coin, 10}, {});
    pickups.CollectFlyingPickups(player);
    EXPECT_TRUE(player.IsDead());
    EXPECT_EQ(Live::Zone.Currency[CurrencyType::Coin], 10u);
    World::ReplaceScene("next");
}

TEST_F(Profile, MergedLootContainsNoRandomRewards) {
    auto merged = Utils::MergeLootIntoOne({FragmentData{true, {}, 40},
                                           FragmentData{false, EquipmentType::Hat, 3},
                                           {LootType::Hero, 5},
                                           {LootType::MedalHeroMode, 4},
                                           {LootType::MedalHeroMode, 5}});
    int64_t fragments = 0;
    std::set<EquipmentType> slots;
    for (const LootData& reward : merged)
        if (auto* fragment = reward.AsFragment()) {
            fragments += fragment->Amount;
            EXPECT_FALSE(fragment->Random);
            EXPECT_LT(fragment->Type, EquipmentType::Necklace) << "battles drop no fragments for necklaces and pets";
            EXPECT_TRUE(slots.insert(fragment->Type).second) << "must contain one entry for each slot";
        }
    EXPECT_EQ(fragments, 43);
    EXPECT_EQ(merged.size(), slots.size() + 1);
    EXPECT_EQ(merged.back(), LootData(LootType::MedalHeroMode, 9));
}
